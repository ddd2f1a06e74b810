#pragma once

#include <array>

#include "game/shell/ui/CSingletonDialog.h"

namespace GUI {
class GroupButton;
}

enum EMainControlPageType : int {
    PageNone = -1,  // a screen that belongs to no page
    PageHome,
    PageLineup,
    PageCampaign,
    PageCampWar,
    PageLadder,
    PageStronger,
    PageRecruit
};

// The bar of page buttons at the bottom of the screen. It stays while the role is in the world.
class CMainControlDlg : public CSingletonDialog<CMainControlDlg> {
public:
    CMainControlDlg();
    GUI::String GetLayoutFileName() const override { return "MainControl.layout"; }

    void SelectMainPage(EMainControlPageType page);  // opens it, unless it is selected already
    void MarkPage(EMainControlPageType page);        // selects its button, and opens nothing
    void setSelectFalse();                           // for screens that belong to no page

    // Marks for news.
    void setNtiantiSteat(bool shown);
    void setNShangchengSteat(bool shown);
    void setNrichangSteat(bool shown);

    // Steps of the guide that point at a button of the bar.
    void onStartGuide();
    void HomeGuide();
    void ZhaomuGuide();
    void ZhenxingGuide();
    void ZhengzhanGuide();
    void fubenGuide();
    void GoOnWithGuide();  // with whichever of these is due
    void ZhenrongGuide() {}

    // The timed plays, which are kept with the role.
    static int GetStatusOfEventPlay(int playId);  // -1 when the server has not told it
    static void RefreshEventPlayTime();

    void ConfirmBoxOfAddFriends(int id);  // either answer only closes it
    void HandleClickGM();

protected:
    void OnCreate() override;

private:
    bool HandleSelectPages(const GUI::WindowEventArgs& e);
    bool OpenPage(EMainControlPageType page);  // false when it is not to be had
    void Refuse(EMainControlPageType page);
    void ShowNews();
    void StartGuideOn(int step, EMainControlPageType page);

    std::array<GUI::GroupButton*, PageRecruit + 1> m_buttons{};
    GUI::Window* m_pLadderMark = nullptr;
    GUI::Window* m_pShopMark = nullptr;
    GUI::Window* m_pDailyMark = nullptr;
    EMainControlPageType m_eCurPage = PageHome;
};
