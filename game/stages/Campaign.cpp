/*
 * Ties the server's campaign messages to the dialogs that show them, and swaps dialogs around a
 * battle. BindCampaignMessages() returns a table of bindings; each handler passes the content of
 * its message to a method of one dialog. The entries made with Opens also name the request that
 * belongs to the answer.
 */
#include "game/stages/Campaign.h"

#include "game/home/shared/CItemrewardDlg.h"
#include "game/home/shared/Openers.h"
#include "game/home/shared/Screens.h"
#include "game/role/battle/CBattleManager.h"
#include "game/stages/CBattleFailResultDlg.h"
#include "game/stages/CBattleFriendChooseDlg.h"
#include "game/stages/CBattleResultDlg.h"
#include "game/stages/CFormationDlg.h"
#include "game/stages/CFriendshipRewardDlg.h"
#include "game/stages/CStageInfoDlg.h"
#include "game/stages/CStageInfoRewardDlg.h"
#include "protocols/Form.h"

using namespace dravel::gsp;

std::vector<MessageBinding> BindCampaignMessages() {
    return {
        Opens<CStageInfoDlg, stage::SEnterStage, stage::CEnterStage>(
            [](const auto& message) { Show(&CStageInfoDlg::InitData, message.stageId); }),
        onMessage<fight::msg::SSendMopUpScript>([](const auto& message) {
            Show(&CStageInfoRewardDlg::InitData, message.items, message.money, message.exp);
        }),
        Opens<CBattleFriendChooseDlg, helper::msg::SHelpers, helper::msg::CHelpers>(
            CBattleFriendChooseDlg::onGetHelperList),
        Opens<CFormationDlg, form::msg::SGetFrom, form::msg::CGetForm>(
            [](const auto& message) { Show(&CFormationDlg::setFormInfo, message.slots); }),
        onMessage<helper::msg::SGetHelperInfo>([](const auto& message) {
            Show(&CFriendshipRewardDlg::onRefreshWithSGetHelperInfo, message);
        }),
    };
}

void CloseBattlePreparation() {
    CFormationDlg::CloseDialog();
    CBattleFriendChooseDlg::CloseDialog();
}

// The result of an earlier battle may still be open. A victory and a defeat have different dialogs,
// so the other one is closed here.
void ShowBattleResult() {
    const CBattleManager& battle = *CBattleManager::GetInstance();
    // The outcome, the result and the kind of battle all come from the battle manager, so it must
    // hold the finished battle before this is called.
    if (battle.IsWon()) {
        CBattleFailResultDlg::CloseDialog();
        CItemrewardDlg::CloseDialog();  // the next dialog has windows of the same names
        Show(&CBattleResultDlg::Init, battle.GetResult(), battle.GetBattleKind());
    } else {
        CBattleResultDlg::CloseDialog();
        Show(&CBattleFailResultDlg::Init, battle.GetResult(), battle.GetBattleKind());
    }
}
