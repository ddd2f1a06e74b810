#pragma once

#include <memory>
#include <string>
#include <vector>

#include "game/role/CMainRoleDataManager.h"
#include "game/shell/ui/ItemUnitPane.h"

// These functions show items of the table that the role does not own yet, such as rewards and
// goods.

namespace GUI {
class ItemCell;
class ScrollablePane;
}  // namespace GUI
namespace dravel::gsp::item {
struct citemattr;
}

const dravel::gsp::item::citemattr* FindItemRecord(int itemId);  // null for none

// The item's description, with a number filled in: for a fragment, how many of them the item needs;
// for anything else, `count`.
std::wstring DescribeItem(const dravel::gsp::item::citemattr& record, int count);

// Shows the item in the cell, and returns its name. For an unknown item, both are empty.
std::wstring ShowItem(GUI::ItemCell* cell, int itemId, int count = 0);
// Shows a reward in the cell. An item without a camp of its own is replaced by the variant with
// this number for the role's camp. A tap on a pack shows its contents. For an unknown item, the
// cell stays as it is.
CMainRoleDataManager::ItemLook ShowReward(GUI::ItemCell* cell, int itemId, int variant,
                                          int count = 0);
void ShowContentsOnTap(GUI::ItemCell* cell, int itemId);

// Units side by side in a pane that scrolls sideways.
class ItemStrip {
public:
    void SetPane(GUI::ScrollablePane* pane);
    void Add(std::unique_ptr<PaneItemUnit> unit);  // its window must be loaded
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
