#pragma once

#include <cstdint>
#include <map>

namespace Vendrake {

class ITimer;

// Calls timers back each time their period has passed, at most once a frame, until they are
// cancelled. Main thread only.
class CTimerManager {
public:
    // The period is 50 milliseconds to an hour; anything else is refused.
    bool Schedule(ITimer* timer, int milliseconds);
    bool Cancel(const ITimer* timer);

    void Tick();

private:
    struct Entry {
        ITimer* timer;
        int period;
    };

    std::map<uint32_t, Entry> timers_;      // by id
    std::multimap<int64_t, uint32_t> due_;  // ids by time; those of cancelled timers are skipped
    uint32_t lastId_ = 0;
};

}  // namespace Vendrake
