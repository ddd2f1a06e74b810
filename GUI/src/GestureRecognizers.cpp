#include "GUI/include/GestureRecognizers.h"

#include <cmath>

#include "GUI/include/Logger.h"
#include "GUI/include/System.h"

namespace GUI::Gesture {

namespace {

constexpr float FastPan = 500;  // pixels a second along one axis

float travelOf(const Vector2& movement) {
    return std::fabs(movement.d_x) + std::fabs(movement.d_y);
}

}  // namespace

const String GUIGestureRecognizer::EventNamespace("Gesture");
const String GUIGestureRecognizer::EventGestureRecognized("GestureRecognized");

bool GUIGestureRecognizer::fireGestureEvent(GestureState state, EventArgs& args) {
    d_state = state;
    d_recordedArgs = &args;
    GestureEventArgs e(this);
    fireEvent(EventGestureRecognized, e, EventNamespace);
    d_recordedArgs = nullptr;
    return true;
}

bool GUILongPressGestureRecognizer::onMouseButtonDown(MouseEventArgs&) {
    d_pressTime = 0;
    d_state = Possible;
    return false;
}

bool GUILongPressGestureRecognizer::update(UpdateEventArgs& e) {
    if (d_pressTime < 0) return false;
    d_pressTime += e.d_timeSinceLastFrame;
    if (d_pressTime <= d_pressDuration) return false;
    d_pressTime = -1;
    return fireGestureEvent(Began, e);
}

bool GUILongPressGestureRecognizer::onMouseMove(MouseEventArgs& e) {
    if (isRecognised()) return fireGestureEvent(Changed, e);
    if (travelOf(e.moveDelta) > d_allowableMovement) {
        d_pressTime = -1;
        trace("cancel longpress state.");
    }
    return false;
}

bool GUILongPressGestureRecognizer::onMouseButtonUp(MouseEventArgs& e) {
    d_pressTime = -1;
    return isRecognised() && fireGestureEvent(Ended, e);
}

// A pan whose release got lost ends here, or the next tap would go on with it.
bool GUIPanGestureRecognizer::onMouseButtonDown(MouseEventArgs& e) {
    d_state = Possible;
    d_lastPosition = e.position;
    d_lastTime = System::currentTime();
    d_velocity = {};
    d_travel = 0;
    d_sampling = false;
    return false;
}

bool GUIPanGestureRecognizer::onMouseMove(MouseEventArgs& e) {
    const float travel = travelOf(e.position - d_lastPosition);
    d_lastTime = System::currentTime();
    d_lastPosition = e.position;
    tryRefreshVelocity();
    if (isRecognised()) return fireGestureEvent(Changed, e);

    d_travel += travel;
    if (!CheckBegan()) return false;
    d_travel = 0;
    return fireGestureEvent(Began, e);
}

bool GUIPanGestureRecognizer::onMouseButtonUp(MouseEventArgs& e) {
    if (!isRecognised()) return false;
    d_lastPosition = e.position;
    d_lastTime = System::currentTime();
    tryRefreshVelocity();
    return fireGestureEvent(Ended, e);
}

bool GUIPanGestureRecognizer::CheckBegan() const {
    return d_travel >= d_beginTravel || std::fabs(d_velocity.d_x) > FastPan ||
           std::fabs(d_velocity.d_y) > FastPan;
}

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

int GUIPanGestureRecognizer::GetPanDirection(int state) const {
    const auto [x, y] = d_velocity;
    if (state > 4) return PanNone;
    if (std::fabs(x) > std::fabs(y)) return x > 0 ? PanRight : PanLeft;
    if (std::fabs(y) > std::fabs(x)) return y > 0 ? PanDown : PanUp;
    return PanNone;
}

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
// Only a long press goes on without a touch. This runs for each window in every frame.
bool GUIGestureRecognizerManager::update(UpdateEventArgs& e) {
    const auto& longPress = d_recognizers[LongPressRecognizer];
    return longPress && longPress->update(e);
}

}  // namespace GUI::Gesture
