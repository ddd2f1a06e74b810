#pragma once

#include <cstdint>

#include "game/shell/ui/CSingletonDialog.h"

namespace dravel::gsp::helper::msg {
struct SGetHelperInfo;
}

// After a battle of the campaign, shows who has lent the helper, and what the role gets for having
// chosen him. The player can ask a stranger for friendship, and can fight the same battle again.
class CFriendshipRewardDlg : public CSingletonDialog<CFriendshipRewardDlg> {
public:
    CFriendshipRewardDlg() { m_iStyle = 0; }
    GUI::String GetLayoutFileName() const override { return "friendshipreward.layout"; }

    void onRefreshWithSGetHelperInfo(const dravel::gsp::helper::msg::SGetHelperInfo& info);

    void OnCreate() override;

private:
    void ShowButtons(bool isFriend);
    void ShowHero(int heroId);

    void HandleAddFriend();
    void HandleBack();
    void HandleFightAgain();

    int64_t m_lenderId = 0;
};
