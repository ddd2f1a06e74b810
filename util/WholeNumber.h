// Converts floating-point numbers to whole numbers. Use it instead of a cast.
#pragma once

#include <cmath>
#include <limits>

// Cuts the fraction off, clamps a number that the type cannot hold, and turns not-a-number into 0.
template <class Integer = int> Integer toWhole(double value) {
    using Limits = std::numeric_limits<Integer>;
    if (std::isnan(value)) return 0;
    if (value <= static_cast<double>(Limits::min())) return Limits::min();
    if (value >= static_cast<double>(Limits::max())) return Limits::max();
    return static_cast<Integer>(value);
}
