/*
 * Toggles between two states by a click or by dragging sideways. Both ways, and the property as
 * well, end in setStatus(), which redraws and reports a real change and ignores a repeated status.
 * A drag is measured from where the left button went down, so onMouseButtonDown() has to run
 * first.
 */
#include "GUI/include/elements/Switch.h"

#include "GUI/include/GestureRecognizers.h"
#include "GUI/include/MemberProperty.h"
#include "GUI/src/elements/Tell.h"

namespace GUI {

namespace {

// setStatus() is overloaded, and the property needs the version that takes a text.
constexpr void (Switch::*setStatusText)(const String&) = &Switch::setStatus;

MemberProperty<&Switch::getStatusString, setStatusText> status("Status", "ON");

}  // namespace

Switch::Switch(const String& type, const String& name) : ButtonBase(type, name) {
    addProperty(&status);
    EnableDrag(true);
}

void Switch::setStatus(SwitchStatus status) {
    if (status == d_status) return;
    d_status = status;
    invalidate();
    tell(this, &Switch::onStatusChange);
}

void Switch::setStatus(const String& status) {
    // The comparison is exact, and any other text leaves the status as it is.
    if (status == "ON") setStatus(SwitchOn);
    if (status == "OFF") setStatus(SwitchOff);
}

void Switch::onMouseButtonDown(MouseEventArgs& e) {
    ButtonBase::onMouseButtonDown(e);
    if (e.button == LeftButton) d_pressPosition = e.position;
}

bool Switch::onMouseDrag(Gesture::GUIGestureRecognizer* recognizer) {
    constexpr float Slack = 5;
    auto* const e = dynamic_cast<MouseEventArgs*>(recognizer->GetEvent(0));
    if (!e || recognizer->getState() == Gesture::Ended || !isCapturedByThis()) return true;
    // Positive when the pointer is left of the press. After a press at 100, reaching 94 switches
    // on and 106 switches off, while 95 to 105 changes nothing.
    const float toTheLeft = d_pressPosition.d_x - e->position.d_x;
    if (toTheLeft > Slack) setStatus(SwitchOn);
    if (toTheLeft < -Slack) setStatus(SwitchOff);
    ++e->handled;
    return true;
}

// Does not call ButtonBase::onMouseButtonUp(), because a release changes the status instead of
// clicking the button.
void Switch::onMouseButtonUp(MouseEventArgs& e) {
    if (e.button == LeftButton && isPushed() && isUnderPointer())
        setStatus(d_status == SwitchOn ? SwitchOff : SwitchOn);
    Window::onMouseButtonUp(e);
}

}  // namespace GUI
