#pragma once
// Named events and their subscribers. All of it runs on the main thread.
#include <map>
#include <memory>
#include <vector>

#include "GUI/include/EventArgs.h"
#include "GUI/include/Singleton.h"
#include "GUI/include/String.h"
#include "GUI/include/SubscriberSlot.h"

namespace GUI {

class Event;

template <class T> using RefCounted = std::shared_ptr<T>;

// One subscription. A Connection keeps this object alive, even after the event has been destroyed.
class BoundSlot {
public:
    BoundSlot(uint32_t group, const SubscriberSlot& subscriber, Event& event)
        : d_group(group), d_subscriber(subscriber), d_event(&event) {}

    bool connected() const { return d_event && d_subscriber.connected(); }
    void disconnect();

private:
    friend class Event;

    uint32_t d_group;
    SubscriberSlot d_subscriber;
    Event* d_event;  // null once disconnected
};

// Calls its subscribers in the order of their groups, and within a group in the order in which they
// subscribed. While the event is being fired, subscribers may subscribe, disconnect and even
// destroy the event. A subscriber that is disconnected before its turn is skipped. A new subscriber
// is first called the next time that the event is fired.
class Event {
public:
    using Connection = RefCounted<BoundSlot>;
    class ScopedConnection;

    explicit Event(const String& name) : d_name(name) {}
    Event(const Event&) = delete;
    Event& operator=(const Event&) = delete;
    ~Event();

    const String& getName() const { return d_name; }

    Connection subscribe(const SubscriberSlot& slot) { return subscribe(LastGroup, slot); }
    Connection subscribe(uint32_t group, const SubscriberSlot& slot);
    void unsubscribe(const BoundSlot& slot);

    void operator()(EventArgs& args);

private:
    static constexpr uint32_t LastGroup = 0xFFFFFFFF;
    using Slots = std::vector<Connection>;

    Slots& ownSlots();

    // While the event is being fired, this list is being read. A change is then made to a copy,
    // which replaces the list.
    std::shared_ptr<Slots> d_slots = std::make_shared<Slots>();
    String d_name;
};

// A subscription that ends when this object is destroyed.
class Event::ScopedConnection {
public:
    ScopedConnection() = default;
    ScopedConnection(Connection connection) : d_connection(std::move(connection)) {}
    ScopedConnection(ScopedConnection&& other) noexcept = default;
    ScopedConnection& operator=(ScopedConnection&& other) noexcept {
        if (this != &other) disconnect();
        d_connection = std::move(other.d_connection);
        return *this;
    }
    ~ScopedConnection() { disconnect(); }

    bool connected() const { return d_connection && d_connection->connected(); }
    void disconnect() {
        if (d_connection) d_connection->disconnect();
    }

private:
    Connection d_connection;
};

// Base class of all objects that fire named events.
class EventSet {
public:
    using EventMap = std::map<String, Event, String::FastLessCompare>;

    EventSet() = default;
    EventSet(const EventSet&) = delete;
    EventSet& operator=(const EventSet&) = delete;
    virtual ~EventSet() = default;

    void addEvent(const String& name);
    void removeEvent(const String& name) { d_events.erase(name); }
    void clearEvent(const String& name) { removeEvent(name); }
    void removeAllEvents() { d_events.clear(); }
    bool isEventPresent(const String& name) const { return d_events.count(name) != 0; }
    // Null if the event does not exist and autoAdd is false.
    Event* getEventObject(const String& name, bool autoAdd = false);
    const EventMap& getIterator() const { return d_events; }

    // These add the event if it does not exist.
    virtual Event::Connection subscribeEvent(const String& name, const SubscriberSlot& slot);
    virtual Event::Connection subscribeEvent(const String& name, uint32_t group,
                                             const SubscriberSlot& slot);
    // Subscribes a function of the System's script module. Throws if there is no such module.
    virtual Event::Connection subscribeScriptedEvent(const String& name, const String& function);
    virtual Event::Connection subscribeScriptedEvent(const String& name, uint32_t group,
                                                     const String& function);

    // The GlobalEventSet receives the event first, under the name "Namespace/Name", even if this
    // set is muted.
    virtual void fireEvent(const String& name, EventArgs& args,
                           const String& eventNamespace = String());

    bool isMuted() const { return d_muted; }
    void setMutedState(bool muted) { d_muted = muted; }

protected:
    void fireEvent_impl(const String& name, EventArgs& args);

private:
    static uint32_t markOf(const String& name) { return 1u << (name.length() & 31); }

    EventMap d_events;
    // Has a bit set for the length of each name in d_events. Windows fire many events without
    // subscribers, and this often saves the search in the map.
    uint32_t d_nameLengths = 0;
    bool d_muted = false;
};

// The events of all other event sets are fired here too, under names such as "PushButton/Clicked".
class GlobalEventSet : public EventSet, public Singleton<GlobalEventSet> {
public:
    void fireEvent(const String& name, EventArgs& args,
                   const String& eventNamespace = String()) override;
};

}  // namespace GUI
