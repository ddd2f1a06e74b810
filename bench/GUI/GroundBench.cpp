// Measures basic operations on names, events and property texts.
#include <benchmark/benchmark.h>

#include "GUI/include/Event.h"
#include "GUI/include/PropertyHelper.h"

namespace GUI {
namespace {

// Times small operations that need no window or renderer: firing an event with and without a
// listener, making, copying, comparing and growing strings, and converting areas and colours from
// and to text. The inputs are prepared before the timed loops, except where making them is the
// thing measured. Results go through DoNotOptimize, so that the compiler cannot remove the work.
const String Name = "ScreenAreaChange";
const String Namespace = "Window";

bool onEvent(const EventArgs&) {
    return true;
}

// With an argument of 1, the window has listeners for other events.
void fireUnheard(benchmark::State& state) {
    // Declared before the window's set, so it outlives that set.
    GlobalEventSet global;
    EventSet window;
    if (state.range(0) != 0)
        for (const char* other : {"Clicked", "MouseClick", "WindowUpdated", "TextChanged"})
            window.subscribeEvent(other, onEvent);
    EventArgs args;
    for (auto _ : state) window.fireEvent(Name, args, Namespace);
}
BENCHMARK(fireUnheard)->Arg(0)->Arg(1);

void fireHeard(benchmark::State& state) {
    GlobalEventSet global;
    EventSet window;
    window.subscribeEvent(Name, onEvent);
    EventArgs args;
    for (auto _ : state) window.fireEvent(Name, args, Namespace);
    benchmark::DoNotOptimize(args.handled);
}
BENCHMARK(fireHeard);

void nameFromLiteral(benchmark::State& state) {
    // The conversion from the literal happens in each pass, so its cost is part of the result.
    for (auto _ : state) benchmark::DoNotOptimize(String("GameLook/FrameWindow"));
}
BENCHMARK(nameFromLiteral);

void copyName(benchmark::State& state) {
    for (auto _ : state) benchmark::DoNotOptimize(String(Name));
}
BENCHMARK(copyName);

void compareNameWithLiteral(benchmark::State& state) {
    // Both names have 16 characters and share the first ten, so neither their length nor their
    // first letter tells them apart.
    for (auto _ : state) benchmark::DoNotOptimize(Name == "ScreenAreaGlance");
}
BENCHMARK(compareNameWithLiteral);

void buildText(benchmark::State& state) {
    for (auto _ : state) {
        String text;
        // The text starts empty in each pass, so the time includes its growth to 1000 characters.
        for (int i = 0; i < 1000; ++i) text += static_cast<utf32>('a' + i % 26);
        benchmark::DoNotOptimize(text);
    }
}
BENCHMARK(buildText);

void readArea(benchmark::State& state) {
    // These are the same four values that writeArea turns into text.
    const String text = "{{0.25,10},{0.5,-20},{0.75,100.5},{1,0}}";
    for (auto _ : state) benchmark::DoNotOptimize(PropertyHelper::stringToURect(text));
}
BENCHMARK(readArea);

void writeArea(benchmark::State& state) {
    const URect area({0.25f, 10}, {0.5f, -20}, {0.75f, 100.5f}, {1, 0});
    for (auto _ : state) benchmark::DoNotOptimize(PropertyHelper::urectToString(area));
}
BENCHMARK(writeArea);

void readColours(benchmark::State& state) {
    const String text = "tl:FF112233 tr:FF112233 bl:FF445566 br:FF445566";
    for (auto _ : state) benchmark::DoNotOptimize(PropertyHelper::stringToColourRect(text));
}
BENCHMARK(readColours);

}  // namespace
}  // namespace GUI
