#pragma once

#include "game/heroes/CHeroXiulianDlg.h"

// Asks how many times a hero is to be cultivated at once. It lies over the cultivation dialog, and
// sends no request when that dialog has been closed.
class CUpgradeDlg : public CSingletonDialog<CUpgradeDlg> {
public:
    CUpgradeDlg() { m_iStyle = 0; }
    GUI::String GetLayoutFileName() const override { return "peiyangconfirm.layout"; }

    void Init(int limit, CHeroXiulianDlg::Kind kind, int heroKey);

protected:
    void OnCreate() override;

private:
    void Add(int more);
    void RefreshNum();
    void HandleBuyconfirm_jia1BtnClicked() { Add(1); }
    void HandleBuyconfirm_jia10BtnClicked() { Add(10); }
    void HandleBuyconfirm_jian1BtnClicked() { Add(-1); }
    void HandleBuyconfirm_jian10BtnClicked() { Add(-10); }
    void HandleBuyconfirm_querenBtnClicked();
    void HandleBuyconfirm_quxiaoBtnClicked() { OnClose(); }

    int m_count = 1;
    int m_limit = 1;
    CHeroXiulianDlg::Kind m_kind = CHeroXiulianDlg::Normal;
    int m_heroKey = 0;
};
