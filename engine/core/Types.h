#pragma once

#include <cmath>
#include <cstdint>
#include <memory>

namespace Vendrake {

struct CPOINT {
    int x = 0;
    int y = 0;
    template <class Archive> void fields(Archive& a) { a(x, y); }
    bool operator==(const CPOINT& o) const { return x == o.x && y == o.y; }
    bool operator!=(const CPOINT& o) const { return !(*this == o); }
    CPOINT operator+(const CPOINT& o) const { return {x + o.x, y + o.y}; }
    CPOINT operator-(const CPOINT& o) const { return {x - o.x, y - o.y}; }
};

struct FPOINT {
    float x = 0;
    float y = 0;
    template <class Archive> void fields(Archive& a) { a(x, y); }
};

// clang-format off
inline FPOINT operator+(const FPOINT& a, const FPOINT& b) { return {a.x + b.x, a.y + b.y}; }
inline FPOINT operator-(const FPOINT& a, const FPOINT& b) { return {a.x - b.x, a.y - b.y}; }
inline FPOINT operator*(const FPOINT& a, float factor) { return {a.x * factor, a.y * factor}; }
inline FPOINT& operator+=(FPOINT& a, const FPOINT& b) { return a = a + b; }
inline FPOINT& operator-=(FPOINT& a, const FPOINT& b) { return a = a - b; }
// clang-format on
inline FPOINT toFloat(const CPOINT& point) {
    return {float(point.x), float(point.y)};
}

// A point lies inside when left <= x < right and top <= y < bottom.
struct CRECT {
    int left = 0;
    int top = 0;
    int right = 0;
    int bottom = 0;
    template <class Archive> void fields(Archive& a) { a(left, top, right, bottom); }
    int Width() const { return right - left; }
    int Height() const { return bottom - top; }
    bool Contains(const CPOINT& p) const {
        return left <= p.x && p.x < right && top <= p.y && p.y < bottom;
    }
    bool operator==(const CRECT& o) const {
        return left == o.left && top == o.top && right == o.right && bottom == o.bottom;
    }
    bool operator!=(const CRECT& o) const { return !(*this == o); }
};

struct FRECT {
    float left = 0;
    float top = 0;
    float right = 0;
    float bottom = 0;
    template <class Archive> void fields(Archive& a) { a(left, top, right, bottom); }
    float Width() const { return right - left; }
    float Height() const { return bottom - top; }
    bool Contains(const FPOINT& p) const {
        return left <= p.x && p.x < right && top <= p.y && p.y < bottom;
    }
};

using VKCOLOR = uint32_t;  // 0xAARRGGBB, but the renderer draws RR as blue and BB as red

struct VKVECTOR3 {
    float x = 0;
    float y = 0;
    float z = 0;
    float Length() const { return std::hypot(x, y, z); }
};

struct VKVECTOR4 {
    float x = 0;
    float y = 0;
    float z = 0;
    float w = 0;
};

// A transformation in the plane, stored row by row. A point is a row vector: point * matrix.
struct VKMATRIX3 {
    float m[3][3] = {{1, 0, 0}, {0, 1, 0}, {0, 0, 1}};

    static VKMATRIX3 Scaling(float x, float y) { return {{{x, 0, 0}, {0, y, 0}, {0, 0, 1}}}; }
    static VKMATRIX3 Translation(float x, float y) { return {{{1, 0, 0}, {0, 1, 0}, {x, y, 1}}}; }
    static VKMATRIX3 Rotation(float radian) {
        const float cosine = std::cos(radian), sine = std::sin(radian);
        return {{{cosine, sine, 0}, {-sine, cosine, 0}, {0, 0, 1}}};
    }
};
// The combined transformation: `first` is applied first, then `second`.
inline VKMATRIX3 operator*(const VKMATRIX3& first, const VKMATRIX3& second) {
    VKMATRIX3 both;
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column)
            both.m[row][column] = first.m[row][0] * second.m[0][column] +
                                  first.m[row][1] * second.m[1][column] +
                                  first.m[row][2] * second.m[2][column];
    return both;
}
inline FPOINT VKVec3TransformCoord(const FPOINT& point, const VKMATRIX3& matrix) {
    const auto& m = matrix.m;
    const float w = point.x * m[0][2] + point.y * m[1][2] + m[2][2];
    return {(point.x * m[0][0] + point.y * m[1][0] + m[2][0]) / w,
            (point.x * m[0][1] + point.y * m[1][1] + m[2][1]) / w};
}

// The eight directions, clockwise on the screen.
enum VKDIRECTION {
    DIR_UP,
    DIR_UP_RIGHT,
    DIR_RIGHT,
    DIR_DOWN_RIGHT,
    DIR_DOWN,
    DIR_DOWN_LEFT,
    DIR_LEFT,
    DIR_UP_LEFT
};

// The line on the ground where an object stands, from (left, top) to (right, bottom). The world
// sorts objects by it for drawing.
struct VKBase {
    int left = 0;
    int top = 0;
    int right = 0;
    int bottom = 0;
};

// Shared ownership, and a reference without ownership. Copies may be used on different threads.
template <class T> using XHardRef = std::shared_ptr<T>;
template <class T> using XWeakRef = std::weak_ptr<T>;

}  // namespace Vendrake
