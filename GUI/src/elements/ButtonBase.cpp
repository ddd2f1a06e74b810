/*
 * Turns presses of the left button into clicks and, if d_pressAnimation is set, changes the size
 * of the button along with them. hold() captures the input and starts a press. The release either
 * calls onClicked() at once or sets d_clickPending, and the click then waits for the end of the
 * animation. updateSelf() drives the phases through scale(), and enter() restarts d_pressTime for
 * each of them. endPress() ends a press when the capture is lost or, with d_leaveCancels, when the
 * pointer leaves.
 */
#include "GUI/include/elements/ButtonBase.h"

#include <utility>

#include "GUI/include/MouseCursor.h"
#include "GUI/include/System.h"
#include "GUI/src/elements/ClickSound.h"
#include "GUI/src/elements/Tell.h"

namespace GUI {

void ButtonBase::OnPlayClickSound() {
    playClickSound(*this);
}

// --- Pressed and released

void ButtonBase::onMouseButtonDown(MouseEventArgs& e) {
    Window::onMouseButtonDown(e);
    if (e.button != LeftButton) return;
    OnPlayClickSound();
    if (System::getSingleton().getWindowContainingMouse() == this) hold(e.position);
    ++e.handled;
}

void ButtonBase::hold(const Vector2& pointer) {
    // Without the capture, the release could go to another window and d_pushed would stay set, so
    // no press starts.
    if (!captureInput()) return;
    d_pushed = true;
    if (d_pressAnimation && d_press == Press::Idle) enter(Press::Shrinking);
    updateInternalState(pointer);
    invalidate();
}

bool ButtonBase::isUnderPointer() const {
    const Window* const sheet = System::getSingleton().getGUISheet();
    return sheet &&
           sheet->getTargetChildAtPosition(MouseCursor::getSingleton().getPosition()) == this;
}

void ButtonBase::onMouseButtonUp(MouseEventArgs& e) {
    updateInternalState(e.position);  // the finger may have left without a move event
    // This has to be read first: Window::onMouseButtonUp() may end the capture, and
    // onCaptureLost() then clears d_pushed through endPress().
    const bool wasPushed = d_pushed;
    Window::onMouseButtonUp(e);
    if (e.button != LeftButton || isMouseUpTakenByGesture() || isDisabled()) return;
    ++e.handled;
    if (!wasPushed || (d_pressAnimation && d_press == Press::Idle)) return;
    if (d_pressAnimation) {
        // The click is only noted here. scale() delivers it after Press::Growing and
        // Press::Settling have run.
        d_clickPending = true;
        enter(Press::Growing);
    } else {
        WindowEventArgs clicked(this);
        onClicked(clicked);
    }
}

void ButtonBase::onMouseClicked(MouseEventArgs& e) {
    if (isHit(e.position)) Window::onMouseClicked(e);
}

void ButtonBase::endPress() {
    d_pushed = false;
    if (d_pressAnimation && d_press != Press::Idle)
        enter(isDisabled() ? Press::Idle : Press::Growing);
}

void ButtonBase::onCaptureLost(WindowEventArgs& e) {
    Window::onCaptureLost(e);
    endPress();
    // The loss of the capture brings no pointer position with it, so the position comes from the
    // cursor.
    updateInternalState(getUnprojectedPosition(MouseCursor::getSingleton().getPosition()));
    invalidate();
    ++e.handled;
}

// A disabled button has its normal size. But a screen that is refreshed may disable a button under
// the finger and enable it again at once. The press then goes on, so that the tap is not lost.
void ButtonBase::onDisabled(WindowEventArgs& e) {
    d_clickPending = false;
    if (d_press != Press::Idle) enter(d_pushed ? Press::Shrinking : Press::Idle);
    SetClickAniScale(1);
    Window::onDisabled(e);
}

// --- Hovering

void ButtonBase::onMouseMove(MouseEventArgs& e) {
    Window::onMouseMove(e);
    updateInternalState(e.position);
    ++e.handled;
}

void ButtonBase::onMouseLeaves(MouseEventArgs& e) {
    Window::onMouseLeaves(e);
    if (d_leaveCancels) releaseInput();
    d_hovering = false;
    invalidate();
    ++e.handled;
}

void ButtonBase::updateInternalState(const Vector2& pointer) {
    const bool wasHovering = d_hovering;
    const Window* const capturing = getCaptureWindow();
    // A window with the capture counts as the target wherever the pointer is, so for a held button
    // only the hit test decides about hovering.
    const Window* const target =
        capturing ? capturing : System::getSingleton().getWindowContainingMouse();
    const bool hit = isHit(pointer);
    d_hovering = target == this && hit;
    if (d_leaveCancels && !hit && d_pushed) {
        endPress();
        if (isMouseAutoRepeatEnabled()) releaseInput();  // else the press would go on repeating
    }
    if (d_hovering != wasHovering) invalidate();
}

// --- The animation of a press, which changes the size of the button

void ButtonBase::enter(Press press) {
    d_press = press;
    d_pressTime = 0;
}

void ButtonBase::updateSelf(float elapsed) {
    Window::updateSelf(elapsed);
    // The phase of a disabled button stands still, so a press kept by onDisabled() can go on once
    // the button is enabled.
    if (!d_pressAnimation || isDisabled()) return;

    constexpr float Largest = 1.1f;
    d_pressTime += elapsed;
    switch (d_press) {
        case Press::Shrinking:
            return scale(1, d_minScale, 0.16f, Press::Held);
        case Press::Growing:
            return scale(d_minScale, Largest, GrowTime, Press::Settling);
        case Press::Settling:
            return scale(Largest, 1, SettleTime, Press::Idle);
        default:
            break;
    }
}

// Interpolates in a straight line: halfway through Press::Settling, the scale is 1.1 + 0.5 * (1 -
// 1.1) = 1.05. After the duration, it sets the exact end value and moves on to the next phase.
void ButtonBase::scale(float from, float to, float duration, Press next) {
    if (d_pressTime <= duration)
        return SetClickAniScale(from + d_pressTime / duration * (to - from));
    SetClickAniScale(to);
    enter(next);
    if (next != Press::Idle) return;
    // The flag is cleared before onClicked() runs, so one release gives one click even if a
    // handler starts something new.
    if (std::exchange(d_clickPending, false))
        tell(this, &ButtonBase::onClicked);
    else if (d_pushed)
        enter(Press::Shrinking);  // the finger has pressed again during the animation
}

}  // namespace GUI
