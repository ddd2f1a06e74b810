/*
 * Shows who lent the helper, with data from a single server message, and handles the ways to leave
 * the page. OnCreate() connects two sets of buttons to the same handlers and shows the strangers'
 * set until the data is there. onRefreshWithSGetHelperInfo() then stores the lender's id, picks
 * the set and fills in the hero and the points. HandleAddFriend() sends the stored id, so the
 * message has to come first.
 */
#include "game/stages/CFriendshipRewardDlg.h"

#include "config/battle.h"
#include "config/item.h"
#include "config/task.h"
#include "game/heroes/HeroViews.h"
#include "game/home/CMainControlDlg.h"
#include "game/home/shared/Guide.h"
#include "game/home/shared/Screens.h"
#include "game/home/shared/Texts.h"
#include "game/home/shared/Widgets.h"
#include "game/shell/CNetConnection.h"
#include "game/stages/CBattleFriendChooseDlg.h"
#include "game/stages/StageParts.h"
#include "GUI/include/elements/ItemCell.h"
#include "protocols/Friends.h"

using namespace dravel::gsp;

namespace {

// Windows that are shown when a stranger has lent the helper.
constexpr const char* AddFriendButton = "battlereward/case/invite";
constexpr const char* AddFriendText = "battlereward/case/AddFriendText";
constexpr const char* StrangersClose = "battlereward/close1";
constexpr const char* StrangersAgain = "battlereward/TryAgain1";
// Windows that are shown when a friend has lent the helper.
constexpr const char* FriendsClose = "battlereward/case/close2";
constexpr const char* FriendsAgain = "battlereward/case/TryAgain2";

constexpr int NoBattle = -1;
constexpr int FallbackBattle = 101;

}  // namespace

void CFriendshipRewardDlg::OnCreate() {
    CDialog::OnCreate();
    OnClick(AddFriendButton, &CFriendshipRewardDlg::HandleAddFriend);
    for (const char* name : {StrangersClose, FriendsClose})
        OnClick(name, &CFriendshipRewardDlg::HandleBack);
    for (const char* name : {StrangersAgain, FriendsAgain})
        OnClick(name, &CFriendshipRewardDlg::HandleFightAgain);
    // The server's message disables the button again, whether or not the tap has already done so.
    // Only ShowButtons() enables it.
    On<friends::SSendFriendReq>([this] { Child(AddFriendButton)->disable(); });
    ShowButtons(false);
}

void CFriendshipRewardDlg::onRefreshWithSGetHelperInfo(const helper::msg::SGetHelperInfo& info) {
    m_lenderId = info.roleId;
    ShowButtons(info.isFriend);
    ShowHero(info.heroId);
    SetPlainText(Child("battlereward/case/FriendName"), info.name);
    ShowCampIcon(Child("battlereward/case/ZhenYingIcon"), info.camp);
    SetNumber(Child("battlereward/case/CardLevel"), info.heroLevel);
    SetNumber(Child("battlereward/case/reward1"), HelperPoints(info.isFriend));
    SetNumber(Child("battlereward/case/reward2"), info.reward);
    StartGuideStep(GuideAddFriend, GetWindow(), Child(AddFriendButton));
}

// Of the two sets, exactly one is visible afterwards. The button for friendship is enabled in both
// cases, because a request for an earlier lender may have left it disabled.
void CFriendshipRewardDlg::ShowButtons(bool isFriend) {
    for (const char* name : {AddFriendButton, AddFriendText, StrangersClose, StrangersAgain})
        Child(name)->setVisible(!isFriend);
    for (const char* name : {FriendsClose, FriendsAgain}) Child(name)->setVisible(isFriend);
    Child(AddFriendButton)->enable();
}

void CFriendshipRewardDlg::ShowHero(int heroId) {
    auto* const cell = Child<GUI::ItemCell>("battlereward/case/CardImage");
    // The id can belong to a hero or to a figure of the battle table. The hero table is asked
    // first, so it wins if both have the id.
    if (const auto& heroes = item::GetcheroconfigTableInstance(); heroes.hasRecorder(heroId))
        return ShowHead(cell, heroId, heroes.getRecorder(heroId).color);
    const auto& npc = battle::GetcbattlenpcconfigTableInstance().getRecorder(heroId);
    ShowHead(cell, npc.id, npc.color);
}

void CFriendshipRewardDlg::HandleAddFriend() {
    FinishGuideStepIfDue(GuideAddFriend);
    // Disabled before the server answers, so that a second tap does not send a second request.
    Child(AddFriendButton)->disable();
    friends::CSendFriendReq request;
    request.roleId = m_lenderId;
    SendToServer(request);
    // This close button belongs to the strangers' set, as does the button just tapped, so the
    // guide points at a visible window.
    StartGuideStep(GuideLeaveHelper, GetWindow(), Child(StrangersClose));
}

void CFriendshipRewardDlg::HandleBack() {
    OnClose();
    FinishGuideStepIfDue(GuideLeaveHelper);
    IfOpen(&CMainControlDlg::ZhaomuGuide);
}

// The helper and the formation stay the same, so the request is sent without any preparation.
void CFriendshipRewardDlg::HandleFightAgain() {
    OnClose();
    const int last = MainRole().m_nLastBattleId;
    // The page is closed by now. Without enough stamina it stays closed and no request is sent.
    if (!PassStamina(task::GetcguankaconfigTableInstance().getRecorder(last).costtili)) return;
    stage::CFightStageBattle request;
    request.battleId = int16_t(last == NoBattle ? FallbackBattle : last);
    request.again = 1;
    SendToServer(request);
}
