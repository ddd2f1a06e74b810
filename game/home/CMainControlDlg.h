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

    // Opens the page, unless it is unavailable or its button is selected already.
    void SelectMainPage(EMainControlPageType page);
    void MarkPage(EMainControlPageType page);  // selects its button without opening the page
    void setSelectFalse();                     // deselects all buttons

    // These show or hide the marks for news.
    void setNtiantiSteat(bool shown);
    void setNShangchengSteat(bool shown);
    void setNrichangSteat(bool shown);

    // Each starts a step of the guide that points at a button of the bar, if this step is due.
    void onStartGuide();
    void HomeGuide();
    void ZhaomuGuide();
    void ZhenxingGuide();
    void ZhengzhanGuide();
    void fubenGuide();
    // Starts the due step if it points at a button of the bar other than the home button.
    void GoOnWithGuide();
    void ZhenrongGuide() {}

    // The states of the game modes that are not always open. CMainRoleDataManager keeps them.
    static int GetStatusOfEventPlay(int playId);  // -1 until the server has sent it
    static void RefreshEventPlayTime();

    void ConfirmBoxOfAddFriends(int id);  // asks a question; either answer only closes the box
    void HandleClickGM();

protected:
    void OnCreate() override;

private:
    bool HandleSelectPages(const GUI::WindowEventArgs& e);
    bool OpenPage(EMainControlPageType page);  // false when the page is not available
    void Refuse(EMainControlPageType page);
    void ShowNews();
    void StartGuideOn(int step, EMainControlPageType page);

    std::array<GUI::GroupButton*, PageRecruit + 1> m_buttons{};
    GUI::Window* m_pLadderMark = nullptr;
    GUI::Window* m_pShopMark = nullptr;
    GUI::Window* m_pDailyMark = nullptr;
    EMainControlPageType m_eCurPage = PageHome;
};
