#pragma once

#include "game/shell/ui/CSingletonDialog.h"

namespace dravel::gsp::task {
struct cguankaconfig;
}

// The details of a campaign battle that drops no items: its rewards and its price.
class CStageInfoShowExpDlg : public CSingletonDialog<CStageInfoShowExpDlg> {
public:
    CStageInfoShowExpDlg() { m_iStyle = 0; }
    GUI::String GetLayoutFileName() const override { return "stageimageexp.layout"; }

    void InitData(const dravel::gsp::task::cguankaconfig& battle, int row, int battleId);

    void OnCreate() override;

private:
    void HandleStartBtnClicked();

    int m_row = 0;  // the battle's row in the list of the stage
    int m_battleId = 0;
};
