/*
 * Adds a selected state to a button, toggled by a tap and announced only when it really changes.
 */
#include "GUI/include/elements/Checkbox.h"

#include "GUI/include/MemberProperty.h"
#include "GUI/src/elements/Tell.h"

namespace GUI {

namespace {

MemberProperty<&Checkbox::isSelected, &Checkbox::setSelected> selected("Selected", "False");

}  // namespace

Checkbox::Checkbox(const String& type, const String& name) : ButtonBase(type, name) {
    d_pressAnimation = false;
    addProperty(&selected);
}

void Checkbox::setSelected(bool setting) {
    if (setting == d_selected) return;
    d_selected = setting;
    invalidate();
    tell(this, &Checkbox::onSelectStateChange);
}

void Checkbox::onMouseButtonUp(MouseEventArgs& e) {
    // This is worked out before the base handler runs, because the release may end the capture and
    // with it the pushed state.
    const bool tapped = e.button == LeftButton && isPushed() && isUnderPointer();
    ButtonBase::onMouseButtonUp(e);
    if (tapped && !isMouseUpTakenByGesture()) setSelected(!d_selected);
}

}  // namespace GUI
