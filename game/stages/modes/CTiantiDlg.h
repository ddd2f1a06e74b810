#pragma once

#include <array>

#include "game/shell/ui/CSingletonDialog.h"
#include "game/shell/ui/ItemUnitPane.h"
#include "protocols/Fight.h"

namespace GUI {
class GroupButton;
}

// The ladder: opponents whose places the role can take and whose score bags it can rob, the shop
// that sells for this score, and the rank list.
class CTiantiDlg : public CSingletonDialog<CTiantiDlg> {
public:
    enum Page { NoPage, ChallengePage, ExchangePage, RankPage };

    GUI::String GetLayoutFileName() const override { return "tianti.layout"; }
    void OnClose() override;

    void InitData(const dravel::gsp::fight::msg::SEnterLadder& ladder);
    void InitLadder();
    void InitExchange();
    void InitRank();  // fills the list with the ladder's roles
    void ClearPane() { m_list.ClearPane(); }
    void RefreshRemainFight(int usedFights);
    void RefreshTime();  // called each frame
    void onClickShare();

    // For the rows of the list.
    int GetMyRank() const { return m_ladder.myRank; }
    void Challenge(const dravel::gsp::fight::LadderRoleInfo& opponent) const;

    static inline int m_nCurShowType = NoPage;

protected:
    void OnCreate() override;
    void DestroyDialog() override;

private:
    void HandleTabSelected(const GUI::WindowEventArgs& e);
    void SelectTab(int page);
    void ShowHeaderOf(Page page);

    dravel::gsp::fight::msg::SEnterLadder m_ladder;
    int64_t m_fightsLeft = 0;
    ItemUnitPane m_list;
    std::array<GUI::GroupButton*, 3> m_tabs{};
    std::array<GUI::Window*, 2> m_passingTexts{};  // texts that the next RefreshTime() hides
};

// Binds the server's message that fills the dialog.
std::vector<dravel::gsp::MessageBinding> BindLadderMessages();
