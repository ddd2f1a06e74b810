#pragma once

#include "GUI/include/Window.h"

namespace GUI {

// Base class of the tooltips. While a tip is shown, it is a child of the root window or of the
// chat's layer, in front of most other windows. When it is hidden, a tip that is part of a layout
// returns to its parent there. If that parent no longer exists, the tip is destroyed.
class Tip : public Window {
public:
    void endInitialisation() override;

protected:
    using Window::Window;

    void enterLayer(Window& layer);
    void leaveLayer();

private:
    WindowRef<> d_layer;
    WindowRef<> d_home;
    bool d_hasHome = false;
};

}  // namespace GUI
