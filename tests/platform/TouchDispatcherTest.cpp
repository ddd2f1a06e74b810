// Tests which touches and gestures the delegates receive.
#include "platform/TouchDispatcher.h"

#include <gtest/gtest.h>

#include <sstream>

namespace platform {
namespace {

// Records all calls that it receives.
struct Listener : TouchDelegate {
    // `owns` is the answer to onTouchBegan(). A listener that says false hears of the beginning
    // and of gestures, but not how that touch moves, ends or is cancelled.
    explicit Listener(bool owns = true) : owns(owns) {}

    bool onTouchBegan(const Touch& touch) override {
        heard << "began" << touch.id << ' ';
        return owns;
    }
    void onTouchMoved(const Touch& touch) override { heard << "moved" << touch.id << ' '; }
    void onTouchEnded(const Touch& touch) override { heard << "ended" << touch.id << ' '; }
    void onTouchCancelled(const Touch& touch) override { heard << "cancelled" << touch.id << ' '; }
    void onClick(float x, float y, double) override { heard << "click " << x << ',' << y << ' '; }
    void onDoubleClick(float x, float y, double) override {
        heard << "double " << x << ',' << y << ' ';
    }
    void onSlide(int direction, float, float, float speed, double) override {
        // The speed is only noted as above 500 or not, so that the expected texts need no exact
        // figures.
        heard << "slide " << direction << (speed > 500 ? "" : " slowly") << ' ';
    }
    void onDrag(int state, float x, float y, float dx, float dy, double) override {
        // When a drag ends, in state 3, the four numbers are the start and the last position, not
        // a position and a step.
        heard << "drag" << state << ' ' << x << ',' << y << ' ' << dx << ',' << dy << ' ';
    }
    void onLongPress(int count, const float* xs, const float* ys, int, double time) override {
        heard << "long" << count << ' ' << xs[0] << ',' << ys[0] << '@' << time << ' ';
    }

    bool owns;
    std::ostringstream heard;
};

struct Step {
    enum What { Down, Move, Up, Cancel, Frame } what;
    double time;
    float x = 100;
    float y = 100;
    int finger = 0;
};

// Plays the steps to a fresh dispatcher and returns what one listener heard. The listener does not
// take the touches, which keeps moves and ends out of the text and leaves the gestures.
std::string heardOf(const std::vector<Step>& steps, float scale = 1) {
    TouchDispatcher touches;
    touches.setScale(scale);
    const auto listener = std::make_shared<Listener>(false);
    touches.addTargetedDelegate(listener, 0, true);
    for (const Step& step : steps) {
        const Touch touch{step.finger, step.x, step.y, step.time};
        switch (step.what) {
            case Step::Down:
                touches.touchBegan(touch);
                break;
            case Step::Move:
                touches.touchMoved(touch);
                break;
            case Step::Up:
                touches.touchEnded(touch);
                break;
            case Step::Cancel:
                touches.touchCancelled(touch);
                break;
            case Step::Frame:
                // Time passes for the dispatcher only through this call and the times of the
                // touches, so the tests need no waiting.
                touches.update(step.time);
        }
    }
    return listener->heard.str();
}

TEST(TouchDispatcher, MakesGesturesOfAFinger) {
    using S = Step;
    // The numbers lie close to the limits. A stray of 15 on both axes is still a click, but 20 on
    // one axis starts a drag, so each axis counts by itself. A second press 0.2 s after the
    // release makes a double click, 0.3 s does not. A long press needs more than 1.9 s and at most
    // 2.1 s, and comes once. The slide upwards covers 40 in 0.05 s, a speed of 800.
    const struct {
        const char* name;
        std::vector<Step> steps;
        const char* heard;
        float scale = 1;
    } cases[] = {
        {"a click may stray a little, and take its time",
         {{S::Down, 1}, {S::Move, 2, 115, 85}, {S::Up, 2.9, 110, 90}},
         "began0 click 110,90 "},
        {"a second press in time makes a double click, a third begins anew",
         {{S::Down, 1}, {S::Up, 1.1}, {S::Down, 1.3}, {S::Up, 1.4}, {S::Down, 1.5}, {S::Up, 1.6}},
         "began0 click 100,100 began0 double 100,100 began0 click 100,100 "},
        {"too late, or elsewhere, it is another click",
         {{S::Down, 1},
          {S::Up, 1.1},
          {S::Down, 1.4},
          {S::Up, 1.5},
          {S::Down, 1.6, 130},
          {S::Up, 1.7, 130}},
         "began0 click 100,100 began0 click 100,100 began0 click 130,100 "},
        {"another finger that leaves is not the one that clicks",
         {{S::Down, 1}, {S::Down, 1.1, 50, 50, 1}, {S::Up, 1.2, 50, 50, 1}, {S::Up, 1.3}},
         "began0 began1 click 100,100 "},
        {"a slow drag ends without a slide",
         {{S::Down, 1},
          {S::Move, 1.5, 110},
          {S::Move, 2, 120},
          {S::Move, 2.5, 125, 104},
          {S::Up, 3, 125, 104}},
         "began0 drag1 120,100 10,0 drag2 125,104 5,4 drag3 100,100 125,104 "},
        {"a finger that leaves in motion slides",
         {{S::Down, 1}, {S::Move, 1.05, 100, 60}, {S::Up, 1.1, 100, 20}},
         "began0 drag1 100,60 0,-40 drag3 100,100 100,20 slide 4 "},
        {"one that ends far away without a move between has not clicked",
         {{S::Down, 1, 10}, {S::Up, 1.1, 400}},
         "began0 drag1 400,100 390,0 drag3 10,100 400,100 slide 1 "},
        {"one that stops first does not",
         {{S::Down, 1}, {S::Move, 1.05, 100, 60}, {S::Up, 1.5, 100, 60}},
         "began0 drag1 100,60 0,-40 drag3 100,100 100,60 "},
        {"a long press comes from the frame and is no click",
         {{S::Down, 1}, {S::Frame, 2.9}, {S::Frame, 3.1}, {S::Frame, 4}, {S::Up, 5}},
         "began0 long1 100,100@3.1 "},
        {"a cancelled drag still ends",
         {{S::Down, 1}, {S::Move, 2, 200}, {S::Cancel, 3, 200}, {S::Down, 4}, {S::Cancel, 5}},
         "began0 drag1 200,100 100,0 drag3 100,100 200,100 began0 "},
        {"on a screen with twice the pixels a finger strays twice as far",
         {{S::Down, 1}, {S::Move, 2, 128}, {S::Up, 3, 128}},
         "began0 click 128,100 ",
         2},
    };
    for (const auto& test : cases)
        EXPECT_EQ(heardOf(test.steps, test.scale), test.heard) << test.name;
}

TEST(TouchDispatcher, TouchesBelongToWhoTakesThem) {
    TouchDispatcher touches;
    const auto back = std::make_shared<Listener>();
    const auto front = std::make_shared<Listener>();
    const auto passive = std::make_shared<Listener>(false);
    // Lower numbers are asked first: passive, front, back. passive lets the touches go on, and
    // front takes them, so back never hears a beginning. Gestures still reach all three.
    touches.addTargetedDelegate(back, 5, true);
    touches.addTargetedDelegate(front, -1, true);
    touches.addTargetedDelegate(passive, -2, true);

    touches.touchBegan({1, 0, 0, 1});
    touches.touchBegan({2, 50, 0, 1});
    touches.touchMoved({2, 51, 0, 1.5});
    // Finger 1 came first, so its release makes the click although finger 2 is still down.
    touches.touchEnded({1, 0, 0, 2});
    touches.touchCancelled({2, 51, 0, 2});
    // No touch with this id has begun, so nobody may hear of its end.
    touches.touchEnded({3, 0, 0, 2});
    EXPECT_EQ(front->heard.str(), "began1 began2 moved2 ended1 click 0,0 cancelled2 ");
    EXPECT_EQ(passive->heard.str(), "began1 began2 click 0,0 ");
    EXPECT_EQ(back->heard.str(), "click 0,0 ");
}

TEST(TouchDispatcher, ACancelTakesAllFingersWhicheverItNames) {
    TouchDispatcher touches;
    const auto listener = std::make_shared<Listener>();
    touches.addTargetedDelegate(listener, 0, true);
    touches.touchBegan({1, 0, 0, 1});
    touches.touchBegan({2, 50, 0, 1});
    // Names finger 2 only, but finger 1 is cancelled too, and first, in the order in which they
    // began.
    touches.touchCancelled({2, 50, 0, 2});
    // Long after the press, but the cancelled fingers are forgotten: no long press comes from
    // them, and the end of finger 1 below is ignored.
    touches.update(9);
    touches.touchEnded({1, 0, 0, 9});
    EXPECT_EQ(listener->heard.str(), "began1 began2 cancelled1 cancelled2 ");
    // The id is free again after the cancel, and the new touch can click as usual.
    touches.touchBegan({2, 50, 0, 10});
    touches.touchEnded({2, 50, 0, 10});
    EXPECT_EQ(listener->heard.str(),
              "began1 began2 cancelled1 cancelled2 began2 ended2 click 50,0 ");
}

TEST(TouchDispatcher, DelegatesMayLeaveWhileItCallsThem) {
    struct Leaving : TouchDelegate {
        bool onTouchBegan(const Touch&) override {
            ADD_FAILURE() << "It has gone.";
            return true;
        }
    };
    struct Remover : Listener {
        bool onTouchBegan(const Touch& touch) override {
            // Drops the only owner in the test while the dispatcher is going through its
            // delegates. The dispatcher must not keep the delegate alive by itself, or it would be
            // called next and fail the test.
            other.reset();
            return Listener::onTouchBegan(touch);
        }
        std::shared_ptr<Leaving> other = std::make_shared<Leaving>();
    };
    TouchDispatcher touches;
    const auto remover = std::make_shared<Remover>();
    // With false a touch that is taken still goes on to the next delegate. With true, the one at 1
    // would not be reached anyway, and the test would show nothing.
    touches.addTargetedDelegate(remover, 0, false);
    touches.addTargetedDelegate(remover->other, 1, false);

    touches.touchBegan({0, 0, 0, 1});
    touches.touchEnded({0, 0, 0, 1});
    EXPECT_EQ(remover->heard.str(), "began0 ended0 click 0,0 ");
}

}  // namespace
}  // namespace platform
