/*
 * Keeps a list of weak references to handlers for each name, while the subscribers own the
 * handlers through their subscriptions. subscribe() clears expired entries from the list that it
 * extends, and post() skips them.
 */
#include "platform/NotificationCenter.h"

#include <algorithm>

namespace platform {

NotificationCenter& NotificationCenter::instance() {
    static NotificationCenter center;
    return center;
}

NotificationCenter::Subscription NotificationCenter::subscribe(const std::string& name,
                                                               Handler handler) {
    auto& handlers = handlers_[name];
    handlers.erase(std::remove_if(handlers.begin(), handlers.end(),
                                  [](const auto& held) { return held.expired(); }),
                   handlers.end());
    auto subscription = std::make_shared<const Handler>(std::move(handler));
    handlers.push_back(subscription);
    return subscription;
}

void NotificationCenter::post(const std::string& name, void* object) {
    const auto found = handlers_.find(name);
    if (found == handlers_.end()) return;
    // Iterates over a copy, since a handler may subscribe to the same name and so change the list.
    // lock() keeps a handler alive during its call, even if it drops its own subscription.
    for (const auto& held : std::vector(found->second))
        if (const auto handler = held.lock()) (*handler)(object);
}

}  // namespace platform
