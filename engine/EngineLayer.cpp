/*
 * Builds a scene with one layer, runs the engine's OnIdle through an endless action on that layer,
 * and lets draw() render the engine into the adapter's display rectangle. Input goes the other
 * way: touches and gestures arrive in platform points, toLogic() converts them, and send() passes
 * them to OnWindowsMessage. The touch handlers set isHeard_ from what PlayingFinger decides, and
 * sendGesture() relies on it, so a touch must be handled before the gestures that it leads to.
 */
#include "engine/EngineLayer.h"

#include <cmath>
#include <cstdio>

#include "engine/core/IApp.h"
#include "engine/IEngine.h"
#include "platform/Director.h"
#include "platform/GlState.h"
#include "platform/Guard.h"
#include "platform/Matrix.h"
#include "platform/Shaders.h"
#include "util/WholeNumber.h"

namespace Vendrake {
namespace {

constexpr double FrameInterval = 1.0 / 45;

// Calls the engine once a frame, without end.
class EngineTicker : public platform::Action {
public:
    explicit EngineTicker(IEngine* engine) : engine_(engine) {}
    void step(float) override { engine_->OnIdle(); }
    bool isDone() const override { return false; }

private:
    IEngine* engine_;
};

}  // namespace

bool EngineApp::applicationDidFinishLaunching() {
    platform::Director& director = platform::Director::instance();
    director.setOpenGLView(platform::GlView::shared());
    director.setDisplayStats(false);
    setAnimationInterval(FrameInterval);

    // init() calls shared_from_this(), so a shared_ptr must own the layer before init() runs. The
    // constructor could not do that work.
    const auto layer = std::make_shared<EngineLayer>(engine_);
    if (!layer->init()) return false;
    const auto scene = std::make_shared<platform::Scene>();
    scene->addChild(layer);
    director.runWithScene(scene);
    return true;
}

void EngineApp::applicationDidEnterBackground() {
    // The game is told only after the animation has stopped. On the way back it is told before the
    // animation starts again.
    platform::Director::instance().stopAnimation();
    if (IApp* application = engine_->GetApp()) application->applicationDidEnterBackground();
    platform::Director::instance().pause();
}

void EngineApp::applicationWillEnterForeground() {
    if (IApp* application = engine_->GetApp()) application->applicationEnterForeground();
    platform::Director::instance().startAnimation();
    platform::Director::instance().resume();
}

EngineLayer::EngineLayer(IEngine* engine) : engine_(engine) {
    engine_->SetEngineLayer(this);
}

EngineLayer::~EngineLayer() {
    // Without this, the engine would be left with a pointer to a deleted layer.
    engine_->SetEngineLayer(nullptr);
}

bool EngineLayer::init() {
    platform::Director::instance().touchDispatcher().addTargetedDelegate(
        std::static_pointer_cast<EngineLayer>(shared_from_this()), 0, true);
    return true;
}

void EngineLayer::onEnter() {
    runAction(std::make_shared<EngineTicker>(engine_));
}

// Draws the engine. The logic coordinates fill the display rectangle, from (0, 0) at the top left.
void EngineLayer::draw() {
    iadapter* adapter = engine_->GetAdapter();
    if (!adapter || adapter->get_logic_h() <= 0) return;
    const auto width = static_cast<float>(adapter->get_logic_w());
    const auto height = static_cast<float>(adapter->get_logic_h());
    constexpr float FieldOfView = 60;
    // The camera stands where its view of 60 degrees is exactly as high as the logic area at z =
    // 0. For a height of 600 that is 300 / tan(30 degrees), about 520 units away.
    const float distance = height / 2 / std::tan(FieldOfView / 2 * float(M_PI) / 180);

    platform::gl::setViewport({adapter->get_display_x(), adapter->get_display_y(),
                               adapter->get_display_w(), adapter->get_display_h()});
    platform::projection().load(
        platform::Matrix::perspective(FieldOfView, width / height, 0.1f, distance * 2));
    // Looking along positive z with negative y as up makes y grow downwards while x still grows to
    // the right. Changing only one of the two would reverse x.
    platform::modelView().load(platform::Matrix::lookAt({width / 2, height / 2, -distance},
                                                        {width / 2, height / 2, 0}, {0, -1, 0}));

    platform::pushShader("ShaderPositionTextureColor");
    engine_->Draw();
    platform::popShader();
    // Replaces the projection loaded above, so that it does not carry over to what the platform
    // draws next.
    platform::Director::instance().setDefaultProjection();
}

// --- Input

std::optional<CPOINT> EngineLayer::toLogic(float x, float y) const {
    iadapter* adapter = engine_->GetAdapter();
    if (!adapter || adapter->get_display_w() <= 0 || adapter->get_display_h() <= 0) return {};
    const float scale = platform::Director::instance().contentScaleFactor();
    // Turns points into pixels, measures them from the start of the display rectangle and scales
    // them. With scale 2, start 40 and 800 logic units on 1600 pixels, point 100 gives (200 - 40)
    // * 0.5 = 80. Nothing is clamped, so a touch beside the rectangle can give a negative or too
    // large coordinate.
    const auto logic = [scale](float point, int start, int logicSize, int size) {
        return toWhole((point * scale - static_cast<float>(start)) *
                       (static_cast<float>(logicSize) / static_cast<float>(size)));
    };
    return CPOINT{
        logic(x, adapter->get_display_x(), adapter->get_logic_w(), adapter->get_display_w()),
        logic(y, adapter->get_display_y(), adapter->get_logic_h(), adapter->get_display_h())};
}

void EngineLayer::send(unsigned detail, EngineInput code, const CPOINT& point) {
    engine_->OnWindowsMessage(detail, code, point.x, point.y);
}

// Lets the platform measure gestures in logic units, so that they are the same on all screens.
void EngineLayer::scaleGestures() const {
    iadapter* adapter = engine_->GetAdapter();
    if (!adapter || adapter->get_logic_w() <= 0 || adapter->get_display_w() <= 0) return;
    platform::Director& director = platform::Director::instance();
    // The scale is in points per logic unit: 1600 pixels for 800 units at a content scale of 2
    // give 1.
    director.touchDispatcher().setScale(static_cast<float>(adapter->get_display_w()) /
                                        static_cast<float>(adapter->get_logic_w()) /
                                        director.contentScaleFactor());
}

bool EngineLayer::onTouchBegan(const platform::Touch& touch) {
    scaleGestures();
    const auto point = toLogic(touch.x, touch.y);
    if (!point) return false;
    const bool isBesideGame = !engine_->GetAdapter()->contains(point->x, point->y);
    // A touch beside the game is refused while a finger is down. If no finger is down, begin()
    // gets it together with the flag.
    if (finger_.isDown() && isBesideGame) return false;
    if (finger_.begin(touch.id, *point, touch.time, isBesideGame)) {
        isHeard_ = true;
        send(0, INPUT_TOUCH_BEGAN, *point);
    }
    // This is also true for a finger that was not chosen, since takeTurn() may still choose it
    // when it moves.
    return true;
}

void EngineLayer::onTouchMoved(const platform::Touch& touch) {
    const auto point = toLogic(touch.x, touch.y);
    if (!point) return;
    // When this finger takes over, the game first gets a began message at the returned start, so
    // that the moves after it have a beginning.
    if (const auto start = finger_.takeTurn(touch.id, *point, touch.time))
        send(0, INPUT_TOUCH_BEGAN, *start);
    isHeard_ = finger_.move(touch.id, *point, touch.time);
    if (isHeard_) send(0, INPUT_TOUCH_MOVED, *point);
}

void EngineLayer::onTouchEnded(const platform::Touch& touch) {
    // This comes before the check of the point, so the finger is released even without a display
    // size. isHeard_ stays true after the chosen finger ends, which lets the click that follows
    // through.
    isHeard_ = finger_.end(touch.id);
    const auto point = toLogic(touch.x, touch.y);
    if (isHeard_ && point) send(0, INPUT_TOUCH_ENDED, *point);
}

// The system cancels all touches at once, so the first call handles them all.
void EngineLayer::onTouchCancelled(const platform::Touch&) {
    isHeard_ = false;
    if (!finger_.cancel()) return;
    platform::guarded("a cancelled touch", [this] {
        if (IApp* application = engine_->GetApp()) application->OnTouchCancelled();
    });
}

void EngineLayer::sendGesture(unsigned detail, EngineInput code, float x, float y,
                              const char* name) {
    const auto point = toLogic(x, y);
    if (!isHeard_ || !point) return;
    std::printf("%s pos %d,%d \n", name, point->x, point->y);
    send(detail, code, *point);
}

void EngineLayer::onClick(float x, float y, double) {
    sendGesture(0, INPUT_CLICK, x, y, "click");
}

void EngineLayer::onDoubleClick(float x, float y, double) {
    sendGesture(0, INPUT_DOUBLE_CLICK, x, y, "doubleclick");
}

void EngineLayer::onSlide(int direction, float x, float y, float, double) {
    sendGesture(direction, INPUT_SLIDE, x, y, "slide");
}

void EngineLayer::onDrag(int state, float x, float y, float dx, float dy, double) {
    // At the end of a drag, dx and dy are sent in place of x and y, and converted as a position in
    // the same way.
    const bool ended = state == platform::DragEnd;
    sendGesture(state, INPUT_DRAG, ended ? dx : x, ended ? dy : y, "drag");
}

void EngineLayer::onLongPress(int count, const float* xs, const float* ys, int id, double) {
    // This gesture carries a finger id, so it is compared with the chosen finger directly, without
    // isHeard_. The count is checked because xs[0] is read below.
    if (count <= 0 || !finger_.is(id)) return;
    if (const auto point = toLogic(xs[0], ys[0])) send(id, INPUT_LONG_PRESS, *point);
}

}  // namespace Vendrake
