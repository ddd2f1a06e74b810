#pragma once

#include "game/shell/ui/CSingletonDialog.h"
#include "game/stages/BattleRewards.h"

// The result of a won battle: its stars, its rewards and the item that was found. The dialog stays
// open during a replay.
class CBattleResultDlg : public CSingletonDialog<CBattleResultDlg> {
public:
    CBattleResultDlg();
    GUI::String GetLayoutFileName() const override { return "battlewin.layout"; }

    void Init(const dravel::gsp::fight::BattleResult& result, int battleKind);

    void OnCreate() override;

private:
    void ShowItem(const dravel::gsp::fight::BattleResult& result);

    void HandleBattleResult_sureBtnClicked();
    void HandleBattleResult_sure1BtnClicked() { ReplayBattle(); }
    void HandleBattleResult_ItemCellClicked();

    BattleRewards m_rewards;
    int m_itemId = 0;
    int m_itemKey = 0;
};
