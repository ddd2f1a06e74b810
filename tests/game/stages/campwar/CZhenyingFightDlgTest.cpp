/*
 * Drives the camp war page from outside: server messages are handed in with Receive, taps are
 * played, and texts, window states and sent requests are compared. A test either works with the
 * answering test server or turns its answers off and makes up a round, so that no reply overwrites
 * the state it set. Round 0 means that no war is on, rounds 1 to 5 are the war itself. Time is the
 * game's own copy of the server's clock, moved on by running frames, and cheering and buying end
 * when some ninety seconds of a round are left.
 */
#include "game/stages/campwar/CZhenyingFightDlg.h"

#include <map>
#include <regex>

#include "config/game.h"
#include "config/item.h"
#include "game/home/CMainInterfaceNewDlg.h"
#include "game/home/shared/Screens.h"
#include "game/home/shared/Texts.h"
#include "game/stages/campwar/CZhenyingFightChooseDlg.h"
#include "GUI/include/elements/ItemCell.h"
#include "GUI/include/elements/RichEditbox.h"
#include "GUI/include/elements/Scrollbar.h"
#include "GUI/include/PropertyHelper.h"
#include "protocols/Role.h"
#include "tests/game/AlteredRecords.h"
#include "tests/game/Filled.h"
#include "tests/game/ScreenTest.h"

using namespace dravel::gsp;
using namespace dravel::gsp::campwar::msg;

namespace {

const std::string Round = "zhenying/case/image/zhandou/zimage/";
const std::string Log = Round + "zhanbao/zhanbaotext";
const std::string Countdown = Round + "zhenyingzhaninfo/nextzhenyingtime";
// The waiting page and the page of a round each have a box for automatic cheering; this is the
// former's. Tests that go from one page to the other expect the two to agree.
const std::string WaitingBox = "zhenying/case/image/weikaiqi/flag/autocostfightcheck";
const std::string Chest = "zhenying/case/move";
using Texts = std::vector<std::string>;

// This is 6442450944, which needs more than 32 bits. Cut to a 32-bit integer it would become
// another number, so a request that still carries it proves that the id stayed whole.
constexpr int64_t LargeId = (int64_t{1} << 32) + (int64_t{1} << 31);

// The gaps match the third argument divided by the second, kept at ten or more: 75 / 5 gives 15,
// while 40 / 5 gives 8 and is raised to 10. The last argument is the time they are counted from,
// and the first is how many are wanted.
TEST(CampWarLootTest, ChestsFallEveryTenToTwentySeconds) {
    using Times = std::vector<int64_t>;
    EXPECT_EQ(LootTimes(4, 3, 60, 1000), Times({1020, 1040, 1060, 1080}));
    EXPECT_EQ(LootTimes(4, 5, 75, 0), Times({15, 30, 45, 60}));
    EXPECT_EQ(LootTimes(4, 5, 40, 0), Times({10, 20, 30, 40}));
    EXPECT_EQ(LootTimes(-1, 1, 120, 0), Times());
    // The count is capped at 50; without a limit this call would ask for more than two billion
    // times.
    EXPECT_EQ(LootTimes(INT32_MAX, INT32_MAX, 120, 0).size(), 50u);
}

class CZhenyingFightDlgTest : public ScreenTest, protected AlteredRecords {
protected:
    void SetUp() override { Enter(); }

    // The extra 900 milliseconds keep the displayed second steady for a few frames: 45 becomes
    // 45900, which still reads 00:45 shortly after it arrives.
    static SSendCampWarState State(int round, int64_t seconds) {
        SSendCampWarState state;
        state.state = round;
        state.timeLeft = seconds * 1000 + 900;
        return state;
    }

    // A role of camp 1 that has joined. The second entry of buffAvailable is 0, which belongs to
    // the button gongji, so tests can tell a locked button from the open ones.
    static SGetCampWarMainView View() {
        SGetCampWarMainView view;
        view.joined = view.camp = 1;
        view.buffAvailable = {1, 0, 1, 1};
        return view;
    }

    // Shows a round that the test makes up. From then on, the server does not answer.
    void OpenRound(int round, int64_t seconds) {
        SetAnswers(Answers::Off);
        Receive(State(round, seconds));
        Receive(View());
    }

    // Runs frames until the server's clock, as the game knows it, has advanced by this many
    // seconds.
    void Seconds(int count) {
        // The end is fixed before the loop and the clock is read anew on each pass, so the loop
        // depends on Frames moving that clock.
        const int64_t end = MainRole().GetRoleDetail().serverTime + count * 1000;
        while (MainRole().GetRoleDetail().serverTime < end) Frames();
    }
    // Waits until a chest falls, or until none does, and returns whether that came about.
    bool WaitForChest(bool falls) {
        // Chests are at most twenty seconds apart, so 22 leaves a margin. The condition is tested
        // before the first second, and a chest already in the wanted state costs no time.
        for (int second = 0; second < 22 && IsShown(Chest) != falls; ++second) Seconds(1);
        return IsShown(Chest) == falls;
    }

    size_t LoggedByes() {
        const std::string text = TextOf(Log);
        size_t count = 0;
        // A fight without an opponent leaves this marker in its line. Stepping on by one byte
        // keeps find from returning the same match forever.
        for (size_t at = 0; (at = text.find("轮空", at)) != std::string::npos; ++at) ++count;
        return count;
    }
};

TEST_F(CZhenyingFightDlgTest, AsksForAWhileWhenTheWarIsOverdue) {
    Open<CZhenyingFightDlg>();
    EXPECT_TRUE(IsShown("zhenying/case/image/weikaiqi"));
    SetAnswers(Answers::Off);
    Receive(State(0, 2));
    // Drops what was sent while the page opened, so the counts below cover only the repeated
    // requests. The war is due after 2.9 seconds: nothing may go out by the third, and exactly
    // four requests in the ten after it, though none is answered.
    ForgetSent();
    Seconds(3);
    EXPECT_EQ(Sent<CGetCampWarMainView>().size(), 0u);
    Seconds(10);
    EXPECT_EQ(Sent<CGetCampWarMainView>().size(), 4u);
}

TEST_F(CZhenyingFightDlgTest, TheTimeUntilTheWarIsShownOnceItIsKnown) {
    const std::string time = "zhenying/case/image/weikaiqi/flag/kaiqitime";
    SetAnswers(Answers::Off);
    Open<CZhenyingFightDlg>();
    Seconds(2);
    // Before a state has arrived the text stays empty instead of showing a zero time.
    EXPECT_EQ(TextOf(time), "");
    Receive(State(0, 100));
    Seconds(2);
    // Of 100.9 seconds about 98 are left, or 01:38. Comparing four characters accepts 01:30 to
    // 01:39, so the length of a frame does not matter.
    EXPECT_EQ(TextOf(time).substr(0, 4), "01:3");
}

TEST_F(CZhenyingFightDlgTest, TheCountdownAgesWhileClosedAndSurvivesARebuild) {
    SetAnswers(Answers::Off);
    // The page is still closed when this state arrives, and it opens with the view thirty seconds
    // later. The countdown must therefore be reckoned from the moment of arrival: about 80 seconds
    // are left by then, not 110. That is also below ninety, which is why the buttons are locked.
    Receive(State(2, 110));
    Wait(30'000);
    Receive(View());
    Play("expect " + Countdown + " 01:1*");
    EXPECT_FALSE(IsEnabled(Round + "bingli") || IsEnabled(Round + "guwu"));
    Wait(10'000);
    Receive(SGetCampWarRank());
    Play("expect " + Countdown + " 01:0*");
    EXPECT_EQ(LastTip(), "") << "the empty ranking is not open";

    Receive(State(3, 45));
    Receive(View());
    EXPECT_EQ(TextOf(Countdown), "00:45");  // shown at once, not only after a second
}

TEST_F(CZhenyingFightDlgTest, TheBattleEndsBuyingAndTheNextRoundOpensItAgain) {
    OpenRound(2, 93);
    EXPECT_EQ(TextOf(Round + "zhenyingzhaninfo/round"), "第2/5轮");
    EXPECT_FALSE(IsEnabled(Round + "gongji"));
    // The round goes from 93.9 to 91.9 seconds, just before the battle. The view arriving here
    // must still open the buttons.
    Seconds(2);
    Receive(View());
    EXPECT_TRUE(IsEnabled(Round + "bingli") && IsEnabled(Round + "guwu")) << "91 seconds are left";
    Play("tip 战斗开始！");
    SAddAllCampWarBuff bought;
    // All four buffs are reported as available, yet the battle has begun, and the time left has to
    // outweigh the answer.
    bought.buffAvailable = {1, 1, 1, 1};
    bought.buffMax = {5, 6, 7, 8};
    Receive(bought);  // a late answer
    EXPECT_FALSE(IsEnabled(Round + "bingli"));
    EXPECT_FALSE(IsEnabled(Round + "guwu"));

    SSendCampWarState next = State(3, 119);
    next.cheerCount = 2;
    next.enemyRoles = {{7, L"Bea"}};
    // Far more values than the four buffs on the page, which must cope with the surplus. No
    // buffMax is set, so the text below reads 3/0 and not 3/8, although the late answer named 8.
    next.buffValue.assign(500, 3);
    Receive(next);
    EXPECT_TRUE(IsShown("zhenying/case/image/zhandou"));
    EXPECT_EQ(LastTip(), "更换对战阵营！");
    WindowOf(Round + "guwu").hide();  // as another layout may do
    Seconds(2);
    EXPECT_TRUE(IsShown(Round + "guwu"));
    EXPECT_TRUE(IsEnabled(Round + "gongji"));
    EXPECT_TRUE(IsEnabled(Round + "guwu"));
    EXPECT_EQ(TextOf(Round + "shuxingpanel/jicetext"), "3/0");
    // A cheer costs 10 more than the one before: after two cheers the next is 10 * (2 + 1) = 30.
    EXPECT_EQ(TextOf(Round + "moneyback/money"), "30") << "the price of the third cheer";
    EXPECT_EQ(TextOf(Round + "zhanbao/army"), "神卫Bea\n");
    EXPECT_EQ(TextOf(Round + "zhanbao/self"), "自己Old Tam\n");
    Receive(State(3, 91));
    Seconds(2);
    EXPECT_FALSE(IsEnabled(Round + "gongji")) << "the next battle has begun too";
}

TEST_F(CZhenyingFightDlgTest, EachCheerCostsMoreUntilTheFifth) {
    OpenRound(2, 110);
    // The price is 10 * (cheers + 1), so 1 gives 20 and 4 gives 50. At the limit of five the
    // price, its picture and the button go away. The last row returns to 0 to show that they come
    // back.
    for (const auto& [cheers, price] :
         {std::pair(1, Texts{"20"}), {4, {"50"}}, {5, {}}, {0, {"10"}}}) {
        SAddCampWarBuff answer;
        answer.cheerCount = cheers;
        Receive(answer);
        EXPECT_EQ(TextOf(Round + "guwunumber"), std::to_string(cheers) + "/5");
        EXPECT_EQ(TextsOf(Round + "moneyback/money"), price);
        EXPECT_EQ(IsShown(Round + "moneyimage"), cheers < 5);
        EXPECT_EQ(IsEnabled(Round + "guwu"), cheers < 5);
        // Two seconds let the page's regular refresh run, which must not bring back a price that
        // the answer removed.
        Seconds(2);
        EXPECT_EQ(TextsOf(Round + "moneyback/money"), price);
        answer.cheerCount = -1;
        Receive(answer);
        EXPECT_EQ(TextOf(Round + "guwunumber"), std::to_string(cheers) + "/5") << "unchanged";
    }
    SSendCampWarState state = State(2, 100);
    // The order matters: 6 and -1 both follow 5 and must leave 5/5 standing, while 2 is a valid
    // count and lowers it, as at the start of another round.
    for (const auto& [told, shown] : {std::pair(5, "5/5"), {6, "5/5"}, {-1, "5/5"}, {2, "2/5"}}) {
        state.cheerCount = told;
        Receive(state);
        EXPECT_EQ(TextOf(Round + "guwunumber"), shown) << told;
    }
}

TEST_F(CZhenyingFightDlgTest, EachButtonBuysItsOwnBuff) {
    SetAnswers(Answers::Off);
    Receive(State(1, 119));
    SGetCampWarMainView view = View();
    view.buffAvailable = {1, 1, 1, 1};
    Receive(view);
    for (const char* button : {"jice", "bingli", "fangyu", "gongji"}) {
        Tap(Round + button);
        // An answer with empty lists must not lock the remaining buttons, since the next tap still
        // has to send its request.
        Receive(SAddAllCampWarBuff());
    }
    std::vector<int> bought;
    for (const CAddAllCampWarBuff& request : Sent<CAddAllCampWarBuff>())
        bought.push_back(request.buffType);
    // The numbers are positions in the buff lists: bingli 0, gongji 1, fangyu 2 and jice 3. The
    // tapping order differs from them on purpose of the check, so a plain running count would not
    // pass.
    EXPECT_EQ(bought, (std::vector{3, 0, 2, 1}));
}

TEST_F(CZhenyingFightDlgTest, TheViewOfARoundIsShownWhole) {
    SetAnswers(Answers::Off);
    Receive(State(3, 110));
    // Each field gets a different value, so a mix-up shows in the listing: 123 is the role's
    // counter, 45 the points, and three cheers lead to 3/5 and a price of 40. The zero in
    // buffAvailable disables gongji. The seconds of the countdown appear as dots, which keeps the
    // listing independent of the frames that ran.
    SGetCampWarMainView view = View();
    view.camp = 2;
    view.counter1 = 123;
    view.counter2 = 45;
    view.cheerCount = 3;
    view.buffValue = {1, 2, 3, 4};
    view.buffMax = {5, 6, 7, 8};
    view.ownRoles = {{1, L"Ada"}};
    view.enemyRoles = {{2, L"Bea"}, {3, L"Cleo"}};
    Receive(view);
    Receive(view);  // lists nobody twice
    EXPECT_EQ(TextOf("zhenying/case/up"), " \n \nExchange");
    EXPECT_EQ(TextOf("zhenying/case/down"), " \n \nRanking");
    EXPECT_EQ(Filled::In("zhenying/case/image"), R"(/case/image/infocase: shown
/case/image/infocase/recent: 123
/case/image/weikaiqi: hidden
/case/image/zhandou: shown
/case/image/zhandou/zimage/go: hidden
/case/image/zhandou/zimage/gongji: Disabled=True
/case/image/zhandou/zimage/guwunumber: 3/5
/case/image/zhandou/zimage/moneyback/money: 40
/case/image/zhandou/zimage/shuxingpanel/binglitext: 1/5
/case/image/zhandou/zimage/shuxingpanel/fangyutext: 3/7
/case/image/zhandou/zimage/shuxingpanel/gongjitext: 2/6
/case/image/zhandou/zimage/shuxingpanel/jicetext: 4/8
/case/image/zhandou/zimage/shuxingpanel/xueliangcost: 20
/case/image/zhandou/zimage/shuxingpanel/xueliangcost1: 20
/case/image/zhandou/zimage/shuxingpanel/xueliangcost11: 20
/case/image/zhandou/zimage/shuxingpanel/xueliangcost111: 20
/case/image/zhandou/zimage/zhanbao/army: 神卫Bea
神卫Cleo

/case/image/zhandou/zimage/zhanbao/self: 神卫Ada
自己Old Tam

/case/image/zhandou/zimage/zhanbao/yuanbaonum: 20000
/case/image/zhandou/zimage/zhenyingzhaninfo/fightendtext: 本轮结束剩余
/case/image/zhandou/zimage/zhenyingzhaninfo/four: Fallowport
/case/image/zhandou/zimage/zhenyingzhaninfo/nextzhenyingtime: 01:..
/case/image/zhandou/zimage/zhenyingzhaninfo/nextzhenyingtime2: 45
/case/image/zhandou/zimage/zhenyingzhaninfo/round: 第3/5轮
/case/image/zhandou/zimage/zhenyingzhaninfo/three: Briarholt
)");

    SAddAllCampWarBuff buff;
    buff.name = L"Ada";
    buff.buffType = 1;
    buff.buffValue = {1, 6, 3, 4};
    buff.buffMax = {5, 6, 7, 8};
    buff.buffAvailable = {1, 0, 1, 1};
    Receive(buff);
    EXPECT_EQ(TextOf(Round + "shuxingpanel/gongjitext"), "6/6");
    EXPECT_EQ(TextOf(Log), "Ada释放了全局buff攻击\n");

    // Round 5 is the last, so the label changes from the end of the round to the end of the war.
    Receive(State(5, 110));
    EXPECT_EQ(TextOf(Round + "zhenyingzhaninfo/fightendtext"), "距离阵营战结束");
    Tap("zhenying/case/image/infocase/info");
    EXPECT_TRUE(IsShown("logininfo"));
}

TEST_F(CZhenyingFightDlgTest, ANewRoundsEnemiesAreListedFromTheFirst) {
    OpenRound(1, 119);
    SSendCampWarState next = State(2, 119);
    // Sixty names overflow the box, so there is something to scroll. The assertion on 100 further
    // down makes sure the bar really moved before its return to 0 is tested.
    for (int id = 1; id <= 60; ++id) next.enemyRoles.push_back({id, L"Bea"});
    Receive(next);
    auto& bar =
        *dynamic_cast<GUI::RichEditbox&>(WindowOf(Round + "zhanbao/army")).getVertScrollbar();
    EXPECT_EQ(bar.getScrollPosition(), 0);
    bar.setScrollPosition(100);
    ASSERT_EQ(bar.getScrollPosition(), 100);
    Receive(next);
    EXPECT_EQ(bar.getScrollPosition(), 0);
}

TEST_F(CZhenyingFightDlgTest, WhoMayStillJoinARoundSeesTheButton) {
    SetAnswers(Answers::Off);
    Receive(State(1, 119));
    SGetCampWarMainView view = View();
    view.joined = 0;
    // Only a fightState of 0 offers the button. The second 0 shows that it returns after it was
    // hidden, and -1 that an unknown state does not offer it.
    for (const auto& [state, mayJoin] : {std::pair(0, true), {1, false}, {0, true}, {-1, false}}) {
        view.fightState = state;
        Receive(view);
        EXPECT_EQ(IsShown(Round + "go"), mayJoin) << state;
        EXPECT_FALSE(IsEnabled(Round + "bingli")) << "only who has joined buys for the camp";
    }
    view.fightState = 0;
    Receive(view);
    Tap(Round + "go");
    EXPECT_EQ(Sent<CStartCampWarFight>().size(), 1U);
    // The button goes away with the tap itself, as the server is not answering here. That keeps a
    // second request from being sent.
    EXPECT_FALSE(IsShown(Round + "go"));
}

TEST_F(CZhenyingFightDlgTest, WhoReturnsToThePageIsDeadForTheRestOfTenSeconds) {
    SetAnswers(Answers::Off);
    Receive(State(1, 80));
    SGetCampWarMainView view = View();
    view.cheerCount = 3;
    // Death lasts ten seconds, six of which are over. Two seconds later, at eight, the role is
    // still dead; four more make twelve and it lives.
    view.deathTime = MainRole().GetRoleDetail().serverTime - 6000;
    Receive(view);
    EXPECT_EQ(TextOf(Round + "guwunumber"), "3/5");
    Seconds(2);
    EXPECT_TRUE(CZhenyingFightDlg::m_sSingletonDlg->IsDead());
    Seconds(4);
    EXPECT_FALSE(CZhenyingFightDlg::m_sSingletonDlg->IsDead());

    view.deathTime = MainRole().GetRoleDetail().serverTime;
    Receive(view);
    SCampWarRelive answer;
    // A refusal leaves the role dead, and a granted request revives it at once, before the ten
    // seconds are over.
    for (const bool isAlive : {false, true}) {
        answer.result = isAlive;
        Receive(answer);
        EXPECT_EQ(CZhenyingFightDlg::m_sSingletonDlg->IsDead(), !isAlive);
    }
}

TEST_F(CZhenyingFightDlgTest, OnlyAWordAboutAutomaticCheeringChangesItsBox) {
    OpenRound(1, 119);
    // A value of -1 carries no word about cheering, so the box keeps the state that the row before
    // gave it.
    for (const auto& [word, selected] : {std::pair(1, "True"), {-1, "True"}, {0, "False"}}) {
        SSendCampWarState state = State(2, 119);
        state.autoFight = word;
        Receive(state);
        EXPECT_EQ(PropertyOf(Round + "autocostfightcheck", "Selected"), selected) << word;
    }
}

TEST_F(CZhenyingFightDlgTest, ChestsFallWhileTheRoleMayPickUpMore) {
    OpenRound(1, 119);
    // The page slides in, so its position is measured after that has ended.
    Wait(MillisecondsToSlideIn);
    EXPECT_NEAR(WindowOf(Chest).getUnclippedOuterRect().getCentre().d_x, 320, 1)
        << "the middle of the screen";
    for (const int left : {1, 0}) {
        SGetCampWarFall picked;
        picked.lootLeft = left;
        Receive(picked);
        bool falls = false;
        // The result is gathered second by second because a chest is visible for only part of the
        // time. 21 seconds exceed the longest gap of twenty, and both passes together take 42 of
        // the 119 seconds, so the round does not end in between.
        for (int second = 0; second < 21; ++second) {
            Seconds(1);
            falls = falls || IsShown(Chest);
        }
        EXPECT_EQ(falls, left > 0);
    }
}

TEST_F(CZhenyingFightDlgTest, AChestFallsToTheBottomUnlessItIsCaught) {
    OpenRound(1, 119);
    SGetCampWarFall picked;
    picked.lootLeft = 2;
    Receive(picked);
    EXPECT_TRUE(WaitForChest(true));
    // Nobody taps the first chest; it has to vanish by itself and be followed by another.
    EXPECT_TRUE(WaitForChest(false));
    EXPECT_TRUE(WaitForChest(true));
    Tap("zhenying/case/down");
    EXPECT_FALSE(IsShown(Chest)) << "the rankings have no chests";
    Tap("zhenying/case/up");
    Receive(View());
    ForgetSent();
    Seconds(2);
    // The chest is moving, so its place is read right before the tap and the tap is played at
    // once. Twenty pixels below its top edge lies within the chest.
    const int top = int(WindowOf(Chest).getUnclippedOuterRect().d_top);
    PlayAtOnce("tap 320 " + std::to_string(top + 20));
    EXPECT_EQ(Sent<CGetCampWarFall>().size(), 1U);
    EXPECT_FALSE(WaitForChest(true)) << "the server has not answered";
}

TEST_F(CZhenyingFightDlgTest, AFallingChestGoesWithTheWar) {
    OpenRound(5, 119);
    SGetCampWarFall picked;
    picked.lootLeft = 2;
    Receive(picked);
    ASSERT_TRUE(WaitForChest(true));
    // The war ends while a chest is in the air. The page changes to the waiting view, and the
    // chest must not stay behind on it.
    Receive(State(0, 300));
    Receive(SSendCampWarEndInfo());
    EXPECT_TRUE(IsShown("zhenying/case/image/weikaiqi"));
    EXPECT_FALSE(IsShown(Chest));
}

TEST_F(CZhenyingFightDlgTest, PlaysEachFightOnceInFifteenBatches) {
    OpenRound(1, 89);
    const struct {
        int fights;
        // 25 fights match two per batch and are all told before the fourteenth. 18 match one per
        // batch, which makes 14 by then and leaves four for the fifteenth to tell together.
        size_t afterFourteen;
    } cases[] = {{25, 25}, {18, 14}};
    for (const auto& c : cases) {
        CampWarLog log;
        log.SetBox(&dynamic_cast<GUI::RichEditbox&>(WindowOf(Log)));
        log.Clear();
        log.Queue({3, {0, L"Bea", L"", 0, 0}});
        // The expected totals count this call and the next, 24 + 1 = 25 and 17 + 1 = 18, and not
        // the three entries queued before. The cast is needed because an int variable may not be
        // narrowed to a size inside braces.
        log.Queue({static_cast<size_t>(c.fights - 1), {0, L"Ada", L"", 0, 0}});
        log.Queue({{0, L"Cleo", L"", 0, 0}});
        for (int batch = 0; batch < 14; ++batch) log.PlayNextBatch();
        EXPECT_EQ(LoggedByes(), c.afterFourteen);
        log.PlayNextBatch();
        EXPECT_EQ(LoggedByes(), c.fights);
        // A further batch finds an empty queue and must not repeat anything.
        log.PlayNextBatch();
        EXPECT_EQ(LoggedByes(), c.fights);
        log.Queue({{0, L"Dan", L"", 0, 0}});
        log.PlayNextBatch();
        EXPECT_EQ(LoggedByes(), c.fights + 1) << "told alone, after the others";
    }
}

TEST_F(CZhenyingFightDlgTest, WhoReadsBackInTheLogIsNotDisturbed) {
    OpenRound(1, 89);
    auto& box = dynamic_cast<GUI::RichEditbox&>(WindowOf(Log));
    CampWarLog log;
    log.SetBox(&box);
    // Three hundred fights in fifteen batches are twenty lines each, enough for the box to scroll
    // after the first batch.
    log.Queue({300, {0, L"Ada", L"", 0, 0}});
    log.PlayNextBatch();
    // Moving the bar up stands for a player reading older lines. The next batch adds text below
    // but must leave the position alone. After Clear the log follows its newest line again.
    box.getVertScrollbar()->setScrollPosition(10);
    log.PlayNextBatch();
    EXPECT_EQ(box.getVertScrollbar()->getScrollPosition(), 10);
    log.Clear();
    log.PlayNextBatch();
    EXPECT_EQ(LoggedByes(), 0u) << "the fights that have not been told are over";
    log.Queue({300, {0, L"Ada", L"", 0, 0}});
    log.PlayNextBatch();
    EXPECT_GT(box.getVertScrollbar()->getScrollPosition(), 10) << "the newest line is in view";
}

TEST_F(CZhenyingFightDlgTest, LogsFightsAndBuffsAndRisesAfterTenSeconds) {
    OpenRound(1, 80);
    SGetCampWarMainView view = View();
    view.enemyRoles = {{7, L"Bea"}};
    Receive(view);
    SStartCampWarFight fight;
    fight.done = fight.kind = 1;
    // Angle brackets in a name must come out as plain text and not be taken for markup.
    fight.secondName = L"<B>ea";
    fight.result = -1;
    fight.counter1 = 33;
    fight.score = 3;
    Receive(fight);
    EXPECT_EQ(TextOf("zhenying/case/image/infocase/recent"), "33");
    SAutoAllCampWarBuff buffs;
    // Buff types run from 0 to 3. For -7 and 4 the line is still written, but without the name of
    // a buff.
    buffs.messages = {{L"Ada", 0, 2}, {L"Bea", 0, -7}, {L"Bea", 0, 4}};
    Receive(buffs);
    SCampWarMessages round;
    round.counter1 = 44;
    round.counter2 = 55;
    // The results 1 and -1 are a victory and a defeat. 9 is neither, and leaves an empty line in
    // the text compared below.
    round.messages = {
        {1, L"Ada", L"Bea", 2, 15}, {9, L"Cleo", L"", 1, 1}, {-1, L"Old Tam", L"Bea"}};
    Receive(round);
    EXPECT_EQ(TextOf("zhenying/case/image/infocase/recent"), "44");
    EXPECT_EQ(TextOf("zhenying/*/nextzhenyingtime2"), "55");
    Seconds(3);
    EXPECT_EQ(
        TextOf(Log),
        "您败给了<B>ea获得了3点积分\nAda释放了全局buff防御\nBea释放了全局buff\nBea释放了全局buff\n"
        "Ada战胜了Bea获得了2连胜，获得了15积分\n\nOld Tam败给了Bea\n");
    std::map<GUI::String, uint32_t> colours;  // the colour of each text where it first appears
    for (const auto& part : dynamic_cast<GUI::RichEditbox&>(WindowOf(Log)).GetComponents()) {
        const auto* const text = dynamic_cast<const GUI::RichEditboxTextBase*>(part.get());
        if (!text) continue;
        const GUI::colour& colour = text->getColours().d_top_left;
        EXPECT_GT(colour.getAlpha(), 0) << "it cannot be read";
        // emplace keeps the first entry for a text, so later lines in other colours do not change
        // it. Bea was listed among the enemies and is expected in red, Ada in green.
        colours.emplace(text->GeneratePureText(0, text->GetMaxIndex()), colour.getARGB());
    }
    EXPECT_EQ(colours["Ada"], TextGreen);
    EXPECT_EQ(colours["Bea"], TextRed);
    EXPECT_EQ(colours["Old Tam"], 0xFF00FFFF) << "the player's own name";
    EXPECT_TRUE(CZhenyingFightDlg::m_sSingletonDlg->IsDead());
    // Three seconds have passed since the defeat; nine more make twelve, past the ten that death
    // lasts.
    Seconds(9);
    EXPECT_FALSE(CZhenyingFightDlg::m_sSingletonDlg->IsDead());
}

TEST_F(CZhenyingFightDlgTest, EachFightIsLoggedWithWhoFought) {
    OpenRound(1, 80);
    // Kind decides who is named: 0 and 1 speak of the player, 2 and 3 of firstName. For 0 and 3
    // the pattern leaves the opponent's name open. A result of 0 writes no line.
    const struct {
        int kind, result;
        std::string line;
    } cases[] = {{0, 1, "您战胜了.+获得了3点积分\n"},
                 {1, 1, "您战胜了Bea获得了3点积分\n"},
                 {2, -1, "Ada败给了Bea获得了3点积分\n"},
                 {3, 1, "Ada战胜了.+获得了3点积分\n"},
                 {2, 0, ""}};
    for (const auto& c : cases) {
        SStartCampWarFight fight;
        fight.done = 1;
        fight.kind = c.kind;
        fight.firstName = L"Ada";
        fight.secondName = L"Bea";
        fight.result = c.result;
        fight.score = 3;
        Receive(State(1, 80));  // clears the log
        Receive(fight);
        EXPECT_TRUE(std::regex_match(TextOf(Log), std::regex(c.line))) << TextOf(Log);
    }
    EXPECT_FALSE(CZhenyingFightDlg::m_sSingletonDlg->IsDead()) << "others have lost";
    Receive(SStartCampWarFight());
    EXPECT_EQ(LastTip(), MessageText(444)) << "there was no fight";
}

TEST_F(CZhenyingFightDlgTest, ARefusedAutoCheerUnchecksItsBoxAndEnds) {
    Open<CZhenyingFightDlg>();
    // Takes exactly what the role owns, so the server has to refuse. Two requests follow: the one
    // for switching on, and one with 0 when the box is unchecked again.
    server::take(Role(), server::Currency::Gold, Role().role.yuanbao);
    Tap(WaitingBox);
    Frames(10);
    Play("tip 金钱不足！");
    EXPECT_EQ(PropertyOf(WaitingBox, "Selected"), "False");
    ASSERT_EQ(Sent<CAutoCampWar>().size(), 2u);
    EXPECT_EQ(Sent<CAutoCampWar>()[1].on, 0);

    server::give(Role(), server::Currency::Gold, 100);
    Tap(WaitingBox);
    // The war begins within these seconds. The first cheer is then paid automatically, 100 - 10 =
    // 90, and the role has joined without tapping the button.
    Wait(21'000);
    Play("expect " + Round + "guwunumber 1/5");
    EXPECT_EQ(TextOf(Round + "zhanbao/yuanbaonum"), "90");
    EXPECT_EQ(PropertyOf(Round + "autocostfightcheck", "Selected"), "True");
    EXPECT_FALSE(IsShown(Round + "go"));
}

TEST_F(CZhenyingFightDlgTest, AnswersThatCrossEndWithTheServersWord) {
    Open<CZhenyingFightDlg>();
    SetAnswers(Answers::Off);
    Tap(WaitingBox);
    // Two taps leave two requests open, and their answers arrive only afterwards. Each answer sets
    // the box, and setting it must not count as a tap: otherwise a new request would go out and
    // the two sides could go on answering each other.
    Tap(WaitingBox);
    ForgetSent();
    for (const auto& [result, tip] : {std::pair(1, "设置自动鼓舞成功！"), {0, "取消成功！"}}) {
        SAutoCampWar answer;
        answer.result = result;
        Receive(answer);
        EXPECT_EQ(PropertyOf(WaitingBox, "Selected"), result == 1 ? "True" : "False");
        EXPECT_EQ(LastTip(), tip);
    }
    EXPECT_TRUE(SentTypes().empty());
}

TEST_F(CZhenyingFightDlgTest, AutomaticCheersAreAlsoOrderedDuringTheWar) {
    OpenRound(1, 119);
    const std::string box = Round + "autocostfightcheck";
    SAutoCampWar answer;
    for (const int on : {1, 0}) {
        ForgetSent();
        Tap(box);
        ASSERT_EQ(Sent<CAutoCampWar>().size(), 1U);
        EXPECT_EQ(Sent<CAutoCampWar>()[0].on, on);
        answer.result = on;
        Receive(answer);
    }

    answer.result = 1;
    Receive(answer);
    ForgetSent();
    Tap(box);
    // The server's last word is still that cheering is on. The first tap asks for the opposite,
    // the second returns to what already holds, so one request is enough.
    Tap(box);
    EXPECT_EQ(Sent<CAutoCampWar>().size(), 1U) << "the role still cheers";
}

TEST_F(CZhenyingFightDlgTest, TheServersWordAboutAutomaticCheersCountsWhileItIsClosed) {
    SetAnswers(Answers::Off);
    SSendCampWarState state = State(1, 119);
    SAutoCampWar answer;
    // Receiving the view opens the page, and both boxes must then show the word that came while it
    // was closed. Nothing may be sent by setting them. The page is closed again so that the next
    // word also arrives without it.
    const auto expectAsItOpens = [&](const std::string& selected) {
        ForgetSent();
        Receive(View());
        for (const std::string& box : {WaitingBox, Round + "autocostfightcheck"})
            EXPECT_EQ(WindowOf(box).getProperty("Selected"), selected) << box;
        EXPECT_TRUE(Sent<CAutoCampWar>().empty());
        CZhenyingFightDlg::CloseDialog();
    };
    state.autoFight = 1;
    Receive(state);
    expectAsItOpens("True");
    answer.result = AutoCheerResults::NoMoney;
    Receive(answer);
    EXPECT_EQ(LastTip(), "");
    expectAsItOpens("False");
    answer.result = AutoCheerResults::On;
    Receive(answer);
    expectAsItOpens("True");

    SetAnswers(Answers::On);
    // Another role enters, and the setting remembered for the first must not carry over to it.
    Enter("captain");
    SetAnswers(Answers::Off);
    expectAsItOpens("False");
}

TEST_F(CZhenyingFightDlgTest, RankingsHaveMedalsAndWholeRoleIds) {
    Open<CZhenyingFightDlg>();
    Tap("zhenying/case/down");
    EXPECT_EQ(TextsOf("*zhenyingzhanitem/back/name1").size(), 6u);
    EXPECT_EQ(TextsOf("*zhenyingzhanitem/back/name").front(), "Fallowport");
    EXPECT_EQ(TextsOf("*zhenyingzhanitem/back/name1").front(), "Yorick");
    EXPECT_FALSE(IsShown("zhenying/case/down"));
    Tap("zhenying/case/image/rankgroup/playerrank");
    // The role is not in the list, so the title says that it is outside the first fifty.
    EXPECT_EQ(TextOf("zhenying/case/image/rankgroup/title/paihangnum"), "50名以外");

    SGetCampWarRank lists;
    // Rank 3 is shown as a picture and rank 4 as a number, which is why the texts below contain 4
    // alone. The second entry has the player's own id, and its rank goes into the title.
    lists.roles = {{3, LargeId, L"Ada", 99, 1, 50, 9},
                   {4, Role().role.roleId, L"Me", 1, 9106, 4, 30}};
    Receive(lists);
    EXPECT_TRUE(IsShown("0zhenyingzhanitem/back/artnum3"));
    EXPECT_EQ(TextsOf("*zhenyingzhanitem/back/num"), Texts{"4"});
    EXPECT_EQ(TextsOf("*zhenyingzhanitem/back/name"), (Texts{"Ada", "Me"}));
    EXPECT_EQ(TextsOf("*zhenyingzhanitem/back/toptext1"), (Texts{"50", "4"}));
    EXPECT_EQ(TextsOf("*zhenyingzhanitem/back/levelnumber"), (Texts{"9", "30"}));
    EXPECT_FALSE(IsShown("*zhenyingzhanitem/back/name1")) << "only a camp has a leader";
    EXPECT_EQ(LastTip(), "");
    EXPECT_EQ(TextOf("zhenying/case/image/rankgroup/title/paihangnum"), "4");
    // An empty ranking gives a tip here because its page is open.
    Receive(SGetCampWarRank());
    EXPECT_EQ(LastTip(), MessageText(446));

    Receive(lists);
    SetAnswers(Answers::Off);
    Tap("0zhenyingzhanitem/back/checkzhenrong");
    EXPECT_EQ(Sent<CWatchRole>().at(0).roleId, LargeId);
}

TEST_F(CZhenyingFightDlgTest, EachRankingHasItsOwnRowsAndBeginsAtItsTop) {
    // The altered colour of this hero selects the frame wupinkuang1 checked further down.
    Alter(item::GetcheroconfigTableInstance(), 9102).color = 1;
    OpenRound(1, 119);
    SGetCampWarRank lists;
    // One message carries both rankings, and the open page picks its own. Twelve rows are more
    // than the view holds, so the list can be scrolled.
    for (int rank = 1; rank <= 12; ++rank) {
        lists.camps.push_back({rank, 4, 77, 5, L"Dan", 9102, 12});
        lists.roles.push_back({rank, 20 + rank, L"Ada", 1, 9106, 50, 30});
    }
    lists.roles.back().roleId = Role().role.roleId;
    Tap("zhenying/case/down");
    EXPECT_EQ(Sent<CGetCampWarRank>().back().page, 1);
    EXPECT_EQ(TextOf("zhenying/case/name"), "Ranking");
    EXPECT_EQ(TextOf("zhenying/case/up"), " \n \nCamp War");
    Receive(lists);
    EXPECT_EQ(Filled::In("zhenying/case/image"), R"(/case/image/infocase: shown
/case/image/infocase/recent: 0
/case/image/rankgroup: shown
/case/image/rankgroup/title/paihangnum: hidden
/case/image/rankgroup/title/paihantext: hidden
/case/image/rankgroup/zhenyingrank: Selected=True
/case/image/weikaiqi: hidden
/case/image/zhandou/zimage/zhenyingzhaninfo/nextzhenyingtime2: 0
)");
    // Rows are counted from 0, so this is rank 2, which still has a picture. Row 3 further down is
    // rank 4 and has a number.
    EXPECT_EQ(Filled::In("1zhenyingzhanitem"), R"(/back/artnum2: shown
/back/item/small: icon=rolehead/9102
/back/levelnumber: 12
/back/name: Duskfen
/back/name1: Dan
/back/num: hidden
/back/toptext1: 77
/back/zhenyingicon: Image=newbattle11/camp4
)");
    EXPECT_EQ(GUI::PropertyHelper::imageToString(
                  CellOf("1zhenyingzhanitem/back/item").GetBackGroundImage()),
              "set:newcontrol11 image:wupinkuang1");
    const std::string list = "zhenying/case/image/rankgroup/ranklist/rankscroll";
    // Moved away from the top first; otherwise the later check for 0 would pass without the list
    // being reset.
    WindowOf(list).setProperty("VertScrollPosition", "1");
    Tap("zhenying/case/image/rankgroup/playerrank");
    EXPECT_EQ(Sent<CGetCampWarRank>().back().page, 0);
    Receive(lists);
    EXPECT_EQ(PropertyOf(list, "VertScrollPosition"), "0.000000");
    EXPECT_EQ(Filled::In("zhenying/case/image"), R"(/case/image/infocase: shown
/case/image/infocase/recent: 0
/case/image/rankgroup: shown
/case/image/rankgroup/playerrank: Selected=True
/case/image/rankgroup/title/paihangnum: 12
/case/image/weikaiqi: hidden
/case/image/zhandou/zimage/zhenyingzhaninfo/nextzhenyingtime2: 0
)");
    EXPECT_EQ(Filled::In("3zhenyingzhanitem"), R"(/back/item/small: icon=rolehead/9106
/back/levelnumber: 30
/back/name: Ada
/back/name1: hidden
/back/num: 4
/back/text: hidden
/back/toptext1: 50
/back/zhenyingicon: Image=newbattle11/camp1
)");
}

TEST_F(CZhenyingFightDlgTest, TheCampsRankingCanBeOpenedTwice) {
    Open<CZhenyingFightDlg>();
    // A second visit shows whether the first left something behind that keeps the rows from being
    // built again.
    for (int visit = 0; visit < 2; ++visit) {
        Tap("zhenying/case/down");
        EXPECT_TRUE(IsShown("*zhenyingzhanitem/back/name1"));
        Tap("zhenying/case/up");
        EXPECT_TRUE(IsShown("zhenying/case/image/weikaiqi"));
    }
}

TEST_F(CZhenyingFightDlgTest, TheEndOfAWarLeadsFromAnyPageToItsResult) {
    Allow("citemattr");
    // Row 1 gets a prize whose item is missing. It keeps its place among the five rows, but cannot
    // be bought.
    Alter(game::GetchuodongduihuanTableInstance(), 7).jiangliid = 1;
    Open<CZhenyingFightDlg>();
    Tap("zhenying/case/up");
    EXPECT_EQ(TextsOf("*exchangeitem/buy").size(), 5u);
    EXPECT_FALSE(IsEnabled("1exchangeitem/buy")) << "its item is missing";
    EXPECT_EQ(TextOf("zhenying/case/name"), "Exchange");
    EXPECT_EQ(TextOf("zhenying/case/down"), " \n \nCamp War");
    EXPECT_FALSE(IsShown("zhenying/case/up"));
    EXPECT_EQ(Filled::In("zhenying/case/image"), R"(/case/image/infocase/recent2: 0
/case/image/infocase2: shown
/case/image/rewardgroup: shown
/case/image/weikaiqi: hidden
/case/image/zhandou/zimage/zhenyingzhaninfo/nextzhenyingtime2: 0
)");
    EXPECT_EQ(Filled::In("0exchangeitem"),
              R"(/item: frame=newcontrol11/wupinkuang3 icon=newicon0/1014 number=5
/name: Training Pill
/name11: Cultivates a hero from level 12 on.
Tastes of chalk and ambition.
/time: 200 points
)");
    Tap("0exchangeitem/buy");
    EXPECT_EQ(LastTip(), MessageText(server::refusal::NoPoints));
    SBuyCampWarItem bought;
    bought.counter2 = 31;
    Receive(bought);
    EXPECT_EQ(TextOf("zhenying/*/nextzhenyingtime2"), "31");

    SetAnswers(Answers::Off);
    SSendCampWarEndInfo end;
    // No camp has this number, and the page has to bear it. The prize depends on endValue alone
    // here: the button is open at 1 and closed at 0. These messages also lead from the exchange to
    // the result page.
    end.winner.camp = -3;
    end.endValue = 1;
    Receive(end);
    EXPECT_TRUE(IsEnabled("zhenying/*/choosebutton"));
    end.endValue = 0;
    Receive(end);
    EXPECT_FALSE(IsEnabled("zhenying/*/choosebutton")) << "there is no prize";
    end.endValue = 1;
    end.counter1 = 77;
    end.counter2 = 88;
    Receive(end);
    EXPECT_EQ(TextOf("zhenying/case/image/infocase/recent2"), "77");
    EXPECT_EQ(TextOf("zhenying/*/nextzhenyingtime2"), "88");
    EXPECT_EQ(TextOf("zhenying/case/name"), "Camp War");
    EXPECT_TRUE(IsShown("zhenying/case/up"));
    EXPECT_TRUE(IsEnabled("zhenying/*/choosebutton"));

    end.winner.camp = 2;
    end.bestRole = {1, LargeId, L"Ada", 2, 9106, 1, 1};
    Receive(end);
    // The same result twice must leave the page as one would.
    Receive(end);
    EXPECT_EQ(Filled::In("zhenying/case/image"), R"(/case/image/infocase/recent2: 77
/case/image/infocase2: shown
/case/image/weikaiqi/flag/bigicon: Image=newbattle11/camp1
/case/image/weikaiqi/flag/choosebutton: Disabled=False
/case/image/weikaiqi/flag/kaiqitime: 00:..
/case/image/weikaiqi/flag/zhenyingwinimage/name: Ada
/case/image/weikaiqi/right/flag/tu: Image=newcontrol13/camp2big
/case/image/weikaiqi/roleimage1: Image=roleandmonster5/9106
/case/image/zhandou/zimage/zhenyingzhaninfo/nextzhenyingtime2: 88
)");
    Tap("zhenying/*/choosebutton");
    EXPECT_EQ(Sent<CGetCampWarPrize>().size(), 1U);
    // Locked by the tap, before an answer, so the prize is asked for once.
    EXPECT_FALSE(IsEnabled("zhenying/*/choosebutton"));
    Tap("zhenying/*/roleimage1");
    ASSERT_EQ(Sent<CWatchRole>().size(), 1u);
    EXPECT_EQ(Sent<CWatchRole>()[0].roleId, LargeId);

    end.endValue = 4;
    Receive(end);
    Open<CZhenyingFightChooseDlg>();
    EXPECT_TRUE(IsShown("zhenyingchoosenew/*/camp4bonus"));
}

TEST_F(CZhenyingFightDlgTest, ALateViewLeavesThePageThatWasTurnedMeanwhile) {
    // The view requested on opening is held back while the pages are turned to the exchange, to
    // the war and to the exchange again. When it arrives late it may fill in the points, but must
    // not turn the page. The end of a war may do so.
    SetAnswers(Answers::Held);
    Open<CZhenyingFightDlg>();
    Tap("zhenying/case/up");
    Tap("zhenying/case/down");
    Tap("zhenying/case/up");
    SetAnswers(Answers::On);
    EXPECT_TRUE(IsShown("0exchangeitem"));
    EXPECT_NE(TextOf("zhenying/*/nextzhenyingtime2"), "") << "the points that it costs";
    Receive(SSendCampWarEndInfo());
    EXPECT_TRUE(IsShown("zhenying/case/image/weikaiqi")) << "a war has ended";
}

TEST_F(CZhenyingFightDlgTest, ACallOverTheChangeOfTheRoundLeavesTheClockRight) {
    Open<CZhenyingFightDlg>();
    Wait(21'000);
    // The numbers fit a war that starts after about twenty seconds with rounds of 120: the second
    // ends at 260, and after 21 + 200 seconds some 39 are left. That is also less than ninety, so
    // cheering is closed.
    PlayAtOnce("background\n wait 200000\n foreground");
    Frames(5);
    EXPECT_EQ(TextOf(Round + "zhenyingzhaninfo/round"), "第2/5轮");
    EXPECT_EQ(TextOf(Countdown).substr(0, 4), "00:3");
    EXPECT_FALSE(IsEnabled(Round + "guwu")) << "its battle has begun";
}

TEST_F(CZhenyingFightDlgTest, ACallInTheMiddleOfABattleKeepsItsLog) {
    Open<CZhenyingFightDlg>();
    Wait(21'000);
    Seconds(60);
    const std::string log = TextOf(Log);
    // Two empty logs would be equal as well, so the comparison below means something only if
    // fights have been told. The fifteen seconds away stay within the same round, whose log must
    // not be cleared on return.
    ASSERT_NE(log, "");
    PlayAtOnce("background\n wait 15000\n foreground");
    Frames(5);
    EXPECT_EQ(TextOf(Log), log);
}

TEST_F(CZhenyingFightDlgTest, ACallLeavesTheListsOpen) {
    Open<CZhenyingFightDlg>();
    Tap("zhenying/case/up");
    PlayAtOnce("background\n wait 15000\n foreground");
    Frames(5);
    EXPECT_TRUE(IsShown("0exchangeitem"));
}

TEST_F(CZhenyingFightDlgTest, AViewOfTheWarLeavesTheExchangeOpen) {
    OpenRound(1, 119);
    Tap("zhenying/case/up");
    // Unlike the message about the end of a war, a view updates the war page without bringing it
    // to the front.
    Receive(View());
    EXPECT_TRUE(IsShown("0exchangeitem"));
    EXPECT_FALSE(IsShown("zhenying/case/image/zhandou"));
}

TEST_F(CZhenyingFightDlgTest, TellsOfNewOpponentsOnlyWhenARoundHasJustBegun) {
    // A change of round is announced with 119 seconds left but not with 113, when the round is no
    // longer new, nor with 120. OpenRound goes back to round 2 each time, so round 3 is a change
    // in each row.
    for (const auto& [seconds, isNew] : {std::pair(113, false), {120, false}, {119, true}}) {
        OpenRound(2, 60);
        Receive(State(3, seconds));
        EXPECT_EQ(LastTip(), isNew ? "更换对战阵营！" : "") << seconds;
    }
}

TEST_F(CZhenyingFightDlgTest, AsksForTheWholeViewWhenAWarBeginsAndWhenItEnds) {
    OpenRound(4, 10);
    // The rows continue from round 4 and build on each other. The view is requested on the step
    // from 5 to 0 and on that from 0 to 1; from one round to the next the state is enough.
    for (const auto& [round, views] : {std::pair(5, 0U), {0, 1U}, {1, 1U}, {2, 0U}}) {
        ForgetSent();
        Receive(State(round, 110));
        EXPECT_EQ(Sent<CGetCampWarMainView>().size(), views) << round;
    }
}

TEST_F(CZhenyingFightDlgTest, AfterAWarThatEndsUnderTheRankingTheWayBackIsTheSame) {
    OpenRound(5, 10);
    Tap("zhenying/case/down");
    // The war ends while the ranking is open. The upper button must still lead back to the war
    // page, not to the exchange, which it opens from there.
    Receive(State(0, 300));
    Tap("zhenying/case/up");
    EXPECT_EQ(TextOf("zhenying/case/name"), "Camp War");
}

TEST_F(CZhenyingFightDlgTest, ItsEndIsToldToWhoeverHasLeft) {
    Open<CZhenyingFightDlg>();
    Frames(3);
    EXPECT_EQ(PropertyOf("maincontrol/zhenyingzhan", "Selected"), "True");
    Open<CMainInterfaceNewDlg>();
    EXPECT_EQ(PropertyOf("maincontrol/zhenyingzhan", "Selected"), "False");
    Receive(SSendCampWarEndInfo());
    EXPECT_TRUE(IsShown("zhenying"));
}

TEST_F(CZhenyingFightDlgTest, ItsEndLeavesWhoeverMayNotJoinWhereHeIs) {
    // One level below the one that unlocks the camp war, so the same message must neither open the
    // page nor show a tip.
    MainRole().GetRoleDetail().level = static_cast<int16_t>(UnlockLevel(Feature::CampWar) - 1);
    Receive(SSendCampWarEndInfo());
    EXPECT_TRUE(IsShown("maininterface"));
    EXPECT_EQ(LastTip(), "");
}

TEST_F(CZhenyingFightDlgTest, TheWarGoesOnOverALostConnection) {
    Open<CZhenyingFightDlg>();
    Wait(21'000);
    Tap(Round + "go");
    Reconnect();
    // After the new connection the role does not tap the button again. That it stays hidden and
    // the counter has left 0 shows that the role is still taking part in the second round.
    Wait(120'000);
    Open<CZhenyingFightDlg>();
    EXPECT_EQ(TextOf(Round + "zhenyingzhaninfo/round"), "第2/5轮");
    EXPECT_FALSE(IsShown(Round + "go"));
    EXPECT_NE(TextOf("zhenying/case/image/infocase/recent"), "0");
}

}  // namespace
