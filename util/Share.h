#pragma once

#include "util/WholeNumber.h"

// The whole hundredths of a share, or other parts: 29 for 0.29, though 0.29 * 100 falls short of
// it.
inline int partsOf(double share, int parts = 100) {
    constexpr double Rounding = 1e-4;  // of a single-precision share
    return toWhole(share * parts + Rounding);
}
