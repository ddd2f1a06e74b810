#pragma once
// Conversions from floating-point values to pixels, bytes and indexes. The results are clamped to
// the range of the type; not-a-number becomes 0.
#include <cmath>
#include <cstddef>
#include <cstdint>

#include "util/WholeNumber.h"

namespace GUI {

using ::toWhole;

// Rounds to the nearest pixel. A half is rounded away from zero.
inline int32_t toPixel(float value) {
    return toWhole<int32_t>(value + std::copysign(0.5, double{value}));
}
inline float pixelAligned(float value) {
    return static_cast<float>(toPixel(value));
}

// Converts a colour channel, which lies between 0 and 1, to a byte.
inline uint8_t toByte(float channel) {
    return toWhole<uint8_t>(channel * 255.0f);
}

// Converts to an index below `count`, or to 0 if `count` is 0.
inline size_t toIndex(double value, size_t count) {
    const size_t index = toWhole<size_t>(value);
    if (index < count) return index;
    return count == 0 ? 0 : count - 1;
}

}  // namespace GUI
