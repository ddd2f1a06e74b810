// How the opening of a dialog is measured, with the role of "master". All figures are processor
// time of the main thread in milliseconds, so they hold on a busy machine. They include the demo's
// server, and leave out the driver's pixels.
//
//   CPU    a later opening, up to the end of the frame that shows the server's answer
//   first  the first opening, until its pictures are drawn
//   worst  the longest frame in the second after that, in which it slides in and its lists grow
#include <benchmark/benchmark.h>

#include <algorithm>
#include <ctime>

#include "tests/game/AllScreens.h"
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

void openScreen(benchmark::State& state, const Screen& screen) try {
    Screens game;
    game.IgnoreBrokenWords();
    game.Enter("master");
    game.Wait(1000);

    measureFirst(state, game, screen);
    for (auto _ : state) {
        state.PauseTiming();
        screen.close();
        game.Frames();
        state.ResumeTiming();
        screen.open();
        game.Frames();
    }
} catch (const std::exception& failure) {
    state.SkipWithError(failure.what());
}

bool registerOpenings() {
    for (const Screen& screen : AllScreens())
        benchmark::RegisterBenchmark(("openScreen/" + screen.layout).c_str(), openScreen, screen)
            ->Iterations(Openings)
            ->Unit(benchmark::kMillisecond);
    return true;
}

[[maybe_unused]] const bool AreRegistered = registerOpenings();

}  // namespace
