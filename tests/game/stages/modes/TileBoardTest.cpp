/*
 * Checks the rules of a board on which equal pictures are linked by a line with at most two
 * corners. Most boards are written as rows of letters, so a test can place the tiles that matter
 * and ask for roads or moves. The random generator has a fixed seed, which makes each run lay and
 * shuffle alike.
 */
#include "game/stages/modes/TileBoard.h"

#include <gtest/gtest.h>

#include <random>

namespace {

using Route = TileBoard::Route;

// Fills a board from row 1 and column 1 on. Each letter stands for a picture, and "." for an empty
// cell.
TileBoard BoardOf(const std::vector<std::string>& rows) {
    TileBoard board(std::mt19937(1));
    for (int row = 0; row < int(rows.size()); ++row)
        for (int column = 0; column < int(rows[row].size()); ++column)
            if (rows[row][column] != '.') board.Put({row + 1, column + 1}, rows[row][column]);
    return board;
}

TEST(TileBoardTest, FindsTheShortestPathWithTwoCornersAtMost) {
    const struct {
        std::vector<std::string> rows;
        TileBoard::Point from, to;
        Route route;
    } cases[] = {
        {{"aa"}, {1, 1}, {1, 2}, {{1, 1}, {1, 2}}},
        {{"ab"}, {1, 1}, {1, 2}, {}},
        {{"axa"}, {1, 1}, {1, 3}, {{1, 1}, {0, 1}, {0, 3}, {1, 3}}},
        {{".x.", "axa"}, {2, 1}, {2, 3}, {{2, 1}, {3, 1}, {3, 3}, {2, 3}}},
        {{"a", "x", "a"}, {1, 1}, {3, 1}, {{1, 1}, {1, 0}, {3, 0}, {3, 1}}},
        {{"ax", ".a"}, {1, 1}, {2, 2}, {{1, 1}, {2, 1}, {2, 2}}},
        {{"a.x", "x.a"}, {1, 1}, {2, 3}, {{1, 1}, {1, 2}, {2, 2}, {2, 3}}},
        {{"ax", "xa"}, {1, 1}, {2, 2}, {}},
    };
    // A route lists the start, the corners and the end, and an empty one means that no road
    // exists. In "axa" the road leaves the tiles through row 0. With ".x." above it, the road
    // below takes 4 steps and the one over the top 6, so the lower one wins.
    for (const auto& test : cases)
        EXPECT_TRUE(BoardOf(test.rows).FindShortRoad(test.from, test.to) == test.route)
            << testing::PrintToString(test.rows);
}

TEST(TileBoardTest, LaysPairsOfSoManyPicturesInsideTheRing) {
    // The 8 by 6 cells hold 24 pairs, so 30 pictures are cut to 24, while 10 pictures repeat until
    // all 48 cells are full.
    for (const auto& [pictures, expected] : {std::pair{30, 24u}, {10, 10u}, {0, 0u}, {-1, 0u}}) {
        TileBoard board(std::mt19937(1));
        board.BuildGrid(pictures);
        std::map<int, int> counts;
        int tiles = 0;
        for (int row = 1; row <= 8; ++row)
            for (int column = 1; column <= 6; ++column)
                if (const int picture = board.At({row, column})) ++counts[picture], ++tiles;
        EXPECT_EQ(counts.size(), expected);
        EXPECT_EQ(tiles, expected == 0 ? 0 : 48);
        for (const auto& [picture, count] : counts) EXPECT_EQ(count % 2, 0);
    }
}

TEST(TileBoardTest, ShufflesWhenTheLastMoveIsGone) {
    // The a's and b's lie crosswise and would need three corners, so the two c's are the only
    // move.
    TileBoard board = BoardOf({"ab.cc", "ba"});
    EXPECT_FALSE(board.EnsureMove());
    board.Remove({{1, 4}, {1, 5}});
    EXPECT_TRUE(board.EnsureMove());
    EXPECT_FALSE(board.SearchLinkedPoints().empty());
}

TEST(TileBoardTest, ANewBoardKnowsNoMoveOfTheOld) {
    TileBoard board = BoardOf({"aa"});
    // Makes the board find a pair first, which it must not offer again after BuildGrid().
    ASSERT_TRUE(board.FindLinkedPoints());
    board.BuildGrid(0);
    board.Put({1, 1}, 1);
    EXPECT_FALSE(board.FindLinkedPoints());
}

TEST(TileBoardTest, RatesByTheFirstThresholdReached) {
    // 32 misses 48 but meets 32 exactly, which counts and gives 2. The value 2 meets no threshold
    // and still gets the lowest rate, 1.
    EXPECT_EQ(RateResult(32, {48, 32, 16}), 2);
    EXPECT_EQ(RateResult(2, {48, 32, 16}), 1);
}

}  // namespace
