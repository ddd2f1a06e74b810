/*
 * Holds the steps that the victory and defeat dialogs share: filling in the rewards, leaving the
 * battle and choosing what the player sees next. A dialog must call Find() before Show(), because
 * Show() writes through the window pointers that Find() stored. The later steps go through the
 * battle manager and skip their work when it does not exist.
 */
#include "game/stages/BattleRewards.h"

#include "game/home/shared/Screens.h"
#include "game/home/shared/Texts.h"
#include "game/role/battle/CBattleManager.h"
#include "game/shell/CGameApplication.h"
#include "game/shell/CNetConnection.h"
#include "game/shell/ui/CDialog.h"
#include "GUI/include/PropertyHelper.h"
#include "GUI/include/Window.h"
#include "protocols/Helper.h"

using namespace dravel::gsp;

namespace {

constexpr int ExperienceMessage = 377;

}  // namespace

void BattleRewards::Find(const std::function<GUI::Window*(const char*)>& part) {
    m_number = part("num");
    m_money = part("money");
    m_reward = part("reward");
    m_rewardName = part("num312");
    m_experience = part("exp");
    // Show() may replace this text by a message, so the original is kept here to be restored for
    // other kinds of battle.
    m_plainRewardName = m_rewardName->getText();
}

void BattleRewards::Show(const fight::BattleResult& result, int number, int battleKind) const {
    SetNumber(m_number, number);
    SetNumber(m_money, result.money);
    SetNumber(m_reward, result.reward);
    // GetExpText() writes the progress into this variable, which then sets the bar.
    float ratio = 0;
    MainRole().GetExpText(ratio);
    m_experience->setProperty("CurrentProgress", GUI::PropertyHelper::floatToString(ratio));
    if (battleKind == fight::BattleType::Campaign || battleKind == fight::BattleType::RewardedDuel)
        SetMessage(m_rewardName, ExperienceMessage);
    else
        m_rewardName->setText(m_plainRewardName);
}

// While the pane grows, its buttons pass under the place of "Skip", which the player may tap twice.
// Quick taps elsewhere count, and later ones everywhere, since the player may already be waiting
// for "Go on".
void BeginResult(GUI::Window* pane) {
    constexpr double TimeToLook = 0.6;
    if (pane) pane->BeginCreateEffect();
    GetGameApplication()->IgnoreHastyTapsHere(TimeToLook);
}

void LeaveBattle(CDialog& result) {
    GetGameApplication()->SetGameState(CGameApplication::StateWorld);
    // Without a battle manager only EndBattle() is skipped; the dialog still closes and hasty taps
    // are still ignored.
    if (CBattleManager* battle = CBattleManager::GetInstance()) battle->EndBattle();
    result.OnClose();
    GetGameApplication()->IgnoreHastyTaps();
}

bool TellNewLevel() {
    if (MainRole().m_nNewLevel <= 0) return false;
    MainRole().onPlayLevelUpEffect();
    return true;
}

bool FollowBattleUp() {
    // A new level goes first and ends the follow-up. With a new level 12 and a helperValue of 10,
    // only the level is told and the helper's dialog is not requested.
    if (TellNewLevel()) return true;
    const CBattleManager* const battle = CBattleManager::GetInstance();
    if (!battle || battle->GetResult().helperValue <= 0) return false;
    using namespace helper::msg;
    SendAndWait<SGetHelperInfo>(CGetHelperInfo());
    return true;
}

void ReplayBattle() {
    if (CBattleManager* battle = CBattleManager::GetInstance()) battle->Replay();
}
