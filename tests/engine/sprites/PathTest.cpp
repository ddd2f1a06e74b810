// Tests path finding. Most maps are drawn as texts: the mask 1 blocks '#', and the mask 3 also
// blocks '~'.
#include <gtest/gtest.h>

#include <cmath>
#include <random>

#include "engine/sprites/PathFinder.h"

namespace astar {
namespace {

// Keeps the bytes of a drawn map together with the AMap that is made from their address. A Land
// must therefore outlive each use of its map, and the map in a copy would still point to the cells
// of the Land it was copied from.
struct Land {
    explicit Land(std::vector<std::string> rows) : rows(std::move(rows)) {
        for (const std::string& row : this->rows)
            for (char c : row) cells.push_back(c == '#' ? 1 : c == '~' ? 2 : 0);
        map = AMap(int(this->rows[0].size()), int(this->rows.size()), cells.data());
        map.mask = 1;
    }
    const std::vector<std::string> rows;
    std::vector<uint8_t> cells;
    AMap map;
};

// `path` leaves out the start, which is why the start comes separately and moves along. A step
// that changes both x and y costs 7, another one 5: from {0, 0} over {1, 1} to {2, 1} makes 7 + 5
// = 12.
int costOf(Grid start, const std::vector<Grid>& path) {
    int cost = 0;
    for (const Grid& next : path) {
        cost += next.x != start.x && next.y != start.y ? 7 : 5;
        start = next;
    }
    return cost;
}

TEST(AStar, TakesTheShortestWayAndCutsNoCorner) {
    Land land({".#...",  //
               "...#.",  //
               ".#.#.",  //
               "...~."});
    AStar star;
    std::vector<Grid> path;
    ASSERT_TRUE(star.find(land.map, {0, 0}, {4, 0}, path));
    // The diagonal from {0, 0} to {1, 1} would pass the blocked {1, 0}, and the one from {2, 1} to
    // {3, 0} the blocked {3, 1}, so six straight steps remain.
    EXPECT_EQ(path, (std::vector<Grid>{{0, 1}, {1, 1}, {2, 1}, {2, 0}, {3, 0}, {4, 0}}));
    // The window leaves out row 0, which closes the way of before. What remains leads down column
    // 2, over the '~' and up again: 9 straight steps. With the mask 3 that last gap closes too.
    land.map.window = {0, 1, 5, 4};
    ASSERT_TRUE(star.find(land.map, {0, 0}, {4, 1}, path))
        << "the start may be anywhere on the map";
    EXPECT_EQ(costOf({0, 0}, path), 9 * 5);
    land.map.mask = 3;
    EXPECT_FALSE(star.find(land.map, {0, 0}, {4, 1}, path));
}

TEST(AStar, HasNoWay) {
    // Has room for MaxWidth x MaxHeight cells, which the last search needs. The one old cell in
    // `path` shows below whether a failed search touches it.
    const std::vector<uint8_t> free(AStar::MaxHeight * (AStar::MaxWidth + 1));
    const AMap map(10, 10, free.data());
    AStar star;
    std::vector<Grid> path{{7, 7}};
    EXPECT_FALSE(star.find(map, {1, 1}, {1, 1}, path)) << "to where it is";
    EXPECT_FALSE(star.find(map, {1, 1}, {10, 1}, path)) << "off the map";
    EXPECT_FALSE(star.find(map, {-1, 1}, {1, 1}, path)) << "from off the map";
    EXPECT_FALSE(star.find(AMap(), {0, 0}, {0, 1}, path)) << "without a map";
    constexpr int Width = AStar::MaxWidth, Height = AStar::MaxHeight;
    for (const auto& [width, height] : {std::pair{Width + 1, 10}, {10, Height + 1}})
        EXPECT_FALSE(star.find(AMap(width, height, free.data()), {1, 1}, {3, 3}, path)) << width;
    EXPECT_EQ(path.size(), 1u) << "and leaves the old one";
    EXPECT_TRUE(star.find(AMap(Width, Height, free.data()), {Width - 3, Height - 1},
                          {Width - 1, Height - 1}, path));
    EXPECT_EQ(path, (std::vector<Grid>{{Width - 2, Height - 1}, {Width - 1, Height - 1}}));
}

// Compares the result with a slow search that tries every step.
TEST(AStar, FindsNoLongerWayThanThereIs) {
    constexpr int Width = 12, Height = 8, Cells = Width * Height;
    // Greater than the cost of any way here: 96 cells at 7 each make 672. Adding a step to it
    // stays far from overflow.
    constexpr int NoWay = 1 << 20;
    std::mt19937 random;
    AStar star;
    for (int round = 0; round < 50; ++round) {
        std::vector<std::string> rows(Height, std::string(Width, '.'));
        for (std::string& row : rows)
            for (char& c : row)
                if (random() % 3 == 0) c = '#';
        rows[2][3] = rows.back().back() = '.';
        const Land land(rows);
        constexpr Grid Start{3, 2};
        std::vector<int> costs(Cells, NoWay);
        costs[Start.x + Start.y * Width] = 0;
        // Each pass hands costs on by at least one step. A shortest way enters no cell twice and
        // so has fewer than 96 steps, which makes 96 passes enough. A blocked cell keeps NoWay,
        // since no step may enter it.
        for (int pass = 0; pass < Cells; ++pass)
            for (int from = 0; from < Cells; ++from)
                for (int dy = -1; dy <= 1; ++dy)
                    for (int dx = -1; dx <= 1; ++dx) {
                        const int x = from % Width, y = from / Width;
                        // The check has to come before the index below, which would be wrong for a
                        // cell off the map.
                        if (land.map.walkable(x + dx, y + dy) && land.map.walkable(x + dx, y) &&
                            land.map.walkable(x, y + dy)) {
                            int& cost = costs[x + dx + (y + dy) * Width];
                            cost = std::min(cost, costs[from] + (dx && dy ? 7 : 5));
                        }
                    }
        std::vector<Grid> path;
        const bool isFound = star.find(land.map, Start, {Width - 1, Height - 1}, path);
        ASSERT_EQ(isFound ? costOf(Start, path) : NoWay, costs.back()) << round;
        if (!isFound) continue;
        ASSERT_TRUE(star.find(land.map, {Width - 1, Height - 1}, Start, path));
        ASSERT_EQ(costOf({Width - 1, Height - 1}, path), costs.back()) << "back, " << round;
    }
}

// Finder, cells and points live through a whole test, so a search finds what the one before has
// left. Some tests rely on this to show that a result is replaced or kept.
class PathTest : public testing::Test {
protected:
    // Searches for a way. Returns `points` as text, followed by the number of cells that are not
    // converted to points yet.
    std::string go(const Point& start, int x, int y, int limit = 0, float range = 0) {
        result = finder.find(start, x, y, limit, cells, points, range);
        std::string text;
        for (const Point& point : points)
            text += std::to_string(int(std::lround(point.x))) + ',' +
                    std::to_string(int(std::lround(point.y))) + ' ';
        return text + std::to_string(cells.size());
    }
    void use(Land& land) { finder.map = land.map; }

    AFinder finder;
    std::vector<Grid> cells;
    std::vector<Point> points;
    FindResult result = NO_PATH;
};

TEST_F(PathTest, GoesStraightWhereNothingIsInTheWay) {
    Land land({"........", "........"});
    use(land);
    EXPECT_EQ(go({8, 8, {}}, 108, 8), "108,8 0");
    EXPECT_EQ(points[0].direction.dx, 100);
    EXPECT_EQ(go({8, 8, {}}, 108, 8, 2), "108,8 0");
    EXPECT_EQ(go({8, 8, {}}, 108, 8, 1), "104,8 0") << "through the middles of the cells";
    EXPECT_EQ(go({8, 8, {}}, 108, 8, 1, 40), "64,8 0");
    go({8, 8, {}}, 8, 28);
    EXPECT_EQ(points[0].direction.dy, 20);
    EXPECT_EQ(go({8, 8, {}}, 108, 8, 0, 40), "68,8 0") << "until it is near enough";
    // The start is exactly 100 from the target: a range of 100 still gives a point, the start
    // itself, while 101 gives none at all.
    EXPECT_EQ(go({8, 8, {}}, 108, 8, 0, 100), "8,8 0");
    EXPECT_EQ(go({8, 8, {}}, 108, 8, 0, 101), "0");
    EXPECT_EQ(result, WITHIN_RANGE);
    EXPECT_EQ(go({7.6f, 8, {}}, 8, 8), "0");
    EXPECT_EQ(result, ALREADY_THERE);
}

TEST_F(PathTest, GoesAroundInStraightLines) {
    Land land({"...#...",  //
               "...#...",  //
               "......."});
    use(land);
    // The corner is the middle of the cell {3, 2}, at 3 * 16 + 8 and 2 * 16 + 8. A point's
    // direction is the whole vector from the point before it, not one of length 1.
    EXPECT_EQ(go({8, 8, {}}, 104, 8), "56,40 104,8 0");
    EXPECT_EQ(std::pair(points[0].direction.dx, points[0].direction.dy), std::pair(48.f, 32.f));
    EXPECT_EQ(std::pair(points[1].direction.dx, points[1].direction.dy), std::pair(48.f, -32.f));
    // The last leg, {48, -32}, is about 57.7 long. Going back 10 along it gives 104 - 8.3 and 8 +
    // 5.5, rounded to 96 and 14.
    EXPECT_EQ(go({8, 8, {}}, 104, 8, 0, 10), "56,40 96,14 0");
    EXPECT_EQ(go({8, 8, {}}, 104, 8, 0, 100), "56,40 0") << "no further than the last corner";
    finder.map.cells = nullptr;
    finder.map.window = {};
    EXPECT_EQ(go({8, 8, {}}, 104, 8), "56,40 0") << "no way: the old one stays";
    EXPECT_EQ(result, NO_PATH);
}

TEST_F(PathTest, LongWaysAreMadeStraightBitByBit) {
    Land land({std::string(40, '.'), std::string(39, '#') + '.', std::string(40, '.')});
    use(land);
    const Point start{8, 8, {}};
    // The way has 80 cells: 39 to the right, 2 down and 39 back. Those not converted yet wait in
    // `cells`, 79 after one and 72 after eight.
    EXPECT_EQ(go(start, 8, 40, 1), "24,8 79");
    for (const int limit : {0, 72, 73}) {
        EXPECT_EQ(go(start, 8, 40, 8), "136,8 72");
        points.clear();
        finder.smoothness2({136, 8, {}}, cells, limit, points);
        EXPECT_EQ(cells.size(), 0u);
        ASSERT_EQ(points.size(), 3u);
        EXPECT_EQ(std::pair(points[0].x, points[0].y), std::pair(632.f, 8.f));
        EXPECT_EQ(std::pair(points[1].x, points[1].y), std::pair(632.f, 40.f));
    }
    // Four cells of 16 pixels fit into the range of 70 and are dropped from the end: 72 - 4 = 68.
    // With the range of 2000 the way ends at the corner, after 31 cells to the right and 2 down.
    EXPECT_EQ(go(start, 8, 40, 8, 70), "136,8 68");
    EXPECT_EQ(go(start, 8, 40, 8, 2000), "136,8 33") << "no further than the last corner";
    EXPECT_EQ(go(start, 200, 8, 8), "200,8 0") << "nothing is left of the old way";
    EXPECT_EQ(go(start, 504, 8, 1, 600), "0");
    EXPECT_EQ(result, WITHIN_RANGE);
}

TEST_F(PathTest, LinesAreBlockedByWhatTheyTouch) {
    Land land({"....",  //
               ".#..",  //
               "...."});
    use(land);
    struct Case {
        int x0, y0, x1, y1;
        LineResult result;
    };
    // The blocked cell covers the pixels 16 to 31 in both directions. The ends in the last case
    // are 4'000'000'000 apart, more than an int can hold.
    for (const auto& [x0, y0, x1, y1, expected] :
         std::vector<Case>{{5, 5, 5, 5, NO_LINE},
                           {0, 0, 63, 15, LINE_FREE},
                           {0, 0, 47, 47, LINE_BLOCKED},
                           {47, 47, 0, 0, LINE_BLOCKED},
                           {24, 0, 24, 15, LINE_FREE},
                           {24, 0, 24, 16, LINE_BLOCKED},  // the end of the line is blocked
                           {24, 16, 24, 15, LINE_FREE},    // the start of the line does not count
                           {15, 47, 31, 32, LINE_FREE},
                           {0, 31, 47, 31, LINE_BLOCKED},
                           {0, 0, 64, 0, LINE_BLOCKED},  // off the map
                           {2'000'000'000, 0, -2'000'000'000, 1, LINE_BLOCKED}}) {
        EXPECT_EQ(finder.linePixel(x0, y0, x1, y1), expected)
            << x0 << ',' << y0 << ' ' << x1 << ',' << y1;
    }
}

// Compares the result with the points of the line. Lines that only touch the border of a blocked
// cell are left out, since their result depends on rounding.
TEST_F(PathTest, LinesAreFreeWhereNoneOfTheirPointsIsBlocked) {
    std::mt19937 random;
    std::vector<std::string> rows(20, std::string(30, '.'));
    for (std::string& row : rows)
        for (char& c : row)
            if (random() % 12 == 0) c = '#';
    Land land(rows);
    use(land);
    int tested = 0;
    for (int round = 0; round < 3000; ++round) {
        const int x0 = int(random() % 480), y0 = int(random() % 320);
        const int x1 = int(random() % 480), y1 = int(random() % 320);
        // At least 1, since two equal points would otherwise divide by zero below.
        const int steps = std::max({std::abs(x1 - x0), std::abs(y1 - y0), 1});
        bool isBlocked = false, isClose = false;
        for (int step = 1; step <= steps; ++step) {
            const auto x = int(std::lround(x0 + double(x1 - x0) * step / steps));
            const auto y = int(std::lround(y0 + double(y1 - y0) * step / steps));
            int blocked = 0;
            // Looks at the point and its four neighbours: 5 blocked ones mean that the line surely
            // runs through a blocked cell, 1 to 4 that it is close to a border. Close lines that
            // are not surely blocked are skipped.
            for (const auto& [dx, dy] : {std::pair{0, 0}, {-1, 0}, {1, 0}, {0, -1}, {0, 1}})
                blocked += !land.map.walkable(std::clamp(x + dx, 0, 479) / 16,
                                              std::clamp(y + dy, 0, 319) / 16);
            isBlocked |= blocked == 5;
            isClose |= blocked > 0;
        }
        if (isClose && !isBlocked) continue;
        ++tested;
        ASSERT_EQ(finder.linePixel(x0, y0, x1, y1) == LINE_BLOCKED, isBlocked)
            << x0 << ',' << y0 << ' ' << x1 << ',' << y1;
    }
    EXPECT_GT(tested, 2000);
}

TEST(AFinder, GivesAllCellsOfAWayToWhoeverAsks) {
    const Land land({".#.", "..."});
    AFinder finder;
    finder.map = land.map;
    // Nine old cells show that `found` is overwritten. With the limit 0 nothing stays in `cells`,
    // so `found` is what keeps the way cell by cell.
    std::vector<Grid> cells, found(9);
    std::vector<Point> points;
    ASSERT_EQ(finder.find({8, 8, {}}, 40, 8, 0, cells, points, 0, &found), PATH_FOUND);
    EXPECT_EQ(found, (std::vector<Grid>{{0, 1}, {1, 1}, {2, 1}, {2, 0}}));
    EXPECT_TRUE(cells.empty());
}

}  // namespace
}  // namespace astar
