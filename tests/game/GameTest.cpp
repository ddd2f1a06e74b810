// What the game does when a role enters the world.
#include "game/home/shared/CShowItemsDlg.h"
#include "game/home/shared/Screens.h"
#include "game/role/CItem.h"
#include "game/shell/CGameApplication.h"
#include "game/shell/CNetConnection.h"
#include "game/social/CTypeshareDlg.h"
#include "game/stages/CJuqingDlg.h"
#include "protocols/Role.h"
#include "protocols/Stage.h"
#include "tests/game/ScreenTest.h"

using namespace dravel::gsp;

namespace {

using GameTest = ScreenTest;

// Covers both ways of counting: five days pass while the role is away, then single days pass while
// it is in the world.
TEST_F(GameTest, AMonthCardLosesADayEachDayAndCanThenBeBoughtAgain) {
    RoleDetail& role = Enter("veteran").role;
    role.monthCard = CardTypes::Month;
    role.monthCardDays = 7;
    Connect("veteran");
    // Of the 7 days, 5 pass before the role enters again, which leaves the 2 that are checked
    // below.
    Wait(5 * server::World::Day);
    Enter("veteran");
    // A reference, so the checks in the loop see the current values, and each change of the clock
    // starts from the time set before.
    const RoleDetail& shown = MainRole().GetRoleDetail();
    ASSERT_EQ(shown.monthCardDays, 2);
    SetAnswers(Answers::Off);
    // From 2 days the card goes to 1 and to 0. The third round makes sure that it stays at 0.
    for (const int left : {1, 0, 0}) {
        // The server may set the clock back over midnight. Then the same day begins again.
        for (const int64_t change : {server::World::Day, -server::World::Day, server::World::Day}) {
            // Forward, back and forward again make one day in total. Counting both steps forward
            // would take the card from 2 to 0 in the first round instead of to 1.
            MainRole().SetServerTime(shown.serverTime + change);
            Frames();
        }
        EXPECT_EQ(shown.monthCardDays, left);
        EXPECT_EQ(shown.monthCard, left > 0 ? CardTypes::Month : CardTypes::None);
        EXPECT_EQ(shown.monthCardFlag1, left > 0) << "the day's gift";
        EXPECT_EQ(shown.monthCardFlag2, left == 0) << "the purchase";
    }
}

TEST_F(GameTest, NothingLiesOverThePageAfterALostConnection) {
    Enter("veteran");
    CItem pack;
    pack.InitBaseInfo(3803);
    CShowItemsDlg::ShowPack(pack);
    CTypeshareDlg::Share(CTypeshareDlg::Hero, L"Sefa");
    Frames(3);
    // Both must be open first, or their absence after the reconnection would prove nothing.
    EXPECT_TRUE(IsShown("showitems") && IsShown("typeshare"));
    Reconnect();
    EXPECT_FALSE(IsShown("showitems") || IsShown("typeshare"));
}

TEST_F(GameTest, TheStoryEndsWithTheConnection) {
    Enter("veteran");
    Show(&CJuqingDlg::onInitDataWithRecord, 1091);
    Frames();
    EXPECT_TRUE(IsShown("juqing"));
    // The script waits for "network" before it ends, so the story is checked only after the loss
    // has had its effect.
    PlayAtOnce("lose-connection\n until network");
    EXPECT_FALSE(IsShown("juqing"));
}

TEST_F(GameTest, AnotherRoleEntersItsOwnCampOutOfABattle) {
    Enter("veteran");
    stage::CFightStageBattle fight;
    fight.battleId = 1011;
    SendToServer(fight);
    Frames(10);
    // Without a running battle, the rest would only test an ordinary entry.
    ASSERT_EQ(GetGameApplication()->GetGameState(), CGameApplication::StateBattle);
    // The camp is set before the master enters, because `countryInd` has to follow the new role on
    // entry.
    RoleOf("master").role.camp = 5;
    Enter("master");
    EXPECT_EQ(GetGameApplication()->GetGameState(), CGameApplication::StateWorld);
    EXPECT_TRUE(IsShown("maininterface"));
    EXPECT_EQ(countryInd, 5);
}

}  // namespace
