// Measures the main thread's work on frames as processor time in milliseconds, which hardly depends
// on other programs. This includes the demo's server, but not the driver's time to fill pixels.
#pragma once

#include <algorithm>
#include <ctime>

#include "tests/game/Screens.h"

template <class Work> double millisecondsOf(const Work& work) {
    const auto now = [] {
        timespec time{};
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
        return double(time.tv_sec) * 1e3 + double(time.tv_nsec) / 1e6;
    };
    const double start = now();
    work();
    return now() - start;
}

inline double longestFrame(Screens& game, int frames) {
    double longest = 0;
    for (int i = 0; i < frames; ++i)
        longest = std::max(longest, millisecondsOf([&] { game.Frames(); }));
    return longest;
}
