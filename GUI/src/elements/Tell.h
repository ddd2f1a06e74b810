#pragma once

#include "GUI/include/EventArgs.h"

namespace GUI {

// Tells of a change to a widget through the handler that fires its event. The event names the
// widget itself, or the window given.
template <class Widget, class Owner>
void tell(Widget* widget, void (Owner::*handler)(WindowEventArgs&), Window* about = nullptr) {
    WindowEventArgs e(about ? about : widget);
    (widget->*handler)(e);
}

}  // namespace GUI
