/*
 * Shows one battle's figures and, for the first battle of a camp, has the guide point at the fight
 * button. InitData() must run before that button is used, since the handler passes on the row and
 * id stored there.
 */
#include "game/stages/CStageInfoShowExpDlg.h"

#include "config/task.h"
#include "game/home/shared/Guide.h"
#include "game/stages/StageParts.h"
#include "GUI/include/Window.h"

namespace {

constexpr const char* FightButton = "stageimageexp/list/sure";

// The thousands of a battle's id are the number of the camp. The rest is 11 for the first battle.
bool IsFirstOfCampaign(int battleId) {
    // 2011 leaves 11 and is a first battle; 2012 leaves 12 and is not.
    return battleId % 1000 == 11;
}

}  // namespace

void CStageInfoShowExpDlg::OnCreate() {
    CDialog::OnCreate();
    Child("stageimageexp/list")->setClippedByParent(true);
    OnClick("stageimageexp/list/canel", &CStageInfoShowExpDlg::OnClose);
    OnClick(FightButton, &CStageInfoShowExpDlg::HandleStartBtnClicked);
}

void CStageInfoShowExpDlg::InitData(const dravel::gsp::task::cguankaconfig& battle, int row,
                                    int battleId) {
    m_row = row;
    m_battleId = battleId;
    ShowBattleFigures(Child("stageimageexp/list"), battle);
    FinishGuideStep();
    // Both conditions must hold, so later battles never start this step.
    if (!IsFirstOfCampaign(battle.id) || !IsGuideStepOpen(GuideFight)) return;
    StartGuideStep(GuideFight, GetWindow(), Child(FightButton));
}

void CStageInfoShowExpDlg::HandleStartBtnClicked() {
    StartStageBattle(*this, m_row, m_battleId);
}
