// Measures how long it takes to measure, lay out and draw texts.
#include <benchmark/benchmark.h>

#include <unistd.h>

#include "GUI/include/FormattedRenderedString.h"
#include "GUI/include/RenderedStringParser.h"
#include "GUI/include/System.h"
#include "tests/GUI/FontFiles.h"
#include "tests/GUI/RecordingRenderer.h"

namespace GUI {
namespace {

// Provides a font, a parser and a geometry buffer, with which the benchmarks measure, draw, parse
// and wrap texts. Each benchmark creates its own set, so nothing is carried over between them. The
// members depend on each other in the order of their declaration: the font files and the system
// come before the font. The destructor ends the system before it deletes the folder of font files.
struct Texts {
    ~Texts() {
        System::destroy();
        std::filesystem::remove_all(root);
    }

    const std::filesystem::path root =
        std::filesystem::temp_directory_path() / ("TextBench-" + std::to_string(getpid()));
    FontFiles fontFiles{root};
    RecordingRenderer renderer;
    System& system = System::create(renderer, nullptr, nullptr, nullptr, nullptr, "", "");
    GeometryBuffer& buffer = renderer.createGeometryBuffer();
    Font& font = FontFiles::create();
    BasicRenderedStringParser parser;
};

// Mixes Chinese characters with digits and spaces, so that more than plain ASCII is measured.
const String Label = fromUtf8("\u7b49\u7ea7 25 \u7ecf\u9a8c");
String story(size_t length) {
    String text;
    // Every 17th character is a space, which gives words of 16 characters to wrap. The others run
    // through 500 different code points: for i = 100, 700 % 500 is 200, so the character is
    // 0x4EC8.
    for (size_t i = 0; i < length; ++i) text += i % 17 == 16 ? ' ' : utf32(0x4E00 + i * 7 % 500);
    return text;
}

void measureLabel(benchmark::State& state) {
    Texts t;
    for (auto _ : state) benchmark::DoNotOptimize(t.font.getTextExtent(Label));
}
BENCHMARK(measureLabel);

// An argument of 1 adds a border to the letters.
void drawLabel(benchmark::State& state) {
    Texts t;
    const Rect clip(0, 0, 1000, 1000);
    for (auto _ : state) {
        // Without the reset, the buffer would keep the letters of all earlier passes and grow
        // during the measurement.
        t.buffer.reset();
        t.font.drawText(t.buffer, Label, {10, 10}, &clip, ColourRect(0xFFFFFFFF), 0, 1, 1, false,
                        state.range(0) != 0, ColourRect(0xFF000000));
    }
}
BENCHMARK(drawLabel)->Arg(0)->Arg(1);

void parseLabel(benchmark::State& state) {
    Texts t;
    for (auto _ : state) benchmark::DoNotOptimize(t.parser.parse(Label, &t.font, nullptr));
}
BENCHMARK(parseLabel);

// Calls format() again for an unchanged text, as a window does when it is redrawn.
void formatAgain(benchmark::State& state) {
    Texts t;
    // The text is parsed once, outside the loop, so the time covers formatting alone. It is also
    // declared before the lines made from it, and so outlives them.
    const RenderedString text = t.parser.parse(story(state.range(0)), &t.font, nullptr);
    const auto lines = makeFormattedString(HorizontalTextFormatting::WordWrapLeftAligned, text);
    for (auto _ : state) {
        // The size is the same in each pass, in contrast to wrapStory.
        lines->format({300, 200});
        benchmark::DoNotOptimize(lines->getVerticalExtent());
    }
}
BENCHMARK(formatAgain)->Arg(100)->Arg(1000);

void wrapStory(benchmark::State& state) {
    Texts t;
    const RenderedString text = t.parser.parse(story(state.range(0)), &t.font, nullptr);
    const auto lines = makeFormattedString(HorizontalTextFormatting::WordWrapLeftAligned, text);
    float width = 300;
    for (auto _ : state) {
        // The width switches between 301 and 300, so it differs from the one before in each pass
        // and an earlier result for the same width cannot simply be kept.
        lines->format({width = 601 - width, 200});
        benchmark::DoNotOptimize(lines->getVerticalExtent());
    }
}
BENCHMARK(wrapStory)->Arg(100)->Arg(1000)->Arg(10000);

}  // namespace
}  // namespace GUI
