#pragma once

#include <algorithm>
#include <functional>
#include <memory>
#include <vector>

// Tells open dialogs that something of the role's data has changed.
//
//     data.m_eventMoneyChanged.Add(this, &CShopDlg::RefreshMoney);     // in OnCreate
//     data.m_eventMoneyChanged.Remove(this);                            // or keep the Observer
//     instead
//
// Observers may leave, and come, while it tells. Main thread only.
class CBroadcastEvent {
public:
    // Stays subscribed as long as it lives.
    class Observer;

    template <class T> void Add(T* object, void (T::*handler)()) {
        m_observers->push_back({object, [object, handler] { (object->*handler)(); }});
    }

    void Remove(const void* object) {
        for (Entry& entry : *m_observers)
            if (entry.object == object) entry.object = nullptr;
        Tidy();
    }

    template <class T> [[nodiscard]] Observer Observe(T* object, void (T::*handler)());

    void operator()() {
        const std::shared_ptr<std::vector<Entry>> observers = m_observers;  // this may go meanwhile
        ++*m_depth;
        const std::shared_ptr<int> depth = m_depth;
        for (size_t i = 0, count = observers->size(); i < count; ++i)
            if ((*observers)[i].object) std::function<void()>((*observers)[i].call)();
        --*depth;
        if (*depth == 0) Tidy(*observers);
    }

private:
    struct Entry {
        const void* object;  // none once it has left
        std::function<void()> call;
    };

    void Tidy() {
        if (*m_depth == 0) Tidy(*m_observers);
    }
    static void Tidy(std::vector<Entry>& observers) {
        observers.erase(std::remove_if(observers.begin(), observers.end(),
                                       [](const Entry& entry) { return !entry.object; }),
                        observers.end());
    }

    std::shared_ptr<std::vector<Entry>> m_observers = std::make_shared<std::vector<Entry>>();
    std::shared_ptr<int> m_depth = std::make_shared<int>(0);  // of the calls that are under way
};

class CBroadcastEvent::Observer {
public:
    Observer() = default;
    Observer(Observer&& other) noexcept { *this = std::move(other); }
    Observer& operator=(Observer&& other) noexcept {
        std::swap(m_observers, other.m_observers);
        std::swap(m_object, other.m_object);
        return *this;
    }
    ~Observer() {
        if (const auto observers = m_observers.lock())
            for (Entry& entry : *observers)
                if (entry.object == m_object) entry.object = nullptr;
    }

private:
    friend class CBroadcastEvent;
    std::weak_ptr<std::vector<Entry>> m_observers;
    const void* m_object = nullptr;
};

template <class T>
CBroadcastEvent::Observer CBroadcastEvent::Observe(T* object, void (T::*handler)()) {
    Add(object, handler);
    Observer observer;
    observer.m_observers = m_observers;
    observer.m_object = object;
    return observer;
}
