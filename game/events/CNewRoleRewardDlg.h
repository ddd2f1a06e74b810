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
    void HandleCreateEffectEnd();
    void HandleClickEvent();  // asks for the rewards

protected:
    void OnCreate() override;

private:
    void OnRewards(const dravel::gsp::task::SGetRookieActivity& message);
    void StartGuide();  // at the first reward, once that is there and the dialog stands still

    std::vector<dravel::gsp::task::rookieActivity> m_rewards;
    size_t m_lastClaimable = 0;
    ItemUnitPane m_pane;
    bool m_hasOpened = false;
};
