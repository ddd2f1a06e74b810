/*
 * Tests and moves circles and polygons, works out which of two objects stands behind the other,
 * and cuts areas into texture pieces. The polygon functions walk the closed border with the last
 * point as the first predecessor, so they need at least one point before they call back().
 * Extending a shape leaves the original alone and returns a new one. For drawing order, the
 * constructor of the sort area turns a ground line into grid coordinates once, and the comparison
 * then works on these areas.
 */
#include "engine/render/Shapes.h"

#include <algorithm>
#include <cmath>
#include <cstdint>

#include "engine/render/Renderer.h"
#include "util/WholeNumber.h"

namespace Vendrake {
namespace {

float dot(const FPOINT& a, const FPOINT& b) {
    return a.x * b.x + a.y * b.y;
}
float cross(const FPOINT& a, const FPOINT& b) {
    return a.x * b.y - a.y * b.x;
}
// The points must differ, because the way is divided by its length. VKPolygon::Extension() removes
// equal neighbours for this reason.
FPOINT directionOf(const CPOINT& from, const CPOINT& to) {
    const FPOINT way = toFloat(to) - toFloat(from);
    const float length = std::hypot(way.x, way.y);
    return {way.x / length, way.y / length};
}

float distanceToEdge(const FPOINT& point, const FPOINT& from, const FPOINT& to) {
    const FPOINT edge = to - from;
    const float length = dot(edge, edge);
    // Clamping makes an end of the edge the nearest place if the point lies beyond it. For the
    // edge (0, 0) to (10, 0) and the point (13, 4), 130 / 100 becomes 1, and the distance is 5. An
    // edge without length counts as its first point.
    const float part = length > 0 ? std::clamp(dot(edge, point - from) / length, 0.f, 1.f) : 0;
    return std::hypot(from.x + edge.x * part - point.x, from.y + edge.y * part - point.y);
}

// Positive if the points are in clockwise order on the screen.
float turnOf(const std::vector<CPOINT>& points) {
    // The sum is twice the enclosed area, with a sign for the direction. (0, 0), (10, 0), (10, 10)
    // gives 100.
    float area = 0;
    const CPOINT* last = &points.back();
    for (const CPOINT& point : points) {
        area += cross(toFloat(*last), toFloat(point));
        last = &point;
    }
    return area;
}

// Takes the whole rest as one piece unless the next power of two exceeds it by more than 64; then
// it takes half that power. So 300 becomes 256 and 44, while 488 stays whole. A length of 0 or
// less gives no pieces.
std::vector<int> splitLength(int length) {
    constexpr int Longest = 512;
    constexpr int GreatestWaste = 64;
    std::vector<int> pieces;
    while (length > 0) {
        int power = 1;
        while (power < length && power < Longest) power *= 2;
        int piece = std::min(length, Longest);
        if (power - length > GreatestWaste) piece = power / 2;
        pieces.push_back(piece);
        length -= piece;
    }
    return pieces;
}

// Compares two areas on one axis. Returns false only if the first area lies completely after the
// second.
bool reachesBehind(int start, int end, int otherStart, int otherEnd) {
    return start < otherStart || start <= otherEnd || end <= otherEnd;
}

int compare(int a, int b) {
    return (a > b) - (a < b);
}

}  // namespace

float VKCircle::DistanceTo(int x, int y) const {
    return std::hypot(float(x) - float(centre.x), float(y) - float(centre.y)) - float(radius);
}

// A negative distance shrinks the circle. The result is not null even if its radius falls below 1,
// so IsVaild() has to tell.
std::unique_ptr<VKIShape> VKCircle::Extension(int distance) const {
    return std::make_unique<VKCircle>(centre, radius + distance);
}

void VKCircle::Render(Renderer& renderer, const CRECT& view, VKCOLOR, VKFILLMODE,
                      int handle) const {
    if (handle == 0) return;
    const FPOINT at = toFloat(centre) + toFloat({radius, 0}) - toFloat({view.left, view.top});
    const auto reach = float(handle);
    renderer.DrawBox({at.x - reach, at.y - reach, at.x + reach, at.y + reach}, 0xFFFFFFFF);
}

// Counts how many edges a line from the point crosses. The point is inside if the number is odd.
bool VKPolygon::IsPointIn(int x, int y) const {
    if (points.size() < 2) return false;
    bool inside = false;
    const CPOINT* p = &points.back();
    for (const CPOINT& q : points) {
        // Tells on which side of the edge the point lies, without a division. Products of int
        // would overflow once the differences exceed about 46000.
        const bool crossed = (int64_t{q.x} - p->x) * (int64_t{y} - p->y) <
                             (int64_t{q.y} - p->y) * (int64_t{x} - p->x);
        // The edge counts only if its ends lie on different sides of the vertical line through the
        // point. Using >= for both ends counts a corner on that line once, not twice. The second
        // test allows for the edge's direction, so that only edges at a greater y count.
        if ((p->x >= x) != (q.x >= x) && (p->x >= q.x) != crossed) inside = !inside;
        p = &q;
    }
    return inside;
}

float VKPolygon::DistanceTo(int x, int y) const {
    if (points.empty()) return 0;
    const FPOINT point = toFloat({x, y});
    float least = std::numeric_limits<float>::max();
    const CPOINT* last = &points.back();
    for (const CPOINT& next : points) {
        least = std::min(least, distanceToEdge(point, toFloat(*last), toFloat(next)));
        last = &next;
    }
    return least;
}

std::unique_ptr<VKIShape> VKPolygon::Extension(int distance) const {
    std::vector<CPOINT> corners;
    for (const CPOINT& point : points)
        if (corners.empty() || point != corners.back()) corners.push_back(point);
    while (corners.size() > 1 && corners.front() == corners.back()) corners.pop_back();
    const size_t count = corners.size();
    if (count < 3) return nullptr;

    // For clockwise corners, the shifts below point inwards, so the distance changes its sign.
    // With distance 3, the corner (10, 0) of a square from (0, 0) to (10, 10) has the shift (-1,
    // 1) and moves to (13, -3).
    const float outwards = turnOf(corners) > 0 ? float(-distance) : float(distance);
    std::vector<CPOINT> moved(count);
    for (size_t i = 0; i < count; ++i) {
        const FPOINT before = directionOf(corners[(i + count - 1) % count], corners[i]);
        const FPOINT after = directionOf(corners[i], corners[(i + 1) % count]);
        const float turn = cross(before, after);
        // This is the edge's normal. The formula below would divide by almost 0 here.
        FPOINT shift{-before.y, before.x};  // for two edges in a straight line
        if (std::abs(turn) > 1e-4f)
            shift = {(after.x - before.x) / turn, (after.y - before.y) / turn};
        // Truncating the shift and not the sum gives steps of equal size in both directions: 2.8
        // becomes 2, and -2.8 becomes -2.
        moved[i] = {toWhole(corners[i].x + std::trunc(double{shift.x} * outwards)),
                    toWhole(corners[i].y + std::trunc(double{shift.y} * outwards))};
    }
    return std::make_unique<VKPolygon>(std::move(moved));
}

void LimitPlace(CPOINT& point) {
    // Up to this value, a float also holds every whole number exactly, so toFloat() loses nothing.
    constexpr int Farthest = 1 << 24;
    point = {std::clamp(point.x, -Farthest, Farthest), std::clamp(point.y, -Farthest, Farthest)};
}

void LimitPlace(CRECT& area) {
    CPOINT leftTop{area.left, area.top}, rightBottom{area.right, area.bottom};
    LimitPlace(leftTop);
    LimitPlace(rightBottom);
    area = {leftTop.x, leftTop.y, rightBottom.x, rightBottom.y};
}

CPOINT TransToDiamondRadix(int x, int y) {
    constexpr double SinusOf32Degrees = 0.5299192642332049;
    const int depth = toWhole(y / SinusOf32Degrees);
    // A step to the right raises the first coordinate and lowers the second, and a step down
    // raises both. (10, 0) becomes (5, -5).
    return {(x + depth) / 2, (depth - x) / 2};
}

SortBaseRectType::SortBaseRectType(const CPOINT& location, const VKBase& line, const CRECT& bounds)
    : bounds(bounds), baseY(location.y + (line.top + line.bottom) / 2) {
    // The left end supplies the left and bottom sides, the right end the other two. A level line
    // from -10 to 10 at the origin gives the area from (-5, -5) to (5, 5).
    const CPOINT left = TransToDiamondRadix(location.x + line.left, location.y + line.top);
    const CPOINT right = TransToDiamondRadix(location.x + line.right, location.y + line.bottom);
    foot = {left.x, right.y, right.x, left.y};
}

bool SortBaseRectType::IsBehind(const SortBaseRectType& other) const {
    const CRECT& a = foot;
    const CRECT& b = other.foot;
    if (!IsRectCross(bounds, other.bounds) || a == b) return false;
    // An object is behind if its area ends before the other begins on one axis, unless it lies
    // completely after it on the other axis.
    if (a.bottom <= b.top && reachesBehind(a.left, a.right, b.left, b.right)) return true;
    if (a.right <= b.left && reachesBehind(a.top, a.bottom, b.top, b.bottom)) return true;
    if (!IsRectCross(a, b)) return false;

    // From here on, the two areas overlap.
    const int top = compare(a.top, b.top);
    const int bottom = compare(a.bottom, b.bottom);
    const bool isNested = a.left < b.left ? a.right > b.right : a.right <= b.right;
    // One area spans the other from left to right, and both its ends are shifted the same way, so
    // the one with the smaller top is behind.
    if (isNested && top != 0 && top == bottom) return top < 0;

    // Rows stand for the tops and columns for the bottoms: smaller, equal, greater. In the marked
    // cases, one vertical range lies within the other, so left and right decide.
    constexpr bool IsBySides[3][3] = {
        {false, false, true}, {true, true, false}, {true, true, false}};
    if (IsBySides[top + 1][bottom + 1]) {
        if (a.left < b.left && a.right < b.right) return true;
        if (a.left > b.left && a.right > b.right) return false;
    }
    return baseY < other.baseY;
}

std::vector<CRECT> PartitionRectToPower2(const CRECT& area) {
    // Both lengths are split separately and then combined. An area of 300 by 600 gives widths 256
    // and 44 and heights 512 and 88, so four pieces. If one length is 0, there are none.
    const std::vector<int> widths = splitLength(area.Width());
    std::vector<CRECT> pieces;
    int top = 0;
    for (int height : splitLength(area.Height())) {
        int left = 0;
        for (int width : widths) {
            pieces.push_back({left, top, left + width, top + height});
            left += width;
        }
        top += height;
    }
    return pieces;
}

}  // namespace Vendrake
