#pragma once

#include <memory>
#include <string>
#include <vector>

#include "game/role/CMainRoleDataManager.h"
#include "game/shell/ui/ItemUnitPane.h"

// Functions for items that the role need not own, such as rewards and goods.

namespace GUI {
class ItemCell;
class ScrollablePane;
}  // namespace GUI
namespace dravel::gsp::item {
struct citemattr;
}

const dravel::gsp::item::citemattr* FindItemRecord(int itemId);  // null for an unknown id

// The item's description, with a number filled in: for a fragment, how many fragments make the
// item; for anything else, `count`.
std::wstring DescribeItem(const dravel::gsp::item::citemattr& record, int count);

// Shows the item in the cell, and returns its name. For an unknown item, the cell and the name are
// empty.
std::wstring ShowItem(GUI::ItemCell* cell, int itemId, int count = 0);
// Shows a reward in the cell. If the camp in its table record is 0, the reward is one of six items,
// one for each camp: `variant` selects it, and 1 is the item of the role's own camp. A tap on a
// pack shows its contents. For an unknown item, the cell stays as it is.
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

// An item with its name, for an ItemStrip.
class YuekaUnit : public PaneItemUnit {
public:
    YuekaUnit(int index, int itemId, int count);
};
