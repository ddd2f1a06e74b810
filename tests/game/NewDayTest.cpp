// A page that stays open over midnight shows the new day, and the player's actions still work.
#include <set>
#include <tuple>

#include "game/events/CEventDlg.h"
#include "game/home/CMainInterfaceNewDlg.h"
#include "game/home/shared/Screens.h"
#include "game/social/CMsglistDlg.h"
#include "protocols/Attr.h"
#include "protocols/Chips.h"
#include "protocols/Friends.h"
#include "tests/game/AllScreensTest.h"
#include "tests/game/IsOpen.h"
#include "tests/game/PageLooks.h"

namespace {

// Each test puts a page on the screen, moves the game across a change of day and checks what the
// page shows or what the game sends. There are two clocks, the server's world and the server time
// kept by the main role, and the tests set them apart to decide which side begins the day first.
// PassMidnight lets the game lead by half a second, while MissMidnight leaves it behind with
// answers switched off. Texts and marks to be compared must therefore be read before or after
// these helpers, according to the day they belong to.
class NewDayTest : public AllScreensTest {
protected:
    void PassMidnight() {
        Wait(World().untilNext(server::World::Day) - 5000);
        MainRole().SetServerTime(World().now() + 500);  // as if the phone's clock ran ahead
        Wait(10'000);
    }
    // Afterwards it is still yesterday for the game, which has missed what the server said of the
    // new day. Ten seconds later its own day begins.
    void MissMidnight() {
        Wait(World().untilNext(server::World::Day) - 5000);
        // At this moment the server has 5 s left and the game 15 s. After the wait below, the
        // server is 5 s into the new day and the game still 5 s short of it, so a further wait of
        // 10 s in a test crosses the game's own midnight.
        MainRole().SetServerTime(World().now() - 10'000);
        SetAnswers(Answers::Off);
        Wait(10'000);
        SetAnswers(Answers::On);
    }
};

TEST_F(NewDayTest, APageThatStaysOpenIsAsTheSamePageAnew) {
    // These pages are left out, because they differ when they are opened anew: the result of a
    // training is doubled on Wednesdays, and the advice after a battle is random.
    const std::set<std::string> tellOfThePast = {"confirm4", "battlelose"};
    for (const Screen& screen : AllScreens()) {
        if (tellOfThePast.count(screen.layout)) continue;
        SCOPED_TRACE(screen.layout);
        OpenScreen(screen);
        PassMidnight();
        const Looks page = LooksOfAll();
        if (!screen.isOpen()) continue;  // it closes by itself
        // The same page is opened again on the new day, so whatever the first one failed to
        // refresh shows up as a difference.
        OpenScreen(screen);
        Wait(6000);
        ExpectSame(page, LooksOfAll());
        screen.close();
    }
}

TEST_F(NewDayTest, TheActivitiesDoNotNeedTheServerToBeginIt) {
    const std::string signIn = "event/case/qiandao/three/button";
    Open<CEventDlg>().Init();
    Play("tap 1eventitem/item\n tap " + signIn + "\n tap battlereward/sure\n gone battlereward");
    EXPECT_FALSE(IsEnabled(signIn));
    MissMidnight();
    EXPECT_FALSE(IsEnabled(signIn));
    // What was sent up to now is dropped before the game's own midnight, which falls within the
    // next wait.
    ForgetSent();
    Wait(10'000);
    EXPECT_TRUE(IsEnabled(signIn));
    SendAgain();
    Frames(3);
    EXPECT_TRUE(IsShown(signIn)) << "the server may tell of it as well";
}

TEST_F(NewDayTest, FightsAreBackThoughTheServerDoesNotTell) {
    dravel::gsp::attr::SRefreshBiwu ladder;
    ladder.usedFights = 3;
    dravel::gsp::chips::msg::SGetChipsInfo fragments;
    fragments.fights = 3;
    const std::tuple<std::string, const aio::Protocol&, std::string> cases[] = {
        {"tianti", ladder, "tianti/case/num1"},
        {"suipiannew", fragments, "suipian/case1/qiangduoshuliang"}};
    for (const auto& [layout, used, fightsLeft] : cases) {
        for (const Screen& screen : AllScreens())
            if (screen.layout == layout) OpenScreen(screen);
        const std::string all = TextOf(fightsLeft);
        MissMidnight();
        // The three used fights arrive while it is still yesterday for the game. The text must
        // first differ from the full count, or its return to that count after midnight would prove
        // nothing.
        Receive(used);
        EXPECT_NE(TextOf(fightsLeft), all);
        Wait(10'000);
        EXPECT_EQ(TextOf(fightsLeft), all);
    }
}

TEST_F(NewDayTest, MealsThatWereServedInTheBackgroundLeaveNoMark) {
    Open<CEventDlg>().Init();
    Frames(3);
    // The pause ends 5 s after midnight, so the game sleeps through the rest of the day and wakes
    // on the next one.
    const int64_t pause = World().untilNext(server::World::Day) + 5000;
    PlayAtOnce("background\n wait " + std::to_string(pause) + "\n foreground");
    Frames(5);
    EXPECT_TRUE(IsShown("1eventitem/item/Nimg"));
    EXPECT_FALSE(IsShown("0eventitem/item/Nimg"));
}

TEST_F(NewDayTest, ALateViewBringsNoPageBack) {
    const std::set<std::string> comeByThemselves = {"maininterfaceone", "messagetips"};
    for (const Screen& screen : AllScreens()) {
        if (comeByThemselves.count(screen.layout)) continue;
        SCOPED_TRACE(screen.layout);
        OpenScreen(screen);
        Frames(3);
        SetAnswers(Answers::Held);
        // Only the game's clock jumps a day ahead, and the answers to whatever it asks then are
        // held until the page is closed and the home screen is open.
        MainRole().SetServerTime(MainRole().GetRoleDetail().serverTime + server::World::Day);
        Frames();
        EXPECT_FALSE(IsWaiting());
        screen.close();
        Open<CMainInterfaceNewDlg>();
        SetAnswers(Answers::On);
        Frames(5);
        EXPECT_TRUE(IsOpen<CMainInterfaceNewDlg>());
        EXPECT_FALSE(screen.isOpen());
    }
}

TEST_F(NewDayTest, NothingIsAskedBeforeTheRoleIsBack) {
    Open<CMsglistDlg>();
    Play("lose-connection\n frames 1");
    SetAnswers(Answers::Held);
    LogInAgain();
    ForgetSent();
    PlayAtOnce("background\n wait 86400000\n foreground\n frames 3");
    EXPECT_TRUE(SentTypes().empty());
}

TEST_F(NewDayTest, TheIdThatAPlayerTypesIsStillWritten) {
    Open<CMsglistDlg>();
    Wait(World().untilNext(server::World::Day) - 5000);
    Play("tap */typeid\ntype 1000");
    // Forgetting comes after the typing, so the single friend list counted below is the one asked
    // for at midnight. The typed 1000 must survive that refresh, and 42 must still reach the same
    // field.
    ForgetSent();
    Wait(10'000);
    EXPECT_EQ(Sent<dravel::gsp::friends::CFriendList>().size(), 1U);
    PlayAtOnce("type 42");
    EXPECT_EQ(TextOf("*/typeid"), "100042");
}

}  // namespace
