// What particles are reckoned with: turns, curves, chance and points. Turns of whole degrees and
// curves come from tables, since every particle needs several of them in each frame.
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
// Where the limits contradict each other, the greatest holds.
template <class Number> Number NormalizeParam(Number value, Number least, Number greatest) {
    return std::min(std::max(value, least), greatest);
}
inline uint32_t FtoDW(float number) {  // its bits
    uint32_t bits = 0;
    std::memcpy(&bits, &number, sizeof bits);
    return bits;
}

// The sines of 0 to 450 degrees, so that the cosines lie 90 further on.
extern const std::array<float, 451> VK_SIN;

inline int WholeTurn(int degrees) {  // to 0 to 359
    degrees %= 360;
    return degrees < 0 ? degrees + 360 : degrees;
}
inline float VKSIN(int degrees) {
    return VK_SIN[WholeTurn(degrees)];
}
inline float VKCOS(int degrees) {
    return VK_SIN[WholeTurn(degrees) + 90];
}

// Clockwise on the screen.
struct Turn {
    Turn() = default;
    explicit Turn(int degrees) : cos(VKCOS(degrees)), sin(VKSIN(degrees)) {}
    // Between whole degrees too.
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

// In radians from 0 to a full turn, clockwise from what points up on the screen.
inline float AngleFromUp(const FPOINT& direction) {
    const float angle = std::atan2(direction.x, -direction.y);
    return angle < 0 ? angle + FullTurn : angle;
}
// 0 when one of them has no length.
float Computer2VectorAngle(const FPOINT& a, const FPOINT& b);

// Row by row j * 0.025 to the power of 0, 0.1 and so on to 1.
extern const std::array<std::array<float, 42>, 11> VK_POWF;

// How much of its first value something still has when this part of a life, from 1 to 0, is left.
// With a curve of 0.5 it goes evenly; below that later, above that sooner.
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

// Between the two, in either order, and including them. Main thread only.
int RandomNumber(int a, int b);
float RandomNumber(float a, float b);
void SeedRandomNumbers(uint64_t seed);

float ComputerDistance(const CPOINT& a, const CPOINT& b);
// To the nearest whole point between the ends of the line.
float PointToLineMinDis(const CPOINT& point, const LINE& line);
// Lines that run straight across or down hold no point.
bool PtInLine(const CPOINT& point, const LINE& line);
// A part of the way, from 0 to 1, along the curve from the first point to the last.
CPOINT Computer3BezierCurvePoint(float part, const CPOINT (&points)[4]);
// Scales, turns, and then mirrors x (1), y (2) or both (3).
void TransformPoint(std::vector<CPOINT>& points, float zoom, float degrees, int mirror);

}  // namespace Vendrake
