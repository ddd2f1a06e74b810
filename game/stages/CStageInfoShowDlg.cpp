/*
 * Shows what a battle gives and sends the requests to sweep it or to reset its fights; a normal
 * start goes through StartStageBattle(). InitData() must run before a button is used, because the
 * handlers work with the row, id, stars and fights that it stores. Those are copies from the
 * moment of opening, while the daily counts are read from the role's data each time and redrawn
 * when the server reports a change.
 */
#include "game/stages/CStageInfoShowDlg.h"

#include "config/game.h"
#include "config/Numbers.h"
#include "config/task.h"
#include "game/home/shared/Guide.h"
#include "game/home/shared/Screens.h"
#include "game/shell/CNetConnection.h"
#include "game/stages/CStageInfoRewardDlg.h"
#include "game/stages/StageParts.h"
#include "GUI/include/Window.h"
#include "protocols/Attr.h"

using namespace dravel::gsp;

namespace {

constexpr const char* Figures = "createcopylevelitem/list";
constexpr const char* SweepButton = "stageimageexp/list/saodang";
constexpr const char* ResetButton = "stageimageexp/list/reload";

// Read anew at each call, so a change of the VIP level counts at once.
const game::cvipconfig& Privileges() {
    return game::GetcvipconfigTableInstance().getRecorder(MainRole().GetRoleDetail().vipLevel);
}

}  // namespace

void CStageInfoShowDlg::OnCreate() {
    CStageInfoRewardDlg::CloseDialog();  // both dialogs have windows of the same names
    CDialog::OnCreate();
    Child(Figures)->setClippedByParent(true);
    OnClick(SweepButton, &CStageInfoShowDlg::HandleSaodangBtnClicked);
    OnClick(ResetButton, &CStageInfoShowDlg::HandleResetBtnClicked);
    OnClick("createcopylevelitem/list/canel", &CStageInfoShowDlg::HandleReturnBtnClicked);
    OnClick("createcopylevelitem/list/sure", &CStageInfoShowDlg::HandleStartBtnClicked);
    On<attr::SRefreshMopUp>(&CStageInfoShowDlg::RefreshPageTime);
    On<attr::SRefreshResetNum>(&CStageInfoShowDlg::RefreshPageTime);
    // Hidden until InitData() finds that the battle is not an ordinary one, which brings back the
    // two buttons.
    for (const char* name : {SweepButton, ResetButton, "createcopylevelitem/list/shengwang"})
        Child(name)->hide();
}

void CStageInfoShowDlg::InitData(const task::cguankaconfig& battle, int row, int battleId,
                                 int stars, int fights) {
    m_row = row;
    m_battleId = battleId;
    m_stars = stars;
    m_fights = fights;
    if (battle.type != StageBattleTypes::Ordinary) {
        Child(SweepButton)->show();
        Child(ResetButton)->show();
        // Must follow the two show() calls, because RefreshPageTime() returns early while the
        // sweep button is hidden.
        RefreshPageTime();
    }
    ShowBattleFigures(Child(Figures), battle);

    const DropCell first(Child(Figures), 1);
    const DropCell second(Child(Figures), 2);
    first.Hide();
    second.Hide();
    // The second drop is considered only if there is a first one.
    if (battle.drop1 < 1) return;
    first.ShowReward(battle.drop1, battle.drop1color);
    if (battle.drop2 >= 1) second.ShowReward(battle.drop2, battle.drop2color);
}

int CStageInfoShowDlg::GetSaodangRemainTimes() {
    // The allowance of the VIP level minus what is used: 5 allowed and 3 used leave 2.
    return Privileges().mopUp - MainRole().m_nMopUpNum;
}

int CStageInfoShowDlg::GetResetRemainTimes() {
    return Privileges().resetBattle - MainRole().m_nResetNum;
}

void CStageInfoShowDlg::RefreshPageTime() {
    if (!Child(SweepButton)->isVisible(true)) return;  // an ordinary battle has no sweeps or resets
    const auto show = [this](const char* name, int left) {
        Child(name)->setText(L"剩余:" + std::to_wstring(left));
    };
    show("createcopylevelitem/list/saodangnum", GetSaodangRemainTimes());
    show("createcopylevelitem/list/chongzhinum", GetResetRemainTimes());
}

void CStageInfoShowDlg::HandleStartBtnClicked() {
    FinishGuideStepIfDue(GuideFight);
    StartStageBattle(*this, m_row, m_battleId);
}

void CStageInfoShowDlg::HandleSaodangBtnClicked() {
    if (GetSaodangRemainTimes() == 0) return ShowTip(L"本天扫荡次数已用完");
    if (m_stars != AllStarsOfBattle) return ShowTip(L"关卡不满三星不能扫荡");
    const auto& battle = task::GetcguankaconfigTableInstance().getRecorder(m_battleId);
    // One sweep uses up the fights that are left, so it costs stamina for each of them. At 6
    // stamina, 3 fights and 1 already fought, that is 6 * (3 - 1) = 12.
    if (!PassStamina(battle.costtili * (battle.times - m_fights))) return;
    stage::CMopUpStageBattle request;
    request.battleId = int16_t(m_battleId);
    SendToServer(request);
    OnClose();
}

void CStageInfoShowDlg::HandleResetBtnClicked() {
    // Tested first, so a battle without any fights never costs a reset.
    if (m_fights == 0) return ShowTip(L"当前状态不需要重置");
    if (GetResetRemainTimes() == 0) return ShowTip(L"本天重置次数已用完");
    stage::CResetStageBattleFightNum request;
    request.battleId = int16_t(m_battleId);
    SendToServer(request);
    // No message updates m_fights here, so the dialog closes instead of showing a battle with an
    // old count.
    OnClose();
}
