#pragma once

#include "game/shell/ui/CSingletonDialog.h"

// The home screen: the troop's heroes on a carousel, and the buttons that lead everywhere else.
class CMainInterfaceNewDlg : public CSingletonDialog<CMainInterfaceNewDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "maininterfaceone.layout"; }

    // Marks for news.
    void OnSetShowQiandao(bool shown);
    void OnSetShowHaoyou(bool shown);
    void OnSetShowHuodong(bool shown);
    void setNzhuanpanSteat(bool shown);

    // Marks for which this screen has no window.
    void OnSetShowBianqiang(bool) {}
    void OnRefreshBtnState() {}
    void ShowDianjiangFree(bool) {}
    void ShowBeautyFree(bool) {}
    void ShowMsgFree(bool) {}
    void ShowLianwuFree(bool) {}
    void ShowSuiPian(bool) {}
    void ShowBossExist(bool) {}
    void Reset() {}
    void onShowHideSuiPian() {}
};
