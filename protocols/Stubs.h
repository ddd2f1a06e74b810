// Registers a list of messages, or removes them. Only for the files *Stubs.cpp.
#pragma once

#include "protocols/Message.h"
#include "protocols/ProtocolDef.h"

namespace dravel::gsp {

template <class... Messages> void setStubs(MessageList<Messages...>, bool known) {
    aio::setStubs<Messages...>(known);
}

}  // namespace dravel::gsp
