#pragma once

#include "game/shell/ui/CSingletonDialog.h"
#include "game/stages/BattleRewards.h"

// The result of a lost battle: its rewards, and a piece of advice. The dialog stays open during a
// replay.
class CBattleFailResultDlg : public CSingletonDialog<CBattleFailResultDlg> {
public:
    enum class Advice { TryAgain, Cultivate, Equip };

    CBattleFailResultDlg();
    GUI::String GetLayoutFileName() const override { return "battlelose.layout"; }

    static Advice ChooseAdvice(int roll, bool hasPills);  // `roll` is 0 to 100

    void Init(const dravel::gsp::fight::BattleResult& result, int battleKind);

    void OnCreate() override;

private:
    void Advise();

    void HandleSureBtnClicked();
    void HandleReviewBtnClicked() { ReplayBattle(); }
    void HandleGoEquipBtnClicked();

    BattleRewards m_rewards;
    Advice m_advice = Advice::Equip;
    int m_battleKind = 0;
};
