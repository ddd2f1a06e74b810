/*
 * Cuts polygons into triangles, clips them to a rectangle, and fits a rectangle of a given shape
 * into another. The triangle code rests on one signed measure, whose sign tells the direction of a
 * turn: it gives the direction of the whole outline, shows which corners point outwards, and tests
 * whether a point lies in a triangle. The functions keep no state between calls.
 */
#include "engine/render/Polygons.h"

#include <algorithm>
#include <limits>

#include "util/WholeNumber.h"

namespace Vendrake {
namespace {

// Positive if the way from a to b to c turns clockwise on the screen.
float turn(const FPOINT& a, const FPOINT& b, const FPOINT& c) {
    // The result is twice the signed area of the triangle. With y pointing down, (0,0), (4,0),
    // (4,3) gives 4 * 3 - 0 * 4 = 12, which is clockwise. It is 0 when the points are in line.
    return (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x);
}

float areaOf(const std::vector<FPOINT>& polygon) {
    float area = 0;
    // Adds up a fan of triangles from the first corner. In a concave polygon some have the
    // opposite sign and cancel what lies outside.
    for (size_t i = 2; i < polygon.size(); ++i)
        area += turn(polygon[0], polygon[i - 1], polygon[i]);
    return area;
}

}  // namespace

bool isInTriangle(const FPOINT& point, const TRIANGLE& triangle) {
    const auto& [a, b, c] = triangle.corners;
    // Inside, the point is on the same side of all three edges. Both signs are accepted, so the
    // corners may run in either direction.
    const float sides[] = {turn(a, b, point), turn(b, c, point), turn(c, a, point)};
    return std::all_of(sides, sides + 3, [](float side) { return side > 0; }) ||
           std::all_of(sides, sides + 3, [](float side) { return side < 0; });
}

// Cuts off one corner after another, each time the one with the shortest possible cut.
bool DecomPolygon(std::vector<FPOINT> polygon, std::vector<TRIANGLE>& triangles) {
    constexpr size_t Most = 300;
    if (polygon.size() < 3 || polygon.size() > Most) return false;
    // One calculation is enough, since cutting off a corner does not reverse the direction of the
    // rest.
    const bool isClockwise = areaOf(polygon) > 0;
    const auto cornerAt = [&](size_t i) -> TRIANGLE {
        const size_t count = polygon.size();
        return {{polygon[(i + count - 1) % count], polygon[i], polygon[(i + 1) % count]}};
    };
    while (polygon.size() > 3) {
        size_t best = polygon.size();
        float shortest = std::numeric_limits<float>::max();
        for (size_t i = 0; i < polygon.size(); ++i) {
            const TRIANGLE corner = cornerAt(i);
            const auto& [before, at, after] = corner.corners;
            const float dx = after.x - before.x, dy = after.y - before.y;
            const float side = turn(before, at, after);
            // A corner can be cut only if it points outwards and no other corner lies inside its
            // triangle. Its own three points do not count, as they are on the border. The length
            // is compared first because it is the cheapest test.
            if (dx * dx + dy * dy >= shortest || side == 0 || (side > 0) != isClockwise ||
                std::any_of(polygon.begin(), polygon.end(),
                            [&](const FPOINT& other) { return isInTriangle(other, corner); }))
                continue;
            best = i;
            shortest = dx * dx + dy * dy;
        }
        if (best == polygon.size()) return false;
        triangles.push_back(cornerAt(best));
        polygon.erase(polygon.begin() + std::ptrdiff_t(best));
    }
    // With three corners left, the neighbours of corner 1 are 0 and 2, so this is the whole
    // remainder.
    triangles.push_back(cornerAt(1));
    return true;
}

bool DecomPolygon(std::vector<FPOINT> polygon, VKCOLOR colour, std::vector<TCVERTEX>& vertices) {
    // A separate list keeps `vertices` unchanged if the division fails halfway.
    std::vector<TRIANGLE> triangles;
    if (!DecomPolygon(std::move(polygon), triangles)) return false;
    for (const TRIANGLE& triangle : triangles)
        for (const FPOINT& corner : triangle.corners)
            vertices.push_back({corner.x, corner.y, 0, 1, colour});
    return true;
}

// Clips the polygon at one border of the area after the other.
std::vector<FPOINT> ClipPolygon(const FRECT& area, std::vector<FPOINT> polygon) {
    // Each function returns the distance of a point from one border, which is negative outside.
    using Inside = float (*)(const FRECT&, const FPOINT&);
    constexpr Inside Borders[] = {[](const FRECT& r, const FPOINT& p) { return p.x - r.left; },
                                  [](const FRECT& r, const FPOINT& p) { return p.y - r.top; },
                                  [](const FRECT& r, const FPOINT& p) { return r.right - p.x; },
                                  [](const FRECT& r, const FPOINT& p) { return r.bottom - p.y; }};
    for (const Inside inside : Borders) {
        std::vector<FPOINT> kept;
        for (size_t i = 0; i < polygon.size(); ++i) {
            const FPOINT& from = polygon[i];
            const FPOINT& to = polygon[(i + 1) % polygon.size()];
            const float before = inside(area, from), after = inside(area, to);
            if (before >= 0) kept.push_back(from);
            if ((before >= 0) == (after >= 0)) continue;
            // The signs differ here, so the divisor cannot be 0. From 2 inside to 6 outside, the
            // part is 2 / (2 + 6) = 0.25 of the way.
            const float part = before / (before - after);
            kept.push_back({from.x + (to.x - from.x) * part, from.y + (to.y - from.y) * part});
        }
        polygon = std::move(kept);
    }
    return polygon;
}

CRECT GetMaxRect(const CRECT& area, float ratio) {
    const float width = float(area.Width()), height = float(area.Height());
    const float x = float(area.left) + width / 2, y = float(area.top) + height / 2;
    // The area is too tall, so its full width is used: 100 by 100 with ratio 0.5 gives top 25 and
    // bottom 75. Otherwise the full height is used and the width is reduced.
    if (height > width * ratio)
        return {area.left, toWhole(y - width * ratio / 2), area.right,
                toWhole(y + width * ratio / 2)};
    return {toWhole(x - height / ratio / 2), area.top, toWhole(x + height / ratio / 2),
            area.bottom};
}

}  // namespace Vendrake
