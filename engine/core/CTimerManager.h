#pragma once

#include <cstdint>
#include <map>

namespace Vendrake {

class ITimer;

// Calls back when a period has passed, at most once a frame for each timer. Periods are in
// milliseconds, and count from the moment at which they begin. Main thread only.
class CTimerManager {
public:
    using Callback = void (*)(void* data);

    // Answers the id, which is never 0 and never used again.
    uint32_t SetTimer(uint32_t period, Callback callback, void* data, bool repeat);
    bool KillTimer(uint32_t id);
    void ResetTimer(uint32_t id);  // its period begins anew

    // Repeats until it is cancelled, or scheduled anew. The period is 50 to an hour; anything else
    // is refused.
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

    std::map<uint32_t, CTimer> timers_;     // by id
    std::multimap<int64_t, uint32_t> due_;  // ids by time; those killed or reset are skipped
    uint32_t lastId_ = 0;
    int64_t earliest_ = 0;  // during a tick, the time after it: what is set then waits for the next
};

}  // namespace Vendrake
