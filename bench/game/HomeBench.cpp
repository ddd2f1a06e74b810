// Measures the start up to the login screen, frames in which the player does nothing, and a walk
// from page to page. "vertices" and "pixels" are the bytes that are uploaded to the graphics
// processor in an iteration.
#include <benchmark/benchmark.h>

#include "bench/game/LongestFrame.h"
#include "game/heroes/CHeroDlg.h"
#include "game/home/CMainControlDlg.h"
#include "game/home/CMessagetipsDlg.h"
#include "tests/platform/Uploads.h"

namespace {

// The start includes the window with its GL context, the tables and the demo's server. Read the
// column "Time": the column "CPU" leaves out the work of other threads.
void startToLogin(benchmark::State& state) {
    for (auto _ : state) {
        auto game = std::make_unique<Screens>();
        state.PauseTiming();
        game.reset();
        state.ResumeTiming();
    }
}
BENCHMARK(startToLogin)->Iterations(10)->Unit(benchmark::kMillisecond);

// Enters the home screen, and waits until its bar of notices opens.
void enterHome(Screens& game) {
    game.IgnoreBrokenWords();
    game.Enter("master");
    while (!CMessagetipsDlg::m_sSingletonDlg) game.Frames();
}

template <class Work> void measure(benchmark::State& state, const Work& work) {
    uploadedVertexBytes = uploadedPixelBytes = 0;
    for (auto _ : state) work();
    const auto average = [](size_t bytes) {
        return benchmark::Counter(double(bytes), benchmark::Counter::kAvgIterations);
    };
    state.counters["vertices"] = average(uploadedVertexBytes);
    state.counters["pixels"] = average(uploadedPixelBytes);
}

void homeFrame(benchmark::State& state) {
    Screens game;
    enterHome(game);
    measure(state, [&] { game.Frames(); });
}
BENCHMARK(homeFrame)->Iterations(5000)->Unit(benchmark::kMillisecond);

void heroListFrame(benchmark::State& state) {
    constexpr int FramesToFill = 350;  // the list grows by one row in each frame
    Screens game;
    enterHome(game);
    game.Open<CHeroDlg>().InitData();
    game.Frames(FramesToFill);
    measure(state, [&] { game.Frames(); });
}
BENCHMARK(heroListFrame)->Iterations(2000)->Unit(benchmark::kMillisecond);

// Measures one round through six pages that the player has seen before. "longest" is the longest
// frame, in milliseconds of processor time.
void walkRoundPages(benchmark::State& state) {
    constexpr int FramesOnPage = 60;
    Screens game;
    enterHome(game);
    double longest = 0;
    const auto walk = [&] {
        for (const auto page :
             {PageLineup, PageLadder, PageCampaign, PageStronger, PageRecruit, PageHome}) {
            CMainControlDlg::m_sSingletonDlg->SelectMainPage(page);
            longest = std::max(longest, longestFrame(game, FramesOnPage));
        }
    };
    walk();
    longest = 0;
    measure(state, walk);
    state.counters["longest"] = longest;
}
BENCHMARK(walkRoundPages)->Iterations(10)->Unit(benchmark::kMillisecond);

}  // namespace
