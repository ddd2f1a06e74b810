// Measures the adding of a line to a battle log that has 50 or 5,000 lines already.
#include <benchmark/benchmark.h>

#include "game/stages/campwar/CZhenyingFightDlg.h"
#include "GUI/include/elements/RichEditbox.h"
#include "tests/game/Screens.h"

namespace {

void campWarLogLine(benchmark::State& state) {
    Screens game;
    game.Enter("master");
    game.Open<CZhenyingFightDlg>();
    CampWarLog log;
    log.SetBox(&dynamic_cast<GUI::RichEditbox&>(
        game.WindowOf("zhenying/case/image/zhandou/zimage/zhanbao/zhanbaotext")));
    const auto write = [&log] { log.WriteBuff(L"Ada", 1, {}); };
    for (int line = 0; line < state.range(0); ++line) write();
    for (auto _ : state) write();
}
BENCHMARK(campWarLogLine)->Arg(50)->Arg(5000)->Iterations(50)->Unit(benchmark::kMicrosecond);

}  // namespace
