#pragma once

#include <array>
#include <cstdint>
#include <cstdlib>
#include <functional>
#include <map>
#include <optional>
#include <utility>
#include <vector>

// The rules of the tile puzzle. Two tiles with the same picture can be removed when a path with at
// most two corners joins them through empty cells. The outer ring of cells stays empty.
class TileBoard {
public:
    static constexpr int Rows = 10;
    static constexpr int Columns = 8;
    static constexpr int Tiles = (Rows - 2) * (Columns - 2);

    struct Point {
        int row = -1;
        int column = -1;

        bool operator==(const Point& other) const {
            return row == other.row && column == other.column;
        }
    };
    using Pair = std::pair<Point, Point>;
    using Route = std::vector<Point>;  // both ends and the corners; empty: no route

    explicit TileBoard(std::function<uint32_t()> random = lrand48) : m_random(std::move(random)) {}

    void BuildGrid(int pictures);  // 24 pairs with pictures from 1 to `pictures`; 0: no tiles
    void RebuildGrid();            // shuffles the tiles that are left
    bool EnsureMove();             // shuffles until a move is possible; true if it had to
    void Put(Point cell, int picture);
    void Remove(const Pair& tiles);

    int At(Point cell) const;  // 0 for an empty cell, and outside the board
    int Removed() const { return m_removed; }

    // Whether a straight way through empty cells joins the two cells.
    bool LineCheck(Point a, Point b) const;
    Route FindShortRoad(Point a, Point b) const;  // the shortest route; none for different pictures
    Route PointCheck(Point a, Point b) const;     // the first route found, whatever the pictures
    bool FindLinkedPoints();  // true when a move is possible, or when no tile is left
    std::vector<Pair> SearchLinkedPoints() const;
    void KeepLinked(const Pair& tiles) { m_linked = tiles; }

private:
    void Clear();
    int Draw(int below) { return static_cast<int>(m_random() % below); }
    void Scatter(int picture, bool rowFirst);
    std::vector<Route> Routes(Point a, Point b) const;
    bool IsOpen(const Route& route) const;

    std::function<uint32_t()> m_random;
    std::array<std::array<int, Columns>, Rows> m_cells{};
    std::map<int, std::vector<Point>> m_positions;  // the cells of the tiles, by their picture
    std::optional<Pair> m_linked;                   // a move that is known to be possible
    int m_removed = 0;
};

// The number, from 1, of the first threshold that the result reaches; 1 when it reaches none.
int RateResult(int result, const std::vector<int>& thresholds);
