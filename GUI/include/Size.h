/*
 * Holds a width and a height, which can be added and scaled without rounding or clamping.
 */
#pragma once

namespace GUI {

struct Size {
    float d_width = 0;
    float d_height = 0;

    Size() = default;
    Size(float width, float height) : d_width(width), d_height(height) {}

    Size operator+(const Size& s) const { return {d_width + s.d_width, d_height + s.d_height}; }
    Size operator*(float factor) const { return {d_width * factor, d_height * factor}; }
    // The comparison has no tolerance, so sizes that differ only by a rounding error are unequal.
    bool operator==(const Size& s) const { return d_width == s.d_width && d_height == s.d_height; }
    bool operator!=(const Size& s) const { return !(*this == s); }
};

}  // namespace GUI
