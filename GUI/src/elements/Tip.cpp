#include "GUI/include/elements/Tip.h"

#include "GUI/include/WindowManager.h"

namespace GUI {

// Only called for a tip that is part of a layout. Such a tip is destroyed with its parent.
void Tip::endInitialisation() {
    Window::endInitialisation();
    setDestroyedByParent(true);
}

void Tip::enterLayer(Window& layer) {
    if (Window* const parent = getParent(); parent && parent != d_layer.get()) {
        d_home = parent;
        d_hasHome = true;
    }
    d_layer = &layer;
    layer.addChildWindow(this);
}

void Tip::leaveLayer() {
    Window* const parent = getParent();
    if (parent && parent != d_layer.get()) return;
    d_layer = {};
    if (d_home)
        d_home->addChildWindow(this);
    else if (d_hasHome)
        WindowManager::getSingleton().destroyWindow(this);
    else if (parent)
        parent->removeChildWindow(this);
}

}  // namespace GUI
