/*
 * Keeps named events and calls their subscribers in the order of their groups. An EventSet finds
 * the event by name, and the event passes one shared EventArgs to its subscribers and counts in it
 * how many handled the event. Slot and event refer to each other, and the slot's pointer is
 * cleared as soon as either side ends the connection.
 */
#include "GUI/include/Event.h"

#include <algorithm>

#include "GUI/include/Exceptions.h"
#include "GUI/include/ScriptModule.h"
#include "GUI/include/System.h"

namespace GUI {

namespace {

ScriptModule& getScriptModule() {
    const System* const system = System::getSingletonPtr();
    if (system && system->getScriptingModule()) return *system->getScriptingModule();
    throw InvalidRequestException(
        "[EventSet::subscribeScriptedEvent] No scripting module is available");
}

}  // namespace

void BoundSlot::disconnect() {
    // Unsubscribing clears d_event, so a second disconnect does nothing.
    if (d_event) d_event->unsubscribe(*this);
}

Event::~Event() {
    // A subscriber may keep its connection longer than the event lives. Without this, its
    // disconnect would follow a dangling pointer.
    for (const Connection& slot : *d_slots) slot->d_event = nullptr;
}

// Returns the list of subscribers, which the caller may change. While the event is being fired,
// this is a copy, because the loop that calls the subscribers still reads the old list.
Event::Slots& Event::ownSlots() {
    if (d_slots.use_count() > 1) d_slots = std::make_shared<Slots>(*d_slots);
    return *d_slots;
}

Event::Connection Event::subscribe(uint32_t group, const SubscriberSlot& slot) {
    Connection connection = std::make_shared<BoundSlot>(group, slot, *this);
    Slots& slots = ownSlots();
    const auto behind = [](uint32_t wanted, const Connection& other) {
        return wanted < other->d_group;
    };
    // The new slot goes behind those of its own group: with groups 1, 2, 2, 5, a new slot of group
    // 2 lands at index 3.
    slots.insert(std::upper_bound(slots.begin(), slots.end(), group, behind), connection);
    return connection;
}

void Event::unsubscribe(const BoundSlot& slot) {
    Slots& slots = ownSlots();
    const auto found = std::find_if(slots.begin(), slots.end(),
                                    [&](const Connection& other) { return other.get() == &slot; });
    // A slot that is not in the list is ignored. Otherwise its pointer is cleared before the
    // erase, which may destroy the slot.
    if (found == slots.end()) return;
    (*found)->d_event = nullptr;
    slots.erase(found);
}

void Event::operator()(EventArgs& args) {
    // This second reference makes ownSlots copy the list if a subscriber changes it. Slots added
    // meanwhile are first called the next time, and connected() is asked right before each call
    // because an earlier subscriber may have disconnected a later one.
    const std::shared_ptr<const Slots> slots = d_slots;
    for (const Connection& slot : *slots)
        if (slot->connected() && slot->d_subscriber(args)) ++args.handled;
}

void EventSet::addEvent(const String& name) {
    d_nameLengths |= markOf(name);
    if (!d_events.try_emplace(name, name).second)
        throw AlreadyExistsException("An event named '" + name +
                                     "' already exists in the EventSet.");
}

Event* EventSet::getEventObject(const String& name, bool autoAdd) {
    if (autoAdd) {
        d_nameLengths |= markOf(name);
        return &d_events.try_emplace(name, name).first->second;
    }
    // A missing mark proves that there is no such event and saves the search. A mark that is
    // present proves nothing, so the map decides.
    if (!(d_nameLengths & markOf(name))) return nullptr;
    const auto found = d_events.find(name);
    return found == d_events.end() ? nullptr : &found->second;
}

Event::Connection EventSet::subscribeEvent(const String& name, const SubscriberSlot& slot) {
    return getEventObject(name, true)->subscribe(slot);
}

Event::Connection EventSet::subscribeEvent(const String& name, uint32_t group,
                                           const SubscriberSlot& slot) {
    return getEventObject(name, true)->subscribe(group, slot);
}

Event::Connection EventSet::subscribeScriptedEvent(const String& name, const String& function) {
    return getScriptModule().subscribeEvent(this, name, function);
}

Event::Connection EventSet::subscribeScriptedEvent(const String& name, uint32_t group,
                                                   const String& function) {
    return getScriptModule().subscribeEvent(this, name, group, function);
}

void EventSet::fireEvent(const String& name, EventArgs& args, const String& eventNamespace) {
    // The global set comes first and gets the same args. Muting this set does not silence it
    // there.
    if (GlobalEventSet* global = GlobalEventSet::getSingletonPtr())
        global->fireEvent(name, args, eventNamespace);
    fireEvent_impl(name, args);
}

void EventSet::fireEvent_impl(const String& name, EventArgs& args) {
    if (d_muted) return;
    if (Event* event = getEventObject(name)) (*event)(args);
}

void GlobalEventSet::fireEvent(const String& name, EventArgs& args, const String& eventNamespace) {
    // Calls fireEvent_impl, because EventSet::fireEvent would come back here. "Clicked" in the
    // namespace "Window" becomes "Window/Clicked".
    if (!getIterator().empty()) fireEvent_impl(eventNamespace + "/" + name, args);
}

}  // namespace GUI
