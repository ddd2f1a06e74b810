// Input: the System turns the game's touches and keys into events of the windows.
#include <algorithm>
#include <utility>

#include "GUI/include/elements/Scrollbar.h"
#include "GUI/include/Exceptions.h"
#include "GUI/include/GestureRecognizers.h"
#include "GUI/include/Logger.h"
#include "GUI/include/MouseCursor.h"
#include "GUI/include/System.h"
#include "GUI/include/Window.h"
#include "GUI/include/WindowManager.h"
#include "GUI/src/FingerOnList.h"

namespace GUI {

namespace {

const String MessageTipType("GameLook/MessageTip");

// Returns the bit of a mouse button. Throws if the number is not a button, so callers can use the
// number as an index afterwards.
uint32_t mouseButtonToSyskey(MouseButton button) {
    constexpr SystemKey Bits[] = {LeftMouse, RightMouse, MiddleMouse, X1Mouse, X2Mouse};
    if (button < 0 || button >= MouseButtonCount)
        throw InvalidRequestException(
            "System::mouseButtonToSyskey - the parameter 'btn' is not a valid MouseButton value.");
    return Bits[button];
}

// Stops each list that is still sliding, if it is the touched window or contains it. Returns the
// innermost of them that lies under the finger, or null. The finger may be outside the touched
// window, because an open drop list also gets the touches beside it.
Window* stopLists(const MouseEventArgs& e) {
    Window* stopped = nullptr;
    for (Window* list = e.window; list; list = list->getParent())
        for (Window* child : list->getChildren()) {
            auto* const bar = dynamic_cast<Scrollbar*>(child);
            if (!bar || !bar->isSliding()) continue;
            bar->Stop();
            if (!stopped && list->isHit(e.position)) stopped = list;
        }
    return stopped;
}

// Whether a finger that was put down in the centre of the area is still near that place.
bool isSlip(const Rect& area, const Vector2& point) {
    return !Gesture::GUIPanGestureRecognizer::isFar(point - area.getCentre());
}

utf32 withoutFullWidth(utf32 unit) {
    return unit >= 0xFF10 && unit <= 0xFF19 ? unit - 0xFF10 + '0' : unit;
}

}  // namespace

// --- The window that gets an event

Window* System::getTargetWindow(const Vector2& point, bool allowDisabled) const {
    if (!d_activeSheet || !d_activeSheet->isVisible()) return nullptr;

    Window* target = Window::getCaptureWindow();
    if (!target || target->distributesCapturedInputs()) {
        Window* const base = target ? target : d_activeSheet;
        Window* const child = base->getTargetChildAtPosition(point, allowDisabled);
        target = child ? child : base;
    }
    const Window* const parent = target->getParent();
    if (parent && parent->getType() == MessageTipType) return target;
    return takesModalInput(*target) ? target : nullptr;
}

Window* System::getNextTargetWindow(const Window* window) const {
    return window == d_modalTarget ? nullptr : window->getParent();
}

bool System::takesModalInput(const Window& window) const {
    return !d_modalTarget || &window == d_modalTarget || window.isAncestor(d_modalTarget) ||
           window.isAllowModalState();
}

bool System::updateWindowContainingMouse() {
    const Vector2& position = MouseCursor::getSingleton().getPosition();
    Window* const entered = getTargetWindow(position, true);
    if (entered == d_wndWithMouse) return false;

    Window* const left = d_wndWithMouse;
    d_wndWithMouse = entered;
    if (left) {
        MouseEventArgs e = mouseEvent(left);
        left->onMouseLeaves(e);
    }
    if (entered && entered == d_wndWithMouse) {
        MouseEventArgs e = mouseEvent(entered);
        entered->onMouseEnters(e);
    }
    return true;
}

// A mouse event at the position of the pointer. If the target is drawn rotated, the position is
// where the pointer would be without the rotation.
MouseEventArgs System::mouseEvent(Window* target) const {
    const Vector2& position = MouseCursor::getSingleton().getPosition();
    MouseEventArgs e(target);
    e.position = target ? target->getUnprojectedPosition(position) : position;
    e.sysKeys = d_sysKeys;
    return e;
}

MouseEventArgs System::mouseEventAtPointer() const {
    return mouseEvent(getTargetWindow(MouseCursor::getSingleton().getPosition(), false));
}

// --- The pointer

bool System::injectMousePosition(float x, float y) {
    MouseCursor::getSingleton().setPosition({x, y});
    updateWindowContainingMouse();
    return true;
}

bool System::injectMouseMove(float dx, float dy) {
    const Vector2 moved = Vector2(dx, dy) * d_mouseScalingFactor;
    if (moved == Vector2()) return false;
    MouseCursor::getSingleton().offsetPosition(moved);
    updateWindowContainingMouse();
    if (!d_wndWithMouse) return false;

    MouseEventArgs e = mouseEvent(d_wndWithMouse);
    e.moveDelta = moved;
    // Once the finger has moved too far, its release is no click, even if the finger has come back.
    ClickTracker& tracker = d_clickTrackers[LeftButton];
    if (!isSlip(tracker.clickArea, e.position)) tracker.target = nullptr;
    d_wndWithMouse->onMouseMove(e);
    return e.handled != 0;
}

bool System::injectMouseLeaves() {
    Window* const left = d_wndWithMouse;
    if (!left) return false;
    d_wndWithMouse = nullptr;
    MouseEventArgs e = mouseEvent(left);
    left->onMouseLeaves(e);
    return e.handled != 0;
}

bool System::OnMouseLeaveWindow() {
    if (!d_wndWithMouse) return false;
    MouseEventArgs e(d_wndWithMouse);
    d_wndWithMouse->onMouseLeaves(e);
    return e.handled != 0;
}

// --- Presses and clicks. A click is a press and a release on the same window, within a small area.
// On the first click, the finger may slip a little further. Presses that follow within the time of
// a double click are counted up to three. Then the count starts again.

bool System::injectMouseButtonDown(MouseButton button) {
    if (button == LeftButton) beginTouch();
    d_sysKeys |= mouseButtonToSyskey(button);
    MouseEventArgs e = mouseEventAtPointer();
    e.button = button;
    trace("clicked pos = %f,%f\n", e.position.d_x, e.position.d_y);

    ClickTracker& tracker = d_clickTrackers[button];
    if (Window* const list = button == LeftButton ? stopLists(e) : nullptr) {
        tracker = {};
        giveFingerTo(*list);
        return true;
    }
    const bool late =
        d_dblclickTimeout > 0 && currentTime() - tracker.startTime > d_dblclickTimeout;
    if (late || !tracker.clickArea.isPointInRect(e.position) || tracker.target != e.window ||
        tracker.clickCount == 3) {
        const Vector2 halfSize(d_dblclickSize.d_width / 2, d_dblclickSize.d_height / 2);
        tracker.clickCount = 0;
        tracker.clickArea = Rect(e.position - halfSize, d_dblclickSize);
        tracker.target = e.window;
    }
    e.clickCount = ++tracker.clickCount;

    if (Window* const window = e.window) {
        window->onMouseButtonDown(e);
        openKeyboardFor(window);
    }
    tracker.startTime = currentTime();
    return e.handled != 0;
}

bool System::injectMouseButtonUp(MouseButton button) {
    // A cancelled touch has already cleared the button's bit, so its release is no click.
    const bool wasDown = d_sysKeys & mouseButtonToSyskey(button);
    d_sysKeys &= ~mouseButtonToSyskey(button);
    const ClickTracker& tracker = d_clickTrackers[button];
    MouseEventArgs e = mouseEventAtPointer();
    e.button = button;
    e.clickCount = tracker.clickCount;
    Window* const window = e.window;
    if (!window) return false;
    if (button == LeftButton) d_fingerDown = false;

    // Whatever the handlers do, the capture ends when this function returns. No event is fired for
    // that.
    const struct CaptureEnd {
        ~CaptureEnd() { Window::clearCaptureWindow(); }
    } captureEnd;

    d_dragOffsetX = e.position.d_x - tracker.clickArea.d_left;
    window->onMouseButtonUp(e);
    d_dragOffsetX = e.position.d_x - tracker.clickArea.d_left;
    if (!d_generateMouseClickEvents) return e.handled != 0;

    // If the window has been destroyed, the tracker's target is null. Then there is no click.
    const bool inTime = d_clickTimeout == 0 || currentTime() - tracker.startTime <= d_clickTimeout;
    const bool handledUp = e.handled != 0;
    const bool isNear =
        tracker.clickArea.isPointInRect(e.position) ||
        (e.clickCount == 1 && window->isHit(e.position) && isSlip(tracker.clickArea, e.position));
    if (wasDown && inTime && tracker.target == window && isNear) {
        e.handled = 0;
        if (e.clickCount == 1) window->onMouseClicked(e);
        if (e.clickCount == 2 && window->wantsMultiClickEvents()) window->onMouseDoubleClicked(e);
    }
    return handledUp || e.handled != 0;
}

// Only one finger is tracked. If it still counts as down, no window got the release of its last
// touch, and that touch is cancelled.
void System::beginTouch() {
    if (d_fingerDown) {
        injectTouchCancel();
        updateWindowContainingMouse();
    }
    d_fingerDown = true;
}

void System::injectTouchCancel() {
    if (!std::exchange(d_fingerDown, false)) return;
    d_sysKeys &= ~LeftMouse;
    d_clickTrackers[LeftButton] = {};
    if (Window* const held = Window::getCaptureWindow()) {
        held->getGestureRecognizerManager().cancel();
        held->releaseInput();
    }
    injectMouseLeaves();
}

bool System::injectMouseButtonClick(MouseButton button) {
    MouseEventArgs e = mouseEventAtPointer();
    e.button = button;
    if (e.window) e.window->onMouseClicked(e);
    return e.handled != 0;
}

bool System::injectMouseButtonDoubleClick(MouseButton button) {
    MouseEventArgs e = mouseEventAtPointer();
    e.button = button;
    if (e.window && e.window->wantsMultiClickEvents()) e.window->onMouseDoubleClicked(e);
    return e.handled != 0;
}

bool System::injectMouseButtonTripleClick(MouseButton button) {
    MouseEventArgs e = mouseEventAtPointer();
    e.button = button;
    if (e.window && e.window->wantsMultiClickEvents()) e.window->onMouseTripleClicked(e);
    return e.handled != 0;
}

// Window::onMouseWheel() always adds 1 to `handled`. If neither the widget nor a subscriber has
// added more, the event goes on to the parent.
bool System::injectMouseWheelChange(float delta) {
    MouseEventArgs e = mouseEventAtPointer();
    e.wheelChange = delta;
    uint32_t unwanted = 0;
    for (Window* window = e.window; window; window = window->getParent()) {
        e.window = window;
        e.position = window->getUnprojectedPosition(MouseCursor::getSingleton().getPosition());
        window->onMouseWheel(e);
        if (e.handled > ++unwanted) return true;
    }
    return e.handled != 0;
}

// --- Gestures that were recognised outside the user interface. Windows recognise gestures by
// themselves, so these functions do little more than move the pointer, end a drag, and open the
// keyboard after a long press.

bool System::injectMouseDrag(int state, float x, float y, float value) {
    constexpr int End = 3;
    MouseCursor& cursor = MouseCursor::getSingleton();
    const Vector2 moved = state == End ? Vector2(x, y) : Vector2(x, y) - cursor.getPosition();
    if (state != End) cursor.setPosition({x, y});

    MouseEventArgs e(getTargetWindow(cursor.getPosition(), false));
    e.position = cursor.getPosition();
    e.moveDelta = moved;
    e.sysKeys = d_sysKeys;
    e.clickCount = state;
    e.wheelChange = value;
    if (!e.window) return false;
    if (e.window != d_activeSheet && !e.window->isMousePassThroughEnabled())
        trace("name:%s", e.window->getName());
    if (state == End) e.window->onMouseLeaves(e);
    return e.handled != 0;
}

bool System::injectMouseSlide(int, float x, float y, float) {
    MouseCursor::getSingleton().setPosition({x, y});
    return false;
}

bool System::injectLongPress(MouseButton button, int) {
    d_sysKeys |= mouseButtonToSyskey(button);
    openKeyboardFor(mouseEventAtPointer().window);
    return false;
}

void System::openKeyboardFor(const Window* window) const {
    if (window && window->isAcceptKeyboardInput() && !window->isDestructionStarted())
        HandleClickEditArea(window->getText());
}

// --- Keys

// Returns the bit of Shift, Control or Alt if this key switches it on or off, otherwise 0. The bit
// stays on while either of the modifier's two keys is held.
uint32_t System::keyCodeToSyskey(uint32_t scanCode, bool pressed) {
    constexpr struct {
        Key::Scan left, right;
        SystemKey bit;
    } Modifiers[] = {{Key::LeftShift, Key::RightShift, Shift},
                     {Key::LeftControl, Key::RightControl, Control},
                     {Key::LeftAlt, Key::RightAlt, Alt}};
    uint32_t left = 1, right = 2;
    for (const auto& modifier : Modifiers) {
        if (scanCode == modifier.left || scanCode == modifier.right) {
            const uint32_t own = scanCode == modifier.left ? left : right;
            const uint32_t other = left + right - own;
            d_heldModifiers = pressed ? d_heldModifiers | own : d_heldModifiers & ~own;
            return d_heldModifiers & other ? 0u : modifier.bit;
        }
        left <<= 2;
        right <<= 2;
    }
    return 0;
}

bool System::injectKeyDown(uint32_t scanCode) {
    d_sysKeys |= keyCodeToSyskey(scanCode, true);
    return sendKey(scanCode, &Window::onKeyDown);
}

bool System::injectKeyUp(uint32_t scanCode) {
    d_sysKeys &= ~keyCodeToSyskey(scanCode, false);
    return sendKey(scanCode, &Window::onKeyUp);
}

bool System::sendKey(uint32_t scanCode, void (Window::*handler)(KeyEventArgs&)) {
    Window* const target = getKeyboardTargetWindow();
    if (!target) return false;
    KeyEventArgs e(target);
    e.scancode = static_cast<Key::Scan>(scanCode);
    e.sysKeys = d_sysKeys;
    (target->*handler)(e);
    return e.handled != 0;
}

bool System::injectChar(utf32 unit) {
    if (unit == '\b' || unit == '\t') return true;
    Window* const target = getKeyboardTargetWindow();
    if (!target) return false;
    KeyEventArgs e(target);
    e.codepoint = withoutFullWidth(unit);
    e.sysKeys = d_sysKeys;
    target->onCharacter(e);
    target->activate();
    return e.handled != 0;
}

bool System::injectChar(const String& text) {
    if (text.empty()) return false;
    if (text.length() == 1) return injectChar(text[0]);
    Window* const target = getKeyboardTargetWindow();
    if (!target) return false;
    target->InsertText(text);
    target->activate();
    return true;
}

// --- Modal target

void System::setModalTarget(Window* window) {
    if (window && window->isDestructionStarted()) return;
    Window* const former = d_modalTarget;
    d_modalTarget = window;
    for (Window* withBackdrop : {former, window})
        if (withBackdrop) withBackdrop->invalidate();
    if (window) {
        // Without this, the window could become modal again when its modal state ends.
        d_modalHistory.remove(window->getName());
        window->activate();
        fireChange(EventStartModalState);
        if (d_modalTarget != window) return;  // a handler has changed the modal target
    }
    if (window != former && d_activeSheet) {
        d_activeSheet->SetAllChildAlphaButModal(window ? 0 : 1);
        if (!window) restoreModalTarget();
    }
    if (former && window != former &&
        std::find(d_modalHistory.begin(), d_modalHistory.end(), former->getName()) ==
            d_modalHistory.end())
        d_modalHistory.push_front(former->getName());
    UpdateKeyBoardTargetWnd();
}

// The most recent modal window that is still visible becomes modal again.
void System::restoreModalTarget() {
    for (const String& name : d_modalHistory) {
        Window* const earlier = WindowManager::getSingleton().findWindow(name);
        if (earlier && earlier->isVisible() && earlier->getEffectiveAlpha() > 0.95f)
            return setModalTarget(earlier);
    }
}

// --- Keyboard target

Window* System::getKeyboardTargetWindow() const {
    return d_activeSheet && d_activeSheet->isVisible() ? d_keyboardTarget : nullptr;
}

void System::UpdateKeyBoardTargetWnd() {
    Window* candidate = d_activeSheet ? d_activeSheet->GetKeyBoardTargetWnd() : nullptr;
    // If the modal state keeps the keys from the candidate, the modal window is searched for
    // another one.
    if (candidate && !takesModalInput(*candidate)) candidate = d_modalTarget->findKeyboardTarget();
    SetKeyBordTagetWnd(candidate);
}

void System::SetKeyBordTagetWnd(Window* window) {
    if (window && !window->isAcceptKeyboardInput()) return;
    Window* const former = d_keyboardTarget;
    d_keyboardTarget = window || d_modalTarget ? window : d_defaultKeyboardTarget;
    if (!former || former == d_keyboardTarget) return;
    WindowEventArgs e(former);
    former->onCaptureLost(e);
}

void System::setDefaultKeyboardTarget(Window* window) {
    d_defaultKeyboardTarget = window;
    UpdateKeyBoardTargetWnd();
}

// --- Settings

void System::setSingleClickTimeout(double seconds) {
    d_clickTimeout = seconds;
    fireChange(EventSingleClickTimeoutChanged);
}

void System::setMultiClickTimeout(double seconds) {
    d_dblclickTimeout = seconds;
    fireChange(EventMultiClickTimeoutChanged);
}

void System::setMultiClickToleranceAreaSize(const Size& size) {
    d_dblclickSize = size;
    fireChange(EventMultiClickAreaSizeChanged);
}

void System::setMouseMoveScaling(float factor) {
    d_mouseScalingFactor = factor;
    fireChange(EventMouseMoveScalingChanged);
}

}  // namespace GUI
