/*
 * Acts as a sheet that fills its parent and can let input through to the game. The mouse handlers
 * run the Window version first and then, where it applies, updateMouseEventHandled(), which takes
 * back a count that version added. Drags move this sheet or its parent, or go on to the parent's
 * handler, depending on the settings.
 */
#include "GUI/include/elements/GUISheet.h"

#include "GUI/include/System.h"

namespace GUI {

GUISheet::GUISheet(const String& type, const String& name) : Window(type, name) {
    setMaxSize({{1, 0}, {1, 0}});
    setSize({{1, 0}, {1, 0}});
}

// --- The game gets the input that no window has handled

void GUISheet::updateMouseEventHandled(MouseEventArgs& e) const {
    // One count is taken back, not the whole number, so handling counted earlier remains. At 0
    // nothing is subtracted.
    if (letsInputPass() && e.handled > 0) --e.handled;
}

void GUISheet::onMouseMove(MouseEventArgs& e) {
    Window::onMouseMove(e);
    updateMouseEventHandled(e);
}

void GUISheet::onMouseWheel(MouseEventArgs& e) {
    Window::onMouseWheel(e);
    updateMouseEventHandled(e);
}

void GUISheet::onMouseButtonDown(MouseEventArgs& e) {
    Window::onMouseButtonDown(e);
    updateMouseEventHandled(e);
}

void GUISheet::onMouseButtonUp(MouseEventArgs& e) {
    Window::onMouseButtonUp(e);
    updateMouseEventHandled(e);
}

void GUISheet::onMouseDoubleClicked(MouseEventArgs& e) {
    Window::onMouseDoubleClicked(e);
    updateMouseEventHandled(e);
}

// If the System generates the clicks, Window::onMouseClicked() does not count the click as handled,
// so updateMouseEventHandled() has nothing to take back.
void GUISheet::onMouseClicked(MouseEventArgs& e) {
    Window::onMouseClicked(e);
    if (!System::getSingleton().isMouseClickEventGenerationEnabled()) updateMouseEventHandled(e);
}

void GUISheet::onMouseTripleClicked(MouseEventArgs& e) {
    Window::onMouseTripleClicked(e);
    if (!System::getSingleton().isMouseClickEventGenerationEnabled()) updateMouseEventHandled(e);
}

bool GUISheet::moveToFront_impl(bool wasClicked) {
    // The base version still does its work; when input passes, just the result says that nothing
    // moved.
    const bool moved = Window::moveToFront_impl(wasClicked);
    return moved && !letsInputPass();
}

void GUISheet::onDragMove(const Vector2& offset) {
    Window* const parent = getParent();
    if (!parent) return;
    // In this mode the drag moves the parent, provided that it is a sheet too; otherwise the drag
    // ends here.
    if (d_dragMovingEnabled) {
        if (parent->getType() == WidgetTypeName) parent->offsetPixelPosition(offset);
    } else if (isDragMoveEnabled()) {
        offsetPixelPosition(offset);
    } else {
        parent->onDragMove(offset);
    }
}

}  // namespace GUI
