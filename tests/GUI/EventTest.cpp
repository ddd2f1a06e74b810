/*
 * Checks the order in which an event set calls its subscribers and what happens when subscriptions
 * change during a call. Small listeners add their letters to one shared string, so the order of
 * the calls can be read from it. Each listener can also run a function of the test in mid-event,
 * which is how subscribers leave, join or clear the set while it is fired.
 */
#include "GUI/include/Event.h"

#include <gtest/gtest.h>

#include <functional>

#include "GUI/include/Exceptions.h"

namespace GUI {
namespace {

// A subscriber that appends its name to `heard` and then calls the test's function `then`.
struct Listener {
    std::string* heard;
    char name;
    bool answer = true;
    std::function<void()> then = [] {};

    bool onEvent(const EventArgs&) {
        *heard += name;
        then();
        return answer;
    }
    // The slot points to this listener, which therefore has to outlive the subscription. In the
    // fixture, the set is declared last and so destroyed first.
    operator SubscriberSlot() { return {&Listener::onEvent, this}; }
};

class EventTest : public testing::Test {
protected:
    // Starts with an empty string, so the result covers this call alone. "Lamp" is the prefix
    // under which the global set knows the event.
    std::string fire(const String& name = "Clicked") {
        EventArgs args;
        heard.clear();
        set->fireEvent(name, args, "Lamp");
        handled = args.handled;
        return heard;
    }

    std::string heard;
    uint32_t handled = 0;
    Listener a{&heard, 'a'}, b{&heard, 'b'}, c{&heard, 'c'};
    std::unique_ptr<EventSet> set = std::make_unique<EventSet>();
};

// Lower groups come first, and subscribers without a group come last, even if they subscribed
// first. Within a group the order of subscription counts. Of four calls, the two of `a` answer
// false, so 2 are handled.
TEST_F(EventTest, RunsAllSubscribersByGroupAndOrder) {
    set->subscribeEvent("Clicked", a);
    set->subscribeEvent("Clicked", 5, b);
    set->subscribeEvent("Clicked", 1, c);
    set->subscribeEvent("Clicked", 5, a);
    a.answer = false;
    EXPECT_EQ(fire(), "cbaa");
    EXPECT_EQ(handled, 2u);
    EXPECT_EQ(fire("Moved"), "");
    EXPECT_FALSE(set->isEventPresent("Moved"));
}

TEST_F(EventTest, SkipsWhoLeavesWhileItIsFired) {
    const Event::Connection first = set->subscribeEvent("Clicked", a);
    const Event::Connection second = set->subscribeEvent("Clicked", b);
    set->subscribeEvent("Clicked", c);
    a.then = [&] {
        first->disconnect();
        second->disconnect();
    };
    EXPECT_EQ(fire(), "ac");
    EXPECT_FALSE(second->connected());
    EXPECT_EQ(fire(), "c");
}

TEST_F(EventTest, RunsWhoComesWhileItIsFiredTheNextTime) {
    set->subscribeEvent("Clicked", a);
    a.then = [&] {
        // Group 0 puts `b` before `a`, but only from the next call on.
        set->subscribeEvent("Clicked", 0, b);
        a.then = [] {};
    };
    EXPECT_EQ(fire(), "a");
    EXPECT_EQ(fire(), "ba");
}

TEST_F(EventTest, MayLoseAllItsEventsWhileItIsFired) {
    set->subscribeEvent("Clicked", a);
    set->subscribeEvent("Clicked", b);
    a.then = [&] {
        // `b` is dropped although its turn was still to come, and `c` belongs to a new event that
        // this call does not run.
        set->removeAllEvents();
        set->subscribeEvent("Clicked", c);
    };
    EXPECT_EQ(fire(), "a");
    EXPECT_EQ(fire(), "c");
}

TEST_F(EventTest, LeavesConnectionsValidWhenItGoes) {
    const Event::Connection connection = set->subscribeEvent("Clicked", a);
    Event::ScopedConnection scoped = set->subscribeEvent("Clicked", b);
    EXPECT_TRUE(connection->connected() && scoped.connected());
    set.reset();
    EXPECT_FALSE(connection->connected() || scoped.connected());
    // Disconnecting after the set is gone must do no harm.
    connection->disconnect();
}

TEST_F(EventTest, ScopedConnectionsEndWithTheirHolder) {
    {
        Event::ScopedConnection binding = set->subscribeEvent("Clicked", a);
        EXPECT_EQ(fire(), "a");
        binding = set->subscribeEvent("Clicked", b);  // this ends the first connection
        EXPECT_EQ(fire(), "b");
    }
    EXPECT_EQ(fire(), "");
}

TEST_F(EventTest, SharesOneSlotBetweenEvents) {
    const SubscriberSlot slot = a;
    set->subscribeEvent("Clicked", slot)->disconnect();
    set->subscribeEvent("Moved", slot);
    set->subscribeEvent("Moved", SubscriberSlot());  // this slot has no function to call
    EXPECT_EQ(fire("Moved"), "a");
}

// Muting a set silences its own subscribers only, so the global set has to be muted separately.
TEST_F(EventTest, TellsTheGlobalSetFirstEvenWhenMuted) {
    GlobalEventSet global;
    global.subscribeEvent("Lamp/Clicked", b);
    set->subscribeEvent("Clicked", a);
    EXPECT_EQ(fire(), "ba");
    set->setMutedState(true);
    EXPECT_EQ(fire(), "b");
    global.setMutedState(true);
    EXPECT_EQ(fire(), "");
}

TEST_F(EventTest, RefusesTheSameNameTwice) {
    set->addEvent("Clicked");
    EXPECT_NE(set->getEventObject("Clicked"), nullptr);
    EXPECT_THROW(set->addEvent("Clicked"), AlreadyExistsException);
    EXPECT_THROW(set->subscribeScriptedEvent("Clicked", "onClicked"), InvalidRequestException);
}

}  // namespace
}  // namespace GUI
