// What the game does when a role enters the world.
#include "game/home/shared/CShowItemsDlg.h"
#include "game/home/shared/Screens.h"
#include "game/role/CItem.h"
#include "protocols/Role.h"
#include "tests/game/ScreenTest.h"

using namespace dravel::gsp;

namespace {

using GameTest = ScreenTest;

TEST_F(GameTest, AMonthCardLosesADayEachDayAfterALongAbsence) {
    RoleDetail& role = Enter("veteran").role;
    role.monthCard = CardTypes::Month;
    role.monthCardDays = 30;
    Connect("veteran");
    Wait(5 * server::World::Day);
    Enter("veteran");
    ASSERT_EQ(MainRole().GetRoleDetail().monthCardDays, 25);
    SetAnswers(Answers::Off);
    Wait(server::World::Day);
    EXPECT_EQ(MainRole().GetRoleDetail().monthCardDays, 24);
}

TEST_F(GameTest, NoPackLiesOverThePageAfterALostConnection) {
    Enter("veteran");
    CItem pack;
    pack.InitBaseInfo(3803);
    CShowItemsDlg::ShowPack(pack);
    Reconnect();
    EXPECT_FALSE(IsShown("showitems"));
}

}  // namespace
