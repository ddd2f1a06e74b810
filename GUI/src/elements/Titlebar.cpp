#include "GUI/include/elements/Titlebar.h"

#include "GUI/include/elements/FrameWindow.h"
#include "GUI/include/MemberProperty.h"

namespace GUI {

namespace {

MemberProperty<&Titlebar::isDraggingEnabled, &Titlebar::setDraggingEnabled> draggingEnabled(
    "DraggingEnabled", "True");

}  // namespace

Titlebar::Titlebar(const String& type, const String& name) : Window(type, name) {
    addProperty(&draggingEnabled);
    setAlwaysOnTop(true);
    d_rightButtonCloseAllowed = false;
}

void Titlebar::onMouseDoubleClicked(MouseEventArgs& e) {
    Window::onMouseDoubleClicked(e);
    if (e.button != LeftButton) return;
    if (auto* const frame = dynamic_cast<FrameWindow*>(getParent())) frame->toggleRollup();
    ++e.handled;
}

// The frame is laid out again, because the height of the title can depend on the font.
void Titlebar::onFontChanged(WindowEventArgs& e) {
    Window::onFontChanged(e);
    if (getParent()) getParent()->performChildWindowLayout();
}

}  // namespace GUI
