/*
 * Small helpers that give cells, labels, tabs and effects the same look on different screens. They
 * keep no state of their own; effects go through the shared CGameUImanager or through CTexiaoDlg.
 */
#include "game/home/shared/Widgets.h"

#include "game/home/shared/Screens.h"
#include "game/role/ItemCells.h"
#include "game/shell/ui/CGameUImanager.h"
#include "game/shell/ui/CTexiaoDlg.h"
#include "GUI/include/elements/GroupButton.h"
#include "GUI/include/elements/ItemCell.h"
#include "GUI/include/elements/PushButton.h"
#include "GUI/include/PropertyHelper.h"

void SetDefaultFrame(GUI::ItemCell* cell) {
    const CellImage frame = GetItemFrameImage(1);
    cell->SetEquipColorImage(frame.imageset, frame.image);
}

void ShowEmptyCell(GUI::ItemCell* cell) {
    // The frame is set after the cell is emptied, so that it is the one that stays.
    SetItemCellAttr(cell, nullptr);
    SetDefaultFrame(cell);
}

void ShowAddHint(GUI::Window* cell, bool shown) {
    CGameUImanager& ui = *CGameUImanager::GetInstance();
    // An effect is added only to a cell that has none, so repeated calls do not pile them up.
    if (!shown)
        ui.RemoveUIEffect(cell);
    else if (ui.getUIEffectsByWindow(cell).empty())
        ui.AddUIEffect(cell, L"geffect/ui/additem");
}

void ShowCampIcon(GUI::Window* window, int camp) {
    window->setProperty("Image", CMainRoleDataManager::GetCampIcon(camp));
}

void SetQualityColour(GUI::Window* label, int color) {
    // `color` counts from 1 and the argument from 0, so 1 asks for value 0.
    label->setProperty("TextColours",
                       GUI::PropertyHelper::colourToString(GetColorAttrValue(color - 1)));
}

void CountEachTap(GUI::Window* button) {
    if (auto* const counter = dynamic_cast<GUI::PushButton*>(button))
        counter->setPressAnimationEnabled(false);
}

GUI::GroupButton* MakeTab(GUI::GroupButton* button, uint32_t id) {
    // Tabs made here share group 1; the id tells them apart.
    button->setGroupID(1);
    button->setID(id);
    return button;
}

void PlayScreenEffect(const std::wstring& effect) {
    CGameUImanager::GetInstance()->AddUIEffect(nullptr, effect, false);
}

void PlayEffectDialog(const std::wstring& effect) {
    if (auto* dialog = Show<CTexiaoDlg>()) dialog->PlayTexiaoEffect(effect);
}
