#pragma once

#include <vector>

#include "engine/sprites/AStar.h"

// Finds ways for sprites. Positions are in logic units: one is WorldLogicCoord::N map pixels wide
// and 1 map pixel high. A cell of the map is 16 logic units wide and high.
namespace astar {

Grid CellAt(float x, float y);

struct Direction {
    float dx = 0;
    float dy = 0;
    bool IsLike(const Direction& other) const;  // ignores the lengths
};

// A position, and the direction in which a sprite looks when it arrives or stands there.
struct Point {
    float x = 0;
    float y = 0;
    Direction direction;
    bool operator==(const Point& o) const {
        return x == o.x && y == o.y && direction.dx == o.direction.dx &&
               direction.dy == o.direction.dy;
    }
};

enum FindResult { PATH_FOUND = 0, NO_PATH = 1, WITHIN_RANGE = 2, ALREADY_THERE = 3 };
enum LineResult { LINE_FREE = 0, LINE_BLOCKED = 1, NO_LINE = 3 };

// Finds the ways of all sprites on one map. Since the sprites share `map`, a sprite sets the map's
// mask and the part to search before each search.
class AFinder {
public:
    // Finds the way to a target. With a `range`, the way ends where the target is at most about
    // this far away. `points` gets the points to walk to in straight lines. For a long way,
    // `points` may get only the beginning, and `cells` the rest, which must be passed to
    // smoothness2() when the sprite has reached the last point. If there is no way, `points` and
    // `cells` stay unchanged. `found`, if given, gets the cells of the way, unless a straight line
    // was enough.
    FindResult find(const Point& start, int x, int y, int limit, std::vector<Grid>& cells,
                    std::vector<Point>& points, float range, std::vector<Grid>* found = nullptr);

    // Takes up to `limit` cells from the front of `cells`, or all if `limit` is 0. Converts them to
    // points that are connected by straight lines, and appends these to `points`.
    void smoothness(const Point& start, std::vector<Grid>& cells, int limit,
                    std::vector<Point>& points) const;
    // Repeats smoothness() until `points` is no longer empty, or `cells` is empty.
    void smoothness2(const Point& start, std::vector<Grid>& cells, int limit,
                     std::vector<Point>& points) const;

    // Shortens the line from `before` to `end` by `range`. If the line is shorter than that,
    // returns false, and only reduces `range` by the length of the line.
    static bool outofrange(Point& end, float& range, const Point& before);
    // These shorten the last straight part of a way by about `range`, or remove it if it is
    // shorter. A sprite needs to go no further when its target is within `range`.
    static void outofrange(const Point& start, std::vector<Point>& points, float range);
    static void outofrange(const Point& start, std::vector<Grid>& cells, float range);

    LineResult linePixel(int x0, int y0, int x1, int y1) const;

    AMap map;

private:
    LineResult LineTo(const Point& from, int x, int y) const;

    AStar star_;
};

}  // namespace astar
