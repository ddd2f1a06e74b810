/*
 * Fills the tables behind the inline sine, cosine and power functions, and defines the random
 * numbers and the geometry of points. The tables are filled when the program starts, so
 * initialisers of globals in other source files must not read them. Both forms of RandomNumber()
 * draw from one shared state, so the same seed and the same calls give the same numbers.
 */
#include "engine/particles/ParticleMath.h"

#include <algorithm>

namespace Vendrake {
namespace {

std::array<float, 451> makeSines() {
    std::array<float, 451> sines{};
    for (int degrees = 0; degrees < int(sines.size()); ++degrees)
        sines[degrees] = float(std::sin(degrees * std::acos(-1.0) / 180));
    return sines;
}

// Row 5, column 20 is 0.5 to the power of 0.5, about 0.707. Row 0 is all 1, even for a base of 0.
std::array<std::array<float, 42>, 11> makePowers() {
    std::array<std::array<float, 42>, 11> powers{};
    for (int row = 0; row < 11; ++row)
        // The last value is repeated, since GetPowfLerpValue() reads two neighbouring values.
        for (int column = 0; column < 42; ++column)
            powers[row][column] = std::pow(float(std::min(column, 40)) * 0.025f, float(row) * 0.1f);
    return powers;
}

uint64_t chance = 1;

uint32_t nextOf31Bits() {
    // Unsigned overflow wraps, which this generator needs. The upper bits are returned, because
    // the low ones repeat after a few steps.
    chance = chance * 6364136223846793005u + 1442695040888963407u;
    return uint32_t(chance >> 33);
}

}  // namespace

const std::array<float, 451> VK_SIN = makeSines();
const std::array<std::array<float, 42>, 11> VK_POWF = makePowers();

float Computer2VectorAngle(const FPOINT& a, const FPOINT& b) {
    const float lengths = VectorLength(a) * VectorLength(b);
    // Rounding can push the quotient just past 1, where acos() gives no number.
    return lengths > 0 ? std::acos(std::clamp((a.x * b.x + a.y * b.y) / lengths, -1.f, 1.f)) : 0;
}

void SeedRandomNumbers(uint64_t seed) {
    chance = seed;
}

int RandomNumber(int a, int b) {
    const int64_t least = std::min(a, b);
    // 64 bits hold the count even where the difference overflows an int. For 5 and 3 the count is
    // 3, and a draw of 7 gives 4.
    const int64_t count = std::max(a, b) - least + 1;
    return int(least + nextOf31Bits() % count);
}

float RandomNumber(float a, float b) {
    const float least = std::min(a, b);
    const float width = std::max(a, b) - least;
    // The largest draws round up to 2^31 as a float, so the upper end can occur. A tiny width
    // takes no draw.
    return width < 0.00001f ? least : least + float(nextOf31Bits()) * 0x1p-31f * width;
}

float ComputerDistance(const CPOINT& a, const CPOINT& b) {
    return VectorLength(toFloat(a) - toFloat(b));
}

float PointToLineMinDis(const CPOINT& point, const LINE& line) {
    const double x = line.from.x, y = line.from.y;
    const double dx = line.to.x - x, dy = line.to.y - y;
    const double along = dx * (point.x - x) + dy * (point.y - y), whole = dx * dx + dy * dy;
    // A line without length ends here, as `along` is then 0, so nothing is divided by zero. For
    // (0,0) to (10,0), the point (3,4) has 30 of 100 and a distance of 4.
    if (along <= 0) return ComputerDistance(point, line.from);
    if (along >= whole) return ComputerDistance(point, line.to);
    return ComputerDistance(point,
                            {toWhole(x + along * dx / whole), toWhole(y + along * dy / whole)});
}

bool PtInLine(const CPOINT& point, const LINE& line) {
    const auto isBetween = [](int value, int a, int b) {
        return std::min(a, b) < value && value < std::max(a, b);
    };
    // For (0,0) to (30,40), the way over (10,30) is about 54 instead of 50, so that point is too
    // far off.
    return isBetween(point.x, line.from.x, line.to.x) &&
           isBetween(point.y, line.from.y, line.to.y) &&
           std::abs(ComputerDistance(line.from, line.to) - ComputerDistance(line.from, point) -
                    ComputerDistance(line.to, point)) < 1.1f;
}

CPOINT Computer3BezierCurvePoint(float part, const CPOINT (&points)[4]) {
    const float rest = 1 - part;
    // The weights add up to 1; halfway they are 0.125, 0.375, 0.375 and 0.125.
    const float weights[] = {rest * rest * rest, 3 * part * rest * rest, 3 * part * part * rest,
                             part * part * part};
    FPOINT sum;
    for (int i = 0; i < 4; ++i) sum += toFloat(points[i]) * weights[i];
    return {toWhole(sum.x), toWhole(sum.y)};
}

void TransformPoint(std::vector<CPOINT>& points, float zoom, float degrees, int mirror) {
    const double angle = double{degrees} * RadiansOfDegree;
    const double cos = std::cos(angle), sin = std::sin(angle);
    const double signX = mirror == 1 || mirror == 3 ? -1 : 1;
    const double signY = mirror == 2 || mirror == 3 ? -1 : 1;
    for (CPOINT& point : points) {
        // The order matters: mirroring one axis before the rotation would reverse its direction.
        // (10,5) with zoom 2, 0 degrees and mirror 1 becomes (-20,10).
        const FPOINT scaled = toFloat(point) * zoom;
        point = {toWhole(signX * (scaled.x * cos - scaled.y * sin)),
                 toWhole(signY * (scaled.x * sin + scaled.y * cos))};
    }
}

}  // namespace Vendrake
