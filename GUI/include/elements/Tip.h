#pragma once

#include "GUI/include/Window.h"

namespace GUI {

// Base class of the tooltips. A tip is shown as a child of the root window or of the chat's layer,
// in front of most other windows. If it is part of a layout, it returns to its parent there
// afterwards, and is destroyed with the layout.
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
