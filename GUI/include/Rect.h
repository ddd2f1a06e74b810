/*
 * Stores an area as its four edges, and derives width, height and centre from them on each call.
 * Resizing keeps the left and top edges in place, while moving keeps the size. Nothing here forces
 * the right edge to stay behind the left one, or the bottom below the top, so a size can be
 * negative. The functions that return a reference change the rectangle itself and allow chained
 * calls; the operators and getIntersection() leave it as it is.
 */
#pragma once
#include <algorithm>

#include "GUI/include/Size.h"
#include "GUI/include/Vector2.h"

namespace GUI {

// Usually in pixels. The left and top edges belong to the area, the right and bottom ones do not.
struct Rect {
    float d_left = 0;
    float d_top = 0;
    float d_right = 0;
    float d_bottom = 0;

    Rect() = default;
    Rect(float left, float top, float right, float bottom)
        : d_left(left), d_top(top), d_right(right), d_bottom(bottom) {}
    Rect(const Vector2& position, const Size& size)
        : Rect(position.d_x, position.d_y, position.d_x + size.d_width,
               position.d_y + size.d_height) {}

    float getWidth() const { return d_right - d_left; }
    float getHeight() const { return d_bottom - d_top; }
    Size getSize() const { return {getWidth(), getHeight()}; }
    Vector2 getPosition() const { return {d_left, d_top}; }
    Vector2 getCentre() const { return {(d_left + d_right) / 2, (d_top + d_bottom) / 2}; }

    void setWidth(float width) { d_right = d_left + width; }
    void setHeight(float height) { d_bottom = d_top + height; }
    void setSize(const Size& size) { *this = Rect(getPosition(), size); }
    // The size is read from the old edges before the assignment replaces them.
    void setPosition(const Vector2& position) { *this = Rect(position, getSize()); }

    // Adds the same distance to opposite edges, so the size stays: (0, 0, 10, 10) offset by (5, 2)
    // gives (5, 2, 15, 12).
    Rect& offset(const Vector2& by) { return *this = *this + Rect(by.d_x, by.d_y, by.d_x, by.d_y); }

    // Empty and at (0, 0) if the two do not overlap.
    Rect getIntersection(const Rect& r) const {
        // Rectangles that only share an edge count as separate. Without this test, those further
        // apart would give a negative size below.
        if (d_right <= r.d_left || d_left >= r.d_right || d_bottom <= r.d_top ||
            d_top >= r.d_bottom)
            return {};
        return {std::max(d_left, r.d_left), std::max(d_top, r.d_top), std::min(d_right, r.d_right),
                std::min(d_bottom, r.d_bottom)};
    }

    bool isPointInRect(const Vector2& p) const {
        // A point on the common edge of two neighbours is thus in just one of them, and an empty
        // rectangle contains no point.
        return p.d_x >= d_left && p.d_x < d_right && p.d_y >= d_top && p.d_y < d_bottom;
    }

    // These move the right and bottom edges.
    Rect& constrainSizeMax(const Size& largest) {
        if (getWidth() > largest.d_width) setWidth(largest.d_width);
        if (getHeight() > largest.d_height) setHeight(largest.d_height);
        return *this;
    }
    Rect& constrainSizeMin(const Size& smallest) {
        if (getWidth() < smallest.d_width) setWidth(smallest.d_width);
        if (getHeight() < smallest.d_height) setHeight(smallest.d_height);
        return *this;
    }
    Rect& constrainSize(const Size& largest, const Size& smallest) {
        // With most 50 and least 20, 80 becomes 50, 5 becomes 20 and 30 stays. `least` must not
        // exceed `most`.
        const auto limit = [](float value, float most, float least) {
            return value > most ? most : std::max(value, least);
        };
        setWidth(limit(getWidth(), largest.d_width, smallest.d_width));
        setHeight(limit(getHeight(), largest.d_height, smallest.d_height));
        return *this;
    }

    // Scales the position as well as the size: (10, 10, 20, 20) times 2 is (20, 20, 40, 40).
    Rect operator*(float factor) const {
        return {d_left * factor, d_top * factor, d_right * factor, d_bottom * factor};
    }
    // Adds edge by edge; this is not the union of two areas.
    Rect operator+(const Rect& r) const {
        return {d_left + r.d_left, d_top + r.d_top, d_right + r.d_right, d_bottom + r.d_bottom};
    }
    // Compares exactly, so edges that differ by a rounding error are unequal.
    bool operator==(const Rect& r) const {
        return d_left == r.d_left && d_top == r.d_top && d_right == r.d_right &&
               d_bottom == r.d_bottom;
    }
    bool operator!=(const Rect& r) const { return !(*this == r); }
};

}  // namespace GUI
