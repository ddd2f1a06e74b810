#pragma once

#include "game/shell/ui/CSingletonDialog.h"
#include "game/shell/ui/ItemUnitPane.h"

namespace dravel::gsp::play::explore {
struct SPVMHistoryView;
struct SPVPHistoryView;
}  // namespace dravel::gsp::play::explore

// How many opponents the role has beaten while exploring: players of each of the other camps, and
// monsters.
class CTanxianResultDlg : public CSingletonDialog<CTanxianResultDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "tanzhanbao.layout"; }

    void OnClickEnemy();
    void OnClickMons();
    void OnClickBack();

protected:
    void OnCreate() override;

private:
    void ShowPlayers(const dravel::gsp::play::explore::SPVPHistoryView& history);
    void ShowMonsters(const dravel::gsp::play::explore::SPVMHistoryView& history);
    void ShowPage(bool ofPlayers);

    ItemUnitPane m_monsters;
};
