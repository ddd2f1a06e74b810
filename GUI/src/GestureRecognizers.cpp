/*
 * Turns mouse events and passing time into long press and pan gestures. The manager owns at most
 * one recognizer of each kind and offers it the mouse events, while frame updates go to the long
 * press alone. A press resets a recognizer, later moves, updates or the release advance its state,
 * and each reported step fires the same event, whose handlers tell the steps apart by the state. A
 * handler's return of true means that a recognizer took the event.
 */
#include "GUI/include/GestureRecognizers.h"

#include <cmath>

#include "engine/core/EngineInput.h"
#include "GUI/include/Logger.h"
#include "GUI/include/System.h"

namespace GUI::Gesture {

namespace {

constexpr float FastPan = 500;  // logical units a second, along one axis
// In seconds. A pan held still for longer than this before the release ends without velocity.
constexpr double RestTime = 0.1;

float travelOf(const Vector2& movement) {
    return Vendrake::TravelOf({movement.d_x, movement.d_y});
}

}  // namespace

const String GUIGestureRecognizer::EventNamespace("Gesture");
const String GUIGestureRecognizer::EventGestureRecognized("GestureRecognized");

// Sets the state before firing, so that handlers already see the new one. The recorded arguments
// belong to the caller and are reachable only while the event is being fired. The result is true
// so that callers can return it directly as "taken".
bool GUIGestureRecognizer::fireGestureEvent(GestureState state, EventArgs& args) {
    d_state = state;
    d_recordedArgs = &args;
    GestureEventArgs e(this);
    fireEvent(EventGestureRecognized, e, EventNamespace);
    d_recordedArgs = nullptr;
    return true;
}

// A press time of zero or more means that the clock is running, and a negative one that it is
// stopped. The press itself is not taken.
bool GUILongPressGestureRecognizer::onMouseButtonDown(MouseEventArgs&) {
    d_pressTime = 0;
    d_state = Possible;
    return false;
}

bool GUILongPressGestureRecognizer::update(UpdateEventArgs& e) {
    if (d_pressTime < 0) return false;
    d_pressTime += e.d_timeSinceLastFrame;
    if (d_pressTime <= d_pressDuration) return false;
    // Stopping the clock before firing makes one press begin at most one long press, however many
    // frames follow.
    d_pressTime = -1;
    return fireGestureEvent(Began, e);
}

bool GUILongPressGestureRecognizer::onMouseMove(MouseEventArgs& e) {
    if (isRecognised()) return fireGestureEvent(Changed, e);
    // This compares the movement of a single event with the limit, not the distance from where the
    // button went down.
    if (travelOf(e.moveDelta) > d_allowableMovement) {
        d_pressTime = -1;
        trace("cancel longpress state.");
    }
    return false;
}

bool GUILongPressGestureRecognizer::onMouseButtonUp(MouseEventArgs& e) {
    // The clock stops even if nothing was recognised, or a later update would begin a long press
    // with the button already up.
    d_pressTime = -1;
    return isRecognised() && fireGestureEvent(Ended, e);
}

void GUILongPressGestureRecognizer::cancel() {
    GUIGestureRecognizer::cancel();
    // Without this, update() would keep counting and could begin the gesture after it was
    // cancelled.
    d_pressTime = -1;
}

// Starts afresh, because the last pan may have ended without a mouse button event.
bool GUIPanGestureRecognizer::onMouseButtonDown(MouseEventArgs& e) {
    d_state = Possible;
    d_pressed = true;
    d_pressPosition = d_lastPosition = d_restPosition = e.position;
    d_lastTime = d_restTime = System::currentTime();
    d_velocity = {};
    d_sampling = false;
    return false;
}

bool GUIPanGestureRecognizer::onMouseMove(MouseEventArgs& e) {
    if (!d_pressed) return false;
    // The position and velocity must be brought up to date first, because CheckBegan() judges by
    // them.
    follow(e.position);
    if (isRecognised()) return fireGestureEvent(Changed, e);
    return CheckBegan() && fireGestureEvent(Began, e);
}

bool GUIPanGestureRecognizer::onMouseButtonUp(MouseEventArgs& e) {
    d_pressed = false;
    if (!isRecognised()) return false;
    // The release counts as a last movement. If the pointer last moved noticeably at 2.00 and is
    // released at 2.15, the rest of 0.15 exceeds RestTime and the velocity becomes zero, so
    // handlers of Ended see a pan that had stopped.
    follow(e.position);
    if (d_lastTime - d_restTime > RestTime) d_velocity = {};
    return fireGestureEvent(Ended, e);
}

void GUIPanGestureRecognizer::cancel() {
    GUIGestureRecognizer::cancel();
    d_pressed = false;
}

bool GUIPanGestureRecognizer::isFar(const Vector2& movement) {
    return travelOf(movement) >= Vendrake::DragTravel;
}

// Either distance or speed is enough, so a quick flick begins a pan before it has covered the drag
// distance.
bool GUIPanGestureRecognizer::CheckBegan() const {
    return isFar(d_lastPosition - d_pressPosition) || std::fabs(d_velocity.d_x) > FastPan ||
           std::fabs(d_velocity.d_y) > FastPan;
}

void GUIPanGestureRecognizer::follow(const Vector2& position) {
    d_lastTime = System::currentTime();
    d_lastPosition = position;
    tryRefreshVelocity();
    // Smaller movements leave the rest position and time alone, so a trembling hand still counts
    // as resting. Small steps in one direction add up, because they are measured from the same
    // rest position.
    if (travelOf(position - d_restPosition) < Vendrake::Tremble) return;
    d_restTime = d_lastTime;
    d_restPosition = position;
}

// Measures the average velocity over a stretch of movement. The first call marks the start, and
// the first later call beyond the interval ends it: 30 units in 0.1 seconds give 300 units a
// second. Until then the previous velocity stays in force.
void GUIPanGestureRecognizer::tryRefreshVelocity() {
    if (!d_sampling) {
        d_sampling = true;
        d_sampleStartTime = d_lastTime;
        d_sampleStartPosition = d_lastPosition;
        return;
    }
    const double span = d_lastTime - d_sampleStartTime;
    if (span <= d_velocityInterval) return;
    d_velocity = (d_lastPosition - d_sampleStartPosition) * static_cast<float>(1 / span);
    d_sampling = false;
}

// The larger component decides, and y grows downwards: a velocity of (30, -80) gives PanUp. Equal
// components, which include a velocity of zero, give PanNone, as does a state above 4.
int GUIPanGestureRecognizer::GetPanDirection(int state) const {
    const auto [x, y] = d_velocity;
    if (state > 4) return PanNone;
    if (std::fabs(x) > std::fabs(y)) return x > 0 ? PanRight : PanLeft;
    if (std::fabs(y) > std::fabs(x)) return y > 0 ? PanDown : PanUp;
    return PanNone;
}

// The first subscription for a type creates its recognizer, and later ones add their slot to the
// same object. The type is checked first because it serves as an index into d_recognizers.
bool GUIGestureRecognizerManager::AddRecoginzer(GestureRecognizerType type,
                                                const SubscriberSlot& slot) {
    if (type != LongPressRecognizer && type != PanRecognizer) return false;
    std::unique_ptr<GUIGestureRecognizer>& recognizer = d_recognizers[type];
    if (!recognizer && type == PanRecognizer)
        recognizer = std::make_unique<GUIPanGestureRecognizer>();
    else if (!recognizer)
        recognizer = std::make_unique<GUILongPressGestureRecognizer>();
    recognizer->subscribeEvent(GUIGestureRecognizer::EventGestureRecognized, slot);
    return true;
}

bool GUIGestureRecognizerManager::CanReleaseCapture() const {
    const auto& pan = d_recognizers[PanRecognizer];
    return !pan || (pan->getState() != Began && pan->getState() != Changed);
}

// Does not stop at the first recognizer that takes the event, because the others need it too to
// keep their state in step with the mouse.
template <class Handler, class Args>
bool GUIGestureRecognizerManager::offer(Handler handler, Args& e) {
    bool taken = false;
    for (const auto& recognizer : d_recognizers)
        if (recognizer && (recognizer.get()->*handler)(e)) taken = true;
    return taken;
}

bool GUIGestureRecognizerManager::onMouseButtonDown(MouseEventArgs& e) {
    return offer(&GUIGestureRecognizer::onMouseButtonDown, e);
}
bool GUIGestureRecognizerManager::onMouseButtonUp(MouseEventArgs& e) {
    return offer(&GUIGestureRecognizer::onMouseButtonUp, e);
}
bool GUIGestureRecognizerManager::onMouseMove(MouseEventArgs& e) {
    return offer(&GUIGestureRecognizer::onMouseMove, e);
}
void GUIGestureRecognizerManager::cancel() {
    for (const auto& recognizer : d_recognizers)
        if (recognizer) recognizer->cancel();
}
void GUIGestureRecognizerManager::goOnWithPan() {
    if (const auto& pan = d_recognizers[PanRecognizer]) pan->goOn();
}
// Updates only the long press, because no other gesture is recognised by time alone.
bool GUIGestureRecognizerManager::update(UpdateEventArgs& e) {
    const auto& longPress = d_recognizers[LongPressRecognizer];
    return longPress && longPress->update(e);
}

}  // namespace GUI::Gesture
