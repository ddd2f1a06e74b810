// Only for the files that register the messages.
#pragma once

#include "protocols/Message.h"
#include "protocols/ProtocolDef.h"

namespace dravel::gsp {

template <class... Messages> void setStubs(MessageList<Messages...>, bool known) {
    aio::setStubs<Messages...>(known);
}

}  // namespace dravel::gsp
