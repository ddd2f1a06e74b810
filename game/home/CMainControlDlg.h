#pragma once

#include "game/shell/ui/CSingletonDialog.h"

enum EMainControlPageType {
    PAGE_HOME,
    PAGE_LINEUP,
    PAGE_CAMPAIGN,
    PAGE_CAMP_WAR,
    PAGE_LADDER,
    PAGE_STRONGER,
    PAGE_RECRUIT
};

// The bar of page buttons at the bottom of the screen. It stays while the role is in the world.
class CMainControlDlg : public CSingletonDialog<CMainControlDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "MainControl.layout"; }

    void SelectMainPage(EMainControlPageType page);  // opens it, unless it is selected already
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

    static int GetStatusOfEventPlay(int playId);  // -1 when the server has not told it
};
