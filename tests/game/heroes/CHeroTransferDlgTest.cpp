/*
 * Plays a hero's cultivation being passed on to another hero, from the choice of a receiver to the
 * changed values. The tests give the role a hero, open the dialog with that giver and a receiver
 * or null, then tap and read back window texts and hero values. The giver's numbers are written to
 * the server's hero and reach the client through a refresh, so this must happen before the dialog
 * opens.
 */
#include "game/heroes/CHeroTransferDlg.h"

#include "tests/game/Filled.h"
#include "tests/game/heroes/HeroesFixture.h"

using namespace dravel::gsp;

namespace {

using CHeroTransferDlgTest = HeroesFixture;

constexpr const char* Ok = "militarytransfer/case/ok";

TEST_F(CHeroTransferDlgTest, CultivationPassesToTheChosenHero) {
    const int giver = Give(Oddry);
    Hero& grown = server::ownHero(Role(), giver);
    grown.xiulianTimes = 16;
    grown.xiulianAttack = 25;
    server::refreshHero(Role(), grown);
    Frames();
    const int attack = HeroOf(SefaInTroop)->getAttack();

    Open<CHeroTransferDlg>().InitData(HeroOf(giver), nullptr);
    // The giver's 16 cultivations count as used here and come back to it with the transfer, so 100
    // becomes 116 below.
    EXPECT_EQ(TextOf("militarytransfer/case/tips/list1"), "100");
    EXPECT_FALSE(IsEnabled(Ok));
    Tap("militarytransfer/case/add");
    TapRow("*militarychooseitem/check", "Sefa");
    Tap("militarychoose/sure");
    Wait(1000);
    Picture("transfer");
    Tap(Ok);
    // The receiver gains exactly the 25 points of attack set on the giver, measured from the value
    // read before the dialog opened.
    EXPECT_EQ(HeroOf(SefaInTroop)->getAttack(), attack + 25);
    EXPECT_EQ(TextOf("militarytransfer/case/tips/list1"), "116");
    EXPECT_EQ(TextOf("militarytransfer/case/addname"), "");
}

TEST_F(CHeroTransferDlgTest, ForgetsAReceiverThatGoesAndClosesWithItsGiver) {
    const int giver = Give(Oddry);
    const int receiver = Give(Kelda);
    Open<CHeroTransferDlg>().InitData(HeroOf(giver), HeroOf(receiver));
    TakeAway(receiver);
    EXPECT_FALSE(IsEnabled(Ok));
    TakeAway(giver);
    EXPECT_FALSE(IsShown("militarytransfer"));
}

TEST_F(CHeroTransferDlgTest, ShowsWhoGivesAndWhoReceives) {
    const int giver = Give(Iskar, 2);
    Open<CHeroTransferDlg>().InitData(HeroOf(giver), HeroOf(SefaInTroop));
    EXPECT_EQ(Filled::In("militarytransfer"),
              R"(/case/add: frame=newcontrol11/wupinkuang5 icon=rolehead/9102
/case/addname: Sefa
/case/color: Image=newbutton1/purle
/case/color1: 5 Image=newbutton1/orange
/case/item: frame=newcontrol11/wupinkuang4 icon=rolehead/9301
/case/level: 30
/case/level1: 30
/case/name: Iskar
/case/step: 2
/case/step1: 0
/case/tips/list: 30
/case/tips/list1: 87
)");
    Tap("militarytransfer/case/cansel");
    EXPECT_TRUE(IsShown("military"));
    EXPECT_FALSE(IsShown("militarytransfer"));
}

}  // namespace
