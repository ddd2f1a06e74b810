/*
 * Keeps a value between 0 and an upper limit and shows it as the position of a thumb. Dragging the
 * thumb, pressing the slider and turning the wheel all lead to setCurrentValue(), which clamps,
 * moves the thumb and reports a change. The slider knows nothing of geometry: its window renderer
 * turns the thumb's position into a value, the value into a position, and a point into a
 * direction. The thumb child has to exist before initialiseComponents() subscribes to it.
 */
#include "GUI/include/elements/Slider.h"

#include <algorithm>

#include "GUI/include/elements/Thumb.h"
#include "GUI/include/elements/WidgetRenderers.h"
#include "GUI/include/MemberProperty.h"
#include "GUI/src/elements/Tell.h"
#include "GUI/src/elements/WidgetParts.h"

namespace GUI {

namespace {

// clang-format off
MemberProperty<&Slider::getCurrentValue, &Slider::setCurrentValue, SixDecimals> currentValue("CurrentValue", "0.000000", false);
MemberProperty<&Slider::getMaxValue, &Slider::setMaxValue, SixDecimals> maximumValue("MaximumValue", "1.000000");
MemberProperty<&Slider::getClickStep, &Slider::setClickStep, SixDecimals> clickStepSize("ClickStepSize", "0.010000");
// clang-format on

}  // namespace

Slider::Slider(const String& type, const String& name) : Window(type, name) {
    addProperties({&currentValue, &maximumValue, &clickStepSize});
}

int Slider::writePropertiesXML(XMLSerializer& xml) const {
    // A value that is read before its maximum gets clamped to the old maximum, so the order of the
    // two in a layout matters.
    return writeBehind(Window::writePropertiesXML(xml), {&currentValue}, *this, xml);
}

void Slider::setMaxValue(float maxValue) {
    d_maxValue = maxValue;
    // Setting the value again applies the new limit: a value of 0.8 under a new limit of 0.5
    // becomes 0.5 and is reported as changed.
    setCurrentValue(d_value);
}

void Slider::setCurrentValue(float value) {
    const float former = d_value;
    // NaN fails the comparison and so becomes 0, like negative values.
    d_value = value > 0 ? std::min(value, d_maxValue) : 0;
    // The thumb is placed even if the value stays the same, because its position also depends on
    // the limit.
    updateThumb();
    if (d_value == former) return;
    tell(this, &Slider::onValueChanged);
}

Thumb* Slider::getThumb() const {
    return getOwnChild<Thumb>(*this, ThumbNameSuffix);
}

void Slider::updateThumb() {
    getRenderer<SliderWindowRenderer>(*this, "Slider::updateThumb - ").updateThumb();
}

float Slider::getValueFromThumb() const {
    return getRenderer<SliderWindowRenderer>(*this, "Slider::getValueFromThumb - ")
        .getValueFromThumb();
}

float Slider::getAdjustDirectionFromPoint(const Vector2& point) const {
    return getRenderer<SliderWindowRenderer>(*this, "Slider::getAdjustDirectionFromPoint - ")
        .getAdjustDirectionFromPoint(point);
}

void Slider::initialiseComponents() {
    Thumb* const thumb = getThumb();
    thumb->subscribeEvent(Thumb::EventThumbPositionChanged, {&Slider::handleThumbMoved, this});
    thumb->subscribeEvent(Thumb::EventThumbTrackStarted, {&Slider::handleThumbTrackStarted, this});
    thumb->subscribeEvent(Thumb::EventThumbTrackEnded, {&Slider::handleThumbTrackEnded, this});
    performChildWindowLayout();
}

bool Slider::handleThumbMoved(const EventArgs&) {
    setCurrentValue(getValueFromThumb());
    return true;
}

bool Slider::handleThumbTrackStarted(const EventArgs&) {
    tell(this, &Slider::onThumbTrackStarted);
    return true;
}

bool Slider::handleThumbTrackEnded(const EventArgs&) {
    tell(this, &Slider::onThumbTrackEnded);
    return true;
}

void Slider::onMouseButtonDown(MouseEventArgs& e) {
    Window::onMouseButtonDown(e);
    if (e.button != LeftButton) return;
    const float direction = getAdjustDirectionFromPoint(e.position);
    // With a step of 0.01, a direction of -1 takes 0.50 to 0.49. A direction of 0 changes nothing,
    // but the press still counts as handled.
    if (direction != 0) setCurrentValue(d_value + direction * d_step);
    ++e.handled;
}

void Slider::onMouseWheel(MouseEventArgs& e) {
    Window::onMouseWheel(e);
    setCurrentValue(d_value + e.wheelChange * d_step);
    ++e.handled;
}

}  // namespace GUI
