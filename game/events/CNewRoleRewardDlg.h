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
    void HandleClickEvent();  // requests the list of rewards

protected:
    void OnCreate() override;

private:
    void OnRewards(const dravel::gsp::task::SGetRookieActivity& message);
    // Called when the opening effect has ended, and when rewards arrive after that. Starts the
    // guide's step that points at the first reward, if this step is due.
    void StartGuide();

    std::vector<dravel::gsp::task::rookieActivity> m_rewards;
    size_t m_lastClaimable = 0;
    ItemUnitPane m_pane;
    bool m_hasOpened = false;
};
