/*
 * Positions and sizes stay relative until asAbsolute() gets a base size, so one value can serve
 * parents of different sizes. The work passes downwards: a URect asks its two UVector2 corners,
 * and each corner asks its UDim parts, with x measured against the width and y against the height.
 * The operators pass down in the same way and never mix a scale with an offset.
 */
#pragma once
// Unified dimensions: a fraction of a size, such as the parent's, plus an offset in pixels.
#include "GUI/include/Rect.h"
#include "GUI/include/SafeNumbers.h"

namespace GUI {

struct UDim {
    float d_scale = 0;
    float d_offset = 0;

    UDim() = default;
    UDim(float scale, float offset) : d_scale(scale), d_offset(offset) {}

    // The scaled part is rounded to a whole pixel; the offset is added as it is.
    float asAbsolute(float base) const { return pixelAligned(base * d_scale) + d_offset; }

    UDim operator+(const UDim& d) const { return {d_scale + d.d_scale, d_offset + d.d_offset}; }
    UDim operator-(const UDim& d) const { return {d_scale - d.d_scale, d_offset - d.d_offset}; }
    // Multiplies scale by scale and offset by offset, so a factor must be given in both parts:
    // {0.5, 20} times {0.5, 0.5} is {0.25, 10}, but times {0.5, 0} it loses the offset.
    UDim operator*(const UDim& d) const { return {d_scale * d.d_scale, d_offset * d.d_offset}; }
    UDim& operator+=(const UDim& d) { return *this = *this + d; }
    UDim& operator-=(const UDim& d) { return *this = *this - d; }
    // Compares the parts exactly, not the pixels: {0.5, 0} and {0, 50} differ, although both give
    // 50 for a base of 100.
    bool operator==(const UDim& d) const { return d_scale == d.d_scale && d_offset == d.d_offset; }
    bool operator!=(const UDim& d) const { return !(*this == d); }
};

struct UVector2 {
    UDim d_x;
    UDim d_y;

    UVector2() = default;
    UVector2(const UDim& x, const UDim& y) : d_x(x), d_y(y) {}

    Vector2 asAbsolute(const Size& base) const {
        return {d_x.asAbsolute(base.d_width), d_y.asAbsolute(base.d_height)};
    }

    UVector2 operator+(const UVector2& v) const { return {d_x + v.d_x, d_y + v.d_y}; }
    UVector2 operator-(const UVector2& v) const { return {d_x - v.d_x, d_y - v.d_y}; }
    UVector2 operator*(const UDim& d) const { return {d_x * d, d_y * d}; }
    UVector2& operator+=(const UVector2& v) { return *this = *this + v; }
    UVector2& operator-=(const UVector2& v) { return *this = *this - v; }
    bool operator==(const UVector2& v) const { return d_x == v.d_x && d_y == v.d_y; }
    bool operator!=(const UVector2& v) const { return !(*this == v); }
};

struct URect {
    UVector2 d_min;
    UVector2 d_max;

    URect() = default;
    URect(const UVector2& min, const UVector2& max) : d_min(min), d_max(max) {}
    URect(const UDim& left, const UDim& top, const UDim& right, const UDim& bottom)
        : d_min(left, top), d_max(right, bottom) {}

    // Each edge is rounded by itself, so the width in pixels can differ from
    // getWidth().asAbsolute(). With a base width of 10, edges at scales 0.24 and 0.56 become 2 and
    // 6, which are 4 apart, while the width of 0.32 gives 3.
    Rect asAbsolute(const Size& base) const {
        const Vector2 min = d_min.asAbsolute(base), max = d_max.asAbsolute(base);
        return {min.d_x, min.d_y, max.d_x, max.d_y};
    }

    const UVector2& getPosition() const { return d_min; }
    UVector2 getSize() const { return d_max - d_min; }
    UDim getWidth() const { return d_max.d_x - d_min.d_x; }
    UDim getHeight() const { return d_max.d_y - d_min.d_y; }

    // getSize() is read from the old corners before the assignment replaces them; changing d_min
    // first would alter the size.
    void setPosition(const UVector2& position) { *this = {position, position + getSize()}; }
    void setSize(const UVector2& size) { d_max = d_min + size; }
    void setWidth(const UDim& width) { d_max.d_x = d_min.d_x + width; }
    void setHeight(const UDim& height) { d_max.d_y = d_min.d_y + height; }
    void offset(const UVector2& by) { *this = {d_min + by, d_max + by}; }

    URect operator+(const URect& r) const { return {d_min + r.d_min, d_max + r.d_max}; }
    // Multiplies both corners, so the position changes along with the size.
    URect operator*(const UDim& d) const { return {d_min * d, d_max * d}; }
    bool operator==(const URect& r) const { return d_min == r.d_min && d_max == r.d_max; }
    bool operator!=(const URect& r) const { return !(*this == r); }
};

// Four distances, one from each side, such as a margin.
struct UBox {
    UDim d_top;
    UDim d_left;
    UDim d_bottom;
    UDim d_right;

    UBox() = default;
    explicit UBox(const UDim& all) : UBox(all, all, all, all) {}
    // The order is top, left, bottom, right, unlike URect's left, top, right, bottom. The compiler
    // accepts a mix-up, because all four have the same type.
    UBox(const UDim& top, const UDim& left, const UDim& bottom, const UDim& right)
        : d_top(top), d_left(left), d_bottom(bottom), d_right(right) {}

    UBox operator+(const UBox& b) const {
        return {d_top + b.d_top, d_left + b.d_left, d_bottom + b.d_bottom, d_right + b.d_right};
    }
    UBox operator*(const UDim& d) const {
        return {d_top * d, d_left * d, d_bottom * d, d_right * d};
    }
    bool operator==(const UBox& b) const {
        return d_top == b.d_top && d_left == b.d_left && d_bottom == b.d_bottom &&
               d_right == b.d_right;
    }
    bool operator!=(const UBox& b) const { return !(*this == b); }
};

}  // namespace GUI
