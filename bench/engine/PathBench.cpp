// Measures the search for a path from corner to corner of the largest map.
#include <benchmark/benchmark.h>

#include <random>

#include "engine/sprites/PathFinder.h"

namespace astar {
namespace {

constexpr int Width = AStar::MaxWidth, Height = AStar::MaxHeight;

void search(benchmark::State& state, const std::vector<uint8_t>& cells) {
    AFinder finder;
    finder.map = AMap(Width, Height, cells.data());
    finder.map.mask = 1;
    std::vector<Grid> rest;
    std::vector<Point> points;
    for (auto _ : state)
        if (finder.find({8, 8, {}}, Width * 16 - 8, Height * 16 - 8, 0, rest, points, 0) !=
            PATH_FOUND)
            state.SkipWithError("no way");
    state.counters["points"] = double(points.size());
}

// The argument is how many of a hundred cells are blocked.
void scattered(benchmark::State& state) {
    std::mt19937 random;
    std::vector<uint8_t> cells(Width * Height);
    for (uint8_t& cell : cells) cell = int(random() % 100) < state.range(0);
    cells.front() = cells.back() = 0;
    search(state, cells);
}
BENCHMARK(scattered)->Arg(1)->Arg(5);

// One lake in the middle.
void lake(benchmark::State& state) {
    std::vector<uint8_t> cells(Width * Height);
    for (int y = 160; y < 320; ++y) std::fill_n(&cells[y * Width + 220], 200, 1);
    search(state, cells);
}
BENCHMARK(lake);

// Walls from top to bottom with a gap at one end: nearly every cell has to be looked at.
void walls(benchmark::State& state) {
    std::vector<uint8_t> cells(Width * Height);
    for (int x = 40; x < Width; x += 40)
        for (int y = 0; y < Height - 4; ++y)
            cells[(x / 40 % 2 ? y : Height - 1 - y) * Width + x] = 1;
    search(state, cells);
}
BENCHMARK(walls);

}  // namespace
}  // namespace astar
