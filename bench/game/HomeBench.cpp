// From the start to the login screen, and a frame of the home screen on which nothing is touched.
#include <benchmark/benchmark.h>

#include "game/home/CMessagetipsDlg.h"
#include "tests/game/Screens.h"

namespace {

// With the window and its GL context, the tables, and the demo's server. All threads work on it,
// so the figure to read is the real time.
void startToLogin(benchmark::State& state) {
    for (auto _ : state) {
        auto game = std::make_unique<Screens>();
        state.PauseTiming();
        game.reset();
        state.ResumeTiming();
    }
}
BENCHMARK(startToLogin)->Iterations(10)->Unit(benchmark::kMillisecond);

// Both bars, the carousel at rest, and the notices that cross their bar.
void homeFrame(benchmark::State& state) {
    Screens game;
    game.IgnoreBrokenWords();
    game.Enter("master");
    while (!CMessagetipsDlg::m_sSingletonDlg) game.Frames();
    for (auto _ : state) game.Frames();
}
BENCHMARK(homeFrame)->Iterations(5000)->Unit(benchmark::kMillisecond);

}  // namespace
