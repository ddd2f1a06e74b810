#pragma once

#include <vector>

#include "game/shell/ui/CSingletonDialog.h"
#include "game/shell/ui/ItemUnitPane.h"
#include "protocols/Task.h"

// The rewards of a new role's first days.
class CNewRoleRewardDlg : public CSingletonDialog<CNewRoleRewardDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "newrolereward.layout"; }

    void Refresh();
    void HandleCreateEffectEnd();  // the guide points at the first reward
    void HandleClickEvent();       // asks for the rewards

protected:
    void OnCreate() override;

private:
    void OnRewards(const dravel::gsp::task::SGetRookieActivity& message);

    std::vector<dravel::gsp::task::rookieActivity> m_rewards;
    size_t m_lastClaimable = 0;
    ItemUnitPane m_pane;
};
