// Measures the sorting of a thousand sprites in a view into their drawing order.
#include <benchmark/benchmark.h>

#include <random>

#include "engine/world/RectTopologyList.h"

namespace Vendrake {
namespace {

constexpr int Sprites = 1000;

// The argument is how many of the sprites walk.
void sort(benchmark::State& state) {
    std::mt19937 random;
    std::vector<CPOINT> places(Sprites);
    for (CPOINT& place : places) place = {int(random() % 1280), int(random() % 960)};
    RectTopologyList list;
    std::vector<TopologySortBase> objects;
    for (auto _ : state) {
        objects.clear();
        for (int i = 0; i < Sprites; ++i) {
            CPOINT& at = places[i];
            if (i < state.range(0)) at.x += int(random() % 5) - 2, at.y += int(random() % 5) - 2;
            objects.push_back(
                {uint32_t(i),
                 nullptr,
                 {at, {-10, 0, 10, 0}, {at.x - 20, at.y - 500, at.x + 20, at.y + 100}}});
        }
        benchmark::DoNotOptimize(list.Dump(objects, true));
    }
}
BENCHMARK(sort)->Arg(0)->Arg(Sprites);

}  // namespace
}  // namespace Vendrake
