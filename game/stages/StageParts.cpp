/*
 * Carries out what the buttons of stages and battles ask for, and fills the windows that describe
 * them. Entering a stage or a battle first passes the checks on level or stamina, then leads to a
 * request or to the next dialog. A fight goes from StartStageBattle() to the story, if there is
 * one, or straight to PrepareStageBattle(), which hands the request to CBattlePrepare.
 */
#include "game/stages/StageParts.h"

#include "config/item.h"
#include "config/task.h"
#include "game/home/CConfirm2Dlg.h"
#include "game/home/shared/Screens.h"
#include "game/home/shared/Texts.h"
#include "game/role/battle/CBattlePrepare.h"
#include "game/role/ItemCells.h"
#include "game/shell/CNetConnection.h"
#include "game/shell/ui/CIconManager.h"
#include "game/stages/CJuqingDlg.h"
#include "game/stages/CStageInfoDlg.h"
#include "GUI/include/elements/ItemCell.h"
#include "GUI/include/WindowManager.h"
#include "util/MessageText.h"

using namespace dravel::gsp;

namespace {

GUI::Window* Below(const GUI::Window* group, const std::string& name) {
    return GUI::WindowManager::getSingleton().getWindow(group->getName() + "/" + name);
}

// The role's story record must point to this very battle, and the table must have a story for it.
bool HasStory(int battleId) {
    return MainRole().GetRoleDetail().juqingRecord == battleId &&
           task::GetcjuqingconfigTableInstance().hasRecorder(battleId);
}

}  // namespace

// --- A stage

void ShowStageHead(GUI::ItemCell* cell, GUI::Window* name, const task::cfubenconfig& stage) {
    cell->SetImage(CIconManager::GetInstance()->GetRoleHeadByID(stage.icon));
    name->setText(stage.name);
}

// A stage with 10 battles has 30 stars, so 12 won stars give the message text followed by "12/30".
// The product is widened to 64 bits before it is multiplied.
std::wstring StarsText(int message, int stars, const task::cfubenconfig& stage) {
    return StringCover::getMessageString(message) + std::to_wstring(stars) + L"/" +
           std::to_wstring(int64_t{stage.guankanum} * AllStarsOfBattle);
}

void EnterStage(const task::cfubenconfig& stage) {
    if (MainRole().GetRoleDetail().level < stage.levlimit)
        return ShowTip(StageLevelMessage, {std::to_wstring(stage.levlimit)});
    const CStageInfo* const known = MainRole().GetStages().GetStage(stage.id);
    // A stage that is missing and one whose battles are still empty are treated alike: both are
    // requested. The answer SEnterStage then opens the dialog.
    if (known && !known->m_vecBattles.empty()) {
        Show(&CStageInfoDlg::InitData, stage.id);
        return;
    }
    stage::CEnterStage request;
    request.stageId = stage.id;
    SendToServer(request);
}

void ClaimStarReward(int stageId) {
    stage::CGetStageReward request;
    request.stageId = stageId;
    SendToServer(request);
}

void ClaimClearance(int stageId) {
    stage::CgetStageAward request;
    // The cast keeps ids up to 32767 unchanged.
    request.stageId = int16_t(stageId);
    SendAndWait(request);
}

// Number 2 in the group "a" stands for the windows "a/item2" and "a/name2". The cast to a
// reference throws if the first is no ItemCell.
DropCell::DropCell(const GUI::Window* group, int number)
    : m_cell(&dynamic_cast<GUI::ItemCell&>(*Below(group, "item" + std::to_string(number)))),
      m_name(Below(group, "name" + std::to_string(number))) {}

void DropCell::Show(const std::wstring& name, int icon, int color, int count) const {
    SetItemCellAttr(m_cell, icon, color, count);
    m_name->setText(name);
    m_cell->show();
    m_name->show();
}

void DropCell::ShowReward(int itemId, int variant) const {
    const item::citemattr& record = item::GetcitemattrTableInstance().getRecorder(itemId);
    // The table answers an unknown id with a record whose id is -1. The cell then stays as it was.
    if (record.id == -1) return;
    const auto look = MainRole().getIconAndColorWithCfg(record, variant);
    Show(look.name, look.icon, look.color, 0);
}

void DropCell::Hide() const {
    m_cell->hide();
    m_name->hide();
}

// --- A battle

void ShowBattleFigures(const GUI::Window* group, const task::cguankaconfig& battle) {
    Below(group, "guankaname")->setText(battle.name);
    SetNumber(Below(group, "yinliang"), battle.moneyreward);
    SetNumber(Below(group, "exp"), battle.expreward);
    SetNumber(Below(group, "tilicostnum"), battle.costtili);
}

// Having exactly the needed amount is enough. Nothing is deducted here.
bool PassStamina(int needed) {
    if (MainRole().GetRoleDetail().tili >= needed) return true;
    Show(&CConfirm2Dlg::Init, TopUpStamina);
    return false;
}

void StartStageBattle(CDialog& detail, int row, int battleId) {
    const CStageInfoDlg* const stage = CStageInfoDlg::m_sSingletonDlg;
    // Without an open stage dialog there is no row to check. Both checks come before any change,
    // so a refusal leaves `detail` open.
    if (stage && !stage->PassRow(row)) return;
    if (!PassStamina(task::GetcguankaconfigTableInstance().getRecorder(battleId).costtili)) return;
    if (stage) stage->SavePanePos();
    MainRole().m_nLastBattleId = battleId;
    // `row` and `battleId` are copies, so they stay valid although the caller read them from the
    // dialog that closes here. `detail` is not used after this.
    detail.OnClose();
    if (HasStory(battleId))
        Show(&CJuqingDlg::onInitDataWithRecord, battleId);
    else
        PrepareStageBattle(battleId);
}

void PrepareStageBattle(int battleId) {
    // Static, so the request still exists after the return. Each call reuses the same object and
    // overwrites the id.
    static stage::CFightStageBattle request;
    request.battleId = int16_t(battleId);
    CBattlePrepare::NewInstance().setProtocol(request);
}
