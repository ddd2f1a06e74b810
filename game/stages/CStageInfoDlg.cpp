/*
 * Draws the road of one stage and decides where it scrolls and which row blinks. Each refresh
 * discards the rows and builds them again from the role's data, so what has to survive is kept as
 * row numbers and scroll positions, not as pointers to rows. RefreshData() reads the old position,
 * fills the list, scrolls, and then chooses the blinking row. A tap goes from StageBattleUnit to
 * OnRowChosen() and on to the battle's own dialog. Row 0 is the newest battle, so the battle
 * before row n is in row n + 1.
 */
#include "game/stages/CStageInfoDlg.h"

#include <algorithm>

#include "config/task.h"
#include "game/home/CMainControlDlg.h"
#include "game/home/CNewRoleGuideManager.h"
#include "game/home/shared/Guide.h"
#include "game/home/shared/Screens.h"
#include "game/home/shared/Texts.h"
#include "game/role/ItemCells.h"
#include "game/stages/CBattleFriendChooseDlg.h"
#include "game/stages/CBattleResultDlg.h"
#include "game/stages/CFormationDlg.h"
#include "game/stages/CFriendshipRewardDlg.h"
#include "game/stages/CStageInfoRewardDlg.h"
#include "game/stages/CStageInfoShowDlg.h"
#include "game/stages/CStageInfoShowExpDlg.h"
#include "game/stages/CStagesDlg.h"
#include "game/stages/StageParts.h"
#include "GUI/include/elements/ItemCell.h"
#include "GUI/include/elements/ScrollablePane.h"

using namespace dravel::gsp;

namespace {

constexpr const char* StarRewardButton = "createcopylevel/case/back/gettili";
constexpr const char* ClearanceButton = "createcopylevel/case/back/cleatance";
constexpr const char* NextStageButton = "createcopylevel/case/back/nextguan";

constexpr int StarsMessage = 319;
constexpr int NoFightsLeftMessage = 123;
constexpr int PredecessorMessage = 456;

constexpr float RowOverlap = 2;
constexpr int FewestRowsToScroll = 5;
// Rows 0 to 7 look at the row below them, so row 8 is the last one that PassRow() examines as a
// predecessor.
constexpr int LastRowWithPredecessor = 7;
// The change of alpha at each frame event. A fade from one end to the other takes about 20 of
// them.
constexpr float BlinkStep = 0.05F;
// A battle that has no position in the table cguankaposition is drawn in one of these columns.
// Their width is in pixels.
constexpr int Columns = 3;
constexpr int ColumnWidth = 195;

// True while one of the dialogs between the tap on a row and the fight is open. Row taps and guide
// steps are then ignored.
bool IsBattleUnderWay() {
    return CBattleFriendChooseDlg::m_sSingletonDlg || CFormationDlg::m_sSingletonDlg ||
           CStageInfoShowDlg::m_sSingletonDlg || CStageInfoShowExpDlg::m_sSingletonDlg;
}

// The row of the newest won battle. If none is won, the number of battles.
int NewestWon(const CStageInfo& stage) {
    const auto& battles = stage.m_vecBattles;
    const auto isWon = [](const CStageBattle& battle) { return battle.stars > 0; };
    // Stars of 0, 3 and 2 from the top give row 1. A single battle with 0 stars also gives 1, but
    // there 1 is the number of battles and means that none is won.
    return int(std::find_if(battles.begin(), battles.end(), isWon) - battles.begin());
}

}  // namespace

// A row of the stage: a stretch of the road, with the signpost of one battle.
class StageBattleUnit : public PaneItemUnit {
public:
    StageBattleUnit(int64_t index, int battleId, int fights, int stars)
        : PaneItemUnit(index, "createcopylevelitem.layout", true),
          m_battleId(battleId),
          m_config(task::GetcguankaconfigTableInstance().getRecorder(battleId)),
          m_highlight(Part("showpanel")) {
        OnClick(Part("back"), &StageBattleUnit::HandlePanelClicked);
        OnClick(Part("back/saodang"), &StageBattleUnit::HandleBattleFightMoreClicked);
        Part("back/saodang")->hide();
        Part("back/name")->setText(m_config.name);
        SetFightNum(fights);
        SetMaxStar(stars);
        // Has to come after SetMaxStar(), because the picture of the signpost depends on IsWon().
        ShowOnMap();
    }

    void SetFightNum(int fights) {
        m_fights = fights;
        Part("back/pro")->setText(std::to_string(fights) + "/" + std::to_string(m_config.times));
    }

    void SetMaxStar(int stars) {
        // Stored first, because the loop counts the parameter down. With 2 stars the tests see 2,
        // 1 and 0, so two pictures are lit and the third is grey.
        m_stars = stars;
        for (const char* name : {"star1", "star11", "star111"})
            Part(name)->setProperty(
                "Image", GetImagesetPath("newbutton2", stars-- > 0 ? "star" : "starhui"));
    }

    bool IsWon() const { return m_stars > 0; }
    bool AreFightsUsedUp() const { return m_fights == m_config.times; }
    GUI::Window* GetSignpost() const { return Part("back/go"); }
    GUI::Window* GetHighlight() const { return m_highlight; }

private:
    GUI::Window* Part(const std::string& name) const {
        return Child("createcopylevelitem/" + name);
    }

    void ShowOnMap() {
        // Type 0 adds no number, and other types add their value plus one. A battle of type 1 that
        // is not won gets "ditubiao2lock"; a won one of type 0 gets "ditubiao".
        const std::string kind = m_config.type ? std::to_string(int64_t{m_config.type} + 1) : "";
        GetSignpost()->setProperty(
            "Image", GetImagesetPath("newcontrol11", "ditubiao" + kind + (IsWon() ? "" : "lock")));
        int left = 0;
        const GUI::Image* const map = MainRole().getImageStrWithGuankaId(m_battleId, left);
        SetPicture(Part("back"), map);
        // A left edge of 0 counts as "no position". Row 4 then goes to column 4 % 3 = 1, at 195
        // pixels, and row 5 to column 2, at 390.
        if (left == 0) left = int(GetIndex() % Columns) * ColumnWidth;
        Part("back/dituback")->setXPosition({0, float(left)});
    }

    void HandlePanelClicked() {
        if (IsBattleUnderWay()) return;
        const int row = int(GetIndex());
        // Comes before the battle's dialog opens, so that the page has stored its scroll position
        // and stopped the blinking by then.
        IfOpen(&CStageInfoDlg::OnRowChosen, row);
        CBattleResultDlg::CloseDialog();
        CFriendshipRewardDlg::CloseDialog();
        CStageInfoRewardDlg::CloseDialog();  // CStageInfoShowDlg has windows of the same names
        FinishGuideStep();  // a guide step would keep this page in front of the next dialog
        // A battle without a first drop gets the dialog that shows no items. The other dialog also
        // needs the stars and the fights, for its sweeps and resets.
        if (m_config.drop1 < 1)
            Show(&CStageInfoShowExpDlg::InitData, m_config, row, m_battleId);
        else
            Show(&CStageInfoShowDlg::InitData, m_config, row, m_battleId, m_stars, m_fights);
    }

    void HandleBattleFightMoreClicked() {
        const CStageInfoDlg* const dialog = CStageInfoDlg::m_sSingletonDlg;
        if (PassStamina(1) && dialog) dialog->SavePanePos();
    }

    const int m_battleId;
    const task::cguankaconfig m_config;
    // Looked up once and kept, because onRefreshEffect() uses it at every frame event while the
    // row blinks.
    GUI::Window* const m_highlight;
    int m_fights = 0;
    int m_stars = 0;
};

void CStageInfoDlg::ShowLastStage() {
    const CStageInfo* const current = MainRole().GetStages().GetCurStage();
    // The role's current stage must exist even when the page returns to a saved one.
    if (!current || (m_sSingletonDlg && m_sSingletonDlg->m_isOpening)) return;
    const bool returns = m_nLastStageID >= 1;
    const int stageId = returns ? m_nLastStageID : current->m_nID;
    Show(&CStageInfoDlg::InitData, stageId);
    // Must follow InitData(), which scrolls by its own rule. The saved position then replaces that
    // result.
    if (returns) IfOpen(&CStageInfoDlg::RefreshPanePos);
}

void CStageInfoDlg::OnCreate() {
    CDialog::OnCreate();
    m_pane = Child<GUI::ScrollablePane>("createcopylevel/case/equiplist");
    m_rows.SetPane(m_pane);
    m_rows.m_fSpace = RowOverlap;
    OnClick(ClearanceButton, &CStageInfoDlg::HandleClearAnce);
    OnClick(StarRewardButton, &CStageInfoDlg::HandleTiliBtnClicked);
    OnClick(NextStageButton, &CStageInfoDlg::HandleNextGuanKaBtnClicked);
    OnClick("createcopylevel/case/back/return", &CStageInfoDlg::HandleReturnBtnClicked);
    On(&CStageInfoDlg::OnStageRefreshed);
    On(&CStageInfoDlg::OnBattleRefreshed);
    On(MainRole().m_eventFrame, &CStageInfoDlg::onRefreshEffect);
    if (renderAfterShow)
        On(GetWindow(), GUI::Window::EventCreateWndEffectEnd,
           &CStageInfoDlg::HandleCreateEffectEnd);
    auto* const guide = CNewRoleGuideManager::GetInstance();
    // The two flags are cleared only together. While one of them is unset, the other keeps its
    // value.
    if (guide && guide->m_bServerStateGot && guide->m_bShareGuideDone)
        guide->m_bServerStateGot = guide->m_bShareGuideDone = false;
    IfOpen(&CMainControlDlg::SelectMainPage, PageCampaign);
    m_isOpening = false;
}

void CStageInfoDlg::DestroyDialog() {
    // The position is static and would outlive the dialog. With 0, the next opening scrolls near
    // the newest won battle again.
    m_fPanePos = 0;
    CSingletonDialog::DestroyDialog();
    IfOpen(&CMainControlDlg::setSelectFalse);
}

// --- The road

void CStageInfoDlg::InitData(int stageId) {
    ShowStatusBar(true);
    m_stageId = stageId;
    RefreshData();
}

void CStageInfoDlg::RefreshData() {
    // Must be read before Clear() empties the list. An empty list or a position outside 0 to 1,
    // with 1 itself excluded, leaves m_fPanePos as it was.
    const float position = m_pane->getVerticalScrollPosition();
    if (RowCount() > 0 && position >= 0 && position < 1) m_fPanePos = position;
    Clear();
    const CStageInfo* const stage = MainRole().GetStages().GetStage(m_stageId);
    // For a stage that the role does not have, the list stays empty and the other windows keep
    // their contents.
    if (!stage) return;

    int stars = 0;
    for (const CStageBattle& battle : stage->m_vecBattles) {
        stars += battle.stars;
        // RowCount() is read before the row is added, so it is the index that the new row will
        // have.
        m_rows.AddItemUnit(std::make_unique<StageBattleUnit>(RowCount(), battle.battleId,
                                                             battle.fightNum, battle.stars));
    }
    Scroll(*stage);
    ChooseBlinkingRow(*stage);

    ShowStageHead(Child<GUI::ItemCell>("createcopylevel/case/back/item"),
                  Child("createcopylevel/case/back/name"), *stage->m_pConfig);
    Child("createcopylevel/case/back/step")
        ->setText(StarsText(StarsMessage, stars, *stage->m_pConfig));
    Child(StarRewardButton)->setVisible(stars == AllStarsOfStage && !stage->m_bFlag);
    Child(ClearanceButton)->setVisible(stage->m_bAward);
    Child(NextStageButton)->setVisible(stage->IsCompleted());
}

// Restores the scroll position that the list had. If that was 0, scrolls to the battle above the
// newest won one. When no battle is won, scrolls to the end.
void CStageInfoDlg::Scroll(const CStageInfo& stage) {
    // With 10 rows and the newest won battle in row 4, the position becomes (4 - 1) / 10 = 0.3.
    // Rows 0 and 1 give 0, the top. If the only won battle is the lowest row, the list goes to the
    // end. When none is won, the end replaces even a stored position; a stage without battles also
    // takes this branch.
    const int won = NewestWon(stage);
    if (won == RowCount())
        m_fPanePos = 1;
    else if (m_fPanePos == 0)
        m_fPanePos = won + 1 == RowCount() ? 1 : float(std::max(won - 1, 0)) / float(RowCount());
    m_pane->setVerticalScrollPosition(m_fPanePos);
}

void CStageInfoDlg::RefreshPanePos() {
    // A shorter list keeps the position that InitData() gave it.
    if (RowCount() >= FewestRowsToScroll) m_pane->setVerticalScrollPosition(m_fLastPos);
}

void CStageInfoDlg::SavePanePos() const {
    m_nLastStageID = m_stageId;
    m_fLastPos = m_pane->getVerticalScrollPosition();
}

// Callers rely on the null: PassRow() asks for the row below the lowest one, and NoRow is a
// negative index. The cast holds because RefreshData() adds nothing but StageBattleUnit objects.
// The pointer is valid only until the next refresh.
StageBattleUnit* CStageInfoDlg::Row(int index) const {
    if (index < 0 || index >= RowCount()) return nullptr;
    return static_cast<StageBattleUnit*>(m_rows.GetUnits()[index].get());
}

void CStageInfoDlg::OnStageRefreshed(const stage::SRefreshStage& message) {
    // Messages about other stages are ignored, since InitData() draws the stage again from the
    // role's data and would show no difference.
    if (message.stageId == m_stageId && (message.starReward == 1 || message.clearance == 0))
        InitData(m_stageId);
}

void CStageInfoDlg::OnBattleRefreshed(const stage::SRefreshStageBattle& message) {
    // A battle's id without its last digit is the id of its stage: battle 101 belongs to stage 10.
    // The message is ignored when the role does not have that stage.
    if (MainRole().GetStages().GetStage(message.battle.battleId / 10)) RefreshData();
}

// --- The blinking row

// If no row is chosen yet, chooses the row above the newest won battle. When no battle is won, that
// is the lowest row; when the top one is won, there is none.
void CStageInfoDlg::ChooseBlinkingRow(const CStageInfo& stage) {
    // Stars of 0, 2 and 3 from the top give 1 - 1 = 0, the unfinished battle on top. Stars of 2
    // and 3 give -1, which equals NoRow, so the next refresh chooses again.
    if (m_blinkingRow == NoRow) m_blinkingRow = NewestWon(stage) - 1;
}

void CStageInfoDlg::onRefreshEffect() {
    const StageBattleUnit* const row = Row(m_blinkingRow);
    if (!row || MainRole().GetRoleDetail().level <= 1) return;
    GUI::Window& highlight = *row->GetHighlight();
    // The first call for a row only shows the highlight. The fading starts at the next frame
    // event, downwards.
    if (!highlight.isVisible(true)) {
        highlight.show();
        m_isBrightening = false;
        return;
    }
    const float alpha = highlight.getAlpha();
    // The direction turns before a step could leave the range. At 0.05 the alpha rises to 0.1, and
    // at 0.95 it falls to 0.9, so it stays between 0 and 1.
    if (alpha <= BlinkStep)
        m_isBrightening = true;
    else if (alpha + BlinkStep >= 1)
        m_isBrightening = false;
    highlight.setAlpha(m_isBrightening ? alpha + BlinkStep : alpha - BlinkStep);
}

// --- Choosing a battle

void CStageInfoDlg::OnRowChosen(int index) {
    FinishGuideStepIfDue(GuideFirstBattle);
    FinishGuideStepIfDue(GuideSecondBattle);
    if (index == m_blinkingRow && Row(index)) {
        Row(index)->GetHighlight()->hide();
        // Without this, the next frame event would show the highlight again. The next refresh may
        // choose a row anew.
        m_blinkingRow = NoRow;
    }
    // Lets a refresh that comes while the battle's dialogs are open put the list back where the
    // player left it.
    m_fPanePos = m_pane->getVerticalScrollPosition();
}

bool CStageInfoDlg::PassRow(int index) const {
    // The lowest row has no row below it, so the stage's first battle passes this test. An unwon
    // predecessor is reported before used up fights.
    const StageBattleUnit* const before =
        index <= LastRowWithPredecessor ? Row(index + 1) : nullptr;
    if (before && !before->IsWon()) {
        ShowTip(PredecessorMessage);
        return false;
    }
    if (Row(index) && Row(index)->AreFightsUsedUp()) {
        ShowTip(NoFightsLeftMessage);
        return false;
    }
    return true;
}

void CStageInfoDlg::HandleCreateEffectEnd() {
    // A guide step would bring this page in front of the battle's dialogs.
    if (IsBattleUnderWay()) return;
    const auto pointAt = [this](int step, int battle) {
        // Battles count from 1 at the bottom of the road: with 3 rows, battle 1 is row 2 and
        // battle 2 is row 1.
        const StageBattleUnit* const row = Row(RowCount() - battle);
        if (!row) return;
        // The first battles are at the end of the list, so it must be scrolled there for the guide
        // to point at a signpost in view.
        m_pane->setVerticalScrollPosition(1);
        StartGuideStep(step, GetWindow(), row->GetSignpost());
    };
    if (IsGuideStepDue(GuideFirstBattle)) {
        FinishGuideStep();
        pointAt(GuideFirstBattle, 1);
    } else if (IsGuideStepDue(GuideSecondBattle)) {
        FinishGuideStep();
        pointAt(GuideSecondBattle, 2);
    }
}

// --- The dialog's buttons

void CStageInfoDlg::HandleReturnBtnClicked() {
    Show(&CStagesDlg::SetStageTop, m_stageId);
}

void CStageInfoDlg::HandleNextGuanKaBtnClicked() {
    const auto& stages = task::GetcfubenconfigTableInstance();
    // The last stage has no successor in the table, and the button then does nothing.
    if (stages.hasRecorder(m_stageId + 1)) EnterStage(stages.getRecorder(m_stageId + 1));
}

void CStageInfoDlg::HandleClearAnce() {
    ClaimClearance(m_stageId);
}

void CStageInfoDlg::HandleTiliBtnClicked() {
    ClaimStarReward(m_stageId);
}
