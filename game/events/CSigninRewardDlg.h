#pragma once

#include <vector>

#include "game/shell/ui/CSingletonDialog.h"
#include "game/shell/ui/ItemUnitPane.h"
#include "protocols/Task.h"

// The rewards for each day of the month, and for the number of days on which the role has signed
// in. No control opens the dialog.
class CSigninRewardDlg : public CSingletonDialog<CSigninRewardDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "signinreward.layout"; }

    void Refresh();
    void HandleClickEvent();  // requests the list of rewards

protected:
    void OnCreate() override;

private:
    void OnRewards(const dravel::gsp::task::SGetDengluActivity& message);

    std::vector<dravel::gsp::task::DengluActivity> m_daily;
    std::vector<dravel::gsp::task::DengluActivity> m_cumulative;
    ItemUnitPane m_pane;
};
