/*
 * Finds a way over a grid of cells and returns it as points joined by straight lines. find() first
 * tries one direct line, and only if that is blocked does it search for cells, which smoothness()
 * merges into longer lines. The outofrange() functions shorten the end of the way by the wanted
 * range. Of a long way, some cells may remain, which the caller converts later with smoothness2().
 * The caller sets the map's mask and area beforehand.
 */
#include "engine/sprites/PathFinder.h"

#include <algorithm>
#include <cmath>
#include <optional>

#include "util/WholeNumber.h"

namespace astar {
namespace {

constexpr int CellSize = 16;
// A way with up to this number of cells is converted to points in one step. A longer way may need
// several steps.
constexpr size_t ShortPath = 24;

int nearest(float value) {
    return toWhole(value + 0.5f);
}
Direction between(const Point& from, const Point& to) {
    return {to.x - from.x, to.y - from.y};
}
Point centreOf(Grid cell) {
    return {float(cell.x * CellSize + CellSize / 2), float(cell.y * CellSize + CellSize / 2), {}};
}

}  // namespace

// Moves the end back by the range. If the line is too short, returns false and leaves in `range`
// what is still to be removed: a line of 10 with a range of 4 is cut to 6, but with a range of 15
// it fails and leaves 5. A line of length 0 also fails, before the division.
bool AFinder::outofrange(Point& end, float& range, const Point& before) {
    if (range <= 0) return true;
    const Direction way = between(before, end);
    const float whole = std::hypot(way.dx, way.dy);
    const float walked = whole - range;
    range = -walked;
    if (range > 0) return false;
    end.x = before.x + way.dx * walked / whole;
    end.y = before.y + way.dy * walked / whole;
    return true;
}

void AFinder::outofrange(const Point& start, std::vector<Point>& points, float range) {
    if (points.empty() || range < 1) return;
    const Point& before = points.size() > 1 ? points[points.size() - 2] : start;
    // If the last line is shorter than the range, the way ends at the point before it, which is
    // already near enough. The rest of the range is not used.
    if (!outofrange(points.back(), range, before)) points.pop_back();
}

// Removes cells from the end of the way until `range` is used up or the way turns.
void AFinder::outofrange(const Point& start, std::vector<Grid>& cells, float range) {
    if (cells.empty() || range < 1) return;
    Point end = centreOf(cells.back());
    cells.pop_back();
    std::optional<Direction> straight;
    while (!cells.empty()) {
        const Point before = centreOf(cells.back());
        const Direction way = between(before, end);
        if (!straight) straight = way;
        if (!way.IsLike(*straight) || outofrange(end, range, before)) break;
        end = before;
        cells.pop_back();
    }
    // The loop has removed the cell of the end, so it is put back, unless even the start is within
    // the range.
    if (!cells.empty() || outofrange(end, range, start)) cells.push_back(CellAt(end.x, end.y));
}

Grid CellAt(float x, float y) {
    return {toWhole(x) / CellSize, toWhole(y) / CellSize};
}

bool Direction::IsLike(const Direction& other) const {
    constexpr double NearlyOne = 0.99999988;
    // Compares the cosine of the angle without dividing; about 0.03 degrees are tolerated. A zero
    // vector is like nothing, not even itself.
    return double{dx} * other.dx + double{dy} * other.dy >
           NearlyOne * std::hypot(double{dx}, dy) * std::hypot(double{other.dx}, other.dy);
}

FindResult AFinder::find(const Point& start, int x, int y, int limit, std::vector<Grid>& cells,
                         std::vector<Point>& points, float range, std::vector<Grid>* found) {
    // A limit of 1 skips the direct line and always searches the cells.
    const LineResult line = limit == 1 ? LINE_BLOCKED : LineTo(start, x, y);
    if (line != LINE_BLOCKED) {
        cells.clear();
        points.clear();
        if (line == NO_LINE) return ALREADY_THERE;
        Point target{float(x), float(y), {float(x) - start.x, float(y) - start.y}};
        if (!outofrange(target, range, start)) return WITHIN_RANGE;
        points.push_back(target);
        return PATH_FOUND;
    }

    if (!star_.find(map, CellAt(start.x, start.y), {x / CellSize, y / CellSize}, cells))
        return NO_PATH;
    if (found) *found = cells;
    points.clear();
    // The last points of a long way are not known yet, so its cells are shortened before the
    // conversion. A short way is converted completely, and its last point can then be cut exactly.
    if (cells.size() > ShortPath) {
        outofrange(start, cells, range);
        smoothness2(start, cells, limit, points);
    } else {
        smoothness2(start, cells, 0, points);
        outofrange(start, points, range);
    }
    return points.empty() ? WITHIN_RANGE : PATH_FOUND;
}

void AFinder::smoothness2(const Point& start, std::vector<Grid>& cells, int limit,
                          std::vector<Point>& points) const {
    while (!cells.empty() && points.empty()) smoothness(start, cells, limit, points);
}

// Extends each straight line from cell to cell, until it would touch a blocked cell.
void AFinder::smoothness(const Point& start, std::vector<Grid>& cells, int limit,
                         std::vector<Point>& points) const {
    if (cells.empty()) return;
    const auto end =
        limit < 1 || size_t(limit) > cells.size() ? cells.end() : cells.begin() + limit;
    auto cell = cells.begin();
    Point from = start;
    Point to = centreOf(*cell);
    const auto isAway = [&] { return from.x != to.x || from.y != to.y; };
    const auto turnHere = [&] {
        // The direction is that of the line leading to the point; the sprite looks this way while
        // it walks there.
        to.direction = between(from, to);
        points.push_back(to);
        from = to;
    };
    while (++cell != end) {
        const Point next = centreOf(*cell);
        // If the next cell cannot be reached directly, the line ends at the last one that could,
        // and a new line starts there.
        if (isAway() && LineTo(from, nearest(next.x), nearest(next.y)) == LINE_BLOCKED) turnHere();
        to = next;
    }
    if (isAway()) turnHere();
    cells.erase(cells.begin(), end);
}

LineResult AFinder::LineTo(const Point& from, int x, int y) const {
    return linePixel(nearest(from.x), nearest(from.y), x, y);
}

// Follows the line along its longer axis, from one row or column of cells to the next. In each,
// testing the first and the last step is enough. The position on the other axis is a fixed-point
// number with 16 bits after the point.
LineResult AFinder::linePixel(int x0, int y0, int x1, int y1) const {
    const int64_t dx = int64_t{x1} - x0, dy = int64_t{y1} - y0;
    if (dx == 0 && dy == 0) return NO_LINE;
    const bool isFlat = std::abs(dx) >= std::abs(dy);
    const int64_t way = isFlat ? dx : dy;
    const int direction = way > 0 ? 1 : -1;
    // The movement on the other axis for each step, times 65536. For dx = 10 and dy = 5 it is
    // 32768, half a unit.
    int64_t slope = (isFlat ? dy : dx) * 65536 / way;
    if (slope < 0) --slope;
    const int64_t start = isFlat ? x0 : y0;
    // Adding about half a unit makes the later shift round to the nearest position.
    const int64_t startAcross = int64_t{isFlat ? y0 : x0} * 65536 + (way > 0 ? 0x7FFF : 0x8000);
    const auto isFree = [&](int64_t step) {
        const int along = int(start + direction * step) / CellSize;
        const int across = int((startAcross + direction * step * slope) >> 16) / CellSize;
        return isFlat ? map.walkable(along, across) : map.walkable(across, along);
    };

    const int64_t count = std::abs(way);
    for (int64_t first = 1, last; first <= count; first = last + 1) {
        const int64_t inCell = (start + direction * first) & (CellSize - 1);
        // The last step in the same row or column of cells. From x = 5 to the right, step 1 is at
        // 6, so the last is 1 + 15 - 6 = 10, at x = 15.
        last = std::min(count, first + (direction > 0 ? CellSize - 1 - inCell : inCell));
        // The other axis changes by no more than the longer one, so within these 16 steps the line
        // enters at most one further cell, which the last step then shows.
        if (!isFree(first) || !isFree(last)) return LINE_BLOCKED;
    }
    return LINE_FREE;
}

}  // namespace astar
