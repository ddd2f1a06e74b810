/*
 * Drives the raid boss window and its picker of helpers the way a player does, by taps and
 * waiting, and compares the texts, visible parts and sent requests. Where the test server answers,
 * a test follows the whole way from request to screen. Where answers are off, Receive() hands in a
 * view built by the test, so that nothing else can replace its numbers. Widgets are named by path,
 * and rows of a list carry their index in front, such as 0xuezhanrole for the first.
 */
#include "game/stages/modes/CZhanmoDlg.h"

#include "config/game.h"
#include "game/home/shared/Screens.h"
#include "game/stages/modes/CZhanmofriendDlg.h"
#include "GUI/include/elements/ItemCell.h"
#include "GUI/include/PropertyHelper.h"
#include "protocols/Role.h"
#include "tests/game/AlteredRecords.h"
#include "tests/game/Filled.h"
#include "tests/game/ScreenTest.h"

using namespace dravel::gsp;
using namespace dravel::gsp::play;

namespace {

using CZhanmoDlgTest = ScreenTest;

const std::string Boss = "zhanmo/case/image/zhandou";

TEST_F(CZhanmoDlgTest, AsksOnceAndTakesItsNewsAway) {
    Enter();
    EXPECT_TRUE(MainRole().HasNews(News::Stronger, 3));
    Show<CZhanmoDlg>();
    EXPECT_FALSE(MainRole().HasNews(News::Stronger, 3));
    // Three seconds with the window open must not add a second request to the one sent by opening
    // it.
    Wait(3000);
    EXPECT_EQ(SentTypes(), std::vector{raidboss::CMainView::TYPE});
    Tap(Boss + "/start1");
    EXPECT_TRUE(IsShown("logininfo"));
}

TEST_F(CZhanmoDlgTest, EachTabShowsItsPageAlone) {
    Enter();
    Open<CZhanmoDlg>();
    const std::pair<std::string, std::string> tabs[] = {
        {"up", "ranking"}, {"down", "reward"}, {"image/zhandou/title1", "zhandou"}};
    for (const auto& [tab, page] : tabs) {
        Tap("zhanmo/case/" + tab);
        // Every tap checks all three pages, the two that must be hidden as well as the one that
        // must be shown.
        for (const auto& [_, other] : tabs)
            EXPECT_EQ(IsShown("zhanmo/case/image/" + other), other == page) << page;
    }
}

TEST_F(CZhanmoDlgTest, AViewOpensItAndCountsDownToTheEscape) {
    Enter();
    SetAnswers(Answers::Off);
    raidboss::SMainView view;
    view.bossId = 1;
    view.bossLevel = 15;
    // 90,061,900 ms are 25 hours, 1 minute, 1 second and 900 ms. The countdown drops the rest and
    // does not turn 25 hours into a day and an hour.
    view.escapeTime = World().now() + 90'061'900;
    view.rank = 17;
    view.honour = 230;
    Receive(view);
    EXPECT_EQ(TextOf(Boss + "/lefttime"), "25:01:01");
    EXPECT_EQ(Filled::In("zhanmo"), R"(/case/case4/paiming: 17
/case/case4/rongyao: 230
/case/case4/text1: Honour
/case/image/zhandou: shown
/case/image/zhandou/boss: Image=roleandmonster56/9801
/case/image/zhandou/lefttime: 25:01:..
/case/image/zhandou/level: 15
/case/image/zhandou/noboss: hidden
/case/image/zhandou/title1: Selected=True
/huoli: 23/23
)");

    // Takes both numbers to the end of their range. The time left must stop at zero and neither
    // become negative nor wrap around.
    view.bossId = INT32_MAX;
    view.escapeTime = INT64_MIN;
    Receive(view);
    EXPECT_EQ(TextOf(Boss + "/lefttime"), "00:00:00");

    // Boss id 0 means that there is no boss, so the window offers to open a new raid instead.
    view.bossId = 0;
    Receive(view);
    EXPECT_FALSE(IsShown(Boss + "/boss"));
    Tap(Boss + "/noboss/start");
    EXPECT_TRUE(IsShown("createcopylevel"));
}

TEST_F(CZhanmoDlgTest, TheRoadToABossThatHasEscapedIsClosed) {
    Enter();
    Open<CZhanmoDlg>();
    EXPECT_TRUE(IsEnabled(Boss + "/start"));
    ForgetSent();
    // Holds the answer back, so that the state between the end of the countdown and the server's
    // reply can be seen: the button is still there but disabled, and one request is on its way.
    SetAnswers(Answers::Held);
    Wait(server::World::Hour + 1000);
    EXPECT_FALSE(IsEnabled(Boss + "/start"));
    EXPECT_EQ(Sent<raidboss::CMainView>().size(), 1u);
    SetAnswers(Answers::On);
    Frames(3);
    EXPECT_FALSE(IsShown(Boss + "/start"));
}

TEST_F(CZhanmoDlgTest, ABossWhoEscapesLaterThanOurClockSaysIsAskedForAgain) {
    Enter();
    Open<CZhanmoDlg>();
    // The boss escapes after an hour, so 10 seconds are left. The next line sets the client's
    // clock 5 seconds ahead. After 7 more seconds the client is 2 seconds past the escape, while
    // the server still has 3 seconds to go and keeps reporting a boss.
    Wait(server::World::Hour - 10'000);
    MainRole().SetServerTime(World().now() + 5000);
    Wait(7000);
    EXPECT_EQ(TextOf(Boss + "/lefttime"), "00:00:00");
    ForgetSent();
    Frames(10);
    EXPECT_LE(Sent<raidboss::CMainView>().size(), 1u) << "once a second is enough";
    // Now the server's hour is over too, so a repeated request brings a view without a boss.
    Wait(5000);
    EXPECT_TRUE(IsShown(Boss + "/noboss"));
    ForgetSent();
    // Without a boss there is nothing to wait for, and the requests must stop.
    Wait(5000);
    EXPECT_TRUE(SentTypes().empty());
}

TEST_F(CZhanmoDlgTest, ARankingRowShowsThreeKnownHeroesAndKeepsTheWholeRoleId) {
    Enter();
    SetAnswers(Answers::Off);
    // This id needs more than 32 bits. If it were cut to 32 bits on its way to the row's button, 7
    // would be sent.
    const int64_t roleId = (int64_t{1} << 40) + 7;
    raidboss::SRankView view;
    Open<CZhanmoDlg>();
    Receive(raidboss::SExchangeView());  // its page labels the honour differently
    view.rank = 3;
    view.honour = 230;
    // Hero 1 is unknown and takes no cell, so 9101, 9102 and 9103 fill the three cells and 9104
    // finds no room. The odd second numbers 99 and -1 must not cost a hero its cell. The name
    // looks like markup but has to appear as it is.
    view.roles = {
        {roleId, 9, 42, L"[b]Eve", {{1, 1}, {9101, 2}, {9102, 99}, {9103, -1}, {9104, 1}}}};
    Receive(view);
    EXPECT_EQ(TextOf("zhanmo/case/case4/text1"), MessageText(373));
    EXPECT_EQ(TextOf("zhanmo/case/case4/paiming"), "3");
    EXPECT_EQ(TextOf("zhanmo/case/case4/rongyao"), "230");
    EXPECT_EQ(TextOf("0xuezhanrole/back/rongyao"), "Honour: 42");
    EXPECT_EQ(TextOf("0xuezhanrole/back/num"), "1");
    EXPECT_EQ(TextOf("0xuezhanrole/back/name"), "[b]Eve");
    EXPECT_EQ(TextOf("0xuezhanrole/back/level"), "9");
    for (const char* part : {"num1", "num11"})
        EXPECT_FALSE(IsShown(std::string("0xuezhanrole/back/") + part))
            << "battles won belong to another ranking";
    EXPECT_EQ(PropertyOf("0xuezhanrole/back/item2/small", "Image"), "set:rolehead image:9103");
    const auto& hero = CellOf("0xuezhanrole/back/item");
    EXPECT_EQ(GUI::PropertyHelper::imageToString(hero.GetBackGroundImage()),
              "set:newcontrol21 image:wupinkuang2");
    Tap("0xuezhanrole/back/go");
    EXPECT_EQ(Sent<CWatchRole>().at(0).roleId, roleId);
}

TEST_F(CZhanmoDlgTest, OffersTheKnownAwardsThatHonourCanBuy) {
    Enter();
    Open<CZhanmoDlg>();
    raidboss::SExchangeView view;
    view.totalHonour = 500;
    view.rank = 7;
    // Award 999 has no record and is passed over, so award 4 gets row 1. The honour of 500 is just
    // enough for the first award, and the second, at 1500, is listed with its button disabled.
    view.awardIds = {3, 999, 4};
    Receive(view);
    EXPECT_EQ(TextsOf("*xuezhanitem/text1"),
              (std::vector<std::string>{"500 honour", "1500 honour"}));
    EXPECT_EQ(Filled::In("zhanmo"), R"(/case/case4/paiming: 7
/case/case4/rongyao: 500
/case/case4/text1: To spend
/case/image/reward: shown
/case/image/zhandou/title1: Selected=True
)");
    EXPECT_EQ(Filled::In("1xuezhanitem"), R"(/buy: Exchange Disabled=True
/item: frame=newcontrol11/wupinkuang5 icon=newicon1/1506 number=1
/name: Marshal's Bundle
/name11: Use it to get what it holds.
/star: hidden
/text: hidden
/text1: 1500 honour
)");

    Tap("0xuezhanitem/buy");
    EXPECT_EQ(Sent<CExchange>().at(0).awardId, 3);
    EXPECT_EQ(Sent<CExchange>().at(0).kind, ExchangeKinds::RaidBoss);
    // On the server the role has no honour, whatever `view` says.
    EXPECT_EQ(LastTip(), MessageText(server::refusal::NoPoints));
}

TEST_F(CZhanmoDlgTest, AnAwardWhoseItemIsUnknownShowsNothing) {
    Enter();
    Allow("there is no record 999");
    AlteredRecords records;
    // Award 3 itself stays known here and only its item is missing, which is a different case from
    // an unknown award.
    records.Alter(game::GetchuodongduihuanTableInstance(), 3).jiangliid = 999;
    SetAnswers(Answers::Off);
    raidboss::SExchangeView view;
    view.totalHonour = 5000;
    view.awardIds = {3, 4};
    Receive(view);
    // The failed award still uses up row 0, so award 4 is found in row 1.
    EXPECT_EQ(TextsOf("0xuezhanitem*"), std::vector<std::string>{});
    EXPECT_TRUE(IsEnabled("1xuezhanitem/buy"));
}

TEST_F(CZhanmoDlgTest, ThePickerNumbersFiveHelpersAtMost) {
    Enter();
    auto& picker = Open<CZhanmofriendDlg>();
    picker.m_iEnterWay = CZhanmofriendDlg::FromRaidBoss;
    EXPECT_EQ(TextOf("zhanmofriend/case/money"), std::to_string(Role().role.money));
    std::vector<CZhanmofriendDlg::Helper> helpers;
    // One helper more than can be chosen, with ids 100 to 105 and levels 20 to 25.
    for (int i = 0; i < 6; ++i) helpers.push_back({100 + i, L"Friend", 20 + i, 9101 + i, 3});
    picker.ShowHelpers(helpers);
    EXPECT_EQ(Filled::In("1militarychooseitem"), R"(/already: hidden
/item: frame=newcontrol11/wupinkuang3 icon=rolehead/9102
/name: Friend
/percent: hidden
/pinzhi: hidden
/score: hidden
/score1: Level 21
/yuanhun: hidden
/zhenying: hidden
)");
    // Five taps fill the choice in the order 2, 0, 1, 3, 4. The sixth, on row 5, is refused with a
    // tip.
    for (const char* row : {"2", "0", "1", "3", "4", "5"})
        Tap(row + std::string("militarychooseitem"));
    EXPECT_EQ(LastTip(), MessageText(386));
    EXPECT_EQ(PropertyOf("5militarychooseitem/check", "Selected"), "False");

    // Row 3 was the fourth to be tapped. Once row 2 is taken out, the later ones move up, and row
    // 3 shows 3.
    Tap("2militarychooseitem/check");
    EXPECT_EQ(picker.GetSelected(), (std::vector<int64_t>{100, 101, 103, 104}));
    EXPECT_EQ(WindowOf("3militarychooseitem/already").getText(), "  ORDER:3");
    EXPECT_EQ(TextsOf("*militarychooseitem/already").size(), 4u) << "the others have no number";
    Picture("raid-helpers");

    // A new list drops the former choice, even if it holds the same helpers.
    picker.ShowHelpers(helpers);
    EXPECT_TRUE(picker.GetSelected().empty());

    // Leaves 4999, one less than the price. The box stays open after the refusal, so the same
    // button works as soon as one more coin arrives.
    server::take(Role(), server::Currency::Silver, Role().role.money - 4999);
    Tap("zhanmofriend/case/update");
    Tap("*messagebox/ok");
    EXPECT_EQ(LastTip(), MessageText(212));
    server::give(Role(), server::Currency::Silver, 1);
    Frames();
    Tap("*messagebox/ok");
    EXPECT_FALSE(IsShown("*messagebox"));
    Tap("zhanmofriend/case/return");
    EXPECT_TRUE(IsShown("zhanmo"));
    Open<CZhanmofriendDlg>();
    Tap("zhanmofriend/case/ok");
    EXPECT_FALSE(IsShown("zhanmofriend"));
}

}  // namespace
