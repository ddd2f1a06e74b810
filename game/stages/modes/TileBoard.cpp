/*
 * Deals pairs of pictures onto the inner cells and finds the routes that join two equal tiles. The
 * grid and the index of cells by picture describe the same tiles, so Put, Remove and Clear change
 * both together. Searches walk the index and test each pair through Routes, and FindLinkedPoints
 * keeps the first hit until one of its tiles goes or the board is cleared. BuildGrid does not
 * check that a move exists; EnsureMove does that.
 */
#include "game/stages/modes/TileBoard.h"

#include <algorithm>

namespace {

int LengthOf(const TileBoard::Route& route) {
    int length = 0;
    for (size_t i = 1; i < route.size(); ++i)
        length += std::abs(route[i].row - route[i - 1].row) +
                  std::abs(route[i].column - route[i - 1].column);
    return length;
}

// Goes one cell nearer: 3 towards 7 gives 4, 7 towards 3 gives 6, and equal values stay.
int Towards(int from, int to) {
    return from + (to > from) - (to < from);
}

}  // namespace

// --- Laying the tiles

void TileBoard::Clear() {
    m_cells = {};
    m_positions.clear();
    m_linked.reset();
}

void TileBoard::BuildGrid(int pictures) {
    Clear();
    m_removed = 0;
    // With no pictures, the draw below would take a remainder by zero.
    if (pictures < 1) return;

    constexpr int Pairs = Tiles / 2;
    std::array<int, Pairs> numbers{};
    // Up to 24 pictures each get one pair first, and the other pairs are drawn. With 10 pictures,
    // pairs 0 to 9 get 1 to 10, and 14 pairs are random.
    for (int i = 0; i < Pairs; ++i) numbers[i] = (i < pictures ? i : Draw(pictures)) + 1;
    for (int i = 1; i < Pairs; ++i) std::swap(numbers[i], numbers[Draw(i + 1)]);
    for (const int picture : numbers) {
        Scatter(picture, true);
        Scatter(picture, true);
    }
}

void TileBoard::RebuildGrid() {
    // The copy is needed because Clear empties the grid before the tiles are scattered again.
    const auto cells = m_cells;
    Clear();
    for (const auto& row : cells)
        for (const int picture : row)
            if (picture != 0) Scatter(picture, false);
}

bool TileBoard::EnsureMove() {
    // An empty board counts as having a move, so the loop is not entered without tiles.
    if (FindLinkedPoints()) return false;
    do {
        RebuildGrid();
    } while (!FindLinkedPoints());
    return true;
}

// Draws cells until it hits an empty one, so at least one inner cell must be free. Rows come out
// as 1 to 8 and columns as 1 to 6, which spares the outer ring.
void TileBoard::Scatter(int picture, bool rowFirst) {
    Point cell;
    do {
        if (rowFirst) cell.row = Draw(Rows - 2) + 1;
        cell.column = Draw(Columns - 2) + 1;
        if (!rowFirst) cell.row = Draw(Rows - 2) + 1;
    } while (At(cell) != 0);
    Put(cell, picture);
}

void TileBoard::Put(Point cell, int picture) {
    // A cell outside the board throws here, before the index has changed.
    m_cells.at(cell.row).at(cell.column) = picture;
    m_positions[picture].push_back(cell);
}

void TileBoard::Remove(const Pair& tiles) {
    for (const Point cell : {tiles.first, tiles.second}) {
        const int picture = At(cell);
        // Skipping empty cells means that a tile passed twice is counted once.
        if (picture == 0) continue;
        std::vector<Point>& cells = m_positions[picture];
        cells.erase(std::find(cells.begin(), cells.end(), cell));
        // Without empty lists, an empty map means that no tile is left, which FindLinkedPoints
        // relies on.
        if (cells.empty()) m_positions.erase(picture);
        if (m_linked && (m_linked->first == cell || m_linked->second == cell)) m_linked.reset();
        m_cells[cell.row][cell.column] = 0;
        ++m_removed;
    }
}

int TileBoard::At(Point cell) const {
    const bool isInside =
        cell.row >= 0 && cell.row < Rows && cell.column >= 0 && cell.column < Columns;
    return isInside ? m_cells[cell.row][cell.column] : 0;
}

// --- Paths between two tiles

bool TileBoard::LineCheck(Point a, Point b) const {
    // Only the cells between the ends are tested, so both ends may hold tiles: from (2,1) to (2,4)
    // it looks at (2,2) and (2,3).
    if (a.row != b.row && a.column != b.column) return false;
    while (true) {
        a = {Towards(a.row, b.row), Towards(a.column, b.column)};
        if (a == b) return true;
        if (At(a) != 0) return false;
    }
}

bool TileBoard::IsOpen(const Route& route) const {
    for (size_t i = 1; i < route.size(); ++i) {
        const bool isCorner = i + 1 < route.size();
        if (!LineCheck(route[i - 1], route[i]) || (isCorner && At(route[i]) != 0)) return false;
    }
    return true;
}

// If there is a straight route, returns only that one. Otherwise returns the routes with one or two
// corners.
std::vector<TileBoard::Route> TileBoard::Routes(Point a, Point b) const {
    if (LineCheck(a, b)) return {Route{a, b}};
    std::vector<Route> routes;
    const auto offer = [&](Point first, Point second) {
        Route route{a, first, second, b};
        // A corner that falls on an end is dropped, which leaves a route with one corner.
        // Otherwise IsOpen would reject it, because the tile at that end fills the corner.
        route.erase(std::unique(route.begin(), route.end()), route.end());
        if (IsOpen(route)) routes.push_back(route);
    };
    // The loops include the outer ring, so a route may run around the tiles.
    for (int row = 0; row < Rows; ++row) offer({row, a.column}, {row, b.column});
    for (int column = 0; column < Columns; ++column) offer({a.row, column}, {b.row, column});
    return routes;
}

TileBoard::Route TileBoard::FindShortRoad(Point a, Point b) const {
    if (At(a) != At(b)) return {};
    const std::vector<Route> routes = Routes(a, b);
    if (routes.empty()) return {};
    return *std::min_element(routes.begin(), routes.end(), [](const Route& x, const Route& y) {
        return LengthOf(x) < LengthOf(y);
    });
}

TileBoard::Route TileBoard::PointCheck(Point a, Point b) const {
    const std::vector<Route> routes = Routes(a, b);
    return routes.empty() ? Route() : routes.front();
}

std::vector<TileBoard::Pair> TileBoard::SearchLinkedPoints() const {
    std::vector<Pair> pairs;
    for (const auto& [picture, cells] : m_positions)
        for (size_t i = 0; i < cells.size(); ++i)
            for (size_t j = i + 1; j < cells.size(); ++j)
                if (!PointCheck(cells[i], cells[j]).empty()) pairs.emplace_back(cells[i], cells[j]);
    return pairs;
}

bool TileBoard::FindLinkedPoints() {
    // Removing other tiles only empties cells, so a kept pair stays joined.
    if (m_linked || m_positions.empty()) return true;
    const std::vector<Pair> pairs = SearchLinkedPoints();
    if (!pairs.empty()) m_linked = pairs.front();
    return !pairs.empty();
}

int RateResult(int result, const std::vector<int>& thresholds) {
    // The first match wins, so the order matters: with 90, 60, 30 a result of 75 gives 2, while 10
    // gives 1, just like 95.
    for (size_t i = 0; i < thresholds.size(); ++i)
        if (result >= thresholds[i]) return static_cast<int>(i) + 1;
    return 1;
}
