/*
 * Looks up items in the item table and shows them in cells, by id alone, so the role need not own
 * them. FindItemRecord() is the common entry, and its null result decides what the other functions
 * do with an unknown id. ItemStrip owns the units it lines up, while its pane holds their windows.
 */
#include "game/events/RewardCells.h"

#include "config/item.h"
#include "game/home/shared/Screens.h"
#include "game/home/shared/Texts.h"
#include "game/role/ItemCells.h"
#include "GUI/include/elements/ItemCell.h"
#include "GUI/include/elements/ScrollablePane.h"
#include "util/MessageText.h"

using namespace dravel::gsp;

const item::citemattr* FindItemRecord(int itemId) {
    const auto& items = item::GetcitemattrTableInstance();
    return items.hasRecorder(itemId) ? &items.getRecorder(itemId) : nullptr;
}

std::wstring DescribeItem(const item::citemattr& record, int count) {
    // For a fragment, `count` plays no part: the number follows from the id and the colour, which
    // depends on the camp.
    if (!CMainRoleDataManager::IsSuiPianId(record.id))
        return StringCover::getStringByParams(record.describe, std::to_wstring(count));
    return DescribeFragment(record.describe, record.id,
                            MainRole().getColorWithCamp(record.camp, record.color));
}

std::wstring ShowItem(GUI::ItemCell* cell, int itemId, int count) {
    const item::citemattr* const record = FindItemRecord(itemId);
    if (!record) {
        SetFormationItemCellAttr(cell, nullptr);
        return {};
    }
    SetItemCellAttr(cell, record->icon, record->color, count);
    return record->name;
}

CMainRoleDataManager::ItemLook ShowReward(GUI::ItemCell* cell, int itemId, int variant, int count) {
    const item::citemattr* const record = FindItemRecord(itemId);
    if (!record) return {};
    const auto look = MainRole().getIconAndColorWithCfg(*record, variant);
    SetItemCellAttr(cell, look.icon, look.color, count);
    ShowContentsOnTap(cell, itemId);
    return look;
}

void ShowContentsOnTap(GUI::ItemCell* cell, int itemId) {
    CBaseObject shown;
    shown.m_nID = itemId;
    SetItemCellClickShowItems(cell, &shown);
}

void ItemStrip::SetPane(GUI::ScrollablePane* pane) {
    pane->EnableHorzScrollBar(true);
    m_pPane = pane;
}

void ItemStrip::Add(std::unique_ptr<PaneItemUnit> unit) {
    // Without a pane the unit is destroyed on return, so SetPane() must come before the first
    // Add().
    if (!m_pPane) return;
    GUI::Window* const window = unit->GetWindow();
    m_pPane->addChildWindow(window);
    // GetCount() does not include the new unit yet. With two units in the strip and a window 100
    // pixels wide, the third starts at 200. This fits only units of equal width.
    window->setPosition({{0, float(GetCount()) * window->getPixelSize().d_width}, {0, 0}});
    m_units.push_back(std::move(unit));
}

void ItemStrip::Clear() {
    for (std::unique_ptr<PaneItemUnit>& unit : m_units) {
        // The window is unloaded before Retire() takes over the unit; clear() then removes the
        // empty pointers.
        unit->Unload();
        Retire(std::move(unit));
    }
    m_units.clear();
}

PaneItemUnit* ItemStrip::GetUnit(int place) const {
    return place >= 0 && place < GetCount() ? m_units[place].get() : nullptr;
}

// Fills its windows here and not in InitSelf(), because ItemStrip::Add() takes the window at once
// and does not call InitSelf().
YuekaUnit::YuekaUnit(int index, int itemId, int count)
    : PaneItemUnit(index, "yuekaitem.layout", true) {
    const std::wstring name = ShowItem(Child<GUI::ItemCell>("yuekaitem/item"), itemId, count);
    Child("yuekaitem/txt")->setText(name);
}
