/*
 * Keeps, for each message type, a list of weak references to its handlers in the order of binding.
 * The caller of bindHandler owns the handler through the returned binding, and dropping the last
 * copy unbinds it. callHandlers locks each reference just before its call, so a handler released
 * by an earlier one is skipped.
 */
#include "protocols/Handlers.h"

#include <algorithm>
#include <unordered_map>
#include <vector>

#include "platform/Guard.h"
#include "platform/Log.h"
#include "protocols/Message.h"

namespace dravel::gsp {
namespace {

using Handlers = std::vector<std::weak_ptr<const MessageHandler>>;

// An unknown type gets an empty list, so the reference is valid for every type.
Handlers& handlersOf(uint32_t type) {
    static std::unordered_map<uint32_t, Handlers> handlers;
    return handlers[type];
}

}  // namespace

MessageBinding bindHandler(uint32_t type, MessageHandler handler) {
    auto binding = std::make_shared<const MessageHandler>(std::move(handler));
    Handlers& handlers = handlersOf(type);
    // Expired entries are cleared only here, when the same type is bound again; until then
    // callHandlers passes over them.
    handlers.erase(std::remove_if(handlers.begin(), handlers.end(),
                                  [](const auto& handler) { return handler.expired(); }),
                   handlers.end());
    handlers.push_back(binding);
    return binding;
}

// Handlers may be bound and released during these calls, so the loop goes over a copy.
void callHandlers(const aio::Protocol& message) {
    bool answered = false;
    for (const auto& handler : Handlers(handlersOf(message.getType()))) {
        // The lock keeps the function alive while it runs, even if it resets its own binding.
        if (MessageBinding held = handler.lock()) {
            platform::guarded("a message's handler", [&] { (*held)(message); });
            answered = true;
        }
    }
    if (!answered) {
        platform::log(platform::LogPriority::Debug, "protocols", "nobody answers message %u",
                      message.getType() & 0xFFFF);
    }
}

}  // namespace dravel::gsp
