/*
 * Implements a button of which one per group is selected among the children of the same parent.
 * Selecting a button, or moving a selected one to another group, deselects its matching siblings.
 * A button without a parent has no group to search.
 */
#include "GUI/include/elements/RadioButton.h"

#include "GUI/include/MemberProperty.h"
#include "GUI/src/elements/Tell.h"
#include "GUI/src/WindowWalk.h"

namespace GUI {

namespace {

MemberProperty<&RadioButton::isSelected, &RadioButton::setSelected> selected("Selected", "False");
MemberProperty<&RadioButton::getGroupID, &RadioButton::setGroupID> groupID("GroupID", "0");

}  // namespace

RadioButton::RadioButton(const String& type, const String& name) : ButtonBase(type, name) {
    addProperties({&selected, &groupID});
}

void RadioButton::setSelected(bool setting) {
    if (setting == d_selected) return;
    d_selected = setting;
    invalidate();
    // The own state is set first and the event comes last, so subscribers of this button see the
    // group settled. Deselecting a sibling does not come back here, since that call passes false.
    if (setting) deselectOtherButtonsInGroup();
    tell(this, &RadioButton::onSelectStateChanged);
}

void RadioButton::setGroupID(uint32_t ID) {
    d_groupID = ID;
    if (d_selected) deselectOtherButtonsInGroup();
}

RadioButton* RadioButton::asSelectedOfGroup(Window* sibling) const {
    auto* const button = dynamic_cast<RadioButton*>(sibling);
    return button && button->d_selected && button->d_groupID == d_groupID && isOfSameKind(*button)
               ? button
               : nullptr;
}

RadioButton* RadioButton::getSelectedButtonInGroup() const {
    if (!getParent()) return nullptr;
    for (Window* sibling : getParent()->getChildren())
        if (RadioButton* const button = asSelectedOfGroup(sibling)) return button;
    return nullptr;
}

void RadioButton::deselectOtherButtonsInGroup() {
    if (!getParent()) return;
    // Each deselection fires events in the middle of this walk, and their handlers may change the
    // children.
    WindowWalk siblings(*getParent(), getParent()->getChildren());
    while (Window* const sibling = siblings.next())
        if (sibling != this)
            if (RadioButton* const button = asSelectedOfGroup(sibling)) button->setSelected(false);
}

}  // namespace GUI
