// Mathematics for particles: rotations, curves, random numbers and points. The sines and powers
// that each particle needs in every frame are read from tables.
#pragma once

#include <algorithm>
#include <array>
#include <cmath>
#include <cstring>
#include <vector>

#include "engine/particles/PSParameter.h"
#include "util/WholeNumber.h"

namespace Vendrake {

constexpr float DegreesOfRadian = 57.2958f;
constexpr float RadiansOfDegree = 0.0174533f;
constexpr float FullTurn = 6.2831853f;

inline float VectorLength(const FPOINT& vector) {
    return std::hypot(vector.x, vector.y);
}
inline bool IsEqualFloat(float a, float b) {
    return std::abs(a - b) < 0.00001f;
}
// If `least` is above `greatest`, the result is `greatest`.
template <class Number> Number NormalizeParam(Number value, Number least, Number greatest) {
    return std::min(std::max(value, least), greatest);
}
inline uint32_t FtoDW(float number) {  // the bits of the number
    uint32_t bits = 0;
    std::memcpy(&bits, &number, sizeof bits);
    return bits;
}

// The sines of 0 to 450 degrees. The cosine of an angle is found 90 entries further on.
extern const std::array<float, 451> VK_SIN;

inline int WholeTurn(int degrees) {  // returns 0 to 359
    degrees %= 360;
    return degrees < 0 ? degrees + 360 : degrees;
}
inline float VKSIN(int degrees) {
    return VK_SIN[WholeTurn(degrees)];
}
inline float VKCOS(int degrees) {
    return VK_SIN[WholeTurn(degrees) + 90];
}

// A rotation, clockwise on the screen.
struct Turn {
    Turn() = default;
    explicit Turn(int degrees) : cos(VKCOS(degrees)), sin(VKSIN(degrees)) {}
    // Does not round to whole degrees.
    static Turn Exact(float degrees) {
        const int whole = toWhole(degrees);
        const float rest = (degrees - float(whole)) * RadiansOfDegree;
        const Turn turn(whole);
        return {turn.cos - turn.sin * rest, turn.sin + turn.cos * rest};
    }
    FPOINT operator()(const FPOINT& point) const {
        return {point.x * cos - point.y * sin, point.x * sin + point.y * cos};
    }

    float cos = 1;
    float sin = 0;

private:
    Turn(float cos, float sin) : cos(cos), sin(sin) {}
};

// The angle of a direction on the screen, clockwise from straight up, in radians from 0 to a full
// turn.
inline float AngleFromUp(const FPOINT& direction) {
    const float angle = std::atan2(direction.x, -direction.y);
    return angle < 0 ? angle + FullTurn : angle;
}
// The angle between two vectors in radians. 0 when one of them has no length.
float Computer2VectorAngle(const FPOINT& a, const FPOINT& b);

// VK_POWF[i][j] is (j * 0.025) to the power of (i * 0.1). The last value of each row is repeated.
extern const std::array<std::array<float, 42>, 11> VK_POWF;

// Returns the weight of a start value, from 1 to 0, when the fraction `left` of a life remains.
// With a curve of 0.5, the weight changes evenly. Below 0.5 it changes late in the life, and above
// 0.5 early. Near a curve of 0 it stays 1, and near a curve of 1 it is always 0.
inline float GetPowfLerpValue(float left, float curve) {
    left = std::max(0.f, std::min(1.f, left));
    curve = std::max(0.f, std::min(1.f, curve));
    const bool isSooner = curve > 0.5f;
    if (isSooner) {
        left = 1 - left;
        curve = 1 - curve;
    }
    const float place = left * 40;
    const int column = int(place);
    const auto& row = VK_POWF[int(curve * 20)];
    const float value = row[column] + (place - float(column)) * (row[column + 1] - row[column]);
    return isSooner ? 1 - value : value;
}

// RandomNumber() returns a number between `a` and `b`, which may be in either order and are
// included. Main thread only.
int RandomNumber(int a, int b);
float RandomNumber(float a, float b);
void SeedRandomNumbers(uint64_t seed);

float ComputerDistance(const CPOINT& a, const CPOINT& b);
// The distance to the nearest point of the line. The fractions of that point's coordinates are cut
// off first.
float PointToLineMinDis(const CPOINT& point, const LINE& line);
// Whether the point is on the line or near it. Always false for horizontal and vertical lines.
bool PtInLine(const CPOINT& point, const LINE& line);
// The point on a curve at `part`, which runs from 0 at the first point to 1 at the last one.
CPOINT Computer3BezierCurvePoint(float part, const CPOINT (&points)[4]);
// Scales and rotates the points, and then mirrors x (1), y (2) or both (3).
void TransformPoint(std::vector<CPOINT>& points, float zoom, float degrees, int mirror);

}  // namespace Vendrake
