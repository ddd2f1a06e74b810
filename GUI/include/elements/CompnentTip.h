#pragma once

#include "GUI/include/Window.h"

namespace GUI {

// Shows what a component of a rich text has to say.
class CompnentTip : public Window {
public:
    using Window::Window;
};

}  // namespace GUI
