// What the game does when a role enters the world.
#include "game/home/shared/CShowItemsDlg.h"
#include "game/home/shared/Screens.h"
#include "game/role/CItem.h"
#include "game/social/CTypeshareDlg.h"
#include "protocols/Role.h"
#include "tests/game/ScreenTest.h"

using namespace dravel::gsp;

namespace {

using GameTest = ScreenTest;

TEST_F(GameTest, AMonthCardLosesADayEachDayAndCanThenBeBoughtAgain) {
    RoleDetail& role = Enter("veteran").role;
    role.monthCard = CardTypes::Month;
    role.monthCardDays = 7;
    Connect("veteran");
    Wait(5 * server::World::Day);
    Enter("veteran");
    const RoleDetail& shown = MainRole().GetRoleDetail();
    ASSERT_EQ(shown.monthCardDays, 2);
    SetAnswers(Answers::Off);
    for (const int left : {1, 0, 0}) {
        Wait(server::World::Day);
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
    EXPECT_TRUE(IsShown("showitems") && IsShown("typeshare"));
    Reconnect();
    EXPECT_FALSE(IsShown("showitems") || IsShown("typeshare"));
}

}  // namespace
