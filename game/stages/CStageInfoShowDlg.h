#pragma once

#include "game/shell/ui/CSingletonDialog.h"

namespace dravel::gsp::task {
struct cguankaconfig;
}

// The details of a campaign battle that drops items: its rewards and its price. A battle that is
// not of the type Ordinary can also be swept and reset. A sweep uses up all fights that are left
// today, and brings their rewards without a battle. A reset gives the day's fights back.
class CStageInfoShowDlg : public CSingletonDialog<CStageInfoShowDlg> {
public:
    CStageInfoShowDlg() { m_iStyle = 0; }
    GUI::String GetLayoutFileName() const override { return "stageimageitem.layout"; }

    void InitData(const dravel::gsp::task::cguankaconfig& battle, int row, int battleId, int stars,
                  int fights);
    void RefreshPageTime();
    static int GetSaodangRemainTimes();
    static int GetResetRemainTimes();

    void OnCreate() override;

private:
    void HandleStartBtnClicked();
    void HandleSaodangBtnClicked();
    void HandleResetBtnClicked();
    void HandleReturnBtnClicked() { OnClose(); }

    int m_row = 0;  // the battle's row in the list of the stage
    int m_battleId = 0;
    int m_stars = 0;
    int m_fights = 0;  // fights used today, since the last reset
};
