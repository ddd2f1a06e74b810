#include "GUI/include/elements/Scrollbar.h"

#include <algorithm>
#include <cmath>

#include "GUI/include/elements/Thumb.h"
#include "GUI/include/elements/WidgetRenderers.h"
#include "GUI/include/GestureRecognizers.h"
#include "GUI/include/MemberProperty.h"
#include "GUI/src/elements/Tell.h"
#include "GUI/src/elements/WidgetParts.h"

namespace GUI {

namespace {

// clang-format off
MemberProperty<&Scrollbar::getDocumentSize, &Scrollbar::setDocumentSize, SixDecimals> documentSize("DocumentSize", "1.000000");
MemberProperty<&Scrollbar::getPageSize, &Scrollbar::setPageSize, SixDecimals> pageSize("PageSize", "0.000000");
MemberProperty<&Scrollbar::getStepSize, &Scrollbar::setStepSize, SixDecimals> stepSize("StepSize", "1.000000");
MemberProperty<&Scrollbar::getOverlapSize, &Scrollbar::setOverlapSize, SixDecimals> overlapSize("OverlapSize", "0.000000");
MemberProperty<&Scrollbar::getScrollPosition, &Scrollbar::setScrollPosition, SixDecimals> scrollPosition("ScrollPosition", "0.000000");
// clang-format on

}  // namespace

Scrollbar::Scrollbar(const String& type, const String& name) : Window(type, name) {
    addProperties({&documentSize, &pageSize, &stepSize, &overlapSize, &scrollPosition});
    leaveToLook(*this, {"DocumentSize", "PageSize", "StepSize", "OverlapSize", "ScrollPosition",
                        "Visible"});
    d_handlesSlides = true;
    EnableDrag(true);
}

// --- Document and position

void Scrollbar::changeSize(float& size, float value, bool movesThumb) {
    if (value == size) return;
    size = value;
    if (movesThumb) updateThumb();
    tell(this, &Scrollbar::onScrollConfigChanged);
}

// clang-format off
void Scrollbar::setDocumentSize(float size) { changeSize(d_documentSize, size, true); }
void Scrollbar::setPageSize(float size) { changeSize(d_pageSize, size, true); }
void Scrollbar::setStepSize(float size) { changeSize(d_stepSize, size, false); }
void Scrollbar::setOverlapSize(float size) { changeSize(d_overlapSize, size, false); }
// clang-format on

void Scrollbar::onScrollConfigChanged(WindowEventArgs& e) {
    performChildWindowLayout();
    fireEvent(EventScrollConfigChanged, e, EventNamespace);
}

float Scrollbar::getMaxPosition() const {
    return std::max(d_documentSize - d_pageSize, 0.0f);
}

void Scrollbar::setScrollPosition(float position) {
    const float former = d_position;
    d_position = position > 0 ? std::min(position, getMaxPosition()) : 0;
    updateThumb();
    if (d_position == former) return;
    tell(this, &Scrollbar::onScrollPositionChanged);
}

// --- Thumb and buttons

Thumb* Scrollbar::getThumb() const {
    return getOwnChild<Thumb>(*this, ThumbNameSuffix);
}
PushButton* Scrollbar::getIncreaseButton() const {
    return getOwnChild<PushButton>(*this, IncreaseButtonNameSuffix);
}
PushButton* Scrollbar::getDecreaseButton() const {
    return getOwnChild<PushButton>(*this, DecreaseButtonNameSuffix);
}

void Scrollbar::updateThumb() {
    getRenderer<ScrollbarWindowRenderer>(*this, "Scrollbar::updateThumb - ").updateThumb();
}
float Scrollbar::getValueFromThumb() const {
    return getRenderer<ScrollbarWindowRenderer>(*this, "Scrollbar::getValueFromThumb - ")
        .getValueFromThumb();
}
float Scrollbar::getAdjustDirectionFromPoint(const Vector2& point) const {
    return getRenderer<ScrollbarWindowRenderer>(*this, "Scrollbar::getAdjustDirectionFromPoint - ")
        .getAdjustDirectionFromPoint(point);
}
bool Scrollbar::isThumbOnEnd() const {
    const auto* const renderer = dynamic_cast<ScrollbarWindowRenderer*>(getWindowRenderer());
    return renderer && (getMaxPosition() == 0 || renderer->isThumbOnEnd());
}

void Scrollbar::initialiseComponents() {
    Thumb* const thumb = getThumb();
    thumb->subscribeEvent(Thumb::EventThumbPositionChanged, {&Scrollbar::handleThumbMoved, this});
    thumb->subscribeEvent(Thumb::EventThumbTrackStarted,
                          {&Scrollbar::handleThumbTrackStarted, this});
    thumb->subscribeEvent(Thumb::EventThumbTrackEnded, {&Scrollbar::handleThumbTrackEnded, this});
    getIncreaseButton()->subscribeEvent(EventMouseButtonDown,
                                        {&Scrollbar::handleIncreaseClicked, this});
    getDecreaseButton()->subscribeEvent(EventMouseButtonDown,
                                        {&Scrollbar::handleDecreaseClicked, this});
    performChildWindowLayout();
}

bool Scrollbar::handleThumbMoved(const EventArgs&) {
    setScrollPosition(getValueFromThumb());
    return true;
}

bool Scrollbar::handleThumbTrackStarted(const EventArgs&) {
    tell(this, &Scrollbar::onThumbTrackStarted);
    return true;
}

bool Scrollbar::handleThumbTrackEnded(const EventArgs&) {
    tell(this, &Scrollbar::onThumbTrackEnded);
    return true;
}

bool Scrollbar::step(const EventArgs& e, float way) {
    if (static_cast<const MouseEventArgs&>(e).button != LeftButton) return false;
    setScrollPosition(d_position + way);
    return true;
}

void Scrollbar::onMouseButtonDown(MouseEventArgs& e) {
    Window::onMouseButtonDown(e);
    if (e.button != LeftButton) return;
    const float direction = getAdjustDirectionFromPoint(e.position);
    if (direction != 0) setScrollPosition(d_position + direction * (d_pageSize - d_overlapSize));
    ++e.handled;
}

void Scrollbar::onMouseWheel(MouseEventArgs& e) {
    Window::onMouseWheel(e);
    setScrollPosition(d_position - e.wheelChange * d_stepSize);
    ++e.handled;
}

// --- The finger. Speeds are in logical units per second.

bool Scrollbar::onMouseDrag(Gesture::GUIGestureRecognizer* recognizer) {
    if (!d_dragScrollEnabled) return true;
    const auto along = [this](const Vector2& way) { return d_vertical ? way.d_y : way.d_x; };

    if (recognizer->getState() != Gesture::Ended) {
        const auto* const e = dynamic_cast<MouseEventArgs*>(recognizer->GetEvent(0));
        if (e) setScrollPosition(d_position - along(e->moveDelta) / getWeakenRatio(d_position));
        return true;
    }
    const auto* const pan = static_cast<Gesture::GUIPanGestureRecognizer*>(recognizer);
    d_velocity = -along(pan->velocityInView()) / getWeakenRatio(d_position);
    d_slideDuration = std::clamp(1 + 1.5f * (std::fabs(d_velocity) - 100) / 400, 1.0f, 2.5f);
    d_deceleration = -d_velocity / d_slideDuration;
    Slide();
    return true;
}

void Scrollbar::onMouseSlide(MouseEventArgs& e) {
    constexpr float Speed = 350;
    const bool forwards = e.clickCount == Gesture::PanUp || e.clickCount == Gesture::PanLeft;
    d_velocity = forwards ? Speed : -Speed;
    d_deceleration = -d_velocity;
    d_slideDuration = 1;
    Slide();
}

void Scrollbar::Slide() {
    constexpr int Slowest = 60;
    d_inertia = Inertia::Sliding;
    d_slideTime = 0;
    if (std::abs(toWhole<int>(d_velocity)) < Slowest) Stop();
}

void Scrollbar::endSlide(Inertia state) {
    d_inertia = state;
    d_velocity = d_deceleration = d_slideDuration = d_slideTime = 0;
}

void Scrollbar::Stop() {
    endSlide(Inertia::Idle);
    setScrollPosition(d_position);
}

void Scrollbar::Lock() {
    endSlide(Inertia::Locked);
}

void Scrollbar::EndInertia() {
    d_velocity = d_deceleration = 0;
    setScrollPosition(d_position);
}

void Scrollbar::updateSelf(float elapsed) {
    constexpr float TooSlow = 30;
    Window::updateSelf(elapsed);
    if (d_inertia != Inertia::Sliding) return;
    d_slideTime += elapsed;
    if (d_slideTime > d_slideDuration) return Stop();

    const float former = d_velocity;
    const float position = d_position + elapsed * d_velocity;
    setScrollPosition(position);
    // A handler may have stopped the slide or destroyed the bar.
    if (d_inertia != Inertia::Sliding || isDestructionStarted()) return;
    d_velocity += elapsed * d_deceleration;
    const bool atEnd = d_position != position;
    if (atEnd || std::fabs(d_velocity) < TooSlow || d_velocity * former < 0) Stop();
}

float Scrollbar::getWeakenRatio(float position) const {
    const float view = std::min(d_pageSize, d_documentSize);
    const float outside = position < 0 ? -position : position - getMaxPosition();
    if (view <= 0 || outside <= 0) return 1;
    const float ratio = (3 * outside + view) / view;
    return ratio * ratio * ratio;
}

bool Scrollbar::isInertiaEnd() const {
    const bool slow = std::abs(toWhole<int>(d_velocity)) < 50;
    const auto isNear = [](float way) { return std::abs(toWhole<int>(way)) < 60; };
    if (d_deceleration > 0)
        return (d_position > 0 && slow) || (d_velocity > 0 && isNear(d_position));
    const float behindEnd = d_position + d_pageSize - d_documentSize;
    return (behindEnd < 0 && slow) || isNear(behindEnd);
}

}  // namespace GUI
