#pragma once

#include <cstdint>
#include <iterator>
#include <random>

namespace server {

// Repeatable random numbers: the same seed gives the same numbers with every compiler.
class Dice {
public:
    explicit Dice(uint32_t seed) : engine_(seed) {}

    // A number from low to high, both included.
    int between(int low, int high) {
        if (high <= low) return low;
        return static_cast<int>(low + static_cast<int64_t>(engine_() % (int64_t{high} - low + 1)));
    }
    bool chance(int percent) { return between(1, 100) <= percent; }
    // A random element of a container that is not empty.
    template <class Things> auto pick(const Things& things) {
        return *std::next(std::begin(things), between(0, static_cast<int>(std::size(things)) - 1));
    }

private:
    std::mt19937 engine_;
};

}  // namespace server
