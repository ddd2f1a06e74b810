/*
 * Shows the result of a lost battle and uses a random roll to pick one of three pieces of advice.
 * OnCreate() finds the windows and settles the advice in m_advice; Init() then fills in the
 * numbers and remembers the kind of battle. The confirm button uses that kind to decide whether
 * the stage dialog follows, while the advice button acts on m_advice.
 */
#include "game/stages/CBattleFailResultDlg.h"

#include <cstdlib>

#include "config/Numbers.h"
#include "game/heroes/CHeroDlg.h"
#include "game/heroes/equipment/CEquipDlg.h"
#include "game/home/shared/Guide.h"
#include "game/home/shared/Screens.h"
#include "game/home/shared/Texts.h"
#include "game/role/ItemIds.h"
#include "game/shell/CGameApplication.h"
#include "game/stages/CStageInfoDlg.h"
#include "GUI/include/Window.h"
#include "protocols/Fight.h"
#include "protocols/Item.h"

using namespace dravel::gsp;

namespace {

constexpr const char* ConfirmButton = "battlereward2/sure";
constexpr const char* AdviceButton = "battlereward2/case/case4/back1/button";
constexpr int Rolls = 101;
constexpr int CultivateBelow = 40, EquipBelow = 70;  // limits of the roll that chooses the advice

// The messages for Advice::TryAgain and Advice::Cultivate. The texts for Advice::Equip are in the
// layout.
constexpr struct {
    int text;
    int button;
} AdviceMessages[] = {{139, 140}, {137, 138}};

}  // namespace

CBattleFailResultDlg::CBattleFailResultDlg() {
    m_iStyle = 0;
    m_eBGMusic = MusicNone;
    m_bOpensByItself = true;
}

// With pills, rolls 0 to 39 give Cultivate; without them, the same rolls fall through to Equip.
// Rolls 40 to 69 give Equip and 70 to 100 give TryAgain in both cases, so a roll of 25 depends on
// the bag and a roll of 80 does not.
CBattleFailResultDlg::Advice CBattleFailResultDlg::ChooseAdvice(int roll, bool hasPills) {
    if (roll < CultivateBelow && hasPills) return Advice::Cultivate;
    return roll < EquipBelow ? Advice::Equip : Advice::TryAgain;
}

void CBattleFailResultDlg::OnCreate() {
    CDialog::OnCreate();
    BeginResult(FindChild("battlereward2/growing"));
    m_rewards.Find([this](const char* part) {
        return Child(std::string("battlereward2/case/case3/") + part);
    });
    Advise();
    OnClick(ConfirmButton, &CBattleFailResultDlg::HandleSureBtnClicked);
    OnClick("battlereward2/sure1", &CBattleFailResultDlg::HandleReviewBtnClicked);
    OnClick(AdviceButton, &CBattleFailResultDlg::HandleGoEquipBtnClicked);
    m_pWindow->setAlwaysOnTop(true);
    if (IsGuideStepOpen(GuideFormation))
        StartGuideStep(GuideFormation, GetWindow(), Child(ConfirmButton));
}

void CBattleFailResultDlg::Advise() {
    ShowAdviser(Child("battlereward2/case/case4/back1/head"), countryInd);
    const bool hasPills =
        MainRole().GetItemNumByBaseID(BagTypes::Items, KnownItems::TrainingPill) > 0;
    m_advice = ChooseAdvice(int(lrand48() % Rolls), hasPills);
    if (m_advice == Advice::Equip) return;
    // The enum's value is the index: TryAgain is 0 and Cultivate is 1. Equip is 2, past the end of
    // the table, so it has to return before this line.
    const auto& messages = AdviceMessages[int(m_advice)];
    SetMessage(Child("battlereward2/case/itemname1"), messages.text);
    SetMessage(Child(AdviceButton), messages.button);
}

void CBattleFailResultDlg::Init(const fight::BattleResult& result, int battleKind) {
    m_battleKind = battleKind;
    // The sign is turned round for display, so an outcome of -3 appears as 3.
    m_rewards.Show(result, -result.outcome, battleKind);
}

void CBattleFailResultDlg::HandleSureBtnClicked() {
    LeaveBattle(*this);
    // The last stage opens only when there was neither a new level nor a helper to follow up, and
    // only after a campaign battle.
    if (!FollowBattleUp() && m_battleKind == fight::BattleType::Campaign)
        CStageInfoDlg::ShowLastStage();
}

void CBattleFailResultDlg::HandleGoEquipBtnClicked() {
    if (m_advice == Advice::TryAgain)
        LeaveBattle(*this);
    else if (m_advice == Advice::Cultivate)
        Show(&CHeroDlg::InitData);
    else
        Show(&CEquipDlg::InitData, CEquipDlg::Equipment);
    TellNewLevel();
}
