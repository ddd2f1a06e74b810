/*
 * Feeds a PlayingFinger with made-up times and positions, to settle when a second touch is refused
 * because the first is still moving. begin() says whether a touch is heard, move() tells the
 * finger's path, and end() or cancel() finishes it. A refused touch may wait for its turn, which
 * takeTurn() asks for. Times are plain arguments, so no clock is involved.
 */
#include "engine/core/PlayingFinger.h"

#include <gtest/gtest.h>

#include <vector>

namespace Vendrake {
namespace {

struct Move {
    double time;
    int x;
};

TEST(PlayingFinger, KeepsAnotherAwayOnlyWhileItMoves) {
    const struct {
        const char* what;
        bool isBesideGame;
        std::vector<Move> moves;  // of a finger that touched at (0, 0)
        double otherTime;
        bool isOtherHeard;
    } cases[] = {
        {"a stroke that has just begun", false, {{0.1, 6}}, 0.2, false},
        {"a drag", false, {{1, 30}}, 1.1, false},
        {"a slow drag", false, {{0.2, 10}, {0.4, 16}, {0.6, 22}}, 0.8, false},
        {"a drag that rests", false, {{0.2, 60}, {0.5, 63}}, 0.6, true},
        {"a hand that shifts", false, {{1, 8}}, 1.1, true},
        {"a hand that shifts after its stroke", false, {{0.1, 10}, {1, 18}}, 1.1, true},
        {"a hand beside the game", true, {{0.1, 10}, {0.2, 60}}, 0.2, true},
    };
    constexpr double Start = 100;  // when the finger touched; the other times count from here
    for (const auto& [what, isBesideGame, moves, otherTime, isOtherHeard] : cases) {
        PlayingFinger finger;
        ASSERT_TRUE(finger.begin(0, {0, 0}, Start, isBesideGame)) << what;
        for (const auto& [time, x] : moves)
            EXPECT_TRUE(finger.move(0, {x, 0}, Start + time)) << what;
        // The second finger touches 300 away, while the first is still down. After 60 by 0.2 and
        // just 3 more by 0.5, the first counts as resting at 0.6.
        EXPECT_EQ(finger.begin(1, {300, 0}, Start + otherTime, false), isOtherHeard) << what;
    }
}

TEST(PlayingFinger, ATapAfterAStrokeDoesNotKeepTheNextAway) {
    PlayingFinger finger;
    finger.begin(0, {0, 0}, 0, false);
    finger.move(0, {60, 0}, 0.2);
    finger.end(0);
    EXPECT_TRUE(finger.begin(1, {300, 0}, 0.25, false));
    EXPECT_TRUE(finger.begin(2, {400, 0}, 0.3, false)) << "only the stroke has moved";
}

TEST(PlayingFinger, CancellingTakesTheOneThatWaitsToo) {
    PlayingFinger finger;
    finger.begin(0, {0, 0}, 0, false);
    finger.move(0, {60, 0}, 0.2);
    EXPECT_FALSE(finger.begin(1, {300, 0}, 0.25, false));
    EXPECT_TRUE(finger.cancel());
    // Finger 1 was refused and waits; cancel() must forget it too, or it would start playing here.
    EXPECT_FALSE(finger.takeTurn(1, {400, 0}, 1));
}

}  // namespace
}  // namespace Vendrake
