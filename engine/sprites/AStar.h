#pragma once

#include <algorithm>
#include <cstdint>
#include <vector>

#include "engine/core/Types.h"

namespace astar {

struct Grid {  // a cell of the map
    int x = 0;
    int y = 0;
    bool operator==(const Grid& o) const { return x == o.x && y == o.y; }
};

// The map on which sprites walk, with the blocked cells.
struct AMap {
    AMap() = default;
    AMap(int width, int height, const uint8_t* cells) : width(width), height(height), cells(cells) {
        UseWholeMap();
    }
    void UseWholeMap() { window = {0, 0, width, height}; }
    void UseAround(Grid centre, int wide, int high) {
        window = {std::max(0, centre.x - wide / 2), std::max(0, centre.y - high / 2),
                  std::min(width, centre.x + wide / 2), std::min(height, centre.y + high / 2)};
    }
    bool walkable(int x, int y) const {
        return window.Contains({x, y}) && !(cells[x + y * width] & mask);
    }

    int width = 0;
    int height = 0;
    const uint8_t* cells = nullptr;  // row by row; not owned
    uint32_t mask = 0;               // a cell with any of these bits is blocked
    Vendrake::CRECT window;          // a way may not leave this part of the map
};

// Finds the shortest way from cell to cell. Its memory is reused by the next search.
class AStar {
public:
    static constexpr int MaxWidth = 640;
    static constexpr int MaxHeight = 480;

    // `path` gets the cells of the way, without the start and with the target. Returns false and
    // leaves `path` unchanged if there is no way, the start is the target, or the map is larger
    // than the limits above.
    bool find(const AMap& map, Grid start, Grid target, std::vector<Grid>& path);

private:
    struct ANode {
        // Marks the last search that reached this cell, and whether that search is done with it.
        uint32_t stamp = 0;
        uint32_t parent = 0;  // the previous cell on the way from the start
        int cost = 0;
    };

    void Expand(const AMap& map, uint32_t node, Grid target);
    void Reach(Grid cell, uint32_t from, int cost, Grid target);
    uint32_t TakeNearest();

    std::vector<ANode> nodes_;
    uint32_t openStamp_ = 0;
    uint32_t closedStamp_ = 0;

    // The cells from which the search can continue, grouped by the estimated cost of the whole way.
    // One step increases this cost by 14 at most, so 16 lists are enough when they are reused in
    // turn.
    static constexpr int ListCount = 16;
    std::vector<uint32_t> open_[ListCount];
    int estimate_ = 0;
};

}  // namespace astar
