/*
 * Checks the geometry behind shapes and polygons with small figures whose results can be worked
 * out by hand. The Shapes tests ask circles and polygons for hits, distances and grown copies, and
 * also limit and partition rectangles. The Polygons tests cut outlines into triangles, clip them
 * to an area and fit rectangles of a given ratio. Several inputs are run in both turning
 * directions or from different first corners, because results must not depend on how an outline is
 * listed.
 */
#include <gtest/gtest.h>

#include "engine/render/Polygons.h"
#include "engine/render/Shapes.h"
#include "tests/engine/Stage.h"

namespace Vendrake {
namespace {

// This fits in an int, but the distance from -Far to Far, 4,000,000,000, does not.
constexpr int Far = 2'000'000'000;

const VKPolygon Square({{0, 0}, {10, 0}, {10, 10}, {0, 10}});

TEST(Shapes, KnowWhatLiesInThemAndHowFarItIs) {
    const VKCircle circle({30, 50}, 10);
    EXPECT_TRUE(circle.IsPointIn(39, 50));
    // The distance here is exactly the radius, so the border counts as outside.
    EXPECT_FALSE(circle.IsPointIn(40, 50));
    // The offset 12, -16 has length 20, and the radius of 10 is taken off.
    EXPECT_FLOAT_EQ(circle.DistanceTo(42, 34), 10);
    EXPECT_TRUE(Square.IsPointIn(5, 5));
    EXPECT_FALSE(Square.IsPointIn(15, 5));
    // The notch at 50, 70 makes this outline concave. The points 50, 68 and 50, 72 lie just on
    // either side of it.
    const VKPolygon arrow({{10, 30}, {50, 70}, {90, 30}, {50, 130}});
    for (const CPOINT& inside : {CPOINT{20, 45}, {80, 45}, {50, 72}, {50, 120}})
        EXPECT_TRUE(arrow.IsPointIn(inside.x, inside.y)) << inside.x << ',' << inside.y;
    for (const CPOINT& outside : {CPOINT{50, 68}, {20, 60}, {80, 60}, {50, 20}, {50, 140}})
        EXPECT_FALSE(arrow.IsPointIn(outside.x, outside.y)) << outside.x << ',' << outside.y;
    // The nearest place is the corner 10, 10, and the offset 3, 4 has length 5. The next check
    // shows that a point inside gets its distance to the nearest edge, not zero.
    EXPECT_FLOAT_EQ(Square.DistanceTo(13, 14), 5);
    EXPECT_FLOAT_EQ(Square.DistanceTo(5, 2), 2);
    EXPECT_TRUE(VKPolygon({{-Far, -Far}, {Far, -Far}, {0, Far}}).IsPointIn(1, 1));
    // Projecting a point onto this edge would divide by a length of zero, so the distance has to
    // be taken to its end.
    EXPECT_FLOAT_EQ(VKPolygon({{3, 4}, {3, 4}}).DistanceTo(0, 0), 5) << "an edge without length";
}

TEST(Shapes, ACircleShowsItsHandle) {
    RecordingRenderer renderer;
    const VKCircle circle({100, 50}, 10);
    // Only one of the two calls may add a box.
    for (const int handle : {0, 3})
        circle.Render(renderer, {20, 30, 0, 0}, 0, FILL_OUTLINE, handle);
    ASSERT_EQ(renderer.boxes.size(), 1u);
    const auto [left, top, right, bottom] = renderer.boxes[0];
    // The place 20, 30 is subtracted from the centre, which gives 80, 20. The rightmost point of
    // the circle is then 90, 20, and the box reaches 3 to each side of it.
    EXPECT_EQ(std::tuple(left, top, right, bottom), std::tuple(87, 17, 93, 23));
}

TEST(Shapes, GrowOutwards) {
    const std::vector<CPOINT> grown{{-2, -2}, {12, -2}, {12, 12}, {-2, 12}};
    const auto extended = [](std::vector<CPOINT> points) {
        const auto shape = VKPolygon(std::move(points)).Extension(2);
        // A null result becomes an empty list, so a refused shape can be compared like the others.
        // The cast is unchecked and relies on a polygon growing into a polygon.
        return shape ? static_cast<const VKPolygon&>(*shape).points : std::vector<CPOINT>();
    };
    EXPECT_EQ(extended(Square.points), grown);
    // Reversed corners still grow outwards and keep their reversed order.
    EXPECT_EQ(extended({Square.points.rbegin(), Square.points.rend()}),
              std::vector<CPOINT>(grown.rbegin(), grown.rend()));
    // The point 5, 0 stays and moves with its edge. The second 10, 0 and the closing 0, 0 are
    // dropped, so seven points become five.
    EXPECT_EQ(extended({{0, 0}, {5, 0}, {10, 0}, {10, 0}, {10, 10}, {0, 10}, {0, 0}}),
              (std::vector<CPOINT>{{-2, -2}, {5, -2}, {12, -2}, {12, 12}, {-2, 12}}))
        << "with a point on an edge, and repeated ones";
    // The slanted edge x + y = 20 moves out to about 22.83. It meets y = -2 at x = 24.83, and the
    // fraction is dropped.
    EXPECT_EQ(extended({{0, 0}, {20, 0}, {0, 20}}),
              (std::vector<CPOINT>{{-2, -2}, {24, -2}, {-2, 24}}));
    EXPECT_TRUE(extended({{0, 0}, {5, 5}, {5, 5}}).empty());
    const auto circle = VKCircle({3, 4}, 10).Extension(2);
    EXPECT_EQ(static_cast<const VKCircle&>(*circle).radius, 12);
    EXPECT_EQ(static_cast<const VKCircle&>(*circle).centre, (CPOINT{3, 4}));
}

TEST(Shapes, PlacesAreLimitedSoThatSumsCannotOverflow) {
    // Places are held within 2 to the power of 24 on either side of zero, and values inside that
    // range stay unchanged.
    constexpr int Farthest = 1 << 24;
    CRECT area{-Far, 5, 7, Far};
    LimitPlace(area);
    EXPECT_EQ(area, (CRECT{-Farthest, 5, 7, Farthest}));
}

TEST(Shapes, AreCutIntoPiecesForTextures) {
    // Pieces count from the rectangle's own corner, row by row. The width of 700 gives 512 and
    // leaves 188. A texture of 256 would waste 68 of its width, so 128 is cut off first, and the
    // last 60 form their own piece.
    const std::vector<CRECT> pieces = PartitionRectToPower2({10, 10, 710, 310});
    EXPECT_EQ(pieces, (std::vector<CRECT>{{0, 0, 512, 256},
                                          {512, 0, 640, 256},
                                          {640, 0, 700, 256},
                                          {0, 256, 512, 300},
                                          {512, 256, 640, 300},
                                          {640, 256, 700, 300}}));
    // A width of 192 wastes exactly 64 and stays whole. A height of 191 would waste 65, so it is
    // cut at 128.
    EXPECT_EQ(PartitionRectToPower2({0, 0, 192, 191}),
              (std::vector<CRECT>{{0, 0, 192, 128}, {0, 128, 192, 191}}))
        << "a texture of 256 wastes at most 64";
    EXPECT_TRUE(PartitionRectToPower2({5, 5, 5, 50}).empty());
}

TEST(Polygons, APointIsInATriangleThatTurnsEitherWay) {
    // The two triangles have the same corners in opposite order.
    const TRIANGLE clockwise{{{70, 40}, {71, 40}, {70, 42}}};
    const TRIANGLE other{{{70, 40}, {70, 42}, {71, 40}}};
    for (const TRIANGLE& triangle : {clockwise, other}) {
        EXPECT_TRUE(isInTriangle({70.25f, 40.5f}, triangle));
        for (const FPOINT& outside : {FPOINT{69.9f, 41}, {70.5f, 39.9f}, {70.75f, 41.5f}})
            EXPECT_FALSE(isInTriangle(outside, triangle)) << outside.x;
        EXPECT_FALSE(isInTriangle({70, 41}, triangle)) << "on its border";
    }
}

TEST(Polygons, AreCutIntoTriangles) {
    // An arrow that points down, with a notch at the top. No triangle may cover the notch.
    std::vector<FPOINT> arrow{{70, 40}, {80, 45}, {90, 40}, {86, 60}, {74, 60}};
    std::vector<TRIANGLE> triangles;
    for (size_t i = 0; i < 2 * arrow.size(); ++i) {
        // Each corner comes first once, in both directions.
        std::rotate(arrow.begin(), arrow.begin() + 1, arrow.end());
        if (i == arrow.size()) std::reverse(arrow.begin(), arrow.end());
        float area = 0;
        triangles.clear();
        // A polygon of five corners gives three triangles. The area of 270 is that of the whole
        // arrow, so a gap or an overlap would show even if the count is right.
        ASSERT_TRUE(DecomPolygon(arrow, triangles));
        ASSERT_EQ(triangles.size(), 3u);
        for (const auto& [corners] : triangles) {
            EXPECT_FALSE(isInTriangle({80, 42}, {{corners[0], corners[1], corners[2]}}));
            area += std::abs((corners[1].x - corners[0].x) * (corners[2].y - corners[0].y) -
                             (corners[1].y - corners[0].y) * (corners[2].x - corners[0].x)) /
                    2;
        }
        EXPECT_FLOAT_EQ(area, 270) << arrow[0].x;
    }
    for (const bool isTurned : {false, true}) {
        // The diagonal from corner 1 to corner 3 is about 60.2 long and the other one 62, so both
        // triangles must contain corners 1 and 3. Swapping x and y also reverses the turning
        // direction.
        std::vector<FPOINT> kite{{0, 20}, {30, 10}, {62, 20}, {35, 70}};
        if (isTurned)
            for (FPOINT& corner : kite) std::swap(corner.x, corner.y);
        triangles.clear();
        ASSERT_TRUE(DecomPolygon(kite, triangles));
        ASSERT_EQ(triangles.size(), 2u);
        for (const auto& [corners] : triangles)
            for (const FPOINT& end : {kite[1], kite[3]})
                EXPECT_TRUE(std::any_of(
                    std::begin(corners), std::end(corners),
                    [&](const FPOINT& corner) { return corner.x == end.x && corner.y == end.y; }))
                    << "the cut follows the shorter diagonal, which ends at " << end.x;
    }
    std::vector<TCVERTEX> vertices;
    ASSERT_TRUE(DecomPolygon({{70, 40}, {80, 45}, {80, 60}}, 0x80402010, vertices));
    ASSERT_EQ(vertices.size(), 3u);
    for (const TCVERTEX& vertex : vertices) EXPECT_EQ(vertex.colour, 0x80402010);
    // Two points enclose nothing, and neither do four points on one line, so both calls must
    // report failure.
    EXPECT_FALSE(DecomPolygon({{0, 0}, {1, 1}}, triangles));
    EXPECT_FALSE(DecomPolygon({{0, 0}, {5, 0}, {9, 0}, {7, 0}}, triangles)) << "nothing in it";
}

TEST(Polygons, AreCutAtTheBordersOfAnArea) {
    std::vector<std::pair<float, float>> cut;
    for (const FPOINT& point :
         ClipPolygon({10, 20, 18, 30}, {{8, 25}, {14, 19}, {20, 25}, {14, 31}}))
        cut.emplace_back(point.x, point.y);
    EXPECT_EQ(cut,
              (std::vector<std::pair<float, float>>{
                  {10, 23}, {13, 20}, {15, 20}, {18, 23}, {18, 27}, {15, 30}, {13, 30}, {10, 27}}))
        << "it loses its four corners";
    // An outline that lies on the borders keeps its four corners and gains no extra ones.
    EXPECT_EQ(ClipPolygon({0, 0, 10, 10}, {{0, 0}, {10, 0}, {10, 10}, {0, 10}}).size(), 4u);
    EXPECT_TRUE(ClipPolygon({0, 0, 10, 10}, {{20, 0}, {30, 0}, {30, 9}}).empty());
    // The ratio is height to width, and the result is centred. At 0.5 the full width of 100 allows
    // a height of 50, which starts at 20 + (200 - 50) / 2 = 95. At 2 the height of 100 is the
    // limit, so the width is 50.
    EXPECT_EQ(GetMaxRect({10, 20, 110, 220}, 0.5f), (CRECT{10, 95, 110, 145}));
    EXPECT_EQ(GetMaxRect({10, 20, 210, 120}, 2), (CRECT{85, 20, 135, 120}));
}

}  // namespace
}  // namespace Vendrake
