#include "GUI/include/elements/Tooltip.h"

namespace GUI {

const String Tooltip::WidgetTypeName("GUI/Tooltip");

void Tooltip::setTargetWindow(Window* window) {
    if (window == this) return;
    d_target = window;
    if (window) setText(window->getTooltipText());
}

}  // namespace GUI
