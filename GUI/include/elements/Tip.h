#pragma once

#include "GUI/include/Window.h"

namespace GUI {

// Base class of the tooltips. A tip is shown in a layer in front of everything else. If it is part
// of a layout, it returns to its parent there afterwards, and is destroyed with the layout.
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
