// Tests of the class Screens, in which the game and the demo's server run together.
#include <gmock/gmock.h>

#include "demo/server/Fight.h"
#include "game/heroes/equipment/CMainPackDlg.h"
#include "game/home/CChangenameDlg.h"
#include "game/role/CMainRoleDataManager.h"
#include "game/shell/CGameApplication.h"
#include "game/shell/CNetConnection.h"
#include "GUI/include/Window.h"
#include "protocols/Attr.h"
#include "protocols/Role.h"
#include "protocols/Stage.h"
#include "tests/game/ScreenTest.h"

using namespace dravel::gsp;
using server::Currency;
using testing::HasSubstr;
using testing::ThrowsMessage;

namespace {

using ScreensTest = ScreenTest;

CMainRoleDataManager& RoleData() {
    return *CMainRoleDataManager::GetInstance();
}

// The two refusals come from different steps of Tap(): a disabled window can still be scrolled
// into view and fails the check after that, while a hidden one is not found at all.
TEST_F(ScreensTest, WhatAPlayerCannotTapFails) {
    Enter();
    Open<CChangenameDlg>();
    const auto tap = [&] { Tap("randomname2/ok"); };
    WindowOf("randomname2/ok").setEnabled(false);
    EXPECT_THAT(tap, ThrowsMessage<std::exception>(HasSubstr("disabled")));
    WindowOf("randomname2/ok").setVisible(false);
    EXPECT_THAT(tap, ThrowsMessage<std::exception>(HasSubstr("not visible")));
}

TEST_F(ScreensTest, ARowIsInViewAsSoonAsItsPageHasSlidIn) {
    Enter("master");
    Open<CMainPackDlg>().InitData(CMainPackDlg::Items);
    Frames();
    // IsInView() runs frames until the row stands still, so no wait for the sliding page is needed
    // here.
    EXPECT_TRUE(IsInView("0mainpackitem"));
    Wait(1000);
    EXPECT_TRUE(IsShown("20mainpackitem"));
    // The row exists further down the list. Being shown is therefore not enough for a finger to
    // reach it.
    EXPECT_FALSE(IsInView("20mainpackitem"));
}

TEST_F(ScreensTest, AnErrorThatTheGameCatchesFails) {
    Enter();
    // The binding must live until the message has been handled. The game catches the handler's
    // exception, and the error surfaces as a flaw in the frames that Receive() runs.
    const MessageBinding broken = onMessage<attr::SRefreshSoul>(
        [](const auto&) { throw std::runtime_error("a broken handler"); });
    EXPECT_THAT([&] { Receive(attr::SRefreshSoul()); },
                ThrowsMessage<std::exception>(HasSubstr("a broken handler")));
}

TEST_F(ScreensTest, TheGameWaitsForAnAnswerThatIsHeldAndARefusalEndsTheWait) {
    Enter();
    // The server handles the request and refuses it, but the refusal stays in the queue, so the
    // game goes on waiting.
    SetAnswers(Answers::Held);
    SendToServer(stage::CEnterStage());
    Wait(1000);
    EXPECT_TRUE(IsWaiting());
    SetAnswers(Answers::On);
    EXPECT_FALSE(IsWaiting());

    // The request is logged although the server never gets it. Turning answers on again does not
    // send it later, so the role keeps its name.
    SetAnswers(Answers::Off);
    CChangeName request;
    request.name = L"Unheard";
    SendToServer(request);
    SetAnswers(Answers::On);
    EXPECT_EQ(Sent<CChangeName>().at(0).name, request.name);
    EXPECT_EQ(Role().role.roleName, L"Old Tam");
}

TEST_F(ScreensTest, TheGameFollowsTheServerThroughHoursReconnectsAndAccounts) {
    server::Player& role = Enter("master");
    server::take(role, Currency::Stamina, 50);
    server::giveItem(role, 3001, 1500);
    server::takeItems(role, 3001, 1000);
    Wait(2 * server::World::Hour);
    // Of the 50 points taken, 20 have come back after two hours, which leaves the role 30 below
    // its maximum.
    EXPECT_EQ(RoleData().GetRoleDetail().tili, RoleData().GetMaxTili() - 30);
    EXPECT_EQ(RoleData().GetItemNumByBaseID(BagTypes::Items, 3001), server::countItems(role, 3001));
    // Both clocks are compared in milliseconds, with some room because time passes in whole
    // frames.
    EXPECT_NEAR(RoleData().GetRoleDetail().serverTime, World().now(), 100);

    Reconnect();
    EXPECT_FALSE(IsShown("network"));
    for (const Hero& hero : role.role.heroes)
        ASSERT_NEAR(RoleData().GetHeroColumn().GetHeroByKey(hero.heroKey)->GetStats().attack,
                    server::statsOf(role, hero).attack, 1);

    // Must come before Enter(), which would create the role with the default hero. Enter() then
    // finds this role, whose hero 9406 decides the camp.
    RoleOf("Nora", 9406);
    Enter("Nora");
    EXPECT_EQ(RoleData().GetRoleDetail().camp, 4);
}

TEST_F(ScreensTest, TheGamePlaysABattleOfTheServerToItsEnd) {
    constexpr int Boss = 11014;
    // The server computes the whole battle first. The game then only plays the resulting script,
    // which it receives like any other message.
    server::Battle battle{server::sideOf(Enter()), server::npcWaves(Boss, 45, 3, 5)};
    for (int helper = 0; helper < 3; ++helper)
        battle.own.add(server::captainOf(*World().rivals()[helper]));
    const server::Outcome outcome = server::runBattle(battle, World().dice);
    ASSERT_FALSE(outcome.script.demos3.empty());

    const auto isFighting = [] {
        return GetGameApplication()->GetGameState() == CGameApplication::StateBattle;
    };
    Receive(outcome.script);
    ASSERT_TRUE(isFighting());
    // Waits in steps of a second of game time and gives up after 600, so that a battle that never
    // ends fails the test.
    for (int second = 0; second < 600 && isFighting(); ++second) Wait(1000);
    EXPECT_FALSE(isFighting());
}

}  // namespace
