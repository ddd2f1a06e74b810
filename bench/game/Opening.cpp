/*
 * Registers a benchmark for each screen and starts a new game for each run of it. The first
 * opening and the frames after it are timed by hand and become counters, while the benchmark loop
 * times later openings. The loop relies on that first opening: an iteration closes the screen
 * outside the timing, then opens it again.
 */
#include "bench/game/Opening.h"

#include <benchmark/benchmark.h>

#include <algorithm>
#include <ctime>

#include "tests/game/Screens.h"

namespace {

constexpr int FramesForPictures = 3;  // asked for, taken, drawn
constexpr int FramesInASecond = 45;
constexpr int Openings = 30;  // fixed, since each trial would start the game anew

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

void measureFirst(benchmark::State& state, Screens& game, const Screen& screen) {
    state.counters["first"] = millisecondsOf([&] {
        screen.open();
        game.Frames(FramesForPictures);
    });
    double worst = 0;
    for (int i = 0; i < FramesInASecond; ++i)
        worst = std::max(worst, millisecondsOf([&] { game.Frames(); }));
    state.counters["worst"] = worst;
}

// An exception, such as that of a dialog that does not open, becomes this benchmark's error, and
// the other benchmarks still run.
void openScreen(benchmark::State& state, const Screen& screen) try {
    Screens game;
    game.IgnoreBrokenWords();
    game.Enter("master");
    game.Wait(1000);

    measureFirst(state, game, screen);
    for (auto _ : state) {
        state.PauseTiming();
        screen.close();
        // This untimed frame keeps work left over from closing out of the next opening.
        game.Frames();
        state.ResumeTiming();
        screen.open();
        game.Frames();
    }
} catch (const std::exception& failure) {
    state.SkipWithError(failure.what());
}

}  // namespace

bool registerOpenings(const std::vector<Screen>& screens) {
    // The library copies `screen` into the benchmark, so the list need not outlive this call.
    for (const Screen& screen : screens)
        benchmark::RegisterBenchmark(("openScreen/" + screen.layout).c_str(), openScreen, screen)
            ->Iterations(Openings)
            ->Unit(benchmark::kMillisecond);
    return true;
}
