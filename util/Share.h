#pragma once

#include "util/WholeNumber.h"

// Converts a share to whole hundredths, or to other parts. It corrects rounding errors: 0.29 gives
// 29, although 0.29 * 100 is a little less than 29.
inline int partsOf(double share, int parts = 100) {
    constexpr double Rounding = 1e-4;  // above the rounding error of a single-precision share
    return toWhole(share * parts + Rounding);
}
