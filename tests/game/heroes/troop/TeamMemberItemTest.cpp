// The dialogs that choose the troop's captain and its other members. They use the same kind of row.
#include "game/heroes/troop/ChooseTeamLeaderDlg.h"
#include "game/heroes/troop/ChooseTeamMatesDlg.h"
#include "game/home/shared/Screens.h"
#include "game/shell/CNetConnection.h"
#include "game/shell/ui/CIconManager.h"
#include "GUI/include/elements/ItemCell.h"
#include "tests/game/ScreenTest.h"

using namespace dravel::gsp;

namespace {

using TeamMemberItemTest = ScreenTest;

// The change is made in the server's record and sent with refreshHero, so the row can be compared
// with what the client then holds.
TEST_F(TeamMemberItemTest, AMateBecomesTheCaptain) {
    Enter("veteran");
    // The position in the troop is also the prefix of the row's name: the captain at position 0
    // has row 0, and this mate at position 2 has row 2.
    const int mate = MainRole().GetHeroKeyInTroopListByPos(2);
    Hero& dorrin = server::ownHero(Role(), mate);
    dorrin.evolution = 1;
    server::refreshHero(Role(), dorrin);
    Frames(3);
    Open<ChooseTeamLeaderDlg>();
    // The present captain's row is the one that cannot be chosen. It carries the flag instead.
    EXPECT_FALSE(IsEnabled("0XuanZeDuiZhangItemButtonItem"));
    EXPECT_FALSE(IsEnabled("0XuanZeDuiZhangItem/checkbox"));
    EXPECT_TRUE(IsShown("0XuanZeDuiZhangItem/TLFlag"));
    EXPECT_FALSE(IsShown("2XuanZeDuiZhangItem/TLFlag"));
    const CHero& hero = *MainRole().GetHeroColumn().GetHeroByKey(mate);
    for (const auto& [name, value] : {std::pair("ZhanDouLiScore", hero.getScore()),
                                      {"CardLevel", hero.getLevel()},
                                      {"Attack", hero.getAttack()},
                                      {"HP", hero.getArmy()},
                                      {"defence", hero.getDefend()},
                                      {"intelligent", hero.getWisdom()}})
        EXPECT_EQ(TextOf(std::string("2XuanZeDuiZhangItem/") + name), std::to_string(value));
    EXPECT_EQ(TextOf("2XuanZeDuiZhangItem/name"), "Dorrin");
    EXPECT_EQ(PropertyOf("2XuanZeDuiZhangItem/PinZhiIcon", "Image"), "set:newbutton1 image:orange");
    EXPECT_EQ(PropertyOf("2XuanZeDuiZhangItem/PinJieIcon", "Image"),
              "set:maincontrol21 image:cheng1new");
    EXPECT_EQ(CellOf("2XuanZeDuiZhangItem/CardIcon").GetImage(),
              CIconManager::GetInstance()->GetRoleHeadByID(hero.m_nID));
    EXPECT_EQ(TextsOf("2XuanZeDuiZhangItem/star*").size(),
              size_t(MainRole().GetHeroStarNum(&hero)));
    Tap("2XuanZeDuiZhangItemButtonItem");
    EXPECT_EQ(Sent<hero::CAddCaptain>().size(), 1u);
    EXPECT_EQ(MainRole().GetHeroKeyInTroopListByPos(0), mate);
    // The mate takes the first place without adding a member: the troop still has five.
    EXPECT_EQ(MainRole().GetRoleDetail().troops.size(), 5u);
    EXPECT_TRUE(IsShown("maininterface"));
    Open<ChooseTeamMatesDlg>();
    EXPECT_EQ(PropertyOf("1XuanZeDuiZhangItem/checkbox", "Selected"), "True");
}

// The request goes straight to the server, past the dialog, so it is the server's own check that
// must keep the hero out.
TEST_F(TeamMemberItemTest, AHerosOtherSelfCannotJoinItsTroop) {
    constexpr int OtherSefa = 9403;
    hero::CAddCaptain request;
    request.heroKey = server::giveHero(Enter("veteran"), OtherSefa).heroKey;
    SendToServer(request);
    Frames(3);
    EXPECT_FALSE(server::isInTroop(Role(), request.heroKey));
}

TEST_F(TeamMemberItemTest, TwinsAreListedOnceAndOneMateTooManyIsRefused) {
    server::Player& role = RoleOf("newcomer");
    role.role.level = 5;
    // Four heroes are given, but the two of 9305 share one row. With the hero that a newcomer
    // starts with, that makes 1 + 3 = 4 rows.
    for (const int id : {9305, 9305, 9405, 9505}) server::giveHero(role, id);
    Enter("newcomer");
    Open<ChooseTeamMatesDlg>();
    Wait(1000);
    EXPECT_EQ(TextsOf("*XuanZeDuiZhangItem/name").size(), 4u);

    // At level 5 there is room for two mates. The taps on rows 1 and 2 are accepted and the third
    // is refused, so the troop that Ok saves has the captain and two mates, three in all.
    for (const char* row : {"1", "2", "3"}) Tap(row + std::string("XuanZeDuiZhangItemButtonItem"));
    EXPECT_EQ(LastTip(), MessageText(429));
    EXPECT_EQ(PropertyOf("3XuanZeDuiZhangItem/checkbox", "Selected"), "False");
    Tap("XuanZeDuiYuan/case/imageback/Ok");
    EXPECT_EQ(MainRole().GetRoleDetail().troops.size(), 3u);
}

TEST_F(TeamMemberItemTest, NeitherListKeepsAHeroThatHasGone) {
    Enter("newcomer");
    // The frames let the server's message arrive and the open dialog rebuild its rows before they
    // are counted.
    const auto rows = [this] {
        Frames(10);
        return TextsOf("*XuanZeDuiZhangItem/name").size();
    };
    const int first = server::giveHero(Role(), 9305).heroKey;
    const int second = server::giveHero(Role(), 9405).heroKey;
    Open<ChooseTeamLeaderDlg>();
    // The newcomer's own hero and the two gifts make three rows. Each hero taken while a dialog is
    // open must cost one row, down to the last.
    EXPECT_EQ(rows(), 3u);
    server::takeHeroes(Role(), {first});
    EXPECT_EQ(rows(), 2u);
    Open<ChooseTeamMatesDlg>();
    server::takeHeroes(Role(), {second});
    EXPECT_EQ(rows(), 1u);

    server::giveHero(Role(), 9405);
    // The evolution sets this hero apart from its twin, so the count is 1 + 2 = 3, where equal
    // twins would give 2.
    Hero& grown = server::giveHero(Role(), 9405);
    grown.evolution = 1;
    server::refreshHero(Role(), grown);
    EXPECT_EQ(rows(), 3u) << "twins of different colours are both listed";
}

}  // namespace
