// How windows handle the mouse, keys, gestures, tooltips, and drag and drop.
#include "GUI/include/elements/Tooltip.h"
#include "GUI/include/GestureRecognizers.h"
#include "GUI/include/Logger.h"
#include "GUI/include/MouseCursor.h"
#include "GUI/include/System.h"
#include "GUI/include/Window.h"
#include "GUI/include/WindowManager.h"
#include "GUI/src/CreateWindowOf.h"

namespace GUI {

Window* Window::d_captureWindow = nullptr;

// --- Mouse

void Window::onMouseEnters(MouseEventArgs& e) {
    Tooltip* const tip = getTooltip();
    if (tip && !isAncestor(tip)) tip->setTargetWindow(this);
    fire(EventMouseEnters, e);
}

void Window::onMouseLeaves(MouseEventArgs& e) {
    const Window* const entered = System::getSingleton().getWindowContainingMouse();
    Tooltip* const tip = getTooltip();
    if (tip && !tip->holds(entered)) tip->setTargetWindow(nullptr);
    fire(EventMouseLeaves, e);
    releaseInput();
}

void Window::onMouseMove(MouseEventArgs& e) {
    if (Tooltip* const tip = getTooltip()) tip->resetTimer();
    if (!holds(d_captureWindow) || !d_gestures->onMouseMove(e)) fire(EventMouseMove, e);
    ++e.handled;
}

void Window::onMouseWheel(MouseEventArgs& e) {
    fire(EventMouseWheel, e);
    ++e.handled;
}

void Window::onMouseButtonDown(MouseEventArgs& e) {
    trace("you click window=%s\n", d_name);
    if (e.button == LeftButton && moveToFront_impl(true)) ++e.handled;
    if (d_autoRepeat) {
        if (d_repeatButton == NoButton) captureInput();
        if (d_repeatButton != e.button && isCapturedByThis()) {
            d_repeatButton = e.button;
            d_repeatElapsed = 0;
            d_repeating = false;
        }
    }
    if (e.button == LeftButton) captureInput();

    if (!d_gestures->onMouseButtonDown(e)) {
        if (e.button == RightButton && d_dragMoveParticipant)
            OnRightButtonClose();
        else
            fire(EventMouseButtonDown, e);
    }
    ++e.handled;
}

void Window::onMouseButtonUp(MouseEventArgs& e) {
    trace("window=%s mousebuttonup \n", d_name);
    if (d_autoRepeat && d_repeatButton != NoButton) {
        releaseInput();
        d_repeatButton = NoButton;
    }
    if (e.button == LeftButton) releaseInput();

    d_mouseUpTakenByGesture = d_gestures->onMouseButtonUp(e);
    if (d_mouseUpTakenByGesture)
        releaseInput();  // a pan gesture may have kept the input captured until now
    else
        fire(EventMouseButtonUp, e);
    ++e.handled;
}

// While the System generates the clicks, this function itself does not count a click as handled.
// The subscribers of the event can do so.
void Window::onMouseClicked(MouseEventArgs& e) {
    if (d_mouseUpTakenByGesture) return;
    fire(EventMouseClick, e);
    if (!System::getSingleton().isMouseClickEventGenerationEnabled()) ++e.handled;
}

void Window::onMouseDoubleClicked(MouseEventArgs& e) {
    if (d_mouseUpTakenByGesture) return;
    fire(EventMouseDoubleClick, e);
    e.handled += System::getSingleton().isMouseClickEventGenerationEnabled() ? 1 : 2;
}

void Window::onMouseTripleClicked(MouseEventArgs& e) {
    fire(EventMouseTripleClick, e);
    e.handled += System::getSingleton().isMouseClickEventGenerationEnabled() ? 1 : 2;
}

// --- Keys. An event that nobody handles goes on to the parent. A modal parent gets characters, but
// no "KeyDown" and no "KeyUp". It does not pass the characters on.

void Window::onKeyDown(KeyEventArgs& e) {
    fire(EventKeyDown, e);
    if (e.handled || !d_parent || d_parent->getModalState()) return;
    e.window = d_parent;
    d_parent->onKeyDown(e);
}

void Window::onKeyUp(KeyEventArgs& e) {
    fire(EventKeyUp, e);
    if (e.handled || !d_parent || d_parent->getModalState()) return;
    e.window = d_parent;
    d_parent->onKeyUp(e);
}

void Window::onCharacter(KeyEventArgs& e) {
    fire(EventCharacterKey, e);
    if (e.handled || !d_parent || getModalState()) return;
    e.window = d_parent;
    d_parent->onCharacter(e);
}

// --- Capture

bool Window::captureInput() {
    if (d_destructionStarted || !isActive()) return false;
    if (isCapturedByThis()) return true;

    Window* const former = d_captureWindow;
    d_captureWindow = this;
    WindowEventArgs e(this);
    if (d_restoreOldCapture)
        d_oldCapture = former;
    else if (former)
        former->onCaptureLost(e);
    e.handled = 0;
    onCaptureGained(e);
    return true;
}

void Window::releaseInput() {
    if (!isCapturedByThis()) return;
    if (d_restoreOldCapture) {
        d_captureWindow = d_oldCapture.get();
        d_oldCapture = {};
        if (d_captureWindow) d_captureWindow->moveToFront();
    } else if (d_gestures->CanReleaseCapture()) {
        d_captureWindow = nullptr;
        WindowEventArgs e(this);
        onCaptureLost(e);
    }
}

void Window::onCaptureGained(WindowEventArgs& e) {
    fire(EventInputCaptureGained, e);
}

void Window::onCaptureLost(WindowEventArgs& e) {
    d_repeatButton = NoButton;
    if (Window* const former = d_restoreOldCapture ? d_oldCapture.get() : nullptr) {
        d_oldCapture = {};
        former->onCaptureLost(e);
    }
    fire(EventInputCaptureLost, e);
}

void Window::setRestoreCapture(bool setting) {
    d_restoreOldCapture = setting;
    for (Window* child : d_children) child->setRestoreCapture(setting);
}

void Window::setAllChildrenMousePassThroughEnabled(bool setting) {
    d_mousePassThroughEnabled = setting;
    for (Window* child : d_children) child->d_mousePassThroughEnabled = setting;
}

bool Window::isParentMousePassThroughEnabled() const {
    const Window* const sheet = System::getSingleton().getGUISheet();
    for (const Window* window = this; window && window != sheet; window = window->d_parent)
        if (window->d_mousePassThroughEnabled) return true;
    return false;
}

// --- Repeated presses while a button is held down

void Window::setMouseAutoRepeatEnabled(bool setting) {
    if (setting == d_autoRepeat) return;
    d_autoRepeat = setting;
    d_repeatButton = NoButton;
}

void Window::updateAutoRepeat(float elapsed) {
    if (!d_autoRepeat || d_repeatButton == NoButton) return;
    d_repeatElapsed += elapsed;
    if (d_repeatElapsed <= (d_repeating ? d_repeatRate : d_repeatDelay)) return;
    d_repeatElapsed = d_repeating ? d_repeatElapsed - d_repeatRate : 0;
    d_repeating = true;
    generateAutoRepeatEvent(d_repeatButton);
}

void Window::generateAutoRepeatEvent(MouseButton button) {
    MouseEventArgs e(this);
    e.position = getUnprojectedPosition(MouseCursor::getSingleton().getPosition());
    e.button = button;
    e.sysKeys = System::getSingleton().getSystemKeys();
    onMouseButtonDown(e);
}

// --- Gestures

void Window::EnableDrag(bool setting) {
    if (setting) subscriberEventDrag({&Window::HandleDrag, this});
}

void Window::EnableLongPress(bool setting) {
    if (setting) subscriberEventLongPress({&Window::HandleLongPress, this});
}

void Window::subscriberEventDrag(const SubscriberSlot& slot) {
    trace("enable drag%s\n", d_name);
    d_gestures->AddRecoginzer(Gesture::PanRecognizer, slot);
}

void Window::subscriberEventLongPress(const SubscriberSlot& slot) {
    d_gestures->AddRecoginzer(Gesture::LongPressRecognizer, slot);
}

bool Window::HandleDrag(const EventArgs& e) {
    return onMouseDrag(static_cast<const GestureEventArgs&>(e).recognizer);
}

bool Window::HandleLongPress(const EventArgs& e) {
    return onLongPress(static_cast<const GestureEventArgs&>(e).recognizer);
}

bool Window::onMouseSlide(Gesture::GUIGestureRecognizer* recognizer) {
    EventArgs* const e = recognizer->GetEvent(0);
    if (!e) return true;
    if (d_handlesSlides) {
        fire(EventSlide, *e);
        if (!System::getSingleton().isMouseClickEventGenerationEnabled()) ++e->handled;
    } else if (d_parent) {
        d_parent->onMouseSlide(recognizer);
    }
    ++e->handled;
    return true;
}

void Window::onDragMove(const Vector2& offset) {
    if (d_dragMoveParticipant && d_dragMoveEnabled)
        offsetPixelPosition(offset);
    else if (d_parent)
        d_parent->onDragMove(offset);
}

// Searches this window and those around it for the first one that can be dragged and may be closed
// with the right button. Fires "MouseButtonDown" there. The event's handlers decide whether the
// window closes.
void Window::OnRightButtonClose() {
    Window* window = this;
    while (window && !(window->d_dragMoveParticipant && window->d_dragMoveEnabled &&
                       window->d_rightButtonCloseAllowed))
        window = window->d_parent;
    if (!window) return;
    MouseEventArgs e(window);
    e.button = RightButton;
    window->fire(EventMouseButtonDown, e);
}

void Window::CheckGuideEnd(MouseButton button) {
    if (!d_guidePending || (button != LeftButton && button != RightButton)) return;
    d_guidePending = false;
    WindowEventArgs e(this);
    fire(EventGuideEnd, e);
}

// --- Tooltip

Tooltip* Window::getTooltip() const {
    return d_customTip ? d_customTip.get() : System::getSingleton().getDefaultTooltip();
}

void Window::setTooltip(Tooltip* tooltip) {
    if (d_ownsCustomTip) WindowManager::getSingleton().destroyWindow(d_customTip.get());
    d_customTip = tooltip;
    d_ownsCustomTip = false;
}

void Window::setTooltipType(const String& type) {
    setTooltip(nullptr);
    if (type.empty()) return;
    d_customTip = createWindowOf<Tooltip>(type, d_name + TooltipNameSuffix);
    d_ownsCustomTip = static_cast<bool>(d_customTip);
}

String Window::getTooltipType() const {
    return d_customTip ? d_customTip->getType() : String();
}

const String& Window::getTooltipText() const {
    return d_tooltipText.empty() && d_inheritsTipText && d_parent ? d_parent->getTooltipText()
                                                                  : d_tooltipText;
}

void Window::setTooltipText(const String& text) {
    d_tooltipText = text;
    Tooltip* const tip = getTooltip();
    if (tip && tip->getTargetWindow() == this) tip->setText(text);
}

// --- Drag and drop

void Window::notifyDragDrop(Window* item, void (Window::*handler)(DragDropEventArgs&)) {
    if (!item) return;
    DragDropEventArgs e(this);
    e.dragDropItem = item;
    (this->*handler)(e);
}

// clang-format off
void Window::notifyDragDropItemEnters(Window* item) { notifyDragDrop(item, &Window::onDragDropItemEnters); }
void Window::notifyDragDropItemLeaves(Window* item) { notifyDragDrop(item, &Window::onDragDropItemLeaves); }
void Window::notifyDragDropItemDropped(Window* item) { notifyDragDrop(item, &Window::onDragDropItemDropped); }
void Window::onDragDropItemEnters(DragDropEventArgs& e) { fire(EventDragDropItemEnters, e); }
void Window::onDragDropItemLeaves(DragDropEventArgs& e) { fire(EventDragDropItemLeaves, e); }
void Window::onDragDropItemDropped(DragDropEventArgs& e) { fire(EventDragDropItemDropped, e); }
// clang-format on

}  // namespace GUI
