// For the files that make the messages known; nobody else includes this.
#pragma once

#include "protocols/Message.h"
#include "protocols/ProtocolDef.h"

namespace dravel::gsp {

template <class Message> void setStub(bool known) {
    static const aio::Protocol::TStub<Message> stub;
    known ? aio::Protocol::AddStub(stub) : aio::Protocol::DelStub(stub);
}

template <class... Messages> void setStubs(MessageList<Messages...>, bool known) {
    (setStub<Messages>(known), ...);
}

}  // namespace dravel::gsp
