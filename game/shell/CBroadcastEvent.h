#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "platform/Guard.h"

// Tells open dialogs that something of the role's data has changed. They read there what it is.
//
//     On(data.m_eventAttrChange, &CShopDlg::RefreshMoney);  // in OnCreate, until the dialog ends
//
// Observers may leave, and come, while it tells; one that fails keeps nothing from the others. Main
// thread only.
class CBroadcastEvent {
public:
    using Handler = std::shared_ptr<const std::function<void()>>;
    using Observer = std::shared_ptr<const Handler>;

    // Subscribed as long as the answer lives.
    template <class T> [[nodiscard]] Observer Observe(T* object, void (T::*handler)()) {
        return Observe([object, handler] { (object->*handler)(); });
    }
    [[nodiscard]] Observer Observe(std::function<void()> handler) {
        auto observer = std::make_shared<const Handler>(
            std::make_shared<const std::function<void()>>(std::move(handler)));
        const auto observers = std::make_shared<Observers>();  // a walk may go over the old ones
        for (const auto& other : *m_observers)
            if (!other.expired()) observers->push_back(other);
        observers->push_back(observer);
        m_observers = observers;
        return observer;
    }

    // Tells them all.
    void Bingo() const {
        const auto observers = m_observers;
        for (const auto& observer : *observers)
            if (const Handler handler = HandlerOf(observer.lock()))
                platform::guarded("an observer", *handler);
    }

private:
    using Observers = std::vector<std::weak_ptr<const Handler>>;

    // Held without the observer, it is called to its end, but not again by what happens in it.
    static Handler HandlerOf(const Observer& observer) { return observer ? *observer : nullptr; }

    std::shared_ptr<const Observers> m_observers = std::make_shared<Observers>();
};
