// Opens each dialog with the role of "master". The figures below are the main thread's processor
// time in milliseconds, which hardly depends on other programs. They include the demo's server, but
// not the driver's time to fill pixels.
//
//   CPU     a later opening, up to the end of the frame that shows the server's answer
//   first   the first opening, until its pictures are drawn
//   worst   the longest frame after that, while the dialog slides in and its lists grow
//   change  the longest frame after the role has got a hero and three items, while lists are full
#include <benchmark/benchmark.h>

#include <algorithm>
#include <array>

#include "bench/game/LongestFrame.h"
#include "game/home/shared/Screens.h"
#include "tests/game/AllScreens.h"

namespace {

constexpr int FramesForPictures = 3;  // to request, to receive and to draw them
constexpr int FramesToFill = 350;     // some lists grow by one row in each frame
constexpr int SomeHero = 9106;
// Without a fixed number, the benchmark library would try several, and start the game anew for
// each.
constexpr int Openings = 30;

void measureFirst(benchmark::State& state, Screens& game, const Screen& screen) {
    state.counters["first"] = millisecondsOf([&] {
        screen.open();
        game.Frames(FramesForPictures);
    });
    state.counters["worst"] = longestFrame(game, FramesToFill);
}

// Measures three times and keeps the median.
void measureChange(benchmark::State& state, Screens& game) {
    std::array<double, 3> times;
    for (double& time : times) {
        for (const int bag : {BagTypes::Items, BagTypes::Equipment, BagTypes::Skills})
            server::giveItem(game.Role(), MainRole().GetItemsByBag(bag).front()->m_nID);
        server::giveHero(game.Role(), SomeHero);
        time = longestFrame(game, FramesToFill);
    }
    std::sort(times.begin(), times.end());
    state.counters["change"] = times[1];
}

void openScreen(benchmark::State& state, const Screen& screen) try {
    Screens game;
    game.IgnoreBrokenWords();
    game.Enter("master");
    // `screen` may be open already: entering the world opens the home screen and its bars.
    screen.close();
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
    game.Frames(FramesToFill);
    measureChange(state, game);
} catch (const std::exception& failure) {
    state.SkipWithError(failure.what());
}

bool registerOpenings(const std::vector<Screen>& screens) {
    for (const Screen& screen : screens)
        benchmark::RegisterBenchmark(("openScreen/" + screen.layout).c_str(), openScreen, screen)
            ->Iterations(Openings)
            ->Unit(benchmark::kMillisecond);
    return true;
}

[[maybe_unused]] const bool AreRegistered =
    registerOpenings(ShellScreens()) && registerOpenings(AllScreens());

}  // namespace
