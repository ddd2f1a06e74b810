/*
 * Drives timers by hand, so that no test has to wait. The clock is moved first, then Tick() calls
 * what has become due; the managers are not handed the clock, so a ManualClock stands in for the
 * real one while it exists. Observers get their beat straight from OnSourceTimer(). The callbacks
 * are the hard part: they throw, cancel timers or destroy an observer whose turn is still to come.
 */
#include <gtest/gtest.h>

#include <functional>
#include <memory>
#include <stdexcept>
#include <string>
#include <tuple>

#include "engine/core/CTimerManager.h"
#include "engine/core/IRunnable.h"
#include "engine/core/TimerOB.h"
#include "platform/Clock.h"

namespace Vendrake {
namespace {

TEST(CTimerManager, FiresEachTimerOnceAFrameUntilItIsCancelled) {
    struct Timer : ITimer {
        void OnTimer() override {
            // Counting comes first, so a call that throws is counted too.
            ++fired;
            if (cancels) timers->Cancel(cancels);
            if (fails) throw std::runtime_error("expected by the test");
        }
        int fired = 0;
        ITimer* cancels = nullptr;
        CTimerManager* timers = nullptr;
        bool fails = false;
    };
    platform::ManualClock clock;
    CTimerManager timers;
    Timer steady, once, victim;
    once.timers = &timers;
    steady.fails = true;  // it throws each time, but must still be called again
    EXPECT_FALSE(timers.Schedule(nullptr, 100));
    EXPECT_FALSE(timers.Schedule(&steady, 49));
    EXPECT_FALSE(timers.Schedule(&steady, 3'600'001));
    EXPECT_TRUE(timers.Schedule(&steady, 100));
    EXPECT_TRUE(timers.Schedule(&once, 100));
    // The second call replaces the period of 60, or victim would fire at 99 milliseconds.
    for (int period : {60, 100}) EXPECT_TRUE(timers.Schedule(&victim, period));
    once.cancels = &victim;

    clock.advance(0.099);
    timers.Tick();
    EXPECT_EQ(steady.fired, 0);
    // Now 350 milliseconds have passed. The missed periods are not made up for: steady fires once,
    // and next at 450.
    clock.advance(0.251);
    timers.Tick();
    EXPECT_EQ(steady.fired, 1);
    EXPECT_EQ(victim.fired, 0) << "cancelled by a timer due at the same time";
    once.cancels = &once;
    clock.advance(0.1);
    timers.Tick();
    clock.advance(0.1);
    timers.Tick();
    EXPECT_EQ(steady.fired, 3);
    EXPECT_EQ(once.fired, 2) << "it cancelled itself";
    EXPECT_FALSE(timers.Cancel(&once));
    EXPECT_FALSE(timers.Cancel(nullptr));

    // In this manager, `other` gets the id that `steady` has in `timers`. Scheduling `steady` here
    // must not cancel `other`.
    CTimerManager next;
    Timer other;
    next.Schedule(&other, 100);
    next.Schedule(&steady, 100);
    clock.advance(0.1);
    next.Tick();
    EXPECT_EQ(other.fired, 1);
}

TEST(CTimerManager, PlainTimersFireOnceOrAgainAndCanBePutOff) {
    platform::ManualClock clock;
    CTimerManager timers;
    const auto count = [](void* counter) { ++*static_cast<int*>(counter); };
    const auto tick = [&](double seconds) {
        clock.advance(seconds);
        timers.Tick();
    };
    int once = 0, always = 0, late = 0;
    // A period of 0 is due at each Tick().
    const uint32_t first = timers.SetTimer(0, count, &once, false);
    timers.SetTimer(0, count, &always, true);
    const uint32_t putOff = timers.SetTimer(20, count, &late, false);
    tick(0.015);
    // The timer of 20 milliseconds starts anew at 15 and is due at 35, so the tick at 30 passes it
    // by and the one at 45 fires it.
    timers.ResetTimer(putOff);
    tick(0.015);
    EXPECT_EQ(std::tuple(once, always, late), std::tuple(1, 2, 0));
    tick(0.015);
    tick(0.1);
    EXPECT_EQ(std::tuple(once, always, late), std::tuple(1, 4, 1));
    EXPECT_FALSE(timers.KillTimer(first));
}

TEST(TimerOB, ObserversMayDieDuringABeat) {
    struct Observer : TimerOB {
        void OnTimer() override { beat(); }
        std::function<void()> beat;
    } first, last;
    auto second = std::make_unique<Observer>();
    std::string heard;
    // The first observer destroys the second in the middle of the beat, before its turn. The beat
    // must skip it and still reach the last.
    first.beat = [&] { second.reset(); };
    second->beat = [&] { heard += "second "; };
    last.beat = [&] { heard += "last "; };
    for (Observer* observer : {&first, second.get(), &last}) observer->AttachTimer();
    TimerOB::OnSourceTimer();
    last.DetachTimer();
    TimerOB::OnSourceTimer();
    EXPECT_EQ(heard, "last ");
}

}  // namespace
}  // namespace Vendrake
