// ItemCellGeneral, SkillBox and GameBox: cells that are simpler than ItemCell.
#include "GUI/include/elements/GameBox.h"
#include "GUI/include/elements/ItemCellGeneral.h"
#include "GUI/include/elements/SkillBox.h"

namespace GUI {

ItemCellGeneral::ItemCellGeneral(const String& type, const String& name)
    : ItemCellBase(type, name, ThreeTextPlaces, ItemCellGeneralTextBottomRight) {
    setFixedSize(77);
}

// Takes the object, the tooltip and the ID away together, so that the ID does not outlive the
// object it belongs to.
void ItemCellGeneral::Clear() {
    removeObject();
    setTooltipText({});
    d_generalID = 0;
}

SkillBox::SkillBox(const String& type, const String& name)
    : PictureCell(type, name, ThreeTextPlaces, SkillBoxTextBottomLeft, 0xFF000000) {
    setFixedSize(96);
}

void SkillBox::Clear() {
    removeObject();
    setTooltipText({});
    // An ID of 0 stands for an empty box here, as in the other two cells.
    d_skillID = 0;
}

GameBox::GameBox(const String& type, const String& name) : PictureCell(type, name, NoTextPlaces) {
    setFixedSize(48);
}

// Unlike the other two cells, this one does not reset the tooltip text itself.
void GameBox::Clear() {
    removeObject();
    d_gameBoxID = 0;
}

}  // namespace GUI
