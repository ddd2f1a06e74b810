#include "GUI/include/elements/LinkText.h"

#include "GUI/include/MemberProperty.h"
#include "GUI/src/elements/ClickSound.h"

namespace GUI {

namespace {

MemberProperty<&LinkText::getUserID, &LinkText::setUserID> userID("UserID", "0");

}  // namespace

LinkText::LinkText(const String& type, const String& name) : Window(type, name) {
    addProperty(&userID);
}

void LinkText::show(bool hovering, bool pushed) {
    d_hovering = hovering;
    d_pushed = pushed;
    invalidate();
}

void LinkText::onMouseEnters(MouseEventArgs& e) {
    Window::onMouseEnters(e);
    show(true, false);
    ++e.handled;
}

void LinkText::onMouseLeaves(MouseEventArgs& e) {
    Window::onMouseLeaves(e);
    show(false, false);
    ++e.handled;
}

void LinkText::onCaptureLost(WindowEventArgs& e) {
    Window::onCaptureLost(e);
    show(false, false);
    ++e.handled;
}

void LinkText::onMouseButtonDown(MouseEventArgs& e) {
    Window::onMouseButtonDown(e);
    if (e.button != LeftButton) return;
    show(d_hovering, true);
    System::getSingleton().PlayUISound(DefaultClickSound);
    fireEvent(EventLinkTextClicked, e, EventNamespace);
}

void LinkText::onMouseButtonUp(MouseEventArgs& e) {
    const bool hovering = d_hovering;  // the end of the capture resets it
    Window::onMouseButtonUp(e);
    if (e.button != LeftButton) return;
    show(hovering, false);
    const auto tellUser = System::getSingleton().d_LinkTextClickFunc;
    if (d_userID > 0 && d_linkEnabled && tellUser && !isMouseUpTakenByGesture()) tellUser(d_userID);
}

}  // namespace GUI
