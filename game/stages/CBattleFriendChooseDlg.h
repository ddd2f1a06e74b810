#pragma once

#include <list>

#include "game/shell/ui/CSingletonDialog.h"
#include "game/shell/ui/ItemUnitPane.h"
#include "protocols/Helper.h"

// Offers the heroes that other players, or the computer, lend for one battle of the campaign. A
// choice opens the formation above this dialog. The back button gives up the battle.
class CBattleFriendChooseDlg : public CSingletonDialog<CBattleFriendChooseDlg> {
public:
    CBattleFriendChooseDlg() { m_iStyle = 0; }
    GUI::String GetLayoutFileName() const override { return "ZhuZhanXuanZeHaoYou.layout"; }

    static void onGetHelperList(const dravel::gsp::helper::msg::SHelpers& offer);
    void Choose(const dravel::gsp::helper::Helpers& helper) const;

    void OnCreate() override;

private:
    void ShowOffer(const std::list<dravel::gsp::helper::Helpers>& helpers);
    void HandleBack() { OnClose(); }

    int8_t helperKind = 0;
    ItemUnitPane m_pane;
};

// The friendship points that a helper brings.
constexpr int HelperPoints(bool isFriend) {
    return isFriend ? 10 : 5;
}
