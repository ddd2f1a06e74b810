#pragma once

#include <array>
#include <cstdint>
#include <cstdlib>
#include <functional>
#include <map>
#include <optional>
#include <utility>
#include <vector>

// The rules of the tile puzzle. Two tiles with the same picture can be taken when a path with two
// corners at most joins them through empty cells. The outer ring of cells stays empty.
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
    using Route = std::vector<Point>;  // both ends and the corners; empty for none

    explicit TileBoard(std::function<uint32_t()> random = lrand48) : m_random(std::move(random)) {}

    void BuildGrid(int pictures);  // 24 pairs with so many different pictures, from 1
    void RebuildGrid();            // shuffles the tiles that are left
    bool EnsureMove();             // shuffles until there is one; true when that was needed
    void Put(Point cell, int picture);
    void Remove(const Pair& tiles);

    int At(Point cell) const;  // 0 for an empty cell, and outside
    int Removed() const { return m_removed; }

    bool LineCheck(Point a, Point b) const;       // a straight way with nothing between them
    Route FindShortRoad(Point a, Point b) const;  // of tiles with the same picture
    Route PointCheck(Point a, Point b) const;     // the first route, whatever their pictures
    bool FindLinkedPoints();                      // a move is left, or no tile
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
    std::map<int, std::vector<Point>> m_positions;  // by picture
    std::optional<Pair> m_linked;                   // a move that is known
    int m_removed = 0;
};

// From 1: the first of the thresholds that the result reaches, and 1 when it reaches none.
int RateResult(int result, const std::vector<int>& thresholds);
