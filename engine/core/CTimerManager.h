#pragma once

#include <cstdint>
#include <map>

namespace Vendrake {

class ITimer;

// Calls a function when a period has passed. Each timer fires at most once a frame. A repeating
// timer begins its next period when it has fired, even if that was late. Periods are in
// milliseconds. Main thread only.
class CTimerManager {
public:
    using Callback = void (*)(void* data);

    // Returns the id of the new timer. Ids are never 0 and never reused.
    uint32_t SetTimer(uint32_t period, Callback callback, void* data, bool repeat);
    bool KillTimer(uint32_t id);
    void ResetTimer(uint32_t id);  // starts its period again

    // Calls OnTimer() repeatedly until Cancel(). Scheduling the same timer again replaces its
    // period. Returns false unless the period is between 50 and 3,600,000 (an hour).
    bool Schedule(ITimer* timer, int period);
    bool Cancel(const ITimer* timer);

    void Tick();

private:
    struct CTimer {
        Callback callback;
        void* data;
        uint32_t period;
        bool repeats;
        int64_t due = 0;
    };

    std::map<uint32_t, CTimer> timers_;  // by id
    // Ids by due time. When a timer is deleted or reset, its old entry stays and is skipped later.
    std::multimap<int64_t, uint32_t> due_;
    uint32_t lastId_ = 0;
    // The earliest time at which a timer can be due; 0: any. Set during a tick, so that a timer
    // that is set meanwhile waits for the next tick.
    int64_t earliest_ = 0;
};

}  // namespace Vendrake
