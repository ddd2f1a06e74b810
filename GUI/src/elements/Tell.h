#pragma once

#include "GUI/include/EventArgs.h"

namespace GUI {

// Reports a change of a widget by calling the handler that fires the event of that change. The
// event's window is the widget itself, or `about` if that is given.
template <class Widget, class Owner>
void tell(Widget* widget, void (Owner::*handler)(WindowEventArgs&), Window* about = nullptr) {
    WindowEventArgs e(about ? about : widget);
    (widget->*handler)(e);
}

}  // namespace GUI
