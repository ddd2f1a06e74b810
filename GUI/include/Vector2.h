/*
 * Pairs two floats and combines them component by component; the compound operators and != are
 * built on the plain ones, so a change to those carries over.
 */
#pragma once

namespace GUI {

struct Vector2 {
    float d_x = 0;
    float d_y = 0;

    Vector2() = default;
    Vector2(float x, float y) : d_x(x), d_y(y) {}

    Vector2 operator+(const Vector2& v) const { return {d_x + v.d_x, d_y + v.d_y}; }
    Vector2 operator-(const Vector2& v) const { return {d_x - v.d_x, d_y - v.d_y}; }
    // Not a dot product: {2, 3} times {4, 5} is {8, 15}.
    Vector2 operator*(const Vector2& v) const { return {d_x * v.d_x, d_y * v.d_y}; }
    Vector2 operator*(float factor) const { return {d_x * factor, d_y * factor}; }
    Vector2& operator+=(const Vector2& v) { return *this = *this + v; }
    Vector2& operator-=(const Vector2& v) { return *this = *this - v; }
    bool operator==(const Vector2& v) const { return d_x == v.d_x && d_y == v.d_y; }
    bool operator!=(const Vector2& v) const { return !(*this == v); }
};

}  // namespace GUI
