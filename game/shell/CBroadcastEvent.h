#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "platform/Guard.h"

// Tells its observers, such as open dialogs, that something has happened, for example that the
// role's data has changed. The event passes no values to them.
//
//     On(data.m_eventHeroChange, &CTeamOperDlg::Refresh);  // in OnCreate, until the dialog ends
//
// While the event is fired, observers may leave or join; when one fails, the others are still
// called. Main thread only.
class CBroadcastEvent {
public:
    using Handler = std::shared_ptr<const std::function<void()>>;
    using Observer = std::shared_ptr<const Handler>;

    // The observer is subscribed as long as the result lives.
    template <class T> [[nodiscard]] Observer Observe(T* object, void (T::*handler)()) {
        return Observe([object, handler] { (object->*handler)(); });
    }
    [[nodiscard]] Observer Observe(std::function<void()> handler) {
        auto observer = std::make_shared<const Handler>(
            std::make_shared<const std::function<void()>>(std::move(handler)));
        // A new list, because Bingo() may still go over the old one.
        const auto observers = std::make_shared<Observers>();
        for (const auto& other : *m_observers)
            if (!other.expired()) observers->push_back(other);
        observers->push_back(observer);
        m_observers = observers;
        return observer;
    }

    // Fires the event: calls the observers.
    void Bingo() const {
        const auto observers = m_observers;
        for (const auto& observer : *observers)
            if (const Handler handler = HandlerOf(observer.lock()))
                platform::guarded("an observer", *handler);
    }

private:
    using Observers = std::vector<std::weak_ptr<const Handler>>;

    // The returned pointer keeps the handler alive while it runs, even if the handler ends its own
    // subscription.
    static Handler HandlerOf(const Observer& observer) { return observer ? *observer : nullptr; }

    std::shared_ptr<const Observers> m_observers = std::make_shared<Observers>();
};
