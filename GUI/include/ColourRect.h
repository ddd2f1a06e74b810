/*
 * Keeps one colour per corner of an area and derives the colours between them. getColourAtPoint()
 * blends along the width first and then along the height, and getSubRectangle() uses it to find
 * the corners of a part. The arithmetic operators treat the corners independently, which is enough
 * to blend two whole rectangles in an animation.
 */
#pragma once
#include "GUI/include/Colour.h"

namespace GUI {

// The colours of an area's four corners. Colours in between are blended.
struct ColourRect {
    colour d_top_left;
    colour d_top_right;
    colour d_bottom_left;
    colour d_bottom_right;

    ColourRect() = default;
    // Converts implicitly, so a single colour can be passed where a ColourRect is expected.
    ColourRect(const colour& all) : ColourRect(all, all, all, all) {}
    ColourRect(const colour& topLeft, const colour& topRight, const colour& bottomLeft,
               const colour& bottomRight)
        : d_top_left(topLeft),
          d_top_right(topRight),
          d_bottom_left(bottomLeft),
          d_bottom_right(bottomRight) {}

    void setColours(const colour& all) { *this = ColourRect(all); }
    // Each side shares its corners with its neighbours: after setTopAlpha(1) and setLeftAlpha(0),
    // the top left corner has alpha 0.
    void setTopAlpha(float alpha) { d_top_left.setAlpha(alpha), d_top_right.setAlpha(alpha); }
    void setBottomAlpha(float alpha) {
        d_bottom_left.setAlpha(alpha), d_bottom_right.setAlpha(alpha);
    }
    void setLeftAlpha(float alpha) { d_top_left.setAlpha(alpha), d_bottom_left.setAlpha(alpha); }
    void setRightAlpha(float alpha) { d_top_right.setAlpha(alpha), d_bottom_right.setAlpha(alpha); }
    void setAlpha(float alpha) { setTopAlpha(alpha), setBottomAlpha(alpha); }
    // The ones leave red, green and blue unchanged. Unlike setAlpha(), this keeps differences
    // between the corners: alphas 0.8 and 0.4 become 0.4 and 0.2 with factor 0.5.
    void modulateAlpha(float factor) { *this *= ColourRect(colour(1, 1, 1, factor)); }

    bool isMonochromatic() const {
        return d_top_left == d_top_right && d_top_left == d_bottom_left &&
               d_top_left == d_bottom_right;
    }

    // The colour at a point given as fractions of the width and height.
    colour getColourAtPoint(float x, float y) const {
        // With red 0 at the top left and 1 at the other corners, the point (0.25, 0.5) gets 0.25
        // from the top edge and 1 from the bottom edge, so 0.625.
        const colour top = d_top_left + (d_top_right - d_top_left) * x;
        const colour bottom = d_bottom_left + (d_bottom_right - d_bottom_left) * x;
        return top + (bottom - top) * y;
    }
    // Takes both horizontal fractions first, then both vertical ones. Blending between the new
    // corners gives the same gradient as that part of the whole area, apart from rounding.
    ColourRect getSubRectangle(float left, float right, float top, float bottom) const {
        return {getColourAtPoint(left, top), getColourAtPoint(right, top),
                getColourAtPoint(left, bottom), getColourAtPoint(right, bottom)};
    }

    ColourRect operator*(float factor) const {
        return {d_top_left * factor, d_top_right * factor, d_bottom_left * factor,
                d_bottom_right * factor};
    }
    ColourRect operator+(const ColourRect& r) const {
        return {d_top_left + r.d_top_left, d_top_right + r.d_top_right,
                d_bottom_left + r.d_bottom_left, d_bottom_right + r.d_bottom_right};
    }
    ColourRect& operator*=(const ColourRect& r) {
        d_top_left *= r.d_top_left;
        d_top_right *= r.d_top_right;
        d_bottom_left *= r.d_bottom_left;
        d_bottom_right *= r.d_bottom_right;
        return *this;
    }
    bool operator==(const ColourRect& r) const {
        return d_top_left == r.d_top_left && d_top_right == r.d_top_right &&
               d_bottom_left == r.d_bottom_left && d_bottom_right == r.d_bottom_right;
    }
    bool operator!=(const ColourRect& r) const { return !(*this == r); }
};

}  // namespace GUI
