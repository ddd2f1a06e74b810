/*
 * Hands children over to a content pane when there is one, and otherwise keeps them itself.
 * Removal looks in both places, since the pane is a direct child of the box.
 */
#include "GUI/include/elements/GroupBox.h"

#include "GUI/include/WindowManager.h"
#include "GUI/src/skin/ChildWidget.h"

namespace GUI {

GroupBox::GroupBox(const String& type, const String& name) : Window(type, name) {
    setRiseOnClickEnabled(false);
}

Window* GroupBox::getContentPane() const {
    return findChildWidget(*this, ContentPaneNameSuffix);
}

void GroupBox::addChild_impl(Window* window) {
    Window* const pane = getContentPane();
    // The pane itself must go to the box, and just once, so a pane that is already a child is not
    // added again.
    if (pane && window != pane)
        pane->addChildWindow(window);
    else if (!pane || pane->getParent() != this)
        Window::addChild_impl(window);
}

void GroupBox::removeChild_impl(Window* window) {
    Window* const pane = getContentPane();
    if (window->getParent() == this) {
        Window::removeChild_impl(window);
        if (window == pane) WindowManager::getSingleton().destroyWindow(pane);
        return;
    }
    if (!pane || window->getParent() != pane) return;
    pane->removeChildWindow(window);
    if (window->isDestroyedByParent()) WindowManager::getSingleton().destroyWindow(window);
}

}  // namespace GUI
