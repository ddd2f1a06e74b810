// The game's monotonic clock. A test can stop it with a ManualClock, and then let time pass as it
// likes.
#pragma once

#include <atomic>
#include <cmath>
#include <cstdint>
#include <ctime>

namespace platform {

class Clock {
public:
    // Time since an arbitrary moment. Setting the phone's date or time does not change it. Any
    // thread.
    static int64_t microseconds() {
        const int64_t held = held_.load(std::memory_order_relaxed);
        return held >= 0 ? held : real();
    }
    static int64_t milliseconds() { return microseconds() / 1000; }
    static double seconds() { return microseconds() * 1e-6; }

private:
    friend class ManualClock;

    // CLOCK_BOOTTIME also runs while the phone sleeps. CLOCK_MONOTONIC would stop then, and the
    // game's time with it.
    static int64_t real() {
        std::timespec now{};
        clock_gettime(CLOCK_BOOTTIME, &now);
        return int64_t{now.tv_sec} * 1'000'000 + now.tv_nsec / 1000;
    }

    static inline std::atomic<int64_t> held_{-1};
};

// Stops the clock as long as this object lives; time then passes only through advance().
class ManualClock {
public:
    ManualClock() { Clock::held_ = Clock::real(); }
    ~ManualClock() { Clock::held_ = -1; }
    ManualClock(const ManualClock&) = delete;
    ManualClock& operator=(const ManualClock&) = delete;

    void advance(double seconds) { Clock::held_ += std::llround(seconds * 1e6); }
};

}  // namespace platform
