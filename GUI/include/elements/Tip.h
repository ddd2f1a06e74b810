#pragma once

#include "GUI/include/Window.h"

namespace GUI {

// Shows itself in a layer in front of everything else. One that a layout holds comes back to its
// place there, and goes with the layout.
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
