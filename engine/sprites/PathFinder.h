#pragma once

#include <vector>

#include "engine/sprites/AStar.h"

// Places here count in the units of the game's logic, of which a cell of the map has 16 x 16.
namespace astar {

Grid CellAt(float x, float y);

struct Direction {
    float dx = 0;
    float dy = 0;
    bool IsLike(const Direction& other) const;  // whatever their lengths
};

// A place, and the way on which it is reached.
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

// Finds the ways of all sprites on one map. Whoever asks sets the map's mask and window first.
class AFinder {
public:
    // The way to a target, or to where it is within range: first the points to walk to in straight
    // lines, and of a long way the rest as cells for smoothness2. The limit is that of smoothness2.
    // Without a way both stay as they are. Where no straight line leads there, the last list gets
    // all cells of the way.
    FindResult find(const Point& start, int x, int y, int limit, std::vector<Grid>& cells,
                    std::vector<Point>& points, float range, std::vector<Grid>* found = nullptr);

    // Takes cells from the front, as many as the limit says or all when it is 0, and adds the
    // points between which they lie in straight lines.
    void smoothness(const Point& start, std::vector<Grid>& cells, int limit,
                    std::vector<Point>& points) const;
    // The same until there is a point, or the cells end.
    void smoothness2(const Point& start, std::vector<Grid>& cells, int limit,
                     std::vector<Point>& points) const;

    // Shortens the last piece of a way by what is left of the range. False when the piece is not
    // needed at all.
    static bool outofrange(Point& end, float& range, const Point& before);
    // Ends a way where it comes within range of its end.
    static void outofrange(const Point& start, std::vector<Point>& points, float range);
    static void outofrange(const Point& start, std::vector<Grid>& cells, float range);

    LineResult linePixel(int x0, int y0, int x1, int y1) const;

    AMap map;

private:
    LineResult LineTo(const Point& from, int x, int y) const;

    AStar star_;
};

}  // namespace astar
