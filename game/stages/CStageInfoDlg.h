#pragma once

#include "game/shell/ui/CSingletonDialog.h"

// One stage of the campaign, with a row for each of its battles.
class CStageInfoDlg : public CSingletonDialog<CStageInfoDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "createcopylevel.layout"; }

    static void ShowLastStage();  // of the last battle, or else the role's current one

    void InitData(int stageId);
    void RefreshPanePos();

    static inline int m_nLastStageID = -1;
    static inline int m_nLastBattleId = -1;
};
