// Sends notifications by name to all who have subscribed to them. Main thread only.
#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

namespace platform {

class NotificationCenter {
public:
    using Handler = std::function<void(void* object)>;
    // A handler stays subscribed until the last copy of its Subscription is destroyed or reset.
    using Subscription = std::shared_ptr<const Handler>;

    static NotificationCenter& instance();

    [[nodiscard]] Subscription subscribe(const std::string& name, Handler handler);

    // Calls the handlers in the order of their subscription. A handler that is added during these
    // calls is first called for the next notification.
    void post(const std::string& name, void* object = nullptr);

private:
    std::map<std::string, std::vector<std::weak_ptr<const Handler>>> handlers_;
};

}  // namespace platform
