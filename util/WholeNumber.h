// The one way from floating-point values to whole numbers.
#pragma once

#include <cmath>
#include <limits>

// The fraction is cut off, what the target cannot hold is clamped, and not-a-number is 0.
template <class Integer = int> Integer toWhole(double value) {
    using Limits = std::numeric_limits<Integer>;
    if (std::isnan(value)) return 0;
    if (value <= static_cast<double>(Limits::min())) return Limits::min();
    if (value >= static_cast<double>(Limits::max())) return Limits::max();
    return static_cast<Integer>(value);
}
