// Binds functions to the messages of this folder. Main thread only.
#pragma once

#include <functional>
#include <memory>

#include "net/Protocol.h"

namespace dravel::gsp {

using MessageHandler = std::function<void(const aio::Protocol&)>;

// A handler stays bound until the last copy of its binding is destroyed or reset. The handler
// itself may do that.
using MessageBinding = std::shared_ptr<const MessageHandler>;

[[nodiscard]] MessageBinding bindHandler(uint32_t type, MessageHandler handler);

// Calls the handler for every incoming message of the class `Message`. Several handlers of one
// class are called in the order in which they were bound. If one throws, the others are called all
// the same.
//
//     roles_ = onMessage<SRoleList>([this](const SRoleList& list) { show(list.roles); });
template <class Message, class Handler> [[nodiscard]] MessageBinding onMessage(Handler handler) {
    return bindHandler(Message::TYPE, [handler](const aio::Protocol& message) mutable {
        handler(static_cast<const Message&>(message));
    });
}

}  // namespace dravel::gsp
