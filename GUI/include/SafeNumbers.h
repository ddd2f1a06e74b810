#pragma once
// The one way from floating-point values to pixels, bytes and indexes: clamped to what the target
// holds, and not-a-number is 0.
#include <cmath>
#include <cstddef>
#include <cstdint>

#include "util/WholeNumber.h"

namespace GUI {

using ::toWhole;

// The nearest pixel, halves away from zero.
inline int32_t toPixel(float value) {
    return toWhole<int32_t>(value + std::copysign(0.5, double{value}));
}
inline float pixelAligned(float value) {
    return static_cast<float>(toPixel(value));
}

// A colour channel of 0 to 1 as a byte.
inline uint8_t toByte(float channel) {
    return toWhole<uint8_t>(channel * 255.0f);
}

// An index into count things, 0 when there are none.
inline size_t toIndex(double value, size_t count) {
    const size_t index = toWhole<size_t>(value);
    if (index < count) return index;
    return count == 0 ? 0 : count - 1;
}

}  // namespace GUI
