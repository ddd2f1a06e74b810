/*
 * Plays a finger on a Carousel and checks where its pictures end up. Press(), Move() and Release()
 * are the finger, Snap() is one frame of sliding, and Settle() repeats it until the strip rests. A
 * step is 1 after a drag to the left and -1 after one to the right.
 */
#include "game/home/Carousel.h"

#include <gtest/gtest.h>

namespace {

constexpr float Middle = 320;

// Runs the carousel until it stands still, and returns the sum of its steps.
int Settle(Carousel& carousel) {
    int steps = 0;
    // The limit turns a carousel that never stops into a failure instead of an endless loop.
    for (int frame = 0; frame < 100 && carousel.IsMoving(); ++frame) steps += carousel.Snap();
    EXPECT_FALSE(carousel.IsMoving());
    return steps;
}

TEST(CarouselTest, StepsOnlyWhenDraggedBeyondHalfAPicture) {
    // The drag has to exceed 256: 256 springs back, 257 steps. Even -630 makes a single step.
    for (const auto& [way, step] :
         {std::pair(0, 0), {-200, 0}, {256, 0}, {257, -1}, {-300, 1}, {-630, 1}}) {
        Carousel carousel;
        carousel.Press();
        carousel.Move(float(way), Middle);
        carousel.Release();
        EXPECT_EQ(Settle(carousel), step) << way;
        EXPECT_EQ(carousel.centre.x, Carousel::CentreRest);
        EXPECT_EQ(carousel.centre.size, Carousel::FullSize);
        EXPECT_EQ(carousel.left.x, Carousel::LeftRest);
        EXPECT_EQ(carousel.right.x, Carousel::RightRest);
        EXPECT_FALSE(carousel.Move(5, Middle)) << "the finger is up";
    }
}

TEST(CarouselTest, TheDraggedPictureShrinksWhileItsNeighbourGrows) {
    Carousel carousel;
    carousel.Press();
    carousel.Move(-128, Middle);
    EXPECT_EQ(carousel.centre.size, 448);
    EXPECT_EQ(carousel.right.x, 512);
    EXPECT_EQ(carousel.right.size, 320);

    // Moves add up to -128 + 528 = 400, but the size changes only up to a drag of 256: 512 - 256 /
    // 2 = 384.
    carousel.Move(528, Middle);
    EXPECT_EQ(carousel.centre.size, 384);
    EXPECT_EQ(carousel.left.x, -112);
    EXPECT_EQ(carousel.right.x, Carousel::RightRest);

    carousel.Release();
    EXPECT_EQ(carousel.Snap(), Carousel::None) << "it slides on first";
    EXPECT_EQ(carousel.left.size, 456) << "half of its size, and half of the way";
    EXPECT_EQ(carousel.left.x, -82);
    EXPECT_EQ(carousel.centre.x, 494);
}

TEST(CarouselTest, AShortDragSpringsBackWhileTheNeighbourShrinks) {
    for (const int way : {128, -128}) {
        Carousel carousel;
        carousel.Press();
        carousel.Move(float(way), Middle);
        carousel.Release();
        // The first Snap() keeps the size it had under the finger, 256 + 128 / 2 = 320; the second
        // takes off 15.
        for (const float size : {320, 305}) {
            EXPECT_EQ(carousel.Snap(), Carousel::None);
            EXPECT_EQ((way > 0 ? carousel.left : carousel.right).size, size) << way;
        }
    }
}

TEST(CarouselTest, AFingerThatLeavesTheScreenMakesOneStep) {
    Carousel carousel;
    EXPECT_FALSE(carousel.Move(-400, Middle)) << "no finger is down";
    carousel.Press();
    carousel.Move(-400, 0);
    EXPECT_EQ(Settle(carousel), 1);
    EXPECT_FALSE(carousel.Move(-1, 0));
    // The step was made when the finger reached height 0, so lifting it must not add another.
    carousel.Release();
    EXPECT_EQ(Settle(carousel), 0);
}

TEST(CarouselTest, AFingerInTheBorderLetsGoOfTheStrip) {
    for (const auto& [way, border] : {std::pair(-200, -5), {-400, -5}, {200, 645}, {400, 645}}) {
        Carousel carousel;
        carousel.Press();
        carousel.Move(float(way), float(border));
        const int step = carousel.Snap();
        EXPECT_FALSE(carousel.Move(1, float(border))) << way;
        // The Snap() above may already have returned the step, so it is added to those that
        // Settle() sees.
        EXPECT_EQ(step + Settle(carousel), std::abs(way) < 256 ? 0 : way < 0 ? 1 : -1) << way;
        EXPECT_FALSE(carousel.Move(1, Middle)) << "the finger has come back";
    }
}

TEST(CarouselTest, AFingerThatComesInFromTheEdgeDragsTheStrip) {
    Carousel carousel;
    carousel.Press();
    carousel.Move(0, 0);
    // Nothing has been dragged yet, so touching the edge does not end this drag.
    EXPECT_EQ(Settle(carousel), 0);
    EXPECT_TRUE(carousel.Move(300, 300));
    EXPECT_EQ(carousel.centre.x, Carousel::CentreRest + 300);
}

TEST(CarouselTest, ASwipeThatBeginsTooEarlyCountsOnceThePicturesStandStill) {
    for (const int way : {-100, -300}) {
        Carousel carousel;
        carousel.Press();
        carousel.Move(float(way), Middle);
        carousel.Release();
        carousel.Press();
        // Refused while the pictures slide, and not made up for later: the centre ends 300 from
        // its rest, not 350.
        EXPECT_FALSE(carousel.Move(-50, Middle));
        Settle(carousel);
        EXPECT_TRUE(carousel.Move(-300, Middle));
        EXPECT_EQ(carousel.centre.x, Carousel::CentreRest - 300);
        carousel.Release();
        EXPECT_EQ(Settle(carousel), 1);
    }
}

}  // namespace
