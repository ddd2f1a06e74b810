// The presents of a new role, and the rewards for the days of a month.
#include <gmock/gmock.h>

#include "config/task.h"
#include "game/events/CNewRoleRewardDlg.h"
#include "game/events/CSigninRewardDlg.h"
#include "game/home/CNewRoleGuideManager.h"
#include "game/home/shared/Screens.h"
#include "game/shell/CNetConnection.h"
#include "GUI/include/elements/GroupButton.h"
#include "GUI/include/elements/ScrollablePane.h"
#include "protocols/Role.h"
#include "tests/game/AlteredRecords.h"
#include "tests/game/Filled.h"
#include "tests/game/ScreenTest.h"

using namespace dravel::gsp;
using testing::ElementsAre;

namespace {

using DayRewardsTest = ScreenTest;

TEST_F(DayRewardsTest, APresentIsTakenOnceAndNotBeforeItsDay) {
    server::Player& player = Enter("veteran");
    ASSERT_TRUE(MainRole().HasNews(News::SignIn));
    Open<CNewRoleRewardDlg>();
    EXPECT_FALSE(MainRole().HasNews(News::SignIn));
    const int pills = server::countItems(player, 3208);
    const int diaries = server::countItems(player, 3102);
    Tap("1newrolerewarditem/buy");
    EXPECT_EQ(TextOf("1newrolerewarditem/buy"), "已领取");

    task::CGetRookieActivityAward request;
    for (const int day : {2, 4}) {
        request.id = day;
        SendToServer(request);
    }
    Frames(3);
    EXPECT_EQ(server::countItems(player, 3208), pills + 1);
    EXPECT_EQ(server::countItems(player, 3102), diaries);
}

TEST_F(DayRewardsTest, TheGuideLeadsToTheFirstPresent) {
    Enter("Nora");
    SShowedBeginnerTips shown;
    for (int8_t step = 1; step <= 22; ++step) shown.guideIds.insert(step);
    // The list of presents may come after the page has slid in, or before.
    for (const Answers answers : {Answers::Held, Answers::On}) {
        CNewRoleRewardDlg::CloseDialog();
        CNewRoleGuideManager::GetInstance()->ClearCurGuide();
        Receive(shown);
        SetAnswers(answers);
        Open<CNewRoleRewardDlg>();
        Wait(MillisecondsToSlideIn);
        SetAnswers(Answers::On);
        Play("until 23guidedlg");
    }
    Tap("0newrolerewarditem/buy");
    EXPECT_FALSE(IsShown("23guidedlg"));
    EXPECT_TRUE(IsShown("battlereward"));
}

TEST_F(DayRewardsTest, ThePresentsScrollToTheLastThatIsOpen) {
    Enter("veteran");
    SetAnswers(Answers::Off);
    Open<CNewRoleRewardDlg>();
    auto& pane = dynamic_cast<GUI::ScrollablePane&>(WindowOf("newrolereward/case/rewardlist"));
    pane.setHeight({0, 200});  // too low for all rows
    task::SGetRookieActivity list;
    list.rewards = {{1, 2}, {99, 1}, {2, 1}, {3, 3}, {4, 4}, {5, 4}, {6, 4}, {7, 4}};
    Receive(list);
    EXPECT_THAT(TextsOf("*newrolerewarditem/buy"),
                ElementsAre("已领取", "领取", "已过期", "不可领", "不可领", "不可领", "不可领"));
    EXPECT_NEAR(pane.getVerticalScrollPosition(), 1.0 / 7, 0.01);
}

TEST_F(DayRewardsTest, ALateDayOfTheMonthIsScrolledIntoView) {
    World().advanceTo(World().now() + 15 * server::World::Day);
    Enter("veteran");
    Open<CSigninRewardDlg>();
    const GUI::Rect list = WindowOf("signinreward/case/rewardlist").getUnclippedOuterRect();
    const GUI::Rect today = WindowOf("24signinrewarditem/buy").getUnclippedOuterRect();
    EXPECT_TRUE(IsEnabled("24signinrewarditem/buy"));
    EXPECT_GE(today.d_top, list.d_top);
    EXPECT_LE(today.d_bottom, list.d_bottom);
}

TEST_F(DayRewardsTest, AMissedDayCostsGoldAndCountsForTheMonth) {
    AlteredRecords records;
    records.Alter(task::GetcsigninconfigTableInstance(), 101).needtime = 1;
    server::Player& player = Enter("veteran");
    const int gold = player.role.yuanbao;
    Open<CSigninRewardDlg>();
    EXPECT_FALSE(IsShown("signinreward/leijiBtn"));
    EXPECT_FALSE(IsShown("9signinrewarditem/castpanel"));
    for (const char* button :
         {"9signinrewarditem/buy", "8signinrewarditem/use", "7signinrewarditem/use"}) {
        Tap(button);
        Tap("battlereward/sure");
    }
    EXPECT_EQ(TextOf("8signinrewarditem/buy"), "已领取");
    EXPECT_EQ(player.role.yuanbao, gold - 40);

    dynamic_cast<GUI::GroupButton&>(WindowOf("signinreward/leijiBtn")).setSelected(true);
    Frames(3);
    EXPECT_THAT(TextsOf("*signinrewarditem/buy"),
                ElementsAre("领取", "不可领", "不可领", "不可领", "不可领"));
}

TEST_F(DayRewardsTest, TheNextDaysRewardOpensAtMidnight) {
    constexpr const char* NextDay = "10signinrewarditem/buy";
    Enter("veteran");
    Open<CSigninRewardDlg>();
    const size_t rows = TextsOf("*signinrewarditem/buy").size();
    EXPECT_EQ(TextOf(NextDay), "不可领");
    Wait(server::World::Day);
    EXPECT_EQ(TextOf(NextDay), "领取");
    EXPECT_EQ(TextsOf("*signinrewarditem/buy").size(), rows);
}

TEST_F(DayRewardsTest, ARowShowsItsRewardAndWhatItCosts) {
    Enter("veteran");
    Open<CNewRoleRewardDlg>();
    EXPECT_EQ(Filled::In("1newrolerewarditem"), R"(/buy: 领取 Disabled=False
/item: frame=newcontrol11/wupinkuang3 icon=newicon0/1014
/itemname: Training Pill
/name11: Day 2 with us
)");
    Tap("2newrolerewarditem/item");
    EXPECT_TRUE(IsShown("showitems")) << "a tap on a pack shows what it holds";
    Open<CSigninRewardDlg>();
    EXPECT_EQ(Filled::In("8signinrewarditem"), R"(/buy: 已过期
/item: frame=newcontrol11/wupinkuang3 icon=newicon0/1014
/itemname: Training Pill
/name11: Day 9 of the month
/price: 20
)");
    EXPECT_EQ(Filled::In("9signinrewarditem"), R"(/buy: 领取 Disabled=False
/castpanel: hidden
/item: frame=newcontrol11/wupinkuang2 icon=newicon0/1012
/itemname: Field Notes
/name11: Day 10 of the month
)");
}

}  // namespace
