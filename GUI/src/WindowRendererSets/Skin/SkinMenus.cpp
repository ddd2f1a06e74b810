/*
 * Draws menu items by choosing a state from whether the item is opened, pushed or hovered over, in
 * this order of precedence, and lets the arrow decide which content size applies.
 */
#include "GUI/src/WindowRendererSets/Skin/SkinMenus.h"

namespace GUI {

namespace {

const char* getState(const MenuItem& item) {
    if (item.isOpened()) return "PopupOpen";
    if (item.isPushed()) return item.isHovering() ? "Pushed" : "PushedOff";
    return item.isHovering() ? "Hover" : "Normal";
}

}  // namespace

bool SkinMenuItem::hasArrow() const {
    const MenuItem& item = widget();
    const Window* const parent = item.getParent();
    return item.getPopupMenu() && !(parent && parent->testClassName("Menubar"));
}

Size SkinMenuItem::getItemPixelSize() const {
    return getLookArea(widget(),
                       {hasArrow() ? "HasPopupContentSize" : "ContentSize", "ContentSize"})
        .getSize();
}

void SkinMenuItem::render() {
    MenuItem& item = widget();
    const String enabled = getEnabledState(item);
    // A disabled item under the mouse tries "DisabledHover" and then "DisabledNormal", so a look
    // need not define every combination.
    drawState(item, {enabled + getState(item), enabled + "Normal"});
    if (hasArrow()) drawState(item, {item.isOpened() ? "PopupOpenIcon" : "PopupClosedIcon"});
}

}  // namespace GUI
