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

// One subscription. It outlives its event while somebody holds the connection.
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
    Event* d_event;  // none once disconnected
};

// Runs its subscribers by group, and in the order of subscribing within a group. They may
// subscribe, disconnect and even destroy the event meanwhile: who has left is skipped, who came
// waits for the next time.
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

    // Shared with the walks that are under way.
    std::shared_ptr<Slots> d_slots = std::make_shared<Slots>();
    String d_name;
};

// A subscription that ends with its holder. Dialogs keep theirs as members.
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

// Base of everything that reports something under a name.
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
    // None when it is missing and not to be added.
    Event* getEventObject(const String& name, bool autoAdd = false);
    const EventMap& getIterator() const { return d_events; }

    // These add the event when it is missing.
    virtual Event::Connection subscribeEvent(const String& name, const SubscriberSlot& slot);
    virtual Event::Connection subscribeEvent(const String& name, uint32_t group,
                                             const SubscriberSlot& slot);
    // Through the System's script module; they throw when it has none.
    virtual Event::Connection subscribeScriptedEvent(const String& name, const String& function);
    virtual Event::Connection subscribeScriptedEvent(const String& name, uint32_t group,
                                                     const String& function);

    // The global set hears the event first, as "Namespace/Name", even from a muted set.
    virtual void fireEvent(const String& name, EventArgs& args,
                           const String& eventNamespace = String());

    bool isMuted() const { return d_muted; }
    void setMutedState(bool muted) { d_muted = muted; }

protected:
    void fireEvent_impl(const String& name, EventArgs& args);

private:
    static uint32_t markOf(const String& name) { return 1u << (name.length() & 31); }

    EventMap d_events;
    // The lengths of the names in it: windows fire far more than they are asked about, and this
    // says mostly at once that nobody listens.
    uint32_t d_nameLengths = 0;
    bool d_muted = false;
};

// Hears every event of every set.
class GlobalEventSet : public EventSet, public Singleton<GlobalEventSet> {
public:
    void fireEvent(const String& name, EventArgs& args,
                   const String& eventNamespace = String()) override;
};

}  // namespace GUI
