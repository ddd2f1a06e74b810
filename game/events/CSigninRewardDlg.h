#pragma once

#include <vector>

#include "game/shell/ui/CSingletonDialog.h"
#include "game/shell/ui/ItemUnitPane.h"
#include "protocols/Task.h"

// The rewards for each day of the month, and for how many of them the role has come. No control
// opens it.
class CSigninRewardDlg : public CSingletonDialog<CSigninRewardDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "signinreward.layout"; }

    void Refresh();
    void HandleClickEvent();  // asks for the rewards

protected:
    void OnCreate() override;

private:
    void OnRewards(const dravel::gsp::task::SGetDengluActivity& message);

    std::vector<dravel::gsp::task::DengluActivity> m_daily;
    std::vector<dravel::gsp::task::DengluActivity> m_cumulative;
    ItemUnitPane m_pane;
};
