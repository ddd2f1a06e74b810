// Shapes, and the order in which what stands on the map is drawn.
#include <gtest/gtest.h>

#include "engine/core/Polygons.h"
#include "engine/core/Shapes.h"
#include "engine/world/RectTopologyList.h"
#include "tests/engine/Stage.h"

namespace Vendrake {
namespace {

// Corners at -Far and Far lie 4'000'000'000 apart, more than a 32-bit int holds, so a hit test
// that subtracted them as int would overflow.
constexpr int Far = 2'000'000'000;

const VKPolygon Square({{0, 0}, {10, 0}, {10, 10}, {0, 10}});

TEST(Shapes, KnowWhatLiesInThemAndHowFarItIs) {
    const VKCircle circle({0, 0}, 10);
    EXPECT_TRUE(circle.IsPointIn(9, 0));
    // A point exactly on the radius counts as outside.
    EXPECT_FALSE(circle.IsPointIn(10, 0));
    EXPECT_FLOAT_EQ(circle.DistanceTo(0, 20), 10);
    EXPECT_TRUE(Square.IsPointIn(5, 5));
    EXPECT_FALSE(Square.IsPointIn(15, 5));
    // The nearest point is the corner (10, 10): 3 across and 4 down make 5. The point after it
    // lies inside, 2 below the top edge, and its distance is positive all the same.
    EXPECT_FLOAT_EQ(Square.DistanceTo(13, 14), 5);
    EXPECT_FLOAT_EQ(Square.DistanceTo(5, 2), 2);
    EXPECT_TRUE(VKPolygon({{-Far, -Far}, {Far, -Far}, {0, Far}}).IsPointIn(1, 1));
    // Projecting onto an edge divides by its squared length, which is 0 here, so the edge has to
    // count as a point.
    EXPECT_FLOAT_EQ(VKPolygon({{3, 4}, {3, 4}}).DistanceTo(0, 0), 5) << "an edge without length";
}

TEST(Shapes, ACircleShowsItsHandle) {
    RecordingRenderer renderer;
    const VKCircle circle({100, 50}, 10);
    // Handle 0 draws no box, so both calls leave one. In the view the centre is at (80, 20) and
    // the rim to its right at 90; 3 each way gives 87 to 93 and 17 to 23.
    for (const int handle : {0, 3})
        circle.Render(renderer, {20, 30, 0, 0}, 0, FILL_OUTLINE, handle);
    ASSERT_EQ(renderer.boxes.size(), 1u);
    const auto [left, top, right, bottom] = renderer.boxes[0];
    EXPECT_EQ(std::tuple(left, top, right, bottom), std::tuple(87, 17, 93, 23));
}

TEST(Shapes, GrowOutwards) {
    const std::vector<CPOINT> grown{{-2, -2}, {12, -2}, {12, 12}, {-2, 12}};
    // An empty list stands for a polygon that could not be extended.
    const auto extended = [](std::vector<CPOINT> points) {
        const auto shape = VKPolygon(std::move(points)).Extension(2);
        return shape ? static_cast<const VKPolygon&>(*shape).points : std::vector<CPOINT>();
    };
    EXPECT_EQ(extended(Square.points), grown);
    // Outwards must not depend on which way round the corners run, and the result keeps the order
    // it was given.
    EXPECT_EQ(extended({Square.points.rbegin(), Square.points.rend()}),
              std::vector<CPOINT>(grown.rbegin(), grown.rend()));
    EXPECT_EQ(extended({{0, 0}, {5, 0}, {10, 0}, {10, 0}, {10, 10}, {0, 10}, {0, 0}}),
              (std::vector<CPOINT>{{-2, -2}, {5, -2}, {12, -2}, {12, 12}, {-2, 12}}))
        << "with a point on an edge, and repeated ones";
    EXPECT_TRUE(extended({{0, 0}, {5, 5}, {5, 5}}).empty());
}

TEST(Shapes, AreCutIntoPiecesForTextures) {
    // The pieces count from the corner of the area, not from {10, 10}. The width is 700 = 512 +
    // 128 + 60 and the height 300 = 256 + 44; the rests of 60 and 44 are not cut further.
    const std::vector<CRECT> pieces = PartitionRectToPower2({10, 10, 710, 310});
    EXPECT_EQ(pieces, (std::vector<CRECT>{{0, 0, 512, 256},
                                          {512, 0, 640, 256},
                                          {640, 0, 700, 256},
                                          {0, 256, 512, 300},
                                          {512, 256, 640, 300},
                                          {640, 256, 700, 300}}));
    EXPECT_TRUE(PartitionRectToPower2({5, 5, 5, 50}).empty());
}

TEST(Polygons, AreCutIntoTriangles) {
    // An arrow that points down: its inner corner must not be cut off.
    const std::vector<FPOINT> arrow{{0, 0}, {10, 5}, {20, 0}, {10, 20}};
    float area = 0;
    std::vector<TRIANGLE> triangles;
    ASSERT_TRUE(DecomPolygon(arrow, triangles));
    ASSERT_EQ(triangles.size(), 2u);
    for (const auto& [corners] : triangles) {
        // (10, 2) lies in the notch above the inner corner (10, 5). A triangle across the top
        // would cover it.
        EXPECT_FALSE(isInTriangle({10, 2}, {{corners[0], corners[1], corners[2]}}));
        area += std::abs((corners[1].x - corners[0].x) * (corners[2].y - corners[0].y) -
                         (corners[1].y - corners[0].y) * (corners[2].x - corners[0].x)) /
                2;
    }
    EXPECT_FLOAT_EQ(area, 150);
    EXPECT_FALSE(DecomPolygon({{0, 0}, {1, 1}}, triangles));
    // Three or more points are not enough: these lie on one line and enclose no area.
    EXPECT_FALSE(DecomPolygon({{0, 0}, {5, 0}, {9, 0}, {7, 0}}, triangles)) << "nothing in it";
}

TEST(Polygons, AreCutAtTheBordersOfAnArea) {
    // The diamond reaches 2 beyond each border, so each tip is replaced by two points, such as (0,
    // 3) and (3, 0) on the edge x + y = 3.
    const auto cut = ClipPolygon({0, 0, 10, 10}, {{-2, 5}, {5, -2}, {12, 5}, {5, 12}});
    EXPECT_EQ(cut.size(), 8u) << "it loses its four corners";
    for (const FPOINT& point : cut) {
        EXPECT_NEAR(point.x, 5, 5.001);
        EXPECT_NEAR(point.y, 5, 5.001);
    }
    EXPECT_TRUE(ClipPolygon({0, 0, 10, 10}, {{20, 0}, {30, 0}, {30, 9}}).empty());
    // The ratio is height to width: 100 wide makes 50 high, centred at (200 - 50) / 2 = 75.
    EXPECT_EQ(GetMaxRect({0, 0, 100, 200}, 0.5f), (CRECT{0, 75, 100, 125}));
    EXPECT_EQ(GetMaxRect({0, 0, 200, 100}, 1), (CRECT{50, 0, 150, 100}));
}

TEST(DrawingOrder, ComesFromWhereTwoObjectsStand) {
    EXPECT_EQ(TransToDiamondRadix(10, 53), (CPOINT{55, 45}));

    // Each against one that stands on {10, 10, 20, 20}, at 100; bounds overlap unless noted.
    struct Case {
        CRECT foot;
        int baseY;
        // The first says that the case is behind the fixed object, the second the reverse. Both
        // false leaves the pair without an order.
        bool isBehind, isInFront;
    };
    // Several rows pair a foot that is behind with the larger base 110, to show that the base
    // decides only where the feet do not.
    for (const auto& [foot, baseY, isBehind, isInFront] : std::vector<Case>{
             {{10, 10, 20, 20}, 90, false, false},  // on the same place
             {{12, 0, 18, 10}, 110, true, false},   // above it
             {{21, 0, 30, 9}, 90, false, false},    // above, but beside it
             {{0, 12, 10, 30}, 110, true, false},   // left of it
             {{12, 5, 18, 15}, 110, true, false},   // from above into it, and narrower
             {{5, 5, 15, 15}, 90, true, false},     // from above into it: by the base
             {{5, 5, 15, 15}, 110, false, true},
             {{5, 5, 15, 25}, 110, true, false},  // higher on both sides: by the sides
             {{15, 5, 25, 25}, 90, false, true},
             {{5, 5, 25, 25}, 90, true, false},   // around it: by the base
             {{5, 10, 15, 25}, 90, true, false},  // beginning at the same height
             {{12, 15, 18, 25}, 90, false, true}}) {
        const auto standing = [](const CRECT& on, int y) {
            SortBaseRectType base;
            base.foot = on;
            base.bounds = {0, 0, 100, 100};
            base.baseY = y;
            return base;
        };
        SortBaseRectType one = standing(foot, baseY);
        const SortBaseRectType other = standing({10, 10, 20, 20}, 100);
        SCOPED_TRACE(testing::Message() << foot.left << ' ' << foot.top << ' ' << baseY);
        EXPECT_EQ(one.IsBehind(other), isBehind);
        EXPECT_EQ(other.IsBehind(one), isInFront);
        // These bounds share just the border x = 100 with the other's, which is no overlap, so the
        // feet are not compared.
        one.bounds = {100, 0, 200, 100};
        EXPECT_FALSE(one.IsBehind(other) || other.IsBehind(one)) << "apart from one another";
    }
}

class DrawingOrderTest : public testing::Test {
protected:
    struct Object {
        char key;
        CRECT foot;
        int baseY = 0;
    };
    // Builds one item per object, has the list sort them in place and returns their keys as text,
    // first drawn first. The list lives as long as the test, so each call starts from the order
    // that the call before it left.
    std::string sorted(const std::vector<Object>& objects, bool sort = true) {
        std::vector<TopologySortBase> items;
        for (const auto& [key, foot, baseY] : objects) {
            items.push_back({uint32_t(key), nullptr, {}});
            items.back().base.foot = foot;
            items.back().base.bounds = bounds;
            items.back().base.baseY = baseY;
        }
        isSorted = list.Dump(items, sort);
        std::string order;
        for (const TopologySortBase& item : items) order += char(item.key);
        return order;
    }
    const CRECT back{0, 0, 10, 10}, middle{0, 10, 10, 20}, front{0, 20, 10, 30};
    CRECT bounds{0, 0, 100, 100};
    RectTopologyList list;
    bool isSorted = false;
};

TEST_F(DrawingOrderTest, KeepsTheLastOneWhereItCan) {
    EXPECT_EQ(sorted({{'c', front}, {'a', back}, {'b', middle}}), "abc");
    // b and x stand on the same place, so neither is behind the other. b was there before and
    // keeps its turn; x is new and follows it, although it comes first in the input.
    EXPECT_EQ(sorted({{'x', middle}, {'c', front}, {'b', middle}, {'a', back}}), "abxc");
    EXPECT_EQ(sorted({{'x', middle}, {'b', middle}, {'a', front}}), "bxa") << "a has moved, c left";
    EXPECT_EQ(sorted({{'y', back}, {'a', front}, {'b', middle}}, false), "bay") << "not sorted";
    EXPECT_EQ(sorted({}), "");
}

TEST_F(DrawingOrderTest, WhatStandsStillIsWhereItWas) {
    sorted({{'a', front}, {'b', back}});
    bounds = {200, 200, 300, 300};
    // a and b have not moved, so they still count with their old bounds. c has the new ones, which
    // do not overlap those, and goes last; otherwise it would have to come before a.
    EXPECT_EQ(sorted({{'a', front}, {'b', back}, {'c', back}}), "bac");
    EXPECT_EQ(sorted({{'b', middle}, {'a', front}, {'c', back}}), "acb") << "b has moved";
}

TEST_F(DrawingOrderTest, OfTwoThatAreEachBehindTheOtherTheLastToMoveIsInFront) {
    const auto at = [](int x) {
        return SortBaseRectType({x, 100}, {-10, 0, 10, 0}, {0, 0, 500, 500});
    };
    const auto frontOf = [&](int a, int b) {
        // Makes sure that the pair really contradicts itself, since otherwise the feet alone would
        // settle the order.
        EXPECT_TRUE(at(a).IsBehind(at(b)) && at(b).IsBehind(at(a)));
        std::vector<TopologySortBase> objects{{'a', nullptr, at(a)}, {'b', nullptr, at(b)}};
        EXPECT_TRUE(list.Dump(objects, true));
        return char(objects.back().key);
    };
    EXPECT_EQ(frontOf(100, 120), 'b') << "it came last";
    EXPECT_EQ(frontOf(140, 120), 'a');
    // Nothing has moved since the call before, so the order must not flip.
    EXPECT_EQ(frontOf(140, 120), 'a');
    EXPECT_EQ(frontOf(140, 160), 'b');
}

TEST_F(DrawingOrderTest, CutsCircles) {
    const Object a{'a', {3, 1, 4, 4}, 1}, b{'b', {1, 3, 5, 4}, 2}, c{'c', {0, 4, 2, 6}, 2};
    EXPECT_EQ(sorted({a, b}), "ab");
    // a and b keep the order of the first call and the new c goes last, which gives up "c behind
    // a". Dump() reports this by returning false.
    EXPECT_EQ(sorted({c, b, a}), "abc") << "a is behind b, b behind c, c behind a";
    EXPECT_FALSE(isSorted);
    EXPECT_EQ(sorted({b, c}), "bc");
    EXPECT_TRUE(isSorted);
}

}  // namespace
}  // namespace Vendrake
