// Measures a frame in which three lines are added to a chat of 5,000 lines.
#include <benchmark/benchmark.h>

#include "game/social/CNewChatDlg.h"
#include "tests/game/Screens.h"

namespace {

void busyChat(benchmark::State& state) {
    Screens game;
    game.IgnoreBrokenWords();
    game.Enter("master");
    game.Open<CNewChatDlg>();
    dravel::gsp::msg::SSendChatMsg news;
    news.messages = {{L"Linnet", L"Who is coming along to the Ladder? 一起去打天梯吧。"}};
    for (int line = 0; line < 5000; ++line) CNewChatDlg::AddChatMsgs(news);
    game.Wait(1000);
    for (auto _ : state) {
        for (int line = 0; line < 3; ++line) CNewChatDlg::AddChatMsgs(news);
        game.Frames();
    }
}
BENCHMARK(busyChat)->Iterations(100)->Unit(benchmark::kMillisecond);

}  // namespace
