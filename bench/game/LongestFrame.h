// How long the main thread works on a frame: its processor time in milliseconds, so that it holds
// on a busy machine. That includes the demo's server, and leaves out the driver's pixels.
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
