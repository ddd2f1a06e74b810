/*
 * Searches a grid for the cheapest way with the A* method. find() closes the open cell with the
 * lowest estimate, Expand() looks at its neighbours, and Reach() notes better ways to them in
 * lists that TakeNearest() empties in order of cost. The parents noted in the cells then lead back
 * from the target.
 */
#include "engine/sprites/AStar.h"

#include <algorithm>
#include <cstdlib>

namespace astar {
namespace {

constexpr uint32_t None = ~0u;
// 7 / 5 is close to the square root of 2, the length of a diagonal step.
constexpr int StraightCost = 5;
constexpr int DiagonalCost = 7;

// Rows are always MaxWidth long, whatever the map's width, so (3, 2) becomes 1283.
uint32_t indexOf(Grid cell) {
    return uint32_t(cell.x + cell.y * AStar::MaxWidth);
}
Grid cellOf(uint32_t index) {
    return {int(index % AStar::MaxWidth), int(index / AStar::MaxWidth)};
}
// The cost of the way between two cells if no cell is blocked.
int distance(Grid a, Grid b) {
    // Cells 5 and 2 apart cost 29: two diagonal steps (14) and three straight ones (15).
    const auto [shorter, longer] = std::minmax({std::abs(a.x - b.x), std::abs(a.y - b.y)});
    return longer * StraightCost + shorter * (DiagonalCost - StraightCost);
}

}  // namespace

bool AStar::find(const AMap& map, Grid start, Grid target, std::vector<Grid>& path) {
    // The start only has to lie on the map and may be blocked, but the target must be walkable.
    if (map.width > MaxWidth || map.height > MaxHeight || start == target ||
        !Vendrake::CRECT{0, 0, map.width, map.height}.Contains({start.x, start.y}) ||
        !map.walkable(target.x, target.y))
        return false;

    nodes_.resize(MaxWidth * MaxHeight);
    // Two new stamps for each search make the entries of earlier searches count as unvisited, so
    // the nodes need no clearing.
    openStamp_ = closedStamp_ + 1;
    closedStamp_ += 2;
    if (closedStamp_ == 0) {  // the stamps have overflowed, so they start again
        nodes_.assign(nodes_.size(), {});
        openStamp_ = 1;
        closedStamp_ = 2;
    }
    for (auto& nodes : open_) nodes.clear();
    estimate_ = distance(start, target);

    const uint32_t first = indexOf(start), last = indexOf(target);
    nodes_[first] = {closedStamp_, first, 0};
    for (uint32_t node = first; node != last; node = TakeNearest()) {
        if (node == None) return false;
        Expand(map, node, target);
    }

    path.clear();
    for (uint32_t node = last; node != first; node = nodes_[node].parent)
        path.push_back(cellOf(node));
    std::reverse(path.begin(), path.end());
    return true;
}

// Visits the neighbours of a cell. A diagonal step needs both cells beside it to be free, so that
// no way cuts a corner.
void AStar::Expand(const AMap& map, uint32_t node, Grid target) {
    const auto [x, y] = cellOf(node);
    const int straight = nodes_[node].cost + StraightCost;
    const int diagonal = nodes_[node].cost + DiagonalCost;
    const bool up = map.walkable(x, y - 1), down = map.walkable(x, y + 1);
    const bool left = map.walkable(x - 1, y), right = map.walkable(x + 1, y);
    const auto reach = [&](bool isFree, int toX, int toY, int cost) {
        if (isFree) Reach({toX, toY}, node, cost, target);
    };
    reach(up && left && map.walkable(x - 1, y - 1), x - 1, y - 1, diagonal);
    reach(up, x, y - 1, straight);
    reach(up && right && map.walkable(x + 1, y - 1), x + 1, y - 1, diagonal);
    reach(left, x - 1, y, straight);
    reach(right, x + 1, y, straight);
    reach(down && left && map.walkable(x - 1, y + 1), x - 1, y + 1, diagonal);
    reach(down, x, y + 1, straight);
    reach(down && right && map.walkable(x + 1, y + 1), x + 1, y + 1, diagonal);
}

void AStar::Reach(Grid cell, uint32_t from, int cost, Grid target) {
    const uint32_t index = indexOf(cell);
    ANode& node = nodes_[index];
    // A cheaper way overwrites the node but leaves its old entry in a list. That entry has a
    // higher estimate, so it comes up after the node is closed, and TakeNearest() skips it.
    if (node.stamp == closedStamp_ || (node.stamp == openStamp_ && node.cost <= cost)) return;
    node = {openStamp_, from, cost};
    open_[(cost + distance(cell, target)) % ListCount].push_back(index);
}

uint32_t AStar::TakeNearest() {
    // The estimate never falls along a way, so looking only forwards is enough. After 16 empty
    // lists in a row, no open cell is left.
    for (int raised = 0; raised < ListCount; ++raised, ++estimate_) {
        std::vector<uint32_t>& nearest = open_[estimate_ % ListCount];
        while (!nearest.empty()) {
            const uint32_t node = nearest.back();
            nearest.pop_back();
            if (nodes_[node].stamp == closedStamp_) continue;  // already reached by a shorter way
            nodes_[node].stamp = closedStamp_;
            return node;
        }
    }
    return None;
}

}  // namespace astar
