/*
 * Checks the page of daily goals, which ticks what has been done, pays a reward for all five and
 * has shortcuts to the modes behind them. Ticks and the state of the reward come from the server's
 * SStronger message, while the marks for news follow the role's list of notices, also while the
 * page is open. Some tests feed such a message by hand or turn the answers off, to separate what
 * the page does itself from what the server tells it. The shortcuts are tried unlocked, locked by
 * level and shielded.
 */
#include "game/home/CBianQiangDlg.h"

#include "game/events/CTimetaskDlg.h"
#include "game/home/CMainInterfaceNewDlg.h"
#include "game/home/shared/Screens.h"
#include "game/stages/modes/CFragmentDlg.h"
#include "game/stages/modes/CTanxianDlg.h"
#include "game/stages/modes/CXuezhanDlg.h"
#include "game/stages/modes/CZhanmoDlg.h"
#include "protocols/Attr.h"
#include "protocols/Chips.h"
#include "protocols/Explore.h"
#include "protocols/Fight.h"
#include "protocols/RaidBoss.h"
#include "protocols/Role.h"
#include "protocols/Task.h"
#include "tests/game/IsOpen.h"
#include "tests/game/ScreenTest.h"

using namespace dravel::gsp;

namespace {

using CBianQiangDlgTest = ScreenTest;

// One button both shows the state of the reward in its caption and collects it, so tests read its
// text as well as whether it is enabled.
const std::string Claim = "bianqiang/back/title/get";

TEST_F(CBianQiangDlgTest, TicksTheGoalsThatItHasRoomFor) {
    Enter();
    // The bar is hidden first, so that the check after opening proves that the page brings it
    // back.
    ShowStatusBar(false);
    Open<CBianQiangDlg>();
    EXPECT_TRUE(IsShown("topcontrol/base"));
    EXPECT_EQ(PropertyOf("maincontrol/richang", "Selected"), "True");
    EXPECT_EQ(TextOf(Claim), "未达成");
    EXPECT_FALSE(IsEnabled(Claim));

    attr::SStronger goals;
    // The list has seven entries but the page has five ticks. The two extra entries must be passed
    // over.
    goals.goals = {1, 1, 1, 1, 1, 1, 1};
    Receive(goals);
    EXPECT_EQ(TextsOf("bianqiang/*/check*").size(), 5u);
    // A shorter list replaces the former one entirely: entries 1 and 3 give two ticks, the third
    // of them on copper, and the ticks of the missing entries go.
    goals.goals = {1, 0, 1};
    Receive(goals);
    EXPECT_EQ(TextsOf("bianqiang/*/check*").size(), 2u);
    EXPECT_TRUE(IsShown("bianqiang/case/copper/check"));

    for (const auto state : {attr::RewardStates::Claimable, attr::RewardStates::NotReached}) {
        goals.rewardState = state;
        Receive(goals);
        EXPECT_EQ(IsEnabled(Claim), state == attr::RewardStates::Claimable);
    }
    CBianQiangDlg::CloseDialog();
    EXPECT_EQ(PropertyOf("maincontrol/richang", "Selected"), "False");
}

TEST_F(CBianQiangDlgTest, HasNoTicksBeforeTheAnswerAndMarksWhatIsNewUntilThatIsSeen) {
    Enter("newcomer");
    // Without answers no goals arrive, so a tick or an enabled button could only be left over from
    // the page's layout or from an earlier opening.
    SetAnswers(Answers::Off);
    const std::pair<int, std::string> marks[] = {
        {NewsIds::TrainingHall, "bianqiang/case/gold/n"},
        {NewsIds::Fragments, "bianqiang/case/silver/n"},
        {NewsIds::RaidBoss, "bianqiang/case/luckydraw/n1"}};
    for (const auto& [news, mark] : marks) {
        // The list holds a single piece of news, so exactly one of the three marks may show in
        // each round.
        MainRole().m_vecNotifyIds = {news};
        CBianQiangDlg::CloseDialog();
        Open<CBianQiangDlg>();
        EXPECT_FALSE(IsShown("bianqiang/*/check*"));
        EXPECT_FALSE(IsEnabled(Claim));
        for (const auto& [other, itsMark] : marks) EXPECT_EQ(IsShown(itsMark), other == news);
        TakeNews(news);
        EXPECT_FALSE(IsShown(mark));
        // Changing the list alone tells nobody. onCheckNotifyShow makes the open page look at it
        // again.
        MainRole().m_vecNotifyIds = {news};
        MainRole().onCheckNotifyShow();
        EXPECT_TRUE(IsShown(mark)) << "the news came while the page was open";
    }
}

TEST_F(CBianQiangDlgTest, AllFiveGoalsPayOnceADay) {
    const int gold = Enter().role.yuanbao;
    for (const uint32_t request :
         {task::CBeginHeroTimeTask::TYPE, chips::msg::CChipsFight::TYPE,
          fight::msg::CBeginBloodFight::TYPE, play::explore::CExplore::TYPE,
          play::raidboss::CMainView::TYPE}) {
        // The rule for answered requests goes by the type of the last one. Setting that type
        // counts a goal as done without playing the mode.
        Role().lastRequest = request;
        server::run(Role().world.rules.answered, Role());
    }
    Open<CBianQiangDlg>();
    Tap(Claim);
    EXPECT_EQ(TextOf(Claim), "已领取");
    EXPECT_EQ(MainRole().GetRoleDetail().yuanbao, gold + 50);

    // A new page starts without the old one's state, so this shows that the server remembers the
    // claim.
    CBianQiangDlg::CloseDialog();
    Open<CBianQiangDlg>();
    EXPECT_EQ(TextOf(Claim), "已领取");
    EXPECT_FALSE(IsEnabled(Claim));
    Wait(server::World::Day);
    EXPECT_EQ(TextOf(Claim), "未达成") << "the page follows the new day";
}

TEST_F(CBianQiangDlgTest, MarksTheFragmentsThatTheHomeScreenFoundEnoughToCompose) {
    for (const auto& [account, canCompose] : {std::pair("veteran", true), {"newcomer", false}}) {
        Enter(account);
        CMainInterfaceNewDlg::CloseDialog();
        // The list starts out as the opposite of what is expected: empty where fragments can be
        // composed, filled where they cannot. Only the home screen's own count can then make the
        // mark right.
        MainRole().m_vecNotifyIds = canCompose ? std::vector<int>() : std::vector{62};
        Open<CMainInterfaceNewDlg>();
        Receive(SNotifyNew());  // an empty list of news must not change the mark for fragments
        Open<CBianQiangDlg>();
        EXPECT_EQ(IsShown("bianqiang/case/silver/n"), canCompose) << account;
    }
}

TEST_F(CBianQiangDlgTest, AShortcutThatIsLockedSaysWhenItOpens) {
    Enter();
    // Only the client's copy of the level is lowered, which is enough because the page itself
    // refuses the tap.
    MainRole().GetRoleDetail().level = 1;
    Open<CBianQiangDlg>();
    for (const auto& [button, message] : {std::pair("gold/ok", 204),
                                          {"silver/ok", 435},
                                          {"copper/ok", 205},
                                          {"luckydraw/button11", 436},
                                          {"luckydraw/button1", 485}}) {
        Tap(std::string("bianqiang/case/") + button);
        EXPECT_EQ(LastTip(), MessageText(message));
        Wait(10000);
    }
}

TEST_F(CBianQiangDlgTest, EachShortcutOpensItsModeAndTwoDoSoAtAnyLevelWhileShielded) {
    constexpr int Shielded = 2;
    const struct {
        std::string button;
        bool (*isOpen)();
        // Tells whether the mode must still open in the second round, where the role is both
        // shielded and at level 1.
        bool whileShielded;
    } shortcuts[] = {{"gold/ok", IsOpen<CTimetaskDlg>, true},
                     {"silver/ok", IsOpen<CFragmentDlg>, false},
                     {"copper/ok", IsOpen<CXuezhanDlg>, true},
                     {"luckydraw/button11", IsOpen<CZhanmoDlg>, false},
                     {"luckydraw/button1", IsOpen<CTanxianDlg>, false}};
    Enter();
    for (const bool isShielded : {false, true}) {
        if (isShielded) {
            // The second round changes shield and level together. The two modes that still open
            // therefore check neither, although the same buttons are locked at level 1 without the
            // shield.
            MainRole().GetRoleDetail().shieldState = Shielded;
            MainRole().GetRoleDetail().level = 1;
            SetAnswers(Answers::Off);
        }
        for (const auto& shortcut : shortcuts) {
            // Opening the page again has to leave the mode of the last shortcut, or that mode
            // would still count as open in the second round.
            Open<CBianQiangDlg>();
            Tap("bianqiang/case/" + shortcut.button);
            EXPECT_EQ(shortcut.isOpen(), !isShielded || shortcut.whileShielded) << shortcut.button;
            Wait(10000);
        }
    }
}

}  // namespace
