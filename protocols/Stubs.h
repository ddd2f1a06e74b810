// For the files that make the messages known; nobody else includes this.
#pragma once

#include "protocols/Message.h"
#include "protocols/ProtocolDef.h"

namespace dravel::gsp {

template <class... Messages> void setStubs(MessageList<Messages...>, bool known) {
    aio::setStubs<Messages...>(known);
}

}  // namespace dravel::gsp
