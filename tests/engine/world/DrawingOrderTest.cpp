// The order in which objects on the map are drawn.
#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "engine/render/Shapes.h"
#include "engine/world/RectTopologyList.h"

namespace Vendrake {
namespace {

// Checks which of two objects is drawn behind the other, and how RectTopologyList turns such pairs
// into one order. An object has a foot for where it stands, bounds for what it covers and a baseY
// that settles unclear cases. The list remembers its last order and the places of its objects, so
// the result of a Dump depends on the ones before it, and the calls within a test cannot change
// places.
TEST(DrawingOrder, ComesFromWhereTwoObjectsStand) {
    // The numbers fit y / 1.06 plus and minus x / 2: 53 / 1.06 = 50, which gives 55 and 45.
    EXPECT_EQ(TransToDiamondRadix(10, 53), (CPOINT{55, 45}));
    const SortBaseRectType hedge({100, 200}, {-10, 12, 10, 65}, {});
    // Left and bottom come from the corner {90, 212}, right and top from {110, 265}. The top may
    // therefore be greater than the bottom, as 195 and 155 are here.
    EXPECT_EQ(hedge.foot, (CRECT{245, 195, 305, 155}));
    // This is 200 plus the middle of 12 and 65, rounded down.
    EXPECT_EQ(hedge.baseY, 238);

    // Each object is compared with one whose foot is {10, 10, 20, 20} and whose baseY is 100. Their
    // bounds overlap.
    struct Case {
        CRECT foot;
        int baseY;
        // Both may be false, and then the pair leaves the order open. Where baseY decides, the
        // smaller one is behind.
        bool isBehind, isInFront;
    };
    for (const auto& [foot, baseY, isBehind, isInFront] : std::vector<Case>{
             {{10, 10, 20, 20}, 90, false, false},  // at the same place
             {{12, 0, 18, 10}, 110, true, false},   // above it
             {{20, 0, 30, 9}, 110, true, false},
             {{21, 0, 30, 9}, 90, false, false},   // above it and further right
             {{0, 12, 10, 30}, 110, true, false},  // left of it
             {{0, 20, 9, 30}, 110, true, false},
             {{0, 21, 9, 30}, 90, false, false},   // left of it and further down
             {{12, 5, 18, 15}, 110, true, false},  // reaches into it from above, and is narrower
             {{5, 5, 15, 15}, 90, true, false},    // overlaps its top left corner: baseY decides
             {{5, 5, 15, 15}, 110, false, true},
             {{5, 5, 15, 25}, 110, true, false},  // taller than it, and reaches in from the left
             {{15, 5, 25, 25}, 90, false, true},
             {{5, 5, 25, 25}, 90, true, false},   // encloses it: baseY decides
             {{5, 10, 15, 25}, 90, true, false},  // same top edge, but taller: baseY decides
             {{12, 15, 18, 25}, 90, false, true},
             {{10, 15, 18, 25}, 90, false, false},  // as before, but with the same left edge
             // The left and right edges of these differ by at most one from those of the other
             // object.
             {{9, 11, 21, 21}, 90, false, true},
             {{9, 9, 21, 19}, 110, true, false},
             {{9, 5, 19, 25}, 110, true, false},
             {{11, 5, 21, 25}, 90, false, true},
             {{10, 5, 19, 25}, 110, false, true},
             {{9, 5, 20, 25}, 110, false, true}}) {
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
        // The bounds now only share the edge at x 100, which does not count as overlapping.
        // Without an overlap the feet no longer matter.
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
    std::string sorted(const std::vector<Object>& objects, bool sort = true) {
        std::vector<TopologySortBase> items;
        for (const auto& [key, foot, baseY] : objects) {
            items.push_back({uint32_t(key), nullptr, {}});
            items.back().base.foot = foot;
            items.back().base.bounds = bounds;
            items.back().base.baseY = baseY;
        }
        // Dump reorders the items in place. Its result is false if the objects formed a circle
        // that had to be cut.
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
    // x and b stand at the same place, so neither is behind the other. b was in the last order and
    // stays before the newcomer, although x is given first.
    EXPECT_EQ(sorted({{'x', middle}, {'c', front}, {'b', middle}, {'a', back}}), "abxc");
    EXPECT_EQ(sorted({{'x', middle}, {'b', middle}, {'a', front}}), "bxa") << "a has moved, c left";
    // Without sorting, b and a keep their last order and the new y goes to the end, although it
    // stands at the back.
    EXPECT_EQ(sorted({{'y', back}, {'a', front}, {'b', middle}}, false), "bay") << "not sorted";
    EXPECT_EQ(sorted({}), "");
}

TEST_F(DrawingOrderTest, WhatStandsStillIsWhereItWas) {
    sorted({{'a', front}, {'b', back}});
    bounds = {200, 200, 300, 300};
    // a and b have not moved, so their old bounds still count. c has the new ones, which do not
    // overlap them, so it stays last although its foot is further back than a's.
    EXPECT_EQ(sorted({{'a', front}, {'b', back}, {'c', back}}), "bac");
    // b has moved and so takes on the new bounds. Now it overlaps c, which is behind it.
    EXPECT_EQ(sorted({{'b', middle}, {'a', front}, {'c', back}}), "acb") << "b has moved";
}

TEST_F(DrawingOrderTest, OfTwoThatAreEachBehindTheOtherTheLastToMoveIsInFront) {
    const auto at = [](int x) {
        return SortBaseRectType({x, 100}, {-10, 0, 10, 0}, {0, 0, 500, 500});
    };
    const auto frontOf = [&](int a, int b) {
        // The order is open to either result only if each is behind the other, so this is checked
        // first.
        EXPECT_TRUE(at(a).IsBehind(at(b)) && at(b).IsBehind(at(a)));
        std::vector<TopologySortBase> objects{{'a', nullptr, at(a)}, {'b', nullptr, at(b)}};
        EXPECT_TRUE(list.Dump(objects, true));
        return char(objects.back().key);
    };
    EXPECT_EQ(frontOf(100, 120), 'b') << "it came last";
    EXPECT_EQ(frontOf(140, 120), 'a');
    EXPECT_EQ(frontOf(140, 120), 'a');
    EXPECT_EQ(frontOf(140, 160), 'b');
}

TEST_F(DrawingOrderTest, TwoThatMoveTogetherKeepTheirOrder) {
    const auto frontOf = [this](int a, int b) {
        std::vector<TopologySortBase> objects;
        for (const auto& [key, x] : {std::pair{'a', a}, {'b', b}})
            objects.push_back(
                {uint32_t(key), nullptr, {{x, 100}, {-10, 0, 10, 0}, {x - 50, 0, x + 50, 200}}});
        list.Dump(objects, true);
        return char(objects.back().key);
    };
    EXPECT_EQ(frontOf(100, 120), 'b');
    // Both have moved, so neither is the last to move, and the order of the call before stands.
    EXPECT_EQ(frontOf(150, 130), 'b') << "each is behind the other";
}

TEST_F(DrawingOrderTest, CutsCircles) {
    const Object a{'a', {3, 1, 4, 4}, 1}, b{'b', {1, 3, 5, 4}, 2}, c{'c', {0, 4, 2, 6}, 2};
    EXPECT_EQ(sorted({a, b}), "ab");
    // The list still knows "ab" from the call before. It keeps that and gives up the rule that c
    // is behind a.
    EXPECT_EQ(sorted({c, b, a}), "abc") << "a is behind b, b behind c, c behind a";
    EXPECT_FALSE(isSorted);
    // Without a there is no circle any more, so the same list can sort again.
    EXPECT_EQ(sorted({b, c}), "bc");
    EXPECT_TRUE(isSorted);
}

}  // namespace
}  // namespace Vendrake
