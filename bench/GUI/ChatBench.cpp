// Measures how long a chat takes to add a line, and to find the component that is touched.
#include <benchmark/benchmark.h>

#include <unistd.h>

#include "GUI/include/System.h"
#include "GUI/include/WindowManager.h"
#include "tests/GUI/elements/RichEditboxLook.h"
#include "tests/GUI/FontFiles.h"
#include "tests/GUI/RecordingRenderer.h"

namespace GUI {
namespace {

// Builds a read-only rich edit box in a fresh GUI system, fills it with a chosen number of lines,
// and gives the benchmarks that box to append to or to search by position. The members set up the
// folder, fonts, renderer and system in the order of their declaration, before the constructor
// body creates the window. The destructor takes the system down first, while the renderer still
// exists, and then deletes the folder.
struct Chat {
    explicit Chat(int64_t lines) {
        FontFiles::create();
        addRichEditboxType("Chat");
        box = static_cast<RichEditbox*>(WindowManager::getSingleton().createWindow("Chat", "chat"));
        box->setArea({{0, 0}, {0, 0}, {0, 400}, {0, 300}});
        box->setReadOnly(true);
        for (int64_t i = 0; i < lines; ++i) takeLine();
    }
    ~Chat() {
        System::destroy();
        std::filesystem::remove_all(root);
    }
    void takeLine() {
        box->AppendText(text);
        box->AppendBreak();
        box->Refresh();
    }

    const std::filesystem::path root =
        std::filesystem::temp_directory_path() / ("ChatBench-" + std::to_string(getpid()));
    FontFiles fontFiles{root};
    RecordingRenderer renderer;
    System& system = System::create(renderer, nullptr, nullptr, nullptr, nullptr, "", "");
    const String text = fromUtf8("\u7b49\u7ea7 25: hello everybody");
    RichEditbox* box = nullptr;
};

void takeLine(benchmark::State& state) {
    Chat chat(state.range(0));
    for (auto _ : state) chat.takeLine();
    state.counters["lines"] = double(chat.box->GetLineCount());
}
// Every pass adds a line, so the number of passes is fixed. Otherwise the final length of the chat
// would depend on how fast the code runs.
BENCHMARK(takeLine)->Arg(0)->Arg(5000)->Arg(99999)->Iterations(500)->Unit(benchmark::kMicrosecond);

void takeMarkup(benchmark::State& state) {
    Chat chat(5000);
    const String markup = "<N roleid=\"4294967296\" RoleName=\"Bo\"/><T t=\": hello\"/><B/>";
    for (auto _ : state) {
        chat.box->AppendParseText(markup);
        chat.box->Refresh();
    }
}
BENCHMARK(takeMarkup)->Iterations(500)->Unit(benchmark::kMicrosecond);

void touch(benchmark::State& state) {
    Chat chat(5000);
    float y = 0;
    // The height alternates between 299 and 0, so lookups hit the bottom and the top of the 300
    // pixel high box in turn.
    for (auto _ : state) benchmark::DoNotOptimize(chat.box->GetComponentByPos({10, y = 299 - y}));
}
BENCHMARK(touch)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace GUI
