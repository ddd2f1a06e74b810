/*
 * Fills the row of one day's reward: its description, the state of its claim button, and the
 * item's cell, name and contents on a tap.
 */
#include "game/events/DayRewardUnit.h"

#include "game/events/RewardCells.h"
#include "game/home/shared/Texts.h"
#include "GUI/include/elements/ItemCell.h"

void DayRewardUnit::ShowDay(int itemId, const std::wstring& description, int state) {
    Child(m_root + "/name11")->setText(description);
    ShowClaimState(GetClaimButton(), state);
    auto* const cell = Child<GUI::ItemCell>(m_root + "/item");
    Child(m_root + "/itemname")->setText(ShowItem(cell, itemId));
    ShowContentsOnTap(cell, itemId);
}
