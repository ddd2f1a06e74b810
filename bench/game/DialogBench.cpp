// Measures the start of the user interface, and the opening of a dialog up to its first frame.
#include <benchmark/benchmark.h>

#include "config/XMLCONFIG.h"
#include "game/shell/login/CInitmilitaryDlg.h"
#include "tests/game/DemoUi.h"

namespace {

void start(benchmark::State& state) {
    for (auto _ : state) DemoUi().frame();
}
BENCHMARK(start)->Unit(benchmark::kMillisecond);

// Opens the dialog in which a player creates a role.
void openDialog(benchmark::State& state) {
    DemoUi game;
    XMLCONFIG::Initialize(L"/config/autoconfig", L"");
    for (auto _ : state) {
        CInitmilitaryDlg::GetSingletonDialogAndShowIt();
        game.frame();
        state.PauseTiming();
        CInitmilitaryDlg::CloseDialog();
        game.frame();
        state.ResumeTiming();
    }
    XMLCONFIG::Uninitialize();
}
BENCHMARK(openDialog)->Unit(benchmark::kMillisecond);

}  // namespace
