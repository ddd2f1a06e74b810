// Tests how frames are drawn on a real GL context, and the events of the desktop window.
#include "platform/Director.h"

#include <SDL.h>

#include <cstring>
#include <sstream>

#include "platform/Application.h"
#include "platform/Clock.h"
#include "platform/WindowInput.h"
#include "tests/platform/GlTest.h"

namespace platform {
namespace {

// Actions, layers and listeners append what happens to them here, in order. It outlives each test,
// so SetUp empties it.
std::ostringstream heard;

// Done at exactly zero. One step too many would make the count negative, and the action would then
// not count as done.
struct CountingAction : Action {
    explicit CountingAction(int steps) : left(steps) {}
    void step(float seconds) override {
        --left;
        heard << "step" << std::lround(seconds * 1000) << ' ';
    }
    bool isDone() const override { return left == 0; }
    int left;
};

struct NamedLayer : Layer {
    explicit NamedLayer(const char* name) : name(name) {}
    void onEnter() override { heard << name << "+ "; }
    void onExit() override { heard << name << "- "; }
    void draw() override { heard << name << ' '; }
    bool onTouchBegan(const Touch& touch) override {
        heard << "down" << touch.x << ',' << touch.y << ' ';
        return true;
    }
    void onTouchMoved(const Touch& touch) override { heard << "to" << touch.x << ' '; }
    void onTouchEnded(const Touch&) override { heard << "up "; }
    const char* name;
};

class DirectorTest : public GlTest {
protected:
    // The base class comes first because it creates the window and with it the GL context. The
    // frame size matches its 64 x 64 pixels.
    void SetUp() override {
        GlTest::SetUp();
        heard.str("");
        GlView::shared()->setFrameSize(64, 64);
        director.setOpenGLView(GlView::shared());
    }
    // The director is a singleton, so the scene and the view are taken away for the next test.
    // This happens before the base class looks for GL errors, so errors from letting the scene go
    // are found too.
    void TearDown() override {
        director.runWithScene(nullptr);
        director.setOpenGLView(nullptr);
        GlTest::TearDown();
    }
    // Runs a new scene whose only layer fills a rectangle at the origin, and draws one frame.
    // Painter can call the protected drawRectangle because it is declared inside a member
    // function.
    void drawFrameWith(float width, float height, const Rgba& color) {
        struct Painter : Layer {
            void draw() override {
                pushShader("ShaderPositionColor");
                DirectorTest::drawRectangle(width, height, color);
                popShader();
            }
            float width, height;
            Rgba color;
        };
        const auto painter = std::make_shared<Painter>();
        painter->width = width;
        painter->height = height;
        painter->color = color;
        const auto scene = std::make_shared<Scene>();
        scene->addChild(painter);
        director.runWithScene(scene);
        director.drawFrame();
    }
    // Empties the log as it reads it, so each expectation sees only what happened since the one
    // before.
    static std::string takeHeard() {
        std::string text = heard.str();
        heard.str("");
        return text;
    }

    ManualClock clock;
    Director& director = Director::instance();
};

TEST_F(DirectorTest, StepsAndDrawsTheSceneFrameByFrame) {
    const auto scene = std::make_shared<Scene>();
    const auto first = std::make_shared<NamedLayer>("a");
    const auto second = std::make_shared<NamedLayer>("b");
    scene->addChild(first);
    first->runAction(std::make_shared<CountingAction>(2));
    EXPECT_FALSE(director.drawFrame()) << "no scene runs";
    director.runWithScene(scene);
    // The scene is running already, so the new child has to be entered by addChild itself. That is
    // the "b+" after the "a+" of runWithScene.
    first->addChild(second);
    EXPECT_EQ(takeHeard(), "a+ b+ ");

    // Each call moves the clock by 20 ms, which a step reports as "step20".
    const auto frame = [&] {
        clock.advance(0.02);
        director.drawFrame();
        return takeHeard();
    };
    EXPECT_EQ(frame(), "step20 a b ");
    director.pause();
    // A pause keeps the drawing but stops the actions; stopAnimation, tried next, ends the drawing
    // too.
    EXPECT_EQ(frame(), "a b ");
    director.stopAnimation();
    EXPECT_EQ(frame(), "");
    director.resume();
    director.startAnimation();
    // Three frames of 20 ms have gone by since the last step: one paused, one stopped and this
    // one. Only 40 of those 60 ms may reach the action.
    EXPECT_EQ(frame(), "step40 a b ") << "the pause is no time of the scene";
    EXPECT_EQ(frame(), "a b ") << "the action is done";

    const auto longer = std::make_shared<CountingAction>(3);
    first->runAction(longer);
    first->runAction(std::make_shared<CountingAction>(1));
    frame();
    frame();
    // The first frame takes the counts from 3 and 1 to 2 and 0, the second takes the longer one to
    // 1. Removing a finished action must leave its neighbour running.
    EXPECT_EQ(longer->left, 1) << "only the other one is done";

    first->removeChild(*second);
    director.runWithScene(std::make_shared<Scene>());
    // Removing the child reports "b-" at once. "a-" follows when the new scene replaces the old
    // one.
    EXPECT_EQ(takeHeard(), "b- a- ");
}

// The leaver removes itself while its parent is going through its children. If that made the loop
// skip the next child, the first frame would lack its "a" and only one would be heard.
TEST_F(DirectorTest, AChildThatLeavesTakesNoFrameFromTheNext) {
    struct Leaver : Layer {
        void draw() override { parent->removeChild(*this); }
        // A plain pointer, as the scene already owns the layer and owning it back would make a
        // cycle. The test's own reference to the leaver keeps it alive while its draw removes it.
        Node* parent = nullptr;
    };
    const auto scene = std::make_shared<Scene>();
    const auto leaver = std::make_shared<Leaver>();
    leaver->parent = scene.get();
    scene->addChild(leaver);
    scene->addChild(std::make_shared<NamedLayer>("a"));
    director.runWithScene(scene);
    director.drawFrame();
    director.drawFrame();
    EXPECT_EQ(takeHeard(), "a+ a a ");
}

TEST_F(DirectorTest, DefaultProjectionCountsPixelsFromTheBottomLeft) {
    drawFrameWith(16, 8, {255, 0, 0, 255});
    // Rows of the picture count from the top. A rectangle 16 wide and 8 high at the bottom left
    // therefore covers columns 0 to 15 and rows 56 to 63. The checks take a pixel near the corner,
    // the farthest one inside, and its neighbours to the right and above.
    const Picture seen = gl::capture({0, 0, 64, 64});
    const Rgba red{255, 0, 0, 255}, black{0, 0, 0, 255};
    EXPECT_EQ(pixel(seen, 1, 62), red);
    EXPECT_EQ(pixel(seen, 15, 56), red);
    EXPECT_EQ(pixel(seen, 16, 56), black);
    EXPECT_EQ(pixel(seen, 15, 55), black);
}

TEST_F(DirectorTest, NothingShinesThroughTheSurface) {
    // Without blending, the alpha of 128 would go to the surface as it is. The finished frame must
    // still have 255.
    gl::blendFunc(GL_ONE, GL_ZERO);
    drawFrameWith(64, 64, {255, 0, 0, 128});
    EXPECT_EQ(pixel(gl::capture({0, 0, 64, 64}), 9, 9), (Rgba{255, 0, 0, 255}));
}

TEST_F(DirectorTest, WhatWaitsToBeDrawnGoesOutBeforeOthersAndBeforeALook) {
    struct Waiting final : gl::HeldDrawing {
        explicit Waiting(const char* name) : name(name) {}
        void draw() override { heard << name << ' '; }
        const char* name;
    } first("a"), second("b"), lost("of a lost context");
    // Only the address is handed over, so each object has to live until it is drawn or dropped.
    // Here that happens before the test ends.
    gl::hold(&first);
    gl::hold(&second);
    // A capture reads pixels, so everything held has to be drawn before it, in the order in which
    // it was held.
    gl::capture({0, 0, 1, 1});
    EXPECT_EQ(takeHeard(), "a b ");
    gl::hold(&lost);
    // After this the held drawing belongs to a context that is gone. It is dropped, and the next
    // capture does not call it.
    gl::invalidate();
    gl::capture({0, 0, 1, 1});
    EXPECT_EQ(takeHeard(), "");
}

TEST_F(DirectorTest, AFrameWithNothingToDrawIsBlack) {
    // A red frame comes first, so the black pixel at the end shows that the stopped frame cleared
    // the surface and did not just leave it alone.
    drawFrameWith(64, 64, {255, 0, 0, 255});
    director.stopAnimation();
    EXPECT_FALSE(director.drawFrame());
    director.startAnimation();
    EXPECT_EQ(pixel(gl::capture({0, 0, 64, 64}), 9, 9), (Rgba{0, 0, 0, 255}));
}

TEST_F(DirectorTest, ShowsHowManyFramesThereWere) {
    director.runWithScene(std::make_shared<Scene>());
    director.setDisplayStats(true);
    for (int i = 0; i < 25; ++i) {
        // A frame every 0.105 seconds is 9.52 frames per second, which is shown rounded as 10.
        clock.advance(0.105);
        director.drawFrame();
    }
    // The setting belongs to the shared director and would stay on for later tests. No frame is
    // drawn after this, so the capture still shows the digits.
    director.setDisplayStats(false);
    const Picture seen = gl::capture({0, 0, 64, 64});
    const Rgba white{255, 255, 255, 255}, black{0, 0, 0, 255};
    // The frame rate is 10, shown in digits of seven strokes. The 1 has only the two strokes on the
    // right, the 0 has all but the middle one.
    EXPECT_EQ(pixel(seen, 45, 45), white);
    // Column 37 is where the left strokes of the 1 would be if it had them.
    EXPECT_EQ(pixel(seen, 37, 45), black);
    EXPECT_EQ(pixel(seen, 51, 45), white);
    EXPECT_EQ(pixel(seen, 55, 46), black);
}

TEST_F(DirectorTest, TheWindowsEventsBecomeTouchesAndText) {
    struct Listener : WindowListener {
        void touchWindow(Finger finger, float x, float y) override {
            // Indexed by the value of Finger, so the names have to stay in the order of its
            // enumerators.
            const char* const names[] = {"down", "to", "up"};
            heard << names[int(finger)] << x << ',' << y << ' ';
        }
        void turnWheel(float notches, float x, float y) override {
            heard << "wheel" << notches << '@' << x << ',' << y << ' ';
        }
        void type(const std::string& text) override { heard << '<' << text << '>'; }
        void deleteBackward() override { heard << "delete "; }
        void enterBackground() override { heard << "away "; }
        void enterForeground() override { heard << "back "; }
    } listener;
    // Handles what is already in the queue, so that it does not mix with the events pushed below.
    // The log is not emptied afterwards, so nothing here may reach the listener.
    handleWindowEvents(listener);

    // A motion event carries a mask of the pressed buttons, a button event the number of one
    // button. The same parameter serves both, so callers pass SDL_BUTTON_LMASK for a motion and
    // SDL_BUTTON_LEFT for a click.
    const auto mouse = [](uint32_t type, uint8_t button, int x, int y) {
        SDL_Event event{};
        event.type = type;
        if (type == SDL_MOUSEMOTION) {
            event.motion.state = button;
            event.motion.x = x;
            event.motion.y = y;
        } else {
            event.button.button = button;
            event.button.x = x;
            event.button.y = y;
        }
        SDL_PushEvent(&event);
    };
    // Neither a motion without a button nor the right button is a touch, so these two events leave
    // nothing in the expected text.
    mouse(SDL_MOUSEMOTION, 0, 1, 1);
    mouse(SDL_MOUSEBUTTONDOWN, SDL_BUTTON_RIGHT, 9, 9);
    mouse(SDL_MOUSEBUTTONDOWN, SDL_BUTTON_LEFT, 3, 4);
    mouse(SDL_MOUSEMOTION, SDL_BUTTON_LMASK, 5, 4);
    mouse(SDL_MOUSEBUTTONUP, SDL_BUTTON_LEFT, 5, 4);
    SDL_Event event{};
    event.type = SDL_MOUSEWHEEL;
    event.wheel.preciseY = -0.5f;
    event.wheel.mouseX = 7;
    event.wheel.mouseY = 8;
    SDL_PushEvent(&event);
    // SDL_Event is a union. Clearing it keeps bytes of the wheel event out of the fields of the
    // next one.
    event = {};
    event.type = SDL_TEXTINPUT;
    std::strcpy(event.text.text, "\u00e4");
    SDL_PushEvent(&event);
    // Return arrives as the text "\n" and backspace as a deletion. The key A gives nothing, since
    // letters come as SDL_TEXTINPUT and would otherwise be typed twice.
    for (const SDL_Keycode key : {SDLK_RETURN, SDLK_BACKSPACE, SDLK_a}) {
        event = {};
        event.type = SDL_KEYDOWN;
        event.key.keysym.sym = key;
        SDL_PushEvent(&event);
    }
    for (const uint8_t change : {SDL_WINDOWEVENT_MINIMIZED, SDL_WINDOWEVENT_RESTORED}) {
        event = {};
        event.type = SDL_WINDOWEVENT;
        event.window.event = change;
        SDL_PushEvent(&event);
    }
    EXPECT_TRUE(handleWindowEvents(listener));
    EXPECT_EQ(takeHeard(), "down3,4 to5,4 up5,4 wheel-0.5@7,8 <\u00e4><\n>delete away back ");

    event = {};
    event.type = SDL_QUIT;
    SDL_PushEvent(&event);
    // A false result tells the caller that the window was asked to close.
    EXPECT_FALSE(handleWindowEvents(listener));
}

}  // namespace
}  // namespace platform
