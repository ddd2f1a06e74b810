/*
 * Lets the user drag a window and drop it onto another one. A press captures the input; a move
 * beyond the threshold, a click in sticky mode or pickUp() then starts the drag in
 * initialiseDragging(), which saves the position, alpha and clipping. While d_dragging is set,
 * moves go through doDragging(), which shifts the window and updates the drop target. Releasing
 * the left button calls drop() and then endDragging(), which restores the saved values. Losing the
 * capture ends the drag without a drop.
 */
#include "GUI/include/elements/DragContainer.h"

#include <cmath>

#include "GUI/include/CoordConverter.h"
#include "GUI/include/ImagesetManager.h"
#include "GUI/include/MemberProperty.h"
#include "GUI/include/MouseCursor.h"
#include "GUI/include/RenderingSurface.h"
#include "GUI/include/System.h"
#include "GUI/src/elements/Tell.h"

namespace GUI {

namespace {

// clang-format off
MemberProperty<&DragContainer::isDraggingEnabled, &DragContainer::setDraggingEnabled> draggingEnabled("DraggingEnabled", "True");
MemberProperty<&DragContainer::getDragAlpha, &DragContainer::setDragAlpha, SixDecimals> dragAlpha("DragAlpha", "0.500000");
MemberProperty<&DragContainer::getPixelDragThreshold, &DragContainer::setPixelDragThreshold, SixDecimals> dragThreshold("DragThreshold", "8.000000");
MemberProperty<&DragContainer::getDragCursorImage, byImage(&DragContainer::setDragCursorImage)> dragCursorImage("DragCursorImage", "");
MemberProperty<&DragContainer::isStickyModeEnabled, &DragContainer::setStickyModeEnabled> stickyMode("StickyMode", "True");
MemberProperty<&DragContainer::getFixedDragOffset, &DragContainer::setFixedDragOffset> fixedDragOffset("FixedDragOffset", "{{0,0},{0,0}}");
MemberProperty<&DragContainer::isUsingFixedDragOffset, &DragContainer::setUsingFixedDragOffset> useFixedDragOffset("UseFixedDragOffset", "False");
// clang-format on

// Limits an alpha in the same way as Window::setAlpha(), so that it can be compared with
// getAlpha().
float limited(float alpha) {
    return alpha > 0 ? std::min(alpha, 1.0f) : 0;
}

const Vector2& getPointer() {
    return MouseCursor::getSingleton().getPosition();
}

}  // namespace

DragContainer::DragContainer(const String& type, const String& name) : Window(type, name) {
    addProperties({&draggingEnabled, &dragAlpha, &dragThreshold, &dragCursorImage, &stickyMode,
                   &fixedDragOffset, &useFixedDragOffset});
}

// --- Settings

void DragContainer::setDraggingEnabled(bool setting) {
    if (setting == d_draggingEnabled) return;
    d_draggingEnabled = setting;
    tell(this, &DragContainer::onDragEnabledChanged);
    if (setting || !d_dragging) return;
    // The drag ends before the capture is released, so onCaptureLost() finds d_dragging cleared
    // and does not end it a second time.
    endDragging();
    releaseInput();
}

void DragContainer::setPixelDragThreshold(float pixels) {
    if (pixels == d_dragThreshold) return;
    d_dragThreshold = pixels;
    tell(this, &DragContainer::onDragThresholdChanged);
}

void DragContainer::setDragAlpha(float alpha) {
    if (alpha == d_dragAlpha) return;
    // The new value has to be stored before setAlpha() is called below. onAlphaChanged() compares
    // with it and would otherwise take the change for one made from outside.
    d_dragAlpha = alpha;
    tell(this, &DragContainer::onDragAlphaChanged);
    if (d_dragging) setAlpha(limited(alpha));
}

const Image* DragContainer::getDragCursorImage() const {
    return d_dragCursorImage ? d_dragCursorImage : System::getSingleton().getDefaultMouseCursor();
}

void DragContainer::setDragCursorImage(const Image* image) {
    // A null image is ignored here. The overload for MouseCursorImage is the way back to the
    // default cursor.
    if (image) changeDragCursorImage(image);
}

void DragContainer::setDragCursorImage(MouseCursorImage) {
    changeDragCursorImage(nullptr);
}

void DragContainer::setDragCursorImage(const String& imageset, const String& image) {
    // Only the address is kept, so the image has to exist for as long as it is set here.
    changeDragCursorImage(&ImagesetManager::getSingleton().getImage(imageset, image));
}

void DragContainer::changeDragCursorImage(const Image* image) {
    if (image == d_dragCursorImage) return;
    d_dragCursorImage = image;
    tell(this, &DragContainer::onDragMouseCursorChanged);
    updateActiveMouseCursor();
}

void DragContainer::updateActiveMouseCursor() const {
    MouseCursor::getSingleton().setImage(d_dragging ? getDragCursorImage() : getMouseCursor());
}

// --- The pointer

void DragContainer::onMouseButtonDown(MouseEventArgs& e) {
    Window::onMouseButtonDown(e);
    if (e.button != LeftButton || !captureInput()) return;
    const Vector2 point = CoordConverter::screenToWindow(*this, e.position);
    // The held point is stored in pixels relative to the container, so later moves can be measured
    // against it.
    d_dragPoint = {{0, point.d_x}, {0, point.d_y}};
    d_leftMouseDown = true;
    ++e.handled;
}

void DragContainer::onMouseMove(MouseEventArgs& e) {
    Window::onMouseMove(e);
    const Vector2 point = CoordConverter::screenToWindow(*this, e.position);
    if (d_dragging) {
        doDragging(point);
    } else if (d_leftMouseDown && isDraggingThresholdExceeded(point)) {
        initialiseDragging();
        tell(this, &DragContainer::onDragStarted);
    }
}

bool DragContainer::isDraggingThresholdExceeded(const Vector2& point) const {
    // Each axis is checked on its own. With a threshold of 8, a move by (9, 0) starts a drag, but
    // (8, 3) and (7, 7) do not.
    const Vector2 way = point - d_dragPoint.asAbsolute(getPixelSize());
    return std::fabs(way.d_x) > d_dragThreshold || std::fabs(way.d_y) > d_dragThreshold;
}

// In sticky mode, the click that picks up the container is not passed on to
// Window::onMouseButtonUp(), which would release the capture and so end the drag.
void DragContainer::onMouseButtonUp(MouseEventArgs& e) {
    if (e.button == LeftButton && d_dragging) {
        // The drop comes before Window::onMouseButtonUp(), which may end the capture;
        // onCaptureLost() would then end the drag and forget the target.
        drop();
    } else if (e.button == LeftButton && d_stickyMode && !d_pickedUp) {
        initialiseDragging();
        d_pickedUp = true;
        ++e.handled;
        return;
    }
    Window::onMouseButtonUp(e);
    // Releasing another button gets here as well and ends the drag without a drop.
    if (d_dragging) endDragging();
}

bool DragContainer::pickUp(bool forceSticky) {
    if (d_pickedUp || !d_draggingEnabled) return true;
    // A forced sticky mode stays switched on after this drag.
    d_stickyMode |= forceSticky;
    if (!d_stickyMode) return false;
    // The window that has the capture gives it up first, so that the container can take it.
    if (Window* const capturing = getCaptureWindow()) capturing->releaseInput();
    activate();
    if (!captureInput()) return false;
    // No press has set a held point, so the centre is used. doDragging() then brings it under the
    // pointer at once, unless a fixed offset is in use.
    d_dragPoint = {{0, getPixelSize().d_width / 2}, {0, getPixelSize().d_height / 2}};
    initialiseDragging();
    doDragging(CoordConverter::screenToWindow(*this, getPointer()));
    return d_pickedUp = true;
}

// The System ends the capture when a button is released, so a container that follows the pointer
// after a click captures the input again.
void DragContainer::updateSelf(float elapsed) {
    Window::updateSelf(elapsed);
    if (d_dragging && d_pickedUp && !getCaptureWindow()) captureInput();
}

void DragContainer::onCaptureLost(WindowEventArgs& e) {
    Window::onCaptureLost(e);
    if (d_dragging) endDragging();
    d_leftMouseDown = d_pickedUp = false;
    ++e.handled;
}

// --- Dragging

void DragContainer::initialiseDragging() {
    if (!d_draggingEnabled) return;
    // These three values are saved before the lines below change them, and endDragging() puts them
    // back.
    d_storedClipState = isClippedByParent();
    d_storedAlpha = getAlpha();
    d_startPosition = getPosition();
    setClippedByParent(false);
    setAlpha(limited(d_dragAlpha));
    d_dragging = true;
    notifyScreenAreaChanged(true);
    updateActiveMouseCursor();
}

void DragContainer::doDragging(const Vector2& point) {
    const UVector2& held = d_usingFixedDragOffset ? d_fixedDragOffset : d_dragPoint;
    // The pointer's distance from the held point is added to the position. If the container is
    // held at (10, 10) and the pointer is now at (25, 14) inside it, it moves by (15, 4).
    setPosition(getPosition() + UVector2({0, point.d_x}, {0, point.d_y}) - held);
    tell(this, &DragContainer::onDragPositionChanged);
    updateDropTarget();
}

void DragContainer::drop() {
    tell(this, &DragContainer::onDragEnded);
    // While this flag is set, onMoved() takes a new position as the one that endDragging() returns
    // to.
    d_dropping = true;
    if (Window* const target = d_dropTarget.get()) target->notifyDragDropItemDropped(this);
    d_dropping = false;
}

void DragContainer::endDragging() {
    // d_dragging has to be cleared first. Otherwise, onAlphaChanged() and onClippingChanged()
    // would undo the restored values below.
    d_dragging = d_pickedUp = d_leftMouseDown = false;
    d_dropTarget = {};
    setPosition(d_startPosition);
    setClippedByParent(d_storedClipState);
    setAlpha(d_storedAlpha);
    notifyScreenAreaChanged(true);
    updateActiveMouseCursor();
}

// If the drop target moves the container, the container stays at its new position.
void DragContainer::onMoved(WindowEventArgs& e) {
    Window::onMoved(e);
    if (d_dropping) d_startPosition = getPosition();
}

// An alpha that is set during a drag takes effect after the drag. So does clipping that is switched
// on.

void DragContainer::onAlphaChanged(WindowEventArgs& e) {
    Window::onAlphaChanged(e);
    if (!d_dragging || getAlpha() == limited(d_dragAlpha)) return;
    d_storedAlpha = getAlpha();
    // This calls onAlphaChanged() again, but the alpha then equals the drag alpha, so the nested
    // call returns early.
    setAlpha(limited(d_dragAlpha));
}

void DragContainer::onClippingChanged(WindowEventArgs& e) {
    Window::onClippingChanged(e);
    if (!d_dragging || !isClippedByParent()) return;
    d_storedClipState = true;
    // The nested call finds the clipping switched off and returns, so the stored state stays true.
    setClippedByParent(false);
}

// --- The drop target

void DragContainer::updateDropTarget() {
    Window* const sheet = System::getSingleton().getGUISheet();
    if (!sheet) return;
    Window* const below = findWindowBelow(*sheet, getPointer());
    // The search goes up from the window below the pointer to the nearest one that accepts drops.
    // It ends with null if there is none.
    Window* target = below ? below : sheet;
    while (target && !target->isDragDropTarget()) target = target->getParent();
    Window* const former = d_dropTarget.get();
    // The windows are told only when the target changes, not at each move over the same one.
    if (target == former) return;

    DragDropEventArgs e(below ? below : sheet);
    e.dragDropItem = this;
    // The event is fired while d_dropTarget still holds the former target. That one is then told
    // of the leaving before the new one is told of the entering.
    onDragDropTargetChanged(e);
    if (former) former->notifyDragDropItemLeaves(this);
    d_dropTarget = target;
    if (target) target->notifyDragDropItemEnters(this);
}

Window* DragContainer::findWindowBelow(const Window& parent, const Vector2& point) const {
    const std::vector<Window*>& children = parent.getDrawList();
    // The draw list runs from back to front, so searching it in reverse finds the window in front
    // first.
    for (auto next = children.rbegin(); next != children.rend(); ++next) {
        Window* const child = *next;
        // The container is left out together with its children, as it lies under the pointer
        // during the drag and would hide the real target.
        if (child == this || !child->isVisible(true)) continue;
        // Children are searched before the window itself. A window that lets the mouse pass
        // through is not found, but its children still can be.
        if (Window* const below = findWindowBelow(*child, point)) return below;
        if (!child->isMousePassThroughEnabled() && child->isHit(point)) return child;
    }
    return nullptr;
}

// --- Drawing. While it is dragged, the container is drawn in front of all other windows.

void DragContainer::getRenderingContext_impl(RenderingContext& context) const {
    constexpr auto InFront = static_cast<RenderQueueID>(9);
    if (!d_dragging) return Window::getRenderingContext_impl(context);
    Window* const root = const_cast<DragContainer*>(this)->getRootWindow();
    context = {&root->getTargetRenderingSurface(), nullptr, {}, InFront};
    // The owner and the offset are needed only if the root draws to a surface of its own.
    // Otherwise, the context keeps no owner and no offset.
    if (context.surface != root->getRenderingSurface()) return;
    context.owner = root;
    context.offset = root->getOuterRectClipper().getPosition();
}

}  // namespace GUI
