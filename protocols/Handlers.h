// Who answers the messages of the game server. Main thread only.
#pragma once

#include <functional>
#include <memory>

#include "net/Protocol.h"

namespace dravel::gsp {

using MessageHandler = std::function<void(const aio::Protocol&)>;

// Holds a handler: it is called until this is destroyed or reset, which it may do itself.
using MessageBinding = std::shared_ptr<const MessageHandler>;

[[nodiscard]] MessageBinding bindHandler(uint32_t type, MessageHandler handler);

// Calls the handler for every message of its class that arrives. Several handlers of one class are
// called in the order in which they came; one that fails keeps nothing from the others.
//
//     roles_ = onMessage<SRoleList>([this](const SRoleList& list) { show(list.roles); });
template <class Message, class Handler> [[nodiscard]] MessageBinding onMessage(Handler handler) {
    return bindHandler(Message::TYPE, [handler](const aio::Protocol& message) mutable {
        handler(static_cast<const Message&>(message));
    });
}

}  // namespace dravel::gsp
