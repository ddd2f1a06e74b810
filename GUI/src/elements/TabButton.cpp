#include "GUI/include/elements/TabButton.h"

namespace GUI {

void TabButton::setSelected(bool setting) {
    d_selected = setting;
    invalidate();
}

void TabButton::setTargetWindow(Window* window) {
    d_target = window;
    setText(window->getText());
}

// A press of the middle mouse button fires "Dragged", and so does each movement while that mouse
// button is held down.
void TabButton::onMouseButtonDown(MouseEventArgs& e) {
    if (e.button == MiddleButton) {
        captureInput();
        ++e.handled;
        d_dragging = true;
        fireEvent(EventDragged, e, EventNamespace);
    }
    ButtonBase::onMouseButtonDown(e);
}

void TabButton::onMouseButtonUp(MouseEventArgs& e) {
    if (e.button == MiddleButton) {
        d_dragging = false;
        releaseInput();
    }
    ButtonBase::onMouseButtonUp(e);
}

void TabButton::onMouseMove(MouseEventArgs& e) {
    if (d_dragging) {
        fireEvent(EventDragged, e, EventNamespace);
        ++e.handled;
    }
    ButtonBase::onMouseMove(e);
}

void TabButton::onMouseWheel(MouseEventArgs& e) {
    fireEvent(EventScrolled, e, EventNamespace);
    ButtonBase::onMouseMove(e);
}

}  // namespace GUI
