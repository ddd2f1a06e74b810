/*
 * Plays the events page, where each activity has a cell in a row of cells and a panel that opens
 * when the cell is tapped. Some tests let the test server answer and follow a claim from the tap
 * to the items of the role; others hand in a list of activities with List() to reach states the
 * server would not send by itself. Time is part of most of it: Wait() moves the world on, and
 * meals, marks and countdowns must follow. Where a claim may count only once, the request is sent
 * again and the items are counted.
 */
#include "game/events/CEventDlg.h"

#include <gmock/gmock.h>

#include "config/Numbers.h"
#include "config/task.h"
#include "game/events/CLeijiChongzhiDlg.h"
#include "game/events/CWeekdaysDlg.h"
#include "game/events/Milestones.h"
#include "game/home/CMainInterfaceNewDlg.h"
#include "game/home/shared/Screens.h"
#include "game/role/CItem.h"
#include "game/shell/CNetConnection.h"
#include "GUI/include/elements/ItemCell.h"
#include "GUI/include/elements/ScrollablePane.h"
#include "GUI/include/Window.h"
#include "tests/game/Filled.h"
#include "tests/game/ScreenTest.h"

using namespace dravel::gsp;
using server::Currency;
using testing::ElementsAre;

namespace {

// In milliseconds, so the 3600 seconds that the cases of MealAt expect are one Hour.
constexpr int64_t Hour = server::World::Hour;

// Builds an activity whose payload is the values one after another. The C++ type of a value
// decides how many bytes it takes, which is why callers write uint8_t{0} or int32_t{80}. With no
// values the payload is empty.
template <class... Values> task::ActivityInfo Activity(uint8_t id, const Values&... values) {
    ZERU::Marshal::OctetsStream payload;
    (void)(payload << ... << values);
    return {id, payload};
}

class CEventDlgTest : public ScreenTest {
protected:
    CEventDlgTest() { Enter("veteran"); }

    // Opens the page as a player would and gives the server's list three frames to arrive before
    // the tap. Rows count from 0 in the order of that list, so a row number is not an activity's
    // id.
    void OpenRow(int row) {
        Show(&CEventDlg::Init);
        Frames(3);
        Tap(std::to_string(row) + "eventitem/item");
    }

    // Hands the client a list without asking the server. An openId of 0 names no activity to open.
    void List(std::vector<task::ActivityInfo> activities, uint8_t openId = 0) {
        task::SSendActivities message;
        message.activities = std::move(activities);
        message.openId = openId;
        Receive(message);
    }

    // The buttons of a panel's three rows, from the top: + enabled, - disabled, blank hidden.
    std::string Buttons(const std::string& panel, const std::string& button) {
        std::string states;
        // The window called three is the topmost, so "+--" means that only the button in three is
        // enabled.
        for (const char* row : {"three", "two", "one"}) {
            const std::string name = "event/case/" + panel + "/" + row + "/" + button;
            states += !IsShown(name) ? ' ' : IsEnabled(name) ? '+' : '-';
        }
        return states;
    }

    bool IsMarked(int row) { return IsShown(std::to_string(row) + "eventitem/item/Nimg"); }
};

// Meal 0 is served from 11 to 14 o'clock and meal 1 from 19 to 22, both ends included. A
// millisecond later a meal is late, and meal 0 is missed from 19 o'clock on. Before a meal the
// result also has the seconds left: 1000 ms before 11 gives 1.
TEST(Meals, HaveExactHours) {
    const struct {
        int meal;
        int64_t time;
        Meal expected;
    } cases[] = {{0, 11 * Hour - 1000, {Meal::NotYet, 1}}, {0, 11 * Hour, {Meal::Served}},
                 {0, 14 * Hour, {Meal::Served}},           {0, 14 * Hour + 1, {Meal::Late}},
                 {0, 19 * Hour - 1, {Meal::Late}},         {0, 19 * Hour, {Meal::Missed}},
                 {1, 18 * Hour, {Meal::NotYet, 3600}},     {1, 19 * Hour, {Meal::Served}},
                 {1, 22 * Hour, {Meal::Served}},           {1, 22 * Hour + 1, {Meal::Late}},
                 {1, 24 * Hour - 1, {Meal::Late}}};
    for (const auto& [meal, time, expected] : cases) {
        EXPECT_EQ(MealAt(meal, false, time), expected) << meal << " at " << time;
        // A meal that was eaten stays so at whatever hour.
        EXPECT_EQ(MealAt(meal, true, time).state, Meal::Eaten);
    }
}

TEST_F(CEventDlgTest, AMealIsTakenWhileItIsServed) {
    OpenRow(0);
    Tap("event/case/liangcao/item1");
    EXPECT_TRUE(Sent<task::CGetLiangCao>().empty());

    // The world starts a little after ten, so an hour later the first meal is being served.
    Wait(Hour);
    EXPECT_EQ(TextOf("event/case/liangcao/des11"), MessageText(53));
    EXPECT_TRUE(IsMarked(0));
    const int stamina = Role().role.tili;
    Tap("event/case/liangcao/item1");
    EXPECT_EQ(TextOf("event/case/liangcao/des11"), MessageText(54));
    EXPECT_EQ(TextOf("event/case/gold/time1"), "--:--:--");
    EXPECT_FALSE(IsMarked(0));
    EXPECT_TRUE(IsMarked(1));

    // A second request for the same meal, sent past the page. The stamina has still risen by 30
    // only once.
    SendToServer(task::CGetLiangCao());
    Frames(3);
    EXPECT_EQ(MainRole().GetRoleDetail().tili, stamina + 30);
}

TEST_F(CEventDlgTest, EachMealTellsHowItStands) {
    OpenRow(0);
    // Only the client's clock is moved, not the world. Five hours on it is about 15 o'clock, so
    // the first meal is late; ten hours on it is about 20 o'clock, so the first is missed and the
    // second is served.
    MainRole().SetServerTime(World().now() + 5 * Hour);
    Frames();
    EXPECT_EQ(TextOf("event/case/liangcao/des11"), "Still warm");
    MainRole().SetServerTime(World().now() + 10 * Hour);
    Frames();
    EXPECT_EQ(Filled::In("event"), R"(/case/gold/time1: --:--:--
/case/gold/time2: 00:..
/case/liangcao: shown
/case/liangcao/des11: Cold by now
/case/liangcao/des21: It is served! TextColours=FF00FF00
/case/liangcao/head: Image=zuozhe/1
/case/liangcao/item1: frame=newcontrol11/wupinkuang3 icon=newicon0/1031
/case/liangcao/item2: frame=newcontrol11/wupinkuang3 icon=newicon0/1031
)");
}

TEST_F(CEventDlgTest, NewsEndWithTheirClaimOrTheirDay) {
    Wait(Hour);
    OpenRow(0);
    // With the server silent, what changes from here on is the client's own doing.
    SetAnswers(Answers::Off);
    ASSERT_TRUE(MainRole().HasNews(News::Activities, 2));
    Tap("event/case/liangcao/item1");
    EXPECT_FALSE(MainRole().HasNews(News::Activities, 1));
    EXPECT_TRUE(MainRole().HasNews(News::Activities, 2));

    AddNews(NewsIds::Meal);
    MainRole().onCheckNotifyShow();
    EXPECT_TRUE(IsMarked(0));
    Wait(24 * Hour);
    EXPECT_FALSE(MainRole().HasNews(News::Activities, 1)) << "yesterday's meals are gone";
    EXPECT_TRUE(IsShown("0eventitem"));
    EXPECT_FALSE(IsMarked(0));
}

// Both calls ask for a panel, but the player goes back to the main screen before the page opens.
// The next visit must begin with the first panel, the meals.
TEST_F(CEventDlgTest, AWishEndsWithTheVisitThatHadIt) {
    ShowTopUpActivity();
    ShowMonthCardActivity();
    Open<CMainInterfaceNewDlg>();
    Show(&CEventDlg::Init);
    Frames(3);
    EXPECT_TRUE(IsShown("event/case/liangcao"));
}

TEST_F(CEventDlgTest, OpenedAgainItShowsNoPanelBeforeTheNewList) {
    OpenRow(0);
    EXPECT_TRUE(IsShown("event/case/liangcao"));
    // Without an answer no new list comes, which holds the page in the moment between opening and
    // being filled.
    SetAnswers(Answers::Off);
    Show(&CEventDlg::Init);
    EXPECT_TRUE(IsShown("event"));
    EXPECT_FALSE(IsShown("event/case/liangcao"));
}

TEST_F(CEventDlgTest, ActivitiesLieSideBySideBelowTheStatusBar) {
    ShowStatusBar(false);
    OpenRow(0);
    EXPECT_TRUE(IsShown("topcontrol/base"));
    EXPECT_EQ(WindowOf("1eventitem").getXPosition().d_offset,
              WindowOf("0eventitem").getPixelSize().d_width);
    Tap("1eventitem/item");
    EXPECT_FALSE(CellOf("0eventitem/item").isSelected());
    EXPECT_TRUE(CellOf("1eventitem/item").isSelected());
}

TEST_F(CEventDlgTest, AnOpenPageBeginsTheDayAnew) {
    Wait(Hour);
    OpenRow(0);
    Tap("event/case/liangcao/item1");
    EXPECT_EQ(TextOf("event/case/liangcao/des11"), MessageText(54));
    // The page stays open over the change of day and has to offer the meal again without being
    // opened anew.
    Wait(24 * Hour);
    EXPECT_EQ(TextOf("event/case/liangcao/des11"), MessageText(53));
}

TEST_F(CEventDlgTest, ANewDayBeginsAndEndsActivities) {
    const auto topUp = Activity(5, task::ChargeActivityView{600, 0, {}});
    SetAnswers(Answers::Off);
    List({Activity(4), Activity(6), topUp}, 5);
    Wait(24 * Hour);
    auto& list = dynamic_cast<GUI::ScrollablePane&>(WindowOf("event/case/addcash/scroll1"));
    list.setVerticalScrollPosition(0.1F);
    // Read back instead of compared with 0.1, because the pane may adjust what it is given.
    const float position = list.getVerticalScrollPosition();
    EXPECT_GT(position, 0);
    List({Activity(4), Activity(6), topUp});
    EXPECT_EQ(list.getVerticalScrollPosition(), position) << "nothing has begun or ended";

    List({topUp, Activity(6), Activity(8)});
    EXPECT_TRUE(IsShown("event/case/addcash"));
    list.setVerticalScrollPosition(0.1F);
    EXPECT_GT(list.getVerticalScrollPosition(), 0);
    // Without activity 6 this is another list, so the panel is filled anew and loses its scroll
    // position, although the top-up stays open.
    List({topUp, Activity(8)});
    EXPECT_EQ(list.getVerticalScrollPosition(), 0) << "another list begins at its top";
    Tap("1eventitem/item");
    EXPECT_TRUE(IsShown("event/case/yueka"));
    AllowMissing();
    // Activity 8 was open and is missing here, so the page falls back to the first of the list.
    // The unknown 200 gets no row.
    List({Activity(4), Activity(200)});
    EXPECT_TRUE(IsShown("event/case/weekdays")) << "the open one has ended";
    EXPECT_FALSE(IsShown("1eventitem"));
}

TEST_F(CEventDlgTest, SigningInCountsTheDays) {
    OpenRow(1);
    const int purses = server::countItems(Role(), 3007);
    Tap("event/case/qiandao/three/button");
    EXPECT_EQ(LastTip(), MessageText(210));
    EXPECT_EQ(TextOf("event/case/qiandao/three/button"), MessageText(60));
    // The tap has signed in already, so this repeated request must not bring a second purse.
    SendToServer(task::CGetQiandaoReward());
    Frames(3);
    EXPECT_EQ(server::countItems(Role(), 3007), purses + 1);

    Wait(24 * Hour);
    Show(&CEventDlg::Init);
    Frames(3);
    IfOpen(&CEventDlg::OpenActivityByID, 2);
    EXPECT_EQ(TextOf("event/case/qiandao/three/des"), "连续2天");
    EXPECT_EQ(TextOf("event/case/qiandao/three/button"), "Sign in");
}

TEST_F(CEventDlgTest, OnlyTodaysSignInIsEnabled) {
    // The top row shows the current day, but 5 at the latest, so that the three rows end with day
    // 7. Day 4 is therefore on top, while day 6 is in the middle below day 5. Day 8 is beyond the
    // rows, which leaves no button enabled.
    const std::tuple<uint8_t, const char*, const char*> cases[] = {
        {4, "连续4天", "+--"}, {6, "连续5天", "-+-"}, {8, "连续5天", "---"}, {0, "连续0天", "+--"}};
    for (const auto& [day, first, buttons] : cases) {
        List({Activity(2, day, uint8_t{0})});
        EXPECT_EQ(TextOf("event/case/qiandao/three/des"), first);
        EXPECT_EQ(Buttons("qiandao", "button"), buttons) << int{day};
    }
    EXPECT_EQ(TextOf("event/case/qiandao/three/name1"), "") << "there is no day 0";
}

TEST_F(CEventDlgTest, LevelGiftsAreTakenInOrder) {
    OpenRow(2);
    EXPECT_EQ(Buttons("shengji", "button1"), "+++");
    for (const char* gift : {"item1", "item2"})
        EXPECT_TRUE(CellOf(std::string("event/case/shengji/three/") + gift).GetImage()) << gift;
    // The middle gift is within reach, but the one above it has not been taken. The tap gives a
    // tip and sends nothing.
    Tap("event/case/shengji/two/button1");
    EXPECT_EQ(LastTip(), MessageText(90));
    EXPECT_TRUE(Sent<task::CGetLevelReward>().empty());

    Tap("event/case/shengji/three/button1");
    EXPECT_EQ(TextOf("event/case/shengji/three/button1"), MessageText(62));
    EXPECT_EQ(Buttons("shengji", "button1"), "++-");
    EXPECT_TRUE(IsMarked(2)) << "the next one waits";
}

TEST_F(CEventDlgTest, ALevelWithoutGiftsCannotBeClaimed) {
    // The base is the level of the last gift taken, and the rows stand for 10, 20 and 30 levels
    // above it. From 80 these are 90, 100 and a hidden 110. From 5 they are 15, 25 and 35, which
    // have no gifts. From -10 they are 0, 10 and 20, of which the first has none. INT32_MAX must
    // not overflow into levels that exist.
    const std::pair<int32_t, const char*> cases[] = {{80, "-- "},        {90, "-  "}, {100, "   "},
                                                     {INT32_MAX, "   "}, {5, "---"},  {-10, "-++"}};
    for (const auto& [base, buttons] : cases) {
        List({Activity(3, base)});
        EXPECT_EQ(Buttons("shengji", "button1"), buttons) << base;
    }
    MainRole().GetRoleDetail().level = 100;
    // Only the gifts for 90 and 100 are left, so two rows are shown, and the second may be claimed
    // before the first.
    List({Activity(3, int32_t{80})});
    Tap("event/case/shengji/two/button1");
    EXPECT_EQ(Sent<task::CGetLevelReward>().size(), 1u) << "the order counts for three rows only";
}

TEST_F(CEventDlgTest, TheWeekBeginsToday) {
    OpenRow(3);
    EXPECT_THAT(
        TextsOf("*weekdays/title1"),
        ElementsAre("Wednesday", "Thursday", "Friday", "Saturday", "Sunday", "Monday", "Tuesday"));
    EXPECT_EQ(Filled::In("0weekdays"),
              R"(/text: The Training Hall teaches twice as much. TextColours=FFFFFFFF
/title1: Wednesday
)");
    EXPECT_EQ(Filled::In("1weekdays"), R"(/text: Try your luck at the wheel. TextColours=FF999999
/title1: Thursday
)");
    Open<CWeekdaysDlg>();
    EXPECT_TRUE(IsShown("weekdays"));
}

TEST_F(CEventDlgTest, MarksOfSpendingAreClaimedOnce) {
    // Gold that is taken from the role counts as spent, which gives the 400 below.
    server::take(Role(), Currency::Gold, 400);
    OpenRow(6);
    EXPECT_EQ(TextOf("*/txt_playerInfo"), "400");
    EXPECT_FALSE(IsEnabled("3leijixiaohao/btn_get"));
    const int bundles = server::countItems(Role(), 3802);
    Tap("2leijixiaohao/btn_get");
    // The claimed mark has left its row, and the next one has moved up into it.
    EXPECT_EQ(TextOf("2leijixiaohao/mark"), "1000");
    SendToServer(Sent<task::CGainConsumeReward>().at(0));
    Frames(3);
    EXPECT_EQ(server::countItems(Role(), 3802), bundles + 1);
    Tap("battlereward/sure");
    Tap("3leijixiaohao/cell_img");
    EXPECT_TRUE(IsShown("showitems")) << "a tap on a pack shows what it holds";
}

TEST_F(CEventDlgTest, TheTopUpCountsDownToItsEnd) {
    // The view holds the amount, the end in milliseconds and the marks already claimed. With 600
    // and the mark 60 claimed, 300 can be bought and the one after it cannot. The extra half
    // second keeps the display at 01:05 while the frames run.
    List({Activity(5, task::ChargeActivityView{600, World().now() + 65'500, {60}})});
    EXPECT_EQ(TextOf("1sumaddcashitem/mark"), "300");
    EXPECT_TRUE(IsEnabled("1sumaddcashitem/buy"));
    EXPECT_FALSE(IsEnabled("2sumaddcashitem/buy"));
    EXPECT_EQ(TextOf("event/case/addcash/deadline"), "01:05");
    Wait(66'000);
    EXPECT_EQ(TextOf("event/case/addcash/deadline"), "--:--:--");
    List({Activity(5), Activity(9)}, 9);
    EXPECT_EQ(TextOf("*/txt_remainDays"), "--:--:--");
    // After five of the 65.5 seconds 60.5 are left, shown as 01:00.
    List({Activity(9, task::ChargeActivityView{600, World().now() + 65'500, {}})});
    Wait(5000);
    EXPECT_EQ(TextOf("*/txt_remainDays"), "01:00");
}

TEST_F(CEventDlgTest, AMarkWithoutARewardHasAnEmptyRow) {
    Open<CLeijiChongzhiDlg>();
    // Two marks but one item, so the second row has nothing to take its name from.
    task::cchargeconfig record;
    record.yuanbao = {100, 500};
    record.items = {3801};
    ItemUnitPane list;
    list.SetPane(&WindowOf("event/case/addcash/scroll"));
    ListMilestones<CSumaddcashitemUnit>(list, record, task::ChargeActivityView());
    EXPECT_THAT(TextsOf("*sumaddcashitem/name"), ElementsAre("Recruit's Bundle", ""));
}

TEST_F(CEventDlgTest, TheMonthCardIsBoughtAndItsGiftTakenOnceADay) {
    OpenRow(5);
    EXPECT_FALSE(IsEnabled("*/scroll_bk/btn_get"));
    Tap("event/case/yueka/btn_buyNow");
    EXPECT_EQ(TextOf("*/scroll_bk/txt_remainDays"), "剩余天数：30/30");
    EXPECT_FALSE(IsEnabled("event/case/yueka/btn_buyNow"));

    const int gifts = server::countItems(Role(), KnownItems::MonthCardGift);
    Tap("*/scroll_bk/btn_get");
    EXPECT_EQ(server::countItems(Role(), KnownItems::MonthCardGift), gifts + 1);
    EXPECT_FALSE(IsEnabled("*/scroll_bk/btn_get"));
    // Opening the activity again fills the panel from the stored state, where the gift must still
    // count as taken.
    IfOpen(&CEventDlg::OpenActivityByID, 8);
    EXPECT_FALSE(IsEnabled("*/scroll_bk/btn_get")) << "also when the panel is drawn anew";
    EXPECT_EQ(TextsOf("*yuekaitem/txt").size(),
              CItem::GetPackContents(KnownItems::MonthCardGift).size());

    Tap("battlereward/sure");
    Wait(24 * Hour);
    EXPECT_EQ(TextOf("*/scroll_bk/txt_remainDays"), "剩余天数：29/30");
    Tap("*/scroll_bk/btn_get");
    EXPECT_EQ(server::countItems(Role(), KnownItems::MonthCardGift), gifts + 2);
}

TEST_F(CEventDlgTest, TheLastWishForAPanelWins) {
    const std::vector all = {Activity(4), Activity(8), Activity(5, task::ChargeActivityView())};
    List(all, 8);
    EXPECT_TRUE(IsShown("event/case/yueka"));
    // Three wishes compete here: this state, the flag below and the id 4 in the list. The top-up
    // wins. The next list opens its first activity for the unknown 99, so the flags are used up by
    // then.
    MainRole().SetMessageState(true);
    MainRole().m_bOpensTopUp = true;
    List({all[2], all[0], all[1]}, 4);
    EXPECT_TRUE(IsShown("event/case/addcash"));
    List(all, 99);
    EXPECT_TRUE(IsShown("event/case/weekdays"));
}

TEST_F(CEventDlgTest, AnUnknownActivityEndsTheListAndNoFormerPanelStays) {
    Allow("ceventconfig");
    OpenRow(0);
    // Activity 6 gets no row, so 8 is the second one. The unknown 77 ends the list, and 1 behind
    // it is not shown. The meals were open before and must be hidden, although no other panel is
    // opened until the tap.
    List({Activity(4), Activity(6), Activity(8), Activity(77), Activity(1)});
    Frames(2);
    EXPECT_TRUE(IsShown("1eventitem"));
    EXPECT_FALSE(IsShown("2eventitem"));
    EXPECT_FALSE(IsShown("event/case/liangcao"));
    EXPECT_FALSE(IsShown("event/case/weekdays"));
    Tap("1eventitem/item");
    EXPECT_TRUE(IsShown("event/case/yueka"));
}

TEST_F(CEventDlgTest, BrokenPayloadsAndALongListLeaveItUsable) {
    // Activity 4 comes with eight bytes that it has no use for. The sign-in lacks its second
    // value, yet its day 6 counts. The top-up breaks off inside its view, so even the 600 that
    // could be read is dropped and 0 is shown.
    std::vector<task::ActivityInfo> activities(30, Activity(4, int64_t{7}));
    activities[0] = Activity(2, uint8_t{6});
    activities[1] = Activity(5, int32_t{600}, int32_t{1});
    List(activities);
    EXPECT_EQ(Buttons("qiandao", "button"), "-+-") << "what was read counts";
    Tap("1eventitem/item");
    EXPECT_EQ(TextOf("event/case/addcash/deadline1"), "0") << "a view is taken whole";
    Tap("29eventitem/item");
    EXPECT_TRUE(IsShown("event/case/weekdays"));
}

TEST_F(CEventDlgTest, TheTopUpsOwnPageTakesItsPlaceAndGivesItBack) {
    OpenRow(4);
    Open<CLeijiChongzhiDlg>();
    SendToServer(task::CRequestChargeActivity());
    Frames(3);
    EXPECT_EQ(TextOf("event/case/addcash/deadline1"), "100");
    EXPECT_EQ(TextOf("event/case/addcash/deadlinetext11"),
              "Top up during the event and take a reward at each mark.");
    const std::string timeLeft = TextOf("event/case/addcash/deadline");
    Wait(2000);
    // Compares texts, which works because the parts of the time have leading zeros and so sort
    // like numbers.
    EXPECT_LT(TextOf("event/case/addcash/deadline"), timeLeft);
    Tap("1sumaddcashitem/buy");
    EXPECT_EQ(Sent<task::CGainChargeReward>().at(0).threshold, 60);
    EXPECT_EQ(TextOf("1sumaddcashitem/mark"), "300");
    EXPECT_FALSE(IsEnabled("1sumaddcashitem/buy"));

    Open<CEventDlg>();
    // An answer that comes after the change of pages must not bring the closed page back.
    Receive(task::SSendChargeActivity());
    EXPECT_FALSE(CLeijiChongzhiDlg::m_sSingletonDlg);
}

TEST_F(CEventDlgTest, EachPanelShowsItsActivity) {
    MainRole().GetRoleDetail().level = 29;
    // Two hours and 90 seconds are 02:01:30. The expected texts have dots for the seconds, which
    // depend on the frames run before.
    const task::ChargeActivityView topUp{600, World().now() + 2 * Hour + 90'000, {60}};
    // The first meal is not eaten and the second is. The sign-in stands at day 6, already taken.
    // The last level gift was that of 10, so 20 and 30 come next, and level 29 reaches only the
    // first of them.
    List({Activity(1, int8_t{0}, int8_t{1}), Activity(2, uint8_t{6}, uint8_t{1}),
          Activity(3, int32_t{10}), Activity(5, topUp), Activity(8), Activity(9, topUp)});
    EXPECT_EQ(Filled::In("event"), R"(/case/gold/time1: 59:..
/case/gold/time2: --:--:--
/case/liangcao: shown
/case/liangcao/des11: Not served yet
/case/liangcao/des21: Eaten
/case/liangcao/head: Image=zuozhe/1
/case/liangcao/item1: frame=newcontrol11/wupinkuang3 icon=newicon0/1031
/case/liangcao/item2: frame=newcontrol11/wupinkuang3 icon=newicon0/1031
)");
    Tap("1eventitem/item");
    EXPECT_EQ(Filled::In("event/case/qiandao/two"), R"(/case/qiandao/two/button: Taken Disabled=True
/case/qiandao/two/des: 连续6天
/case/qiandao/two/item1: frame=newcontrol11/wupinkuang2 icon=newicon0/1007 number=6
/case/qiandao/two/item2: frame=newcontrol11/wupinkuang3 icon=newicon0/1014 number=6
/case/qiandao/two/item3: frame=newcontrol11/wupinkuang3 icon=newicon0/1001 number=2
/case/qiandao/two/name1: Small Purse
/case/qiandao/two/name2: Training Pill
/case/qiandao/two/name3: Hot Stew
)");
    Tap("2eventitem/item");
    EXPECT_EQ(Filled::In("event/case/shengji/three"), R"(/case/shengji/three/button1: Level 20
/case/shengji/three/des: Reached
/case/shengji/three/item1: frame=newcontrol11/wupinkuang3 icon=newicon0/1008 number=2
/case/shengji/three/item2: frame=newcontrol11/wupinkuang3 icon=newicon0/1014 number=20
/case/shengji/three/item3: frame=newcontrol11/wupinkuang4 icon=newicon0/1010 number=2
/case/shengji/three/name1: Full Purse
/case/shengji/three/name2: Training Pill
/case/shengji/three/name3: Ten Gold
)");
    // The window is looked up by its name, which differs from its place: the result shows that it
    // is the second row of the level gifts.
    EXPECT_EQ(Filled::In("event/case/qiandao/three11"),
              R"(/case/shengji/two/button1: Level 30 Disabled=True
/case/shengji/two/des: Still ahead
/case/shengji/two/item1: frame=newcontrol11/wupinkuang3 icon=newicon0/1008 number=3
/case/shengji/two/item2: frame=newcontrol11/wupinkuang3 icon=newicon0/1014 number=30
/case/shengji/two/item3: frame=newcontrol11/wupinkuang4 icon=newicon0/1010 number=3
/case/shengji/two/name1: Full Purse
/case/shengji/two/name2: Training Pill
/case/shengji/two/name3: Ten Gold
)");
    Tap("3eventitem/item");
    EXPECT_EQ(Filled::In("event"), R"(/case/addcash: shown
/case/addcash/deadline: 02:01:..
/case/addcash/deadline1: 600
/case/addcash/deadlinetext11: Top up during the event and take a reward at each mark.
/case/addcash/scroll1/empty: hidden
)");
    // The mark of 1000 is above the 600 reached, so its button is disabled.
    EXPECT_EQ(Filled::In("2sumaddcashitem"), R"(/buy: Disabled=True
/item: frame=newcontrol11/wupinkuang4 icon=newicon1/1506
/mark: 1000
/name: Trainer's Crate
/name11: Use it to get what it holds.
)");
    Tap("4eventitem/item");
    EXPECT_EQ(Filled::In("event"), R"(/case/yueka: shown
/case/yueka/scroll_bk/btn_get: Disabled=True
/case/yueka/scroll_bk/txt_remainDays: 剩余天数：0/30
)");
    EXPECT_EQ(Filled::In("1yuekaitem"),
              R"(/item: frame=newcontrol11/wupinkuang3 icon=newicon0/1001 number=2
/txt: Hot Stew
)");
    Tap("5eventitem/item");
    EXPECT_EQ(Filled::In("event"), R"(/case/leijixiaohao: shown
/case/leijixiaohao/scrollPane/empty: hidden
/case/leijixiaohao/scrollPane/txt_activityMsg: Spend gold during the event and take a reward at each mark.
/case/leijixiaohao/scrollPane/txt_playerInfo: 600
/case/leijixiaohao/scrollPane/txt_remainDays: 02:01:..
)");
    EXPECT_EQ(Filled::In("2leijixiaohao"), R"(/btn_get: Disabled=True
/cell_img: frame=newcontrol11/wupinkuang4 icon=newicon1/1506
/mark: 1000
/txt_info: Use it to get what it holds.
/txt_title: Trainer's Crate
)");
    EXPECT_EQ(Filled::In("5eventitem"), R"(/item: frame=newcontrol11/wupinkuang3 icon=newicon0/1039
/item/Nimg: hidden
)");
}

}  // namespace
