/*
 * Tests the editor of the troop, in which heroes and their vice heroes are put in order before
 * anything is sent. The edit lives in static members of CTeamOperDlg, m_nShowKeys for the heroes
 * and m_nViceHeroKeys for the vice heroes, so tests can write to it before the dialog opens. The
 * button sure turns the differences into one CSetTroopList, and cansel drops them. Answers::Held
 * delays the server's replies until Answers::On, which lets a test open or edit the troop between
 * a request and its answer. In both arrays -1 stands for nobody.
 */
#include "game/heroes/troop/CTeamOperDlg.h"

#include <gmock/gmock.h>

#include "demo/server/Stats.h"
#include "game/home/shared/Screens.h"
#include "game/shell/CNetConnection.h"
#include "game/shell/ui/CGameUImanager.h"
#include "game/shell/ui/CIconManager.h"
#include "GUI/include/PropertyHelper.h"
#include "tests/game/ScreenTest.h"
#include "util/StringCover.h"

using namespace dravel::gsp;
using testing::Contains;
using testing::ElementsAre;
using testing::Not;

namespace {

constexpr int Stranger = 9305, OtherStranger = 9405;  // heroes outside the troop

class CTeamOperDlgTest : public ScreenTest {
protected:
    void OpenEditor() { Open<CTeamOperDlg>().InitData(CTeamOperDlg::ToHome); }

    int Give(int heroId) {
        // Returns the key of this one hero. Two heroes of the same id have different keys, and the
        // editor works with keys.
        const int key = server::giveHero(Role(), heroId).heroKey;
        Frames(3);
        return key;
    }

    // Returns a copy, so that a test can keep the state of a place and compare it after a save.
    Troop PlaceAt(int place) { return *std::next(Role().role.troops.begin(), place); }

    static std::string NameOf(int key) {
        // The client must know the hero by now, which is why Give() runs some frames before it
        // returns.
        return ws2s(MainRole().GetHeroColumn().GetHeroByKey(key)->m_strName);
    }

    bool Beckons(const std::string& name) {
        return CGameUImanager::GetInstance()->IsWindowHaveEffect(
            &WindowOf("teamoperation/" + name));
    }
};

TEST_F(CTeamOperDlgTest, ShowsWhatTheLevelHasOpened) {
    RoleOf("newcomer").role.level = 5;
    Enter("newcomer");
    OpenEditor();
    // At level 5 three places are open. One is taken by the newcomer's hero, so two are left that
    // ask to be filled.
    EXPECT_EQ(TextsOf("teamoperation/case/memberback1/member*/change").size(), 2u);
    EXPECT_FALSE(Beckons("case/memberback1/member1"));
    EXPECT_TRUE(Beckons("case/memberback1/member3"));
    EXPECT_FALSE(Beckons("case/memberback1/member4"));
    EXPECT_FALSE(Beckons("fujiang1"));
    EXPECT_TRUE(IsEnabled("teamoperation/change3"));
    EXPECT_FALSE(IsEnabled("teamoperation/change4"));
}

TEST_F(CTeamOperDlgTest, EachPlaceShowsItsHeroAndTheViceHeroes) {
    Enter("master");
    const int vice = Give(Stranger), second = Give(OtherStranger);
    CTeamOperDlg::SetViceHero(1, vice, second);
    OpenEditor();
    for (int place = 0; place < 5; ++place) {
        const CHero& hero = *MainRole().GetHeroColumn().GetHeroByKey(int{PlaceAt(place).heroKey});
        // The windows are numbered from 1, the places in the code from 0.
        const std::string number = std::to_string(place + 1);
        EXPECT_EQ(TextOf("teamoperation/name" + number), ws2s(hero.m_strName));
        EXPECT_EQ(PropertyOf("teamoperation/case/memberback1/member" + number, "Image"),
                  GUI::PropertyHelper::imageToString(
                      CIconManager::GetInstance()->GetRoleHeadByID(hero.m_nID)));
        const char* const flags[] = {"white", "green", "blue", "purple", "orange", "gold"};
        // Colours count from 1, so a hero of colour 4 gets flags[3], which is purple, and FFFC00FF
        // as the colour of its name.
        EXPECT_EQ(PropertyOf("teamoperation/case/memberback" + number, "Image"),
                  std::string("set:newcontrol13 image:flag") + flags[hero.m_nColor - 1]);
        const char* const colours[] = {"FFFFFFFF", "FF00FF00", "FF038DEE",
                                       "FFFC00FF", "FFF37302", "FFFFFF00"};
        EXPECT_NE(PropertyOf("teamoperation/name" + number, "TextColours")
                      .find(colours[hero.m_nColor - 1]),
                  std::string::npos);
        // The hundreds digit of the id is the camp: 9305 / 100 = 93, and 93 % 10 = 3.
        const int camp = hero.m_nID / 100 % 10;
        EXPECT_EQ(PropertyOf("teamoperation/case/memberback" + number + "/icon", "Image"),
                  CMainRoleDataManager::GetCampIcon(camp));
        const bool isSecond = place == 1;
        // The name of the window joins place and rank: fujiang21 is the first vice hero of the
        // second place, fujiang22 the second.
        EXPECT_EQ(TextOf("teamoperation/fujiang" + number + "1"), isSecond ? NameOf(vice) : "");
        EXPECT_EQ(TextOf("teamoperation/fujiang" + number + "2"), isSecond ? NameOf(second) : "");
    }
    Tap("teamoperation/sure");
    EXPECT_EQ(MainRole().GetViceHeroKeyByPos(1, 0), vice) << "nothing else was changed";
    EXPECT_EQ(MainRole().GetViceHeroKeyByPos(1, 1), second);
}

TEST_F(CTeamOperDlgTest, ATapOnAFreePlaceFillsTheFirstOneAndALockedOneTakesNobody) {
    RoleOf("newcomer").role.level = 5;
    Enter("newcomer");
    const int hero = Give(Stranger);
    OpenEditor();
    // The fourth place is locked. If this tap opened a chooser, the next one would not find the
    // editor in front.
    Tap("teamoperation/case/memberback1/member4");
    Tap("teamoperation/case/memberback1/member3");
    Tap("0militarychooseitem/check");
    Tap("militarychoose/sure");
    // The third place was tapped, but the second was free too and is filled first, so that the
    // troop has no gap.
    EXPECT_EQ(TextOf("teamoperation/name2"), NameOf(hero));
    Tap("teamoperation/sure");
    EXPECT_EQ(MainRole().GetHeroKeyInTroopListByPos(1), hero);
}

TEST_F(CTeamOperDlgTest, SavesTheEditAndThePlaceKeepsItsEquipment) {
    Enter("veteran");
    const Troop before = PlaceAt(1);
    const int hero = Give(Stranger), vice = Give(OtherStranger);
    // The edit is written before the dialog opens, and opening must not load the saved troop over
    // it.
    CTeamOperDlg::m_nShowKeys[1] = hero;
    CTeamOperDlg::SetViceHero(1, vice, -1);
    OpenEditor();
    EXPECT_TRUE(Beckons("fujiang1"));
    EXPECT_FALSE(Beckons("fujiang2"));
    // The veteran may have two vice heroes, so the areas from the third on are locked. The request
    // below accordingly carries two vice keys.
    EXPECT_FALSE(IsShown("teamoperation/fujiang2/lock"));
    EXPECT_TRUE(IsShown("teamoperation/fujiang3/lock"));

    Tap("teamoperation/sure");

    const auto request = Sent<hero::CSetTroopList>().at(0);
    EXPECT_THAT(request.places, ElementsAre(1, 2, 3, 4, 5));
    EXPECT_THAT(request.viceKeys, ElementsAre(-1, vice));
    // Equipment belongs to the place and not to the hero, so the newcomer takes over the weapon
    // that was there.
    EXPECT_EQ(PlaceAt(1).weaponKey, before.weaponKey);
    EXPECT_EQ(MainRole().GetHeroKeyInTroopListByPos(1), hero);
    EXPECT_EQ(MainRole().GetViceHeroKeyByPos(1, 0), vice);
    EXPECT_TRUE(IsShown("maininterface"));
}

// The forecast has to leave out the bonds with the hero whom the stranger replaces.
TEST_F(CTeamOperDlgTest, TheForecastIsThePowerAfterTheSave) {
    Enter("veteran");
    CTeamOperDlg::m_nShowKeys[1] = Give(Stranger);
    CTeamOperDlg::SetViceHero(0, Give(OtherStranger), -1);
    OpenEditor();
    // The text has to be read before the save, which closes the editor. Afterwards the server's
    // own calculation is the measure.
    const std::string forecast = TextOf("teamoperation/shi");
    EXPECT_NE(forecast, TextOf("teamoperation/total"));
    Tap("teamoperation/sure");
    EXPECT_EQ(forecast, std::to_string(server::powerOf(Role())));
}

// The speed of the hero 9307 lies halfway between two whole numbers here. The game and the server
// have to round it alike.
TEST_F(CTeamOperDlgTest, TheForecastHoldsForAHeroOfAnotherCamp) {
    RoleOf("veteran").role.camp = 4;
    // The hero is given before Enter(), so that the client learns of its evolution on entering and
    // no refresh is needed.
    Hero& hero = server::giveHero(RoleOf("veteran"), 9307);
    hero.evolution = 3;
    const int key = hero.heroKey;
    Enter("veteran");
    CTeamOperDlg::m_nShowKeys[1] = key;
    OpenEditor();
    const std::string forecast = TextOf("teamoperation/shi");
    Tap("teamoperation/sure");
    EXPECT_EQ(forecast, std::to_string(server::powerOf(Role())));
}

TEST_F(CTeamOperDlgTest, OpenedAgainBeforeTheAnswerItKeepsItsEdit) {
    Enter("veteran");
    const int saved = Give(Stranger), edited = Give(OtherStranger);
    CTeamOperDlg::m_nShowKeys[1] = saved;
    OpenEditor();
    SetAnswers(Answers::Held);
    Tap("teamoperation/sure");
    // The editor is opened again while the first save is still on its way, and then gets a new
    // edit.
    OpenEditor();
    CTeamOperDlg::m_nShowKeys[1] = edited;
    // Now the held answer arrives. It must change the saved troop, but neither close the new
    // editor nor overwrite its edit.
    SetAnswers(Answers::On);
    EXPECT_EQ(MainRole().GetHeroKeyInTroopListByPos(1), saved);
    EXPECT_TRUE(IsShown("teamoperation"));
    EXPECT_EQ(CTeamOperDlg::m_nShowKeys[1], edited);
}

TEST_F(CTeamOperDlgTest, AnEditBegunBeforeTheAnswerFollowsTheSavedTroop) {
    Enter("veteran");
    const int sold = Give(Stranger), edited = Give(OtherStranger);
    CTeamOperDlg::m_nShowKeys[1] = sold;
    OpenEditor();
    // The hero of the edit disappears before the save, so the troop that is sent has one place
    // less than the one on the server.
    server::takeHeroes(Role(), {sold});
    Frames(3);
    SetAnswers(Answers::Held);
    Tap("teamoperation/sure");
    CTeamOperDlg::m_nShowKeys[1] = edited;
    OpenEditor();
    Tap("teamoperation/change1");
    // The answer arrives while the chooser lies over the editor. The edit then has to be laid over
    // the shorter troop, or the forecast and the saved power would differ.
    SetAnswers(Answers::On);
    Tap("militarychoose/cansel");
    const std::string forecast = TextOf("teamoperation/shi");
    Tap("teamoperation/sure");
    EXPECT_EQ(MainRole().GetHeroKeyInTroopListByPos(1), edited);
    EXPECT_EQ(forecast, std::to_string(server::powerOf(Role())));
}

TEST_F(CTeamOperDlgTest, ALateChangeOfTheTroopReachesTheOpenEditorAndItsChooser) {
    Enter("veteran");
    const int hero = Give(Stranger), other = Give(OtherStranger);
    const auto heroOf = [](int key) { return MainRole().GetHeroColumn().GetHeroByKey(key); };
    SetAnswers(Answers::Held);
    // Asks the server to put the hero into the third place. The editor opens before the answer, so
    // at first it still holds the old troop.
    UpdateHeroTroopPos(heroOf(hero), 2);
    OpenEditor();
    SetAnswers(Answers::On);
    EXPECT_EQ(TextOf("teamoperation/name3"), ws2s(heroOf(hero)->m_strName));

    const auto offered = [&] { return TextsOf("*militarychooseitem/name"); };
    const std::string name = ws2s(heroOf(other)->m_strName);
    SetAnswers(Answers::Held);
    UpdateHeroTroopPos(heroOf(other), 3);
    Tap("teamoperation/change1");
    EXPECT_THAT(offered(), Contains(name));
    SetAnswers(Answers::On);
    // The chooser offers heroes outside the troop. Once the answer has put this one into the
    // fourth place, the open list has to drop it.
    EXPECT_THAT(offered(), Not(Contains(name)));

    Tap("militarychoose/cansel");
    Tap("teamoperation/sure");
    // Both changes came from the server and are no edit of the player, so there is nothing to
    // send.
    EXPECT_TRUE(Sent<hero::CSetTroopList>().empty());
}

TEST_F(CTeamOperDlgTest, CancelThrowsTheEditAwayAndAnUnchangedTroopIsNotSent) {
    Enter("veteran");
    CTeamOperDlg::m_nShowKeys[0] = Give(Stranger);
    Open<CTeamOperDlg>().InitData(CTeamOperDlg::ToLineup);
    Tap("teamoperation/cansel");
    EXPECT_FALSE(IsShown("teamoperation"));
    EXPECT_TRUE(IsShown("roleinformation"));
    OpenEditor();
    Tap("teamoperation/sure");
    // The edit outlives the dialog in static members. Had cansel left the stranger there, this
    // save would send it.
    EXPECT_TRUE(Sent<hero::CSetTroopList>().empty());
}

TEST_F(CTeamOperDlgTest, AViceHeroMovesButItsTwinIsRefused) {
    Enter("master");
    const int first = Give(Stranger), twin = Give(Stranger), second = Give(OtherStranger);
    const auto& vices = CTeamOperDlg::m_nViceHeroKeys;
    // Both have the same id but different keys. The whole call is refused, so not even the first
    // of them is set.
    CTeamOperDlg::SetViceHero(0, first, twin);
    EXPECT_EQ(vices[0], -1);
    EXPECT_EQ(LastTip(), MessageText(167));

    CTeamOperDlg::SetViceHero(0, first, second);
    // The twin is refused at another place as well, since a hero of its kind is already a vice
    // hero.
    CTeamOperDlg::SetViceHero(1, twin, -1);
    EXPECT_EQ(CTeamOperDlg::GetViceHeroPos(twin), -1);
    // The first vice heroes of the five places come first, then the second ones, so the position
    // is place + 5 * rank: 0 + 5 * 1 = 5.
    EXPECT_EQ(CTeamOperDlg::GetViceHeroPos(second), 5);

    CTeamOperDlg::SetViceHero(1, first, -1);
    // When the first hero moves to the second place, the one left behind moves up from position 5
    // to position 0, so that no place has a second vice hero without a first.
    EXPECT_THAT(vices, ElementsAre(second, first, -1, -1, -1, -1, -1, -1, -1, -1));
}

// A role of level 60 has eight vice heroes, so only the first three places have two.
TEST_F(CTeamOperDlgTest, APlaceChoosesAsManyViceHeroesAsTheLevelAllows) {
    Enter("master");
    const int first = Give(Stranger), second = Give(OtherStranger);
    CTeamOperDlg::SetViceHero(2, first, second);
    // This call must change nothing. If it removed the hero from its old place before checking the
    // number, the chooser below would count one chosen instead of two.
    CTeamOperDlg::SetViceHero(5, first, -1);  // there are only five places
    OpenEditor();
    // Eight vice heroes make one for each of the five places and a second for the first three, so
    // the limit falls from 2 to 1 at the fourth.
    for (const auto& [area, limit, chosen] :
         {std::tuple("fujiang3", "Choose 2 at most.", 2u), {"fujiang4", "Choose 1 at most.", 0u}}) {
        Tap(std::string("teamoperation/") + area);
        EXPECT_EQ(TextOf("militarychoose/case/info"), limit);
        const auto notes = TextsOf("*militarychooseitem/already");
        EXPECT_EQ(size_t(std::count(notes.begin(), notes.end(), "Chosen")), chosen);
        Tap("militarychoose/cansel");
    }
    // The last place is emptied in the edit alone, and Refresh() brings that to the screen. The
    // tap must then leave the editor in front.
    CTeamOperDlg::m_nShowKeys[4] = -1;
    CTeamOperDlg::m_sSingletonDlg->Refresh();
    Tap("teamoperation/fujiang5");
    EXPECT_TRUE(IsShown("teamoperation")) << "a vice hero needs a hero in front";

    Enter("veteran");
    OpenEditor();
    Tap("teamoperation/fujiang3");
    EXPECT_TRUE(IsShown("teamoperation")) << "locked";
}

TEST_F(CTeamOperDlgTest, ThePlacesBelowASoldHeroMoveUpWithTheirViceHeroes) {
    Enter("master");
    const int sold = Give(Stranger), first = Give(OtherStranger), second = Give(9505),
              last = Give(9601);
    CTeamOperDlg::m_nShowKeys[1] = sold;
    CTeamOperDlg::SetViceHero(2, first, second);
    CTeamOperDlg::SetViceHero(4, last, -1);
    OpenEditor();
    server::takeHeroes(Role(), {sold});
    Frames(3);
    Tap("teamoperation/case/memberback1/member5");
    Tap("militarychoose/cansel");  // the last place has become free
    Tap("teamoperation/sure");
    const auto request = Sent<hero::CSetTroopList>().at(0);
    // These are the places of the saved troop, counted from 1. Place 2 is missing, because its
    // hero had been replaced by the one that was sold.
    EXPECT_THAT(request.places, ElementsAre(1, 3, 4, 5));
    // The vice keys follow the new order, in which everything below the gap moves up by one. The
    // first one goes from position 2 to 1, its partner from 7 to 6, and the last from 4 to 3.
    EXPECT_THAT(request.viceKeys, ElementsAre(-1, first, -1, last, -1, -1, second, -1));
}

TEST_F(CTeamOperDlgTest, ANewHeroAloneOrANewViceHeroAloneIsSaved) {
    Enter("veteran");
    const int hero = Give(Stranger), vice = Give(OtherStranger);
    OpenEditor();
    Tap("teamoperation/change4");
    TapRow("*militarychooseitem/check", NameOf(hero));
    Tap("militarychoose/sure");
    EXPECT_EQ(TextOf("teamoperation/name4"), NameOf(hero));
    Tap("teamoperation/sure");
    EXPECT_EQ(MainRole().GetHeroKeyInTroopListByPos(3), hero);

    // The keys of heroes begin at 1. The hero in the first place has this lowest key.
    for (const int key : {Give(9505), 1}) {
        // The first pass replaces the hero in front, the second brings back the one with key 1.
        // Such a low key must still count as a hero.
        CTeamOperDlg::m_nShowKeys[0] = key;
        OpenEditor();
        Tap("teamoperation/sure");
        EXPECT_EQ(MainRole().GetHeroKeyInTroopListByPos(0), key);
    }

    OpenEditor();
    CTeamOperDlg::SetViceHero(1, vice, -1);
    Tap("teamoperation/sure");
    EXPECT_EQ(MainRole().GetViceHeroKeyByPos(1, 0), vice);
}

TEST_F(CTeamOperDlgTest, KeepsASixthPlaceThatItDoesNotShow) {
    Enter("veteran");
    const int sixth = Give(Stranger), vice = Give(OtherStranger);
    Troop place;
    // The place keeps its key in 16 bits, hence the cast.
    place.heroKey = static_cast<int16_t>(sixth);
    MainRole().GetRoleDetail().troops.push_back(place);
    // The edit is static and was filled before the sixth place existed, so it has to be read from
    // the role again.
    CTeamOperDlg::RefreshPosAndKey();
    OpenEditor();
    CTeamOperDlg::SetViceHero(1, vice, -1);
    // The server knows nothing of the sixth place, so only the request is looked at and no answer
    // is awaited.
    SetAnswers(Answers::Off);
    Tap("teamoperation/sure");
    // The sixth hero has no window in the editor but must still be sent, or a save would remove it
    // from the troop.
    EXPECT_THAT(Sent<hero::CSetTroopList>().at(0).heroKeys, ElementsAre(1, 2, 3, 4, 5, sixth));
}

TEST_F(CTeamOperDlgTest, HeroesThatWereSoldLeaveTheEdit) {
    Enter("veteran");
    const int hero = Give(Stranger), vice = Give(OtherStranger);
    CTeamOperDlg::m_nShowKeys[1] = hero;
    CTeamOperDlg::SetViceHero(0, vice, -1);
    OpenEditor();
    server::takeHeroes(Role(), {hero, vice});
    Frames(3);
    Tap("teamoperation/sure");
    const auto request = Sent<hero::CSetTroopList>().at(0);
    // Two places remain for vice heroes, both now empty. The second place is left out, since
    // nobody stands there after the sale.
    EXPECT_THAT(request.places, ElementsAre(1, 3, 4, 5));
    EXPECT_THAT(request.viceKeys, ElementsAre(-1, -1));
}

TEST_F(CTeamOperDlgTest, TheServerRefusesAHeroThatStandsTwice) {
    Enter("veteran");
    // The request is built by hand and goes past the editor, so this tests the server's own check.
    hero::CSetTroopList request;
    request.places = {1, 2};
    request.heroKeys = {PlaceAt(0).heroKey, PlaceAt(0).heroKey};
    SendToServer(request);
    Frames(3);
    EXPECT_EQ(Role().role.troops.size(), 5u);
    // A refusal has to be answered too, or the client would go on waiting.
    EXPECT_FALSE(IsWaiting());
}

}  // namespace
