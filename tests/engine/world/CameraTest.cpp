// How the view moves within the world and follows its sprite.
#include "engine/world/Camera.h"

#include <gtest/gtest.h>

#include "engine/sprites/Sprite.h"
#include "tests/engine/sprites/SpriteStage.h"

namespace Vendrake {
namespace {

// Checks how the view keeps to the world, scales, shakes and follows a sprite, first through
// Camera and then through the smoothing classes on their own. The fixture starts with a view of
// 800 x 600 in a world of 8000 x 2000 with its middle at {1000, 1000}, so the top left corner is
// {600, 700}. The camera tests mostly place the sprite, let time pass and compare that corner.
// Position, update type and pace carry over between updates, so the order of calls within a test
// matters.
class CameraTest : public SpriteStage {
protected:
    CameraTest() {
        camera.SetSize(800, 600);
        camera.Reset({1000, 1000}, {8000, 2000});
    }
    CPOINT corner() const { return {camera.GetView().left, camera.GetView().top}; }
    CPOINT follow(const CPOINT& place, int delta = 20) {
        sprite.SetLocation(place);
        return update(delta);
    }
    // The clock moves on before the camera sees it. With true as the last argument the camera is
    // suspended, and its view stands still.
    CPOINT update(int delta = 20) {
        now += delta;
        camera.Update(int(now), delta, false);
        return corner();
    }

    Camera camera;
    Sprite sprite{*this, L""};
};

TEST_F(CameraTest, KeepsToTheWorld) {
    struct Case {
        // The corner is the centre less {400, 300}, kept between 0 and the world less the view. So
        // {1900, 950} gives {1500, 650}, which is cut to {1200, 400}.
        CPOINT centre, world, corner;
    };
    for (const auto& [centre, world, expected] :
         std::vector<Case>{{{1000, 500}, {2000, 1000}, {600, 200}},
                           {{100, 100}, {2000, 1000}, {0, 0}},
                           {{1900, 950}, {2000, 1000}, {1200, 400}},
                           {{9999, -50}, {2000, 1000}, {1200, 0}},
                           {{300, 300}, {600, 500}, {0, 0}}}) {
        camera.Reset(centre, world);
        EXPECT_EQ(corner(), expected) << centre.x << ' ' << world.x;
    }
}

TEST_F(CameraTest, ScalesAroundItsMiddle) {
    camera.SetPosition({0, 0});
    // Clears the mark of a change. The same size again or a scale of 0 must not set it.
    camera.SetKnown();
    camera.SetSize(800, 600);
    EXPECT_FALSE(camera.IsChanged());
    camera.SetScale(0);
    EXPECT_FALSE(camera.IsChanged());
    camera.SetScale(2);
    EXPECT_EQ(camera.GetView(), (CRECT{200, 150, 600, 450}));
    EXPECT_TRUE(camera.IsChanged());
    camera.SetScale(0.5f);
    EXPECT_EQ(camera.GetView(), (CRECT{-400, -300, 1200, 900}));
    camera.SetKnown();
    camera.SetSize(500, 350);
    // Unlike a new scale, a new size keeps the top left corner. At scale 0.5, 500 x 350 covers
    // 1000 x 700.
    EXPECT_EQ(camera.GetView(), (CRECT{-400, -300, 600, 400}));
    EXPECT_TRUE(camera.IsChanged());
}

TEST_F(CameraTest, ShakesAndComesBack) {
    struct Shaker : ShakeScreenController {
        CPOINT Shake(int, int) override { return {3, -2}; }
    } shaker;
    const CPOINT still = corner();
    camera.SetShakeScreenController(&shaker);
    EXPECT_EQ(update(), (still + CPOINT{3, -2}));
    // The offset is added to the resting place, not to the last shaken one, or the view would
    // drift further with every update.
    EXPECT_EQ(update(), (still + CPOINT{3, -2}));
    camera.SetShakeScreenController(nullptr);
    camera.Update(0, 20, false);
    EXPECT_EQ(update(), (still + CPOINT{3, -2})) << "without one, the view stays where it is";
}

TEST_F(CameraTest, FollowsAtOnceOrFromTheMiddle) {
    camera.Attach(&sprite);
    EXPECT_EQ(follow({1500, 800}), (CPOINT{1100, 500}));
    camera.SetCameraUpdateType(CAMERA_DEAD_ZONE);
    // The sprite may stray up to 64 across and 32 down from the middle, here {1500, 800}, before
    // the view moves.
    EXPECT_EQ(follow({1563, 831}), (CPOINT{1100, 500}));
    // an unknown type: the camera follows as before
    camera.SetCameraUpdateType(VKCAMERA_UPDATE_TYPE(9));
    // The sprite is {74, 42} from the middle, so the view moves by what exceeds {64, 32}, which is
    // {10, 10}.
    EXPECT_EQ(follow({1574, 842}), (CPOINT{1110, 510}));
    EXPECT_EQ(follow({1400, 700}), (CPOINT{1064, 432}));
    EXPECT_EQ(follow({0, 1999}), (CPOINT{0, 1400}));
    // The end of the world held the middle at {400, 1700}. Now it stops 64 short of the sprite
    // across and 32 short of it upwards: 1500 - 64 - 400 = 1036 and 800 + 32 - 300 = 532.
    EXPECT_EQ(follow({1500, 800}), (CPOINT{1036, 532}));

    camera.SetCameraUpdateType(CAMERA_BOX);
    const CPOINT before = follow({1500, 800});
    EXPECT_EQ(follow({1450, 800}), before);
    // The step back to 1450 left the view alone. This one moves it by the sprite's whole step,
    // 1520 - 1450 = 70 and 810 - 800 = 10.
    EXPECT_EQ(follow({1520, 810}), (before + CPOINT{70, 10})) << "as far as the sprite";
    camera.Update(0, 20, true);
    EXPECT_EQ(corner(), (before + CPOINT{70, 10}));
    EXPECT_EQ(follow({390, 810}), (CPOINT{54, 542})) << "near the end of the map";
    camera.SetCameraUpdateType(CAMERA_CENTRED);
    EXPECT_EQ(follow({1500, 800}), (CPOINT{1100, 500}));
}

TEST_F(CameraTest, EasesAndNeverGoesTooFar) {
    camera.Attach(&sprite);
    camera.SetCameraUpdateType(CAMERA_EASED);
    // The goal is 1600 - 400 = 1200. The view may stop a little short of it, but may neither turn
    // back nor pass it.
    int last = follow({1600, 1000}).x;
    for (int time = 0; time < 20'000; time += 20) {
        const int left = update().x;
        ASSERT_GE(left, last);
        ASSERT_LE(left, 1200) << time;
        last = left;
    }
    EXPECT_NEAR(last, 1200, 16);
    follow({7900, 1000});
    // A far jump is not eased. The corner would be 7900 - 400 = 7500, but the world ends the view
    // at 8000 - 800 = 7200.
    EXPECT_EQ(update(), (CPOINT{7200, 700})) << "a jump takes the view along";
    camera.SetSize(600, 400);
    EXPECT_EQ(update(), (CPOINT{7400, 800})) << "and so does another size";
}

TEST_F(CameraTest, EasesWithoutAJump) {
    camera.Attach(&sprite);
    camera.SetCameraUpdateType(CAMERA_EASED);
    EXPECT_EQ(camera.GetCameraUpdateType(), CAMERA_EASED);
    for (const int y : {1300, 1600}) {
        follow({1000, y});
        // With the step in follow, 420 ms have passed. For y 1300 the corner is on its way from
        // 700 to 1000 and must be between 700 and 850.
        for (int time = 0; time < 400; time += 20) update();
        EXPECT_EQ(corner().x, 600);
        EXPECT_GT(corner().y, y - 600);
        EXPECT_LT(corner().y, y - 450) << "it has not even gone half the way";
        for (int time = 0; time < 10'000; time += 20) update();
        EXPECT_NEAR(corner().y, y - 300, 16);
    }
}

TEST_F(CameraTest, DoesNotGlideToWhereItIsPut) {
    camera.SetCameraUpdateType(CAMERA_SMOOTH);
    sprite.SetLocation({3000, 900});
    camera.Attach(&sprite);
    EXPECT_EQ(update(), (CPOINT{2600, 600}));
    camera.Reset({5000, 1200}, {8000, 2000});
    // Reset takes the attached sprite along. Otherwise the next update would bring the view back
    // to the sprite's old place.
    EXPECT_EQ(sprite.GetLocation(), (CPOINT{5000, 1200}));
    EXPECT_EQ(update(), (CPOINT{4600, 900}));
    camera.Reset({5000, 1200}, {4000, 1000});
    EXPECT_EQ(update(), (CPOINT{3200, 400})) << "in the corner of a smaller world";
    camera.SetScale(2);
    // Scale 2 leaves a view of 400 x 300, so the corner is {4000 - 400, 1000 - 300}.
    EXPECT_EQ(update(), (CPOINT{3600, 700})) << "still in the corner, where the sprite stands";
    camera.SetSize(600, 400);
    EXPECT_EQ(update(), (CPOINT{3700, 800}));
}

TEST_F(CameraTest, GlidesAfterAWalkingSprite) {
    std::vector<uint8_t> maze(200 * 125);
    paths.map = astar::AMap(200, 125, maze.data());
    sprite.SetLocation({1000, 1000});
    camera.SetCameraUpdateType(CAMERA_SMOOTH);
    camera.Attach(&sprite);
    EXPECT_EQ(update(), (CPOINT{600, 700}));
    sprite.MoveTo({2500, 1000}, 0, nullptr);
    int last = 600;
    for (int i = 0; i < 1000; ++i) {
        sprite.tick(20);
        const CPOINT at = update();
        if (i == 10) {
            EXPECT_LT(at.x, sprite.GetLocation().x - 400) << "it starts more slowly";
        }
        ASSERT_GE(at.x, last - 1);
        ASSERT_EQ(at.y, 700);
        last = at.x;
    }
    EXPECT_NEAR(last, 2100, 40);

    sprite.MoveTo({1000, 1000}, 0, nullptr);
    for (int i = 0; i < 1000; ++i) {
        sprite.tick(20);
        // The corner stands still while the sprite walks back, yet the first ordinary update lands
        // near 1000 - 400 = 600 instead of starting to glide from 2100.
        camera.Update(0, 20, true);
    }
    EXPECT_EQ(corner().x, last);
    EXPECT_NEAR(update().x, 600, 40) << "it has kept up while it was suspended";
}

TEST(Smooth, TheLongerItsTimeTheSofterItGlides) {
    const auto wayIn = [](float smoothTime) {
        Smooth axis;
        axis.SetSize(800, 8000);
        axis.SetFocus(1000);
        axis.SetSmoothTime(smoothTime);
        axis.FocusTo(3000);
        axis.Update(0.2f);
        return axis.GetFocus() - 1000;
    };
    EXPECT_GT(wayIn(0.5f), wayIn(1) * 1.5f);
    EXPECT_GT(wayIn(1), wayIn(4) * 1.5f);
    EXPECT_GT(wayIn(4), 0);
    EXPECT_EQ(wayIn(0), wayIn(-1)) << "neither is a time";
}

// With this smooth time, a critically damped spring has (1 + t) / e^t of its way left after t
// seconds.
TEST(Smooth, SwingsLikeADampedSpring) {
    for (const float seconds : {0.5f, 1.f, 2.f}) {
        Smooth axis;
        axis.SetSize(800, 8000);
        axis.SetFocus(1000);
        axis.SetSmoothTime(2);
        axis.FocusTo(3000);
        axis.Update(seconds);
        // The part of the 2000 pixels still to go. After 1 s it is about 2 / e = 0.74, and the one
        // long step may miss that by 0.04, or 80 pixels.
        const float left = (3000 - axis.GetFocus()) / 2000;
        EXPECT_NEAR(left, (1 + seconds) * std::exp(-seconds), 0.04) << seconds;
    }
}

class SmootherTest : public testing::Test {
protected:
    SmootherTest() {
        smoother.SetSize({800, 600}, {8000, 8000});
        smoother.SetFocus({1000, 1000});
    }
    // Returns the signed way of one step of 20 ms, so a negative result means that the view moves
    // back.
    float stepAcross() {
        const float before = smoother.GetFocus().x;
        smoother.Update(0.02f);
        return smoother.GetFocus().x - before;
    }
    CCameraSmoother smoother;
};

TEST_F(SmootherTest, RestsOnlyWhenBothAxesHaveArrived) {
    for (float FPOINT::*const axis : {&FPOINT::x, &FPOINT::y}) {
        // Brings one axis to within a pixel of its goal, then sends it far away and measures the
        // first step. Each call has a smoother of its own, so no pace is left over from the last.
        const auto firstStepAfterArriving = [axis](float otherAxis) {
            CCameraSmoother smoother;
            smoother.SetSize({800, 600}, {8000, 8000});
            smoother.SetFocus({1000, 1000});
            FPOINT target{otherAxis, otherAxis};
            target.*axis = 1003;
            smoother.FocusTo(target);
            while (smoother.GetFocus().*axis < 1002) smoother.Update(0.02f);
            const float before = smoother.GetFocus().*axis;
            target.*axis = 3000;
            smoother.FocusTo(target);
            smoother.Update(0.02f);
            return smoother.GetFocus().*axis - before;
        };
        // With 1000 the other axis is already at its goal, so the view rests and starts afresh.
        // With 7000 it is still under way, and the pace is kept.
        EXPECT_GT(firstStepAfterArriving(7000), firstStepAfterArriving(1000) * 100);
    }
}

TEST_F(SmootherTest, TurnsItsPaceRoundOncePastItsTarget) {
    smoother.FocusTo({3000, 1000});
    for (int i = 0; i < 20; ++i) stepAcross();
    const float place = smoother.GetFocus().x;
    smoother.FocusTo({place + 1.5f, 1000});
    // The loop ends with the first step that does not go forward, which is after the focus has
    // swung past its goal.
    while (stepAcross() > 0) {
    }
    ASSERT_GT(smoother.GetFocus().x, place + 1.5f);
    smoother.FocusTo({3000, 1000});
    // The backward pace outlasts the change of goal, so the first step still goes the wrong way.
    EXPECT_LT(stepAcross(), 0);
}

TEST_F(SmootherTest, KeepsItsPaceWhenItsTargetIsForAMomentJustAhead) {
    smoother.FocusTo({3000, 1000});
    float pace = 0;
    for (int i = 0; i < 20; ++i) pace = stepAcross();
    // No update comes between the two goals, so the near one must not cost any pace.
    smoother.FocusTo({smoother.GetFocus().x + 0.5f, 1000});
    smoother.FocusTo({3000, 1000});
    EXPECT_GT(stepAcross(), pace * 0.9f);
}

TEST_F(SmootherTest, BeginsSlowlyAfterItWasPutAndArrivesWhateverItsScale) {
    smoother.FocusTo({3000, 1000});
    for (int i = 0; i < 100; ++i) stepAcross();
    smoother.SetFocus({1000, 1000});
    smoother.FocusTo({3000, 1000});
    // SetFocus drops the pace gained in the 100 steps above.
    EXPECT_LT(stepAcross(), 10);
    const float middle = smoother.GetFocus().x;
    smoother.SetViewScale(2);
    EXPECT_NEAR(smoother.GetFocus().x, middle, 0.01);
    for (int i = 0; i < 1000; ++i) smoother.Update(1);
    EXPECT_NEAR(smoother.GetFocus().x, 3000, 1);
}

TEST_F(SmootherTest, StaysInTheWorldOrInTheMiddleOfASmallOne) {
    const auto focusAt = [this](const FPOINT& place) {
        smoother.SetFocus(place);
        return std::pair(smoother.GetFocus().x, smoother.GetFocus().y);
    };
    EXPECT_EQ(focusAt({7990, 10}), std::pair(7600.f, 300.f));
    EXPECT_EQ(focusAt({10, 7990}), std::pair(400.f, 7700.f));
    smoother.SetSize({800, 600}, {500, 8000});
    // A world of 500 is narrower than the view, so x rests at its middle, 250. The axes are
    // limited separately, and y stays at 900.
    EXPECT_EQ(focusAt({100, 900}), std::pair(250.f, 900.f));
}

TEST_F(SmootherTest, LooksAtTheSpriteItselfNearAnEnd) {
    smoother.SetFocus({700, 7500});
    // The sprite is within half a view of two ends, so the second point, further along its way, is
    // left out of account. The focus stops at the limits, 400 and 8000 - 300 = 7700.
    smoother.FocusTo({390, 7710}, {3000, 4000});
    for (int i = 0; i < 1000; ++i) smoother.Update(1);
    EXPECT_NEAR(smoother.GetFocus().x, 400, 1);
    EXPECT_NEAR(smoother.GetFocus().y, 7700, 1);
}

// The further the view lags behind the sprite, the further it looks ahead.
TEST(CTargetChooser, LooksAheadOnTheWayOfTheSprite) {
    struct Case {
        // A middle 20 behind the sprite puts the target 18 ahead of it, and one 40 behind puts it
        // 33 ahead. In the last case the middle is already ahead of the sprite, and the target is
        // the middle itself, so the view does not go back.
        FPOINT sprite, next, middle, target;
    };
    for (const auto& [sprite, next, middle, target] :
         std::vector<Case>{{{100, 70}, {300, 70}, {100, 70}, {100, 70}},
                           {{100, 70}, {300, 70}, {80, 70}, {118, 70}},
                           {{100, 70}, {300, 70}, {60, 70}, {133, 70}},
                           {{70, 300}, {70, 100}, {70, 320}, {70, 282}},
                           {{70, 300}, {70, 100}, {70, 250}, {70, 250}}}) {
        const FPOINT chosen = CTargetChooser::ChooseTarget(sprite, next, middle);
        EXPECT_EQ(std::pair(chosen.x, chosen.y), std::pair(target.x, target.y)) << middle.x;
    }
}

TEST_F(SmootherTest, ScalesAroundItsMiddle) {
    EXPECT_FALSE(smoother.Update(1));
    smoother.SetViewScale(0);
    EXPECT_EQ(smoother.ScreenToWorld({5, 5}).x, 605);
    smoother.SetViewScale(2);
    // Here the scale does not shrink the part of the world in view: the top stays at 1000 - 300 =
    // 700, and (1000 - 700) * 2 = 600.
    EXPECT_EQ(smoother.WorldToScreen({1000, 1000}).y, 600);
    smoother.SetSize({800, 500}, {8000, 8000});
    EXPECT_EQ(smoother.WorldToScreen({1000, 1000}).y, 500) << "another size at the same scale";
    // Moves right, left, down and up in turn, one axis at a time. SetFocus ends each glide
    // exactly, so the next one has a single direction.
    for (const FPOINT& focus : {FPOINT{2000, 1000}, {500, 1000}, {500, 3000}, {500, 400}}) {
        smoother.FocusTo(focus);
        EXPECT_TRUE(smoother.Update(1)) << focus.x << ' ' << focus.y;
        smoother.SetFocus(focus);
    }
}

}  // namespace
}  // namespace Vendrake
