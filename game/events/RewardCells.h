#pragma once

#include <memory>
#include <string>
#include <vector>

#include "game/role/CMainRoleDataManager.h"
#include "game/shell/ui/ItemUnitPane.h"

// How the screens of activities and shops show what they hand out: items of the table, which the
// role does not own yet.

namespace GUI {
class ItemCell;
class ScrollablePane;
}  // namespace GUI
namespace dravel::gsp::item {
struct citemattr;
}

const dravel::gsp::item::citemattr* FindItemRecord(int itemId);  // null for none

// Its description, with a number filled in: for a fragment how many pieces make a whole one, for
// anything else how much of it there is.
std::wstring DescribeItem(const dravel::gsp::item::citemattr& record, int count);

// Answers the name to go with the cell. Without such an item, both are empty.
std::wstring ShowItem(GUI::ItemCell* cell, int itemId, int count = 0);
// As the variant of a camp, if it stands for one. A tap on a pack shows its contents.
CMainRoleDataManager::ItemLook ShowReward(GUI::ItemCell* cell, int itemId, int variant,
                                          int count = 0);
void ShowContentsOnTap(GUI::ItemCell* cell, int itemId);

// Units side by side in a pane that scrolls sideways.
class ItemStrip {
public:
    void SetPane(GUI::ScrollablePane* pane);
    void Add(std::unique_ptr<PaneItemUnit> unit);  // a loaded one
    void Clear();
    int GetCount() const { return static_cast<int>(m_units.size()); }
    PaneItemUnit* GetUnit(int place) const;  // null for none

private:
    GUI::WindowRef<> m_pPane;
    std::vector<std::unique_ptr<PaneItemUnit>> m_units;
};

// An item with its name, for a strip.
class YuekaUnit : public PaneItemUnit {
public:
    YuekaUnit(int index, int itemId, int count);
};
