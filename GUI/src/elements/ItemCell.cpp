#include "GUI/include/elements/ItemCell.h"

#include "GUI/include/elements/ItemTable.h"
#include "GUI/include/GestureRecognizers.h"
#include "GUI/include/ImagesetManager.h"

namespace GUI {

// --- The base of all item cells

void ItemCellBase::SetEquipColorImage(const String& imageset, const String& image) {
    if (!image.empty())
        SetEquipColorImage(&ImagesetManager::getSingleton().getImage(imageset, image));
}

void ItemCellBase::SetCornerImage(const String& imageset, const String& image) {
    if (!image.empty()) SetCornerImage(&ImagesetManager::getSingleton().getImage(imageset, image));
}

void ItemCellBase::SetLockState(bool setting) {
    if (change(d_locked, setting) && !setting) SetBackGroundImage(nullptr);
}

void ItemCellBase::deselectOtherCellInTable() {
    const auto* const table = dynamic_cast<const ItemTable*>(getParent());
    if (!table || table->isMultiSelectEnabled()) return;
    for (ItemCell* cell : table->GetCells())
        if (cell != this && cell->isSelected()) return cell->SetSelected(false);
}

// --- The item cell

namespace {

const std::vector<String> CountryImagesets{"newcontrol11", "newcontrol21", "newcontrol31"};

}  // namespace

const std::vector<PictureCell::TextPlace> ItemCell::TextPlaces{{false, false, {4, 4}},
                                                               {true, true, {16, 14}}};

ItemCell::ItemCell(const String& type, const String& name)
    : ItemCellBase(type, name, TextPlaces, ItemCellTextBottomRight) {
    setWantsMultiClickEvents(true);
}

void ItemCell::SetSelected(bool setting) {
    if (setting == isSelected()) return;
    SetMutiSelected(setting);
    if (setting) deselectOtherCellInTable();
}

void ItemCell::SetEquipColorImage(const String& imageset, const String& image) {
    const size_t pair = (d_country - 1) / 2;
    const bool hasOwn = d_country > 0 && pair < CountryImagesets.size();
    ItemCellBase::SetEquipColorImage(hasOwn ? CountryImagesets[pair] : imageset, image);
}

void ItemCell::Clear() {
    setUserData(nullptr);
    SetAshy(false);
    SetSelected(false);
    SetImage(nullptr);
    SetTextUnitText({}, ItemCellTextTopLeft);
    SetTextUnitText({}, ItemCellTextBottomRight);
    setID(0);
    SetCornerImage(nullptr);
}

bool ItemCell::beginPress(EventArgs& e) {
    if (isLocked()) {
        fireEvent(EventLockCellClick, e, EventNamespace);
        ++e.handled;
        return false;
    }
    if (d_selectsOnPress && getUserData()) SetMutiSelected(true);
    invalidate();
    deselectOtherCellInTable();
    return true;
}

void ItemCell::tellOf(MouseEventArgs& e, const String& event,
                      void (ItemTable::*tableHandler)(MouseEventArgs&)) {
    if (auto* const table = dynamic_cast<ItemTable*>(getParent())) {
        MouseEventArgs ofCell(e);
        ofCell.window = this;
        (table->*tableHandler)(ofCell);
    } else {
        fireEvent(event, e, EventNamespace);
    }
    ++e.handled;
}

void ItemCell::onMouseButtonDown(MouseEventArgs& e) {
    if (!beginPress(e)) return;
    tellOf(e, EventCellClick, &ItemTable::onTableClick);
    Window::onMouseButtonDown(e);
    CheckGuideEnd(e.button);
}

void ItemCell::onMouseDoubleClicked(MouseEventArgs& e) {
    if (e.clickCount == 1 && !beginPress(e)) return;
    tellOf(e, EventCellDoubleClick, &ItemTable::onTableDoubleClick);
    CheckGuideEnd(e.button);
}

bool ItemCell::onLongPress(Gesture::GUIGestureRecognizer* recognizer) {
    EventArgs* const e = recognizer->GetEvent(0);
    if (!e) return true;
    switch (recognizer->getState()) {
        case Gesture::Began:
            if (!beginPress(*e)) return true;
            fireEvent(EventCellLongPressBegan, *e, EventNamespace);
            break;
        case Gesture::Changed:
            fireEvent(EventCellLongPressMove, *e, EventNamespace);
            break;
        case Gesture::Ended:
            fireEvent(EventCellLongPressEnded, *e, EventNamespace);
            break;
        default:
            break;
    }
    ++e->handled;
    if (const auto* const touch = dynamic_cast<MouseEventArgs*>(e)) CheckGuideEnd(touch->button);
    return true;
}

}  // namespace GUI
