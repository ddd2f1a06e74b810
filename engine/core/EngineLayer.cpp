/*
 * Connects the platform's scene to the engine. Launching builds one scene with one layer, whose
 * repeating action gives the engine its idle time and whose draw() sets up a camera in logic
 * coordinates before the engine draws. Touches pass through toLogic() and leave as window
 * messages. The touch handlers keep track of one playing finger and one waiting finger, and set
 * isHeard_, which decides whether the clicks, slides and drags that follow are passed on.
 */
#include "engine/core/EngineLayer.h"

#include <cmath>
#include <cstdio>
#include <utility>

#include "engine/core/IApp.h"
#include "engine/core/IEngine.h"
#include "platform/Director.h"
#include "platform/GlState.h"
#include "platform/Guard.h"
#include "platform/Matrix.h"
#include "platform/Shaders.h"
#include "util/WholeNumber.h"

namespace Vendrake {
namespace {

constexpr double FrameInterval = 1.0 / 45;
// A finger that has not left its spot for this long, on the clock of the touches, no longer keeps
// another finger from playing.
constexpr double MovingTime = 0.3;
constexpr double Tremble = 5;  // in logic coordinates
constexpr double DragTravel = 30;

// Lets the engine work once a frame, for ever.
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

    // The layer must be owned by a shared pointer before init(), which calls shared_from_this().
    const auto layer = std::make_shared<EngineLayer>(engine_);
    if (!layer->init()) return false;
    const auto scene = std::make_shared<platform::Scene>();
    scene->addChild(layer);
    director.runWithScene(scene);
    return true;
}

void EngineApp::applicationDidEnterBackground() {
    platform::Director::instance().stopAnimation();
    // The application may not exist yet, as GetApp() returns null until it does. It is told after
    // the animation stops, and in applicationWillEnterForeground() before the animation starts
    // again.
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
    // The engine holds a plain pointer to the layer, which would dangle if it were not cleared
    // here.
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

// The logic space fills the display rectangle, with (0, 0) at its top left.
void EngineLayer::draw() {
    iadapter* adapter = engine_->GetAdapter();
    if (!adapter || adapter->get_logic_h() <= 0) return;
    const auto width = static_cast<float>(adapter->get_logic_w());
    const auto height = static_cast<float>(adapter->get_logic_h());
    constexpr float fieldOfView = 60;
    // At this distance the plane z = 0 exactly fills the view. For a logic height of 640 it is 320
    // / tan(30°), about 554. The far plane lies at twice the distance, so things may also be drawn
    // somewhat behind z = 0.
    const float distance = height / 2 / std::tan(fieldOfView / 2 * float(M_PI) / 180);

    platform::gl::setViewport({adapter->get_display_x(), adapter->get_display_y(),
                               adapter->get_display_w(), adapter->get_display_h()});
    platform::projection().load(
        platform::Matrix::perspective(fieldOfView, width / height, 0.1f, distance * 2));
    // The camera looks from negative z with its up vector along -y. Together these make y grow
    // downwards while x still grows to the right. Changing only one of them would mirror the
    // picture.
    platform::modelView().load(platform::Matrix::lookAt({width / 2, height / 2, -distance},
                                                        {width / 2, height / 2, 0}, {0, -1, 0}));

    platform::pushShader("ShaderPositionTextureColor");
    engine_->Draw();
    platform::popShader();
    // The engine's projection is meant for engine_->Draw() only, so the director gets its own
    // back.
    platform::Director::instance().setDefaultProjection();
}

// --- Input

std::optional<EngineLayer::Point> EngineLayer::toLogic(float x, float y) const {
    // Touches come in points and the display rectangle is in pixels, hence the content scale. With
    // scale 2, a display that starts at 100 and is 2000 wide, and a logic width of 1000, x = 300
    // becomes (600 - 100) * 0.5 = 250. A touch at x = 20 becomes -30, which is in the border.
    iadapter* adapter = engine_->GetAdapter();
    if (!adapter || adapter->get_display_w() <= 0 || adapter->get_display_h() <= 0) return {};
    const float scale = platform::Director::instance().contentScaleFactor();
    const auto logic = [scale](float point, int start, int logicSize, int size) {
        return toWhole((point * scale - static_cast<float>(start)) *
                       (static_cast<float>(logicSize) / static_cast<float>(size)));
    };
    return Point{
        logic(x, adapter->get_display_x(), adapter->get_logic_w(), adapter->get_display_w()),
        logic(y, adapter->get_display_y(), adapter->get_logic_h(), adapter->get_display_h())};
}

void EngineLayer::send(unsigned detail, EngineInput code, float x, float y) {
    if (const auto point = toLogic(x, y))
        engine_->OnWindowsMessage(detail, code, point->x, point->y);
}

bool EngineLayer::isBesideGame(const platform::Touch& touch) const {
    const auto point = toLogic(touch.x, touch.y);
    // A point exists only if there is an adapter, so the adapter needs no check of its own here.
    // Without a display, no touch counts as beside the game.
    return point && !engine_->GetAdapter()->contains(point->x, point->y);
}

// How far a finger moves counts in the game's points, whatever the screen.
void EngineLayer::scaleGestures() const {
    iadapter* adapter = engine_->GetAdapter();
    if (!adapter || adapter->get_logic_w() <= 0 || adapter->get_display_w() <= 0) return;
    platform::Director& director = platform::Director::instance();
    // This is the number of touch points per logic unit, the reverse of the factor in toLogic(). A
    // display 2000 wide, a logic width of 1000 and a content scale of 2 give 1.
    director.touchDispatcher().setScale(static_cast<float>(adapter->get_display_w()) /
                                        static_cast<float>(adapter->get_logic_w()) /
                                        director.contentScaleFactor());
}

bool EngineLayer::isMoving(double now) const {
    return finger_ && movedAt_ && now - *movedAt_ < MovingTime;
}

// Neither the hand that holds the phone nor a finger that brushes the screen takes anything away
// from the one that plays.
bool EngineLayer::onTouchBegan(const platform::Touch& touch) {
    // Done for each new touch, so that a changed display takes effect with the next finger.
    scaleGestures();
    // A touch in the border is refused only while another finger plays. Otherwise it may play too,
    // and its messages carry positions outside the logic area.
    if (finger_ && isBesideGame(touch)) return false;
    // While the playing finger moves, the newcomer only waits, in place of any that waited before.
    // If the playing finger rests, the newcomer replaces it at once.
    if (isMoving(touch.time))
        next_ = touch;
    else
        play(touch);
    return true;
}

void EngineLayer::play(const platform::Touch& touch) {
    finger_ = touch.id;
    rest_ = toLogic(touch.x, touch.y);
    // A new playing finger counts as resting until it has moved by Tremble.
    movedAt_.reset();
    next_.reset();
    isHeard_ = true;
    send(0, INPUT_TOUCH_BEGAN, touch.x, touch.y);
}

// Two thumbs may draw a list in turn, of which one comes before the other has gone.
void EngineLayer::takeTurn(const platform::Touch& touch) {
    // The waiting finger takes over once the playing one has been lifted or has rested for
    // MovingTime, and it has itself travelled DragTravel from where it came down. From (100, 200)
    // to (118, 224) is exactly 30, which is enough.
    if (!next_ || next_->id != touch.id || isMoving(touch.time)) return;
    const auto from = toLogic(next_->x, next_->y), to = toLogic(touch.x, touch.y);
    // play() starts at the place where the finger came down, and onTouchMoved() then sends the
    // present place, so the whole stroke counts. The copy is needed because play() clears next_
    // before it has finished with its argument.
    if (from && to && std::hypot(to->x - from->x, to->y - from->y) >= DragTravel)
        play(platform::Touch(*next_));
}

bool EngineLayer::hear(const platform::Touch& touch) {
    // The result is also stored, since most gesture callbacks do not say which finger they belong
    // to. With no playing finger, the comparison is false for every id.
    return isHeard_ = finger_ == touch.id;
}

void EngineLayer::onTouchMoved(const platform::Touch& touch) {
    takeTurn(touch);
    if (!hear(touch)) return;
    const auto point = toLogic(touch.x, touch.y);
    // rest_ stays put until the finger is 5 away from it, so slow movement adds up: in steps of 2
    // along a line, the third step counts. The message below is sent for smaller movements as
    // well.
    if (point && rest_ && std::hypot(point->x - rest_->x, point->y - rest_->y) >= Tremble) {
        rest_ = point;
        movedAt_ = touch.time;
    }
    send(0, INPUT_TOUCH_MOVED, touch.x, touch.y);
}

void EngineLayer::onTouchEnded(const platform::Touch& touch) {
    if (next_ && next_->id == touch.id) next_.reset();
    if (!hear(touch)) return;
    // isHeard_ stays true although no finger plays any more, so a click recognised from this touch
    // still gets through.
    finger_.reset();
    send(0, INPUT_TOUCH_ENDED, touch.x, touch.y);
}

// The system takes all fingers away at once, and may name any.
void EngineLayer::onTouchCancelled(const platform::Touch&) {
    isHeard_ = false;
    next_.reset();
    // Clearing finger_ here means that the application is told once, even if the call is repeated
    // for several fingers.
    if (!std::exchange(finger_, {})) return;
    platform::guarded("a cancelled touch", [this] {
        if (IApp* application = engine_->GetApp()) application->OnTouchCancelled();
    });
}

void EngineLayer::sendGesture(unsigned detail, EngineInput code, float x, float y,
                              const char* name) {
    const auto point = toLogic(x, y);
    if (!isHeard_ || !point) return;
    std::printf("%s pos %d,%d \n", name, point->x, point->y);
    engine_->OnWindowsMessage(detail, code, point->x, point->y);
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
    // At the end of a drag, the position is taken from dx and dy instead of x and y.
    const bool ended = state == platform::DragEnd;
    sendGesture(state, INPUT_DRAG, ended ? dx : x, ended ? dy : y, "drag");
}

void EngineLayer::onLongPress(int count, const float* xs, const float* ys, int id, double) {
    // A long press names its finger, so it is checked against finger_ and not against isHeard_.
    // The id is sent as the detail.
    if (count > 0 && finger_ == id) send(id, INPUT_LONG_PRESS, xs[0], ys[0]);
}

}  // namespace Vendrake
