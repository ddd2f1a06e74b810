/*
 * Tests the screen that shows the heroes of the troop one at a time, with their skills, equipment
 * and bonds. OpenLineup() opens it, Head() names the cells by which a hero is selected, and Hero()
 * reads who is selected now. Several tests leave for a chooser or another dialog and check that
 * the way back ends at the same hero. State is changed in two places: through Role() on the
 * server, followed by a refresh and some frames, or through MainRole() in the client alone, where
 * the server keeps its own view.
 */
#include "game/heroes/troop/CMyBattleHerosDlg.h"

#include <gmock/gmock.h>

#include <cmath>

#include "demo/server/Stats.h"
#include "game/shell/ui/CGameUImanager.h"
#include "game/shell/ui/CIconManager.h"
#include "GUI/include/elements/ItemCell.h"
#include "GUI/include/PropertyHelper.h"
#include "tests/game/Filled.h"
#include "tests/game/heroes/equipment/EquipmentScreens.h"
#include "util/StringCover.h"

using namespace dravel::gsp;

namespace {

constexpr int Tamsel = 9106;
using Texts = std::vector<std::string>;

class CMyBattleHerosDlgTest : public EquipmentScreens {
protected:
    CMyBattleHerosDlg& OpenLineup() {
        // Init() fills the screen after it has opened, and the reference is taken from the
        // singleton only then.
        Open<CMyBattleHerosDlg>().Init();
        return *CMyBattleHerosDlg::m_sSingletonDlg;
    }
    static std::string Head(int cell) {
        return "roleinformation/case/headback/list/head" + std::to_string(cell);
    }
    std::string Hero() { return TextOf("roleinformation/case/role/name"); }
    static GUI::String PictureOf(int heroId) {
        return GUI::PropertyHelper::imageToString(
            CIconManager::GetInstance()->GetRoleHeadByID(heroId));
    }
    // A cell beckons when at least one effect plays on it, which is how the screen invites the
    // player to fill it.
    bool Beckons(const std::string& cell) {
        return !CGameUImanager::GetInstance()->getUIEffectsByWindow(&WindowOf(cell)).empty();
    }
};

TEST_F(CMyBattleHerosDlgTest, ShowsAHeroWithItsThingsAndBonds) {
    OpenLineup();
    EXPECT_EQ(PropertyOf("maincontrol/zhenxing", "Selected"), "True");
    Tap(Head(1));
    EXPECT_EQ(Hero(), "Pell");
    EXPECT_EQ(TextOf("roleinformation/case/score"), std::to_string(TroopAt(1).battleValue));
    EXPECT_EQ(TextOf("roleinformation/case/role/lv"), TextOf(Head(1) + "/lv"));
    EXPECT_EQ(WindowOf("roleinformation/case/headback/list/chosen").getXPosition(),
              WindowOf(Head(1)).getXPosition());
    // The expected values come from the server's own calculation, so this also checks that client
    // and server agree. They are rounded because the windows show whole numbers.
    const server::Stats stats = server::statsOf(Role(), TroopAt(1));
    for (const auto& [window, value] : {std::pair("hp", stats.army),
                                        {"attack", stats.attack},
                                        {"defent", stats.defence},
                                        {"nei", stats.wisdom}})
        EXPECT_EQ(TextOf(std::string("roleinformation/case/role/") + window),
                  std::to_string(std::lround(value)));
    EXPECT_FALSE(Beckons("roleinformation/case/skill1"));
    EXPECT_TRUE(Beckons("roleinformation/case/skill2"));
    // The names of the slots follow a pattern: skill0 to skill2 are skills, while a further 1
    // marks equipment, so skill11 is the armour and name11 its name. The empty skill2 has a
    // background as its icon and no number. The bonds differ by colour: mid0 and mid1 have
    // FFFFE326, the rest are white.
    EXPECT_EQ(Filled::In("roleinformation"), R"(/case/di: AlwaysOnTop=True
/case/headback/list/head0: frame=newcontrol11/wupinkuang4 icon=rolehead/9106
/case/headback/list/head0/lv: 30
/case/headback/list/head0/step: hidden
/case/headback/list/head1: frame=newcontrol11/wupinkuang4 icon=rolehead/9107
/case/headback/list/head1/lv: 30
/case/headback/list/head1/step: hidden
/case/headback/list/head2: frame=newcontrol11/wupinkuang4 icon=rolehead/9108
/case/headback/list/head2/lv: 30
/case/headback/list/head2/step: hidden
/case/headback/list/head3: frame=newcontrol11/wupinkuang5 icon=rolehead/9101
/case/headback/list/head3/lv: 30
/case/headback/list/head3/step: hidden
/case/headback/list/head4: frame=newcontrol11/wupinkuang5 icon=rolehead/9102
/case/headback/list/head4/lv: 30
/case/headback/list/head4/step: hidden
/case/mid0: Dorrin, Sefa TextColours=FFFFE326
/case/mid1: Brannoc TextColours=FFFFE326
/case/mid2: Wren TextColours=FFFFFFFF
/case/mid3: Weapon TextColours=FFFFFFFF
/case/mid4: Mount TextColours=FFFFFFFF
/case/mid5: Book TextColours=FFFFFFFF
/case/name0: Warm Hands
/case/name01: Forgefire Hammer
/case/name1: Ember Arrow
/case/name11: Forgefire Plate
/case/name21: Forgefire Ram
/case/role: Image=roleback0/0
/case/role/attack: 431
/case/role/defent: 331
/case/role/hp: 3591
/case/role/image: Image=roleandmonster6/9107
/case/role/lv: 30
/case/role/name: Pell
/case/role/nei: 366
/case/role/pinzhi: Image=newbutton1/purle
/case/score: 6667
/case/skill0: frame=newcontrol11/wupinkuang4 icon=newicon1/1402 number=1
/case/skill01: frame=newcontrol11/wupinkuang4 icon=newicon0/1124 number=15
/case/skill1: frame=newcontrol11/wupinkuang4 icon=newicon1/1403 number=1
/case/skill11: frame=newcontrol11/wupinkuang4 icon=newicon0/1125 number=15
/case/skill2: frame=newcontrol11/wupinkuang1 icon=newcontrol11/wupindi
/case/skill21: frame=newcontrol11/wupinkuang4 icon=newicon0/1126 number=15
)");
    Picture("roleinformation");
    Tap("roleinformation/case/role/image");
    // rfind() with position 0 looks at the very beginning, so the text must start with these
    // words.
    EXPECT_EQ(TextOf("roleinformation/yuanfentxt").rfind("Dorrin and Sefa in the troop", 0), 0u);
    Picture("roleinformation-bonds");
    Tap("roleinformation/case/fateClose");
    EXPECT_FALSE(IsShown("roleinformation/yuanfenback"));

    // The hundreds digit of a hero's id is its camp. Tamsel's 9106 gives 9106 / 100 % 10 = 1, so a
    // role of camp 2 differs from it.
    MainRole().GetRoleDetail().camp = 2;
    Tap(Head(0));
    EXPECT_EQ(TextOf("roleinformation/case/mid0"), "Dorrin");
    const std::string star = "roleinformation/background/title/star";
    EXPECT_TRUE(IsShown(star + "1") && IsShown(star + "2"));
    EXPECT_FALSE(IsShown(star + "3")) << "it belongs to another camp";
}

TEST_F(CMyBattleHerosDlgTest, AnEmptySlotIsFilledAndAFilledOneChanged) {
    const int book = Give(5417);
    const int own = TroopAt(2).skillKeys.front();
    const std::string name = ws2s(MainRole().GetItemByKey(BagTypes::Skills, book)->m_strName);
    OpenLineup();
    Tap(Head(2));
    Tap("roleinformation/case/skill2");
    // The chooser leaves out what the selected hero already holds, though it does offer the things
    // of other heroes.
    EXPECT_THAT(TextsOf("*equipsaleitem/already"),
                testing::Not(testing::Contains("Held by Dorrin")));
    Tap(RowOf("equipsaleitem", name) + "/check");
    Tap("equipsale/sure");
    EXPECT_EQ(TextOf("roleinformation/case/name2"), name);
    // skillKeys lacks the hero's own skill. The window skill1 therefore shows its first entry and
    // skill2 its second, which is where the book has gone.
    EXPECT_EQ(TroopAt(2).skillKeys, (std::list{own, book}));

    Tap("roleinformation/case/skill0");
    EXPECT_FALSE(IsEnabled("equiptips/change")) << "it is the hero's own skill";
    Tap("equiptips/cast");
    Tap("roleinformation/case/skill1");
    Tap("equiptips/change");
    // The book chosen for skill1 already sits in skill2. The two change places, so that no skill
    // is lost or held twice.
    Tap(RowOf("equipsaleitem", name) + "/check");
    Tap("equipsale/sure");
    EXPECT_EQ(TroopAt(2).skillKeys, (std::list{book, own}));
    // The key is copied now, because afterwards the armour belongs to another place.
    const int plate = TroopAt(0).armourKey;
    Tap("roleinformation/case/skill11");
    Tap("equiptips/change");
    TapRow("*equipsaleitem/check", "Held by Tamsel");
    Tap("equipsale/sure");
    EXPECT_EQ(TroopAt(2).armourKey, plate);
    for (const auto& [button, dialog] :
         {std::pair("strong", "equipstrong"), {"strong1", "equipcast"}}) {
        // The tips have to be opened again in each pass, since the pass before ended on the
        // lineup.
        Tap("roleinformation/case/skill11");
        Tap(std::string("equiptips/") + button);
        EXPECT_TRUE(IsShown("topcontrol/base")) << "it shows what the player can pay";
        Tap(std::string(dialog) + "/case/cansel");
        EXPECT_EQ(Hero(), "Dorrin") << dialog;
    }
}

TEST_F(CMyBattleHerosDlgTest, CultivationAndTheChooserLeadBackToTheSameHero) {
    OpenLineup();
    Tap(Head(2));
    Tap("roleinformation/peiyang");
    Play("tap-text Back");
    EXPECT_EQ(Hero(), "Dorrin");
    EXPECT_FALSE(IsShown("militarystrong"));

    Tap("roleinformation/change");
    Tap("militarychoose/cansel");
    EXPECT_EQ(Hero(), "Dorrin");
}

TEST_F(CMyBattleHerosDlgTest, ALockedPlaceTellsItsLevelAndAFreeOneBeckons) {
    Enter("newcomer");
    OpenLineup();
    EXPECT_TRUE(Beckons(Head(1)));
    EXPECT_FALSE(Beckons(Head(2)));
    std::vector<GUI::String> pictures;
    for (int place = 0; place < 5; ++place)
        pictures.push_back(GUI::PropertyHelper::imageToString(CellOf(Head(place)).GetImage()));
    const GUI::String lock = "set:newcontrol10 image:lock";
    // The first place is taken, the second is free and shows nothing, and the other three are
    // locked. The tip below names level 5 as the one that opens the third.
    EXPECT_THAT(pictures, testing::ElementsAre(PictureOf(Tamsel), "", lock, lock, lock));
    EXPECT_EQ(TextsOf("roleinformation/case/headback/list/head*/lv"), Texts{"1"});
    Tap(Head(2));
    EXPECT_EQ(LastTip(), MessageText(39, {L"5"}));
    EXPECT_EQ(Hero(), "Tamsel");
    Picture("roleinformation-new");

    // Sliding on from the last hero must keep the selection and not reach the free place.
    CMyBattleHerosDlg::m_sSingletonDlg->SlideTo(false);
    Frames(3);
    EXPECT_EQ(Hero(), "Tamsel") << "there is no other yet";
    const int second = server::giveHero(Role(), 9305).heroKey;
    Frames(3);
    // A free place has no hero to select, so the tap opens the chooser at once.
    Tap(Head(1));
    Tap("0militarychooseitem/check");
    Tap("militarychoose/sure");
    // Positions count from 0 here, so this is the second place.
    EXPECT_EQ(MainRole().GetHeroKeyInTroopListByPos(1), second);
}

TEST_F(CMyBattleHerosDlgTest, TheSelectionFallsBackWhenItsPlaceGoes) {
    dravel::gsp::Hero& hero = server::ownHero(Role(), TroopAt(4).heroKey);
    hero.evolution = 1;
    server::refreshHero(Role(), hero);
    OpenLineup().SelectCell(4);
    EXPECT_TRUE(IsShown(Head(4) + "/step"));
    // Removes the selected place behind the screen's back. The hero stays with the role, which is
    // why the chooser can offer it again below.
    Role().role.troops.pop_back();
    server::refreshTroops(Role());
    Frames(2);
    EXPECT_EQ(Hero(), "Tamsel");
    EXPECT_TRUE(Beckons(Head(4)));
    EXPECT_FALSE(CellOf(Head(4)).GetImage());
    // The level and the step are children of the cell and have to go along with the picture.
    EXPECT_FALSE(IsShown(Head(4) + "/*"));

    Tap(Head(4));
    Tap("0militarychooseitem/check");
    Tap("militarychoose/sure");
    EXPECT_EQ(Role().role.troops.size(), 5u);
}

TEST_F(CMyBattleHerosDlgTest, ShowsFiveHeroesOfALongerTroopAndLeadsToItsEditor) {
    // The sixth place exists in the client only. Five levels are expected, one for each cell, and
    // the editor must still open.
    MainRole().GetRoleDetail().troops.push_back(TroopAt(0));
    for (const char* button : {"btnsyuanfen", "case/headback/list/peiyuanbtn"}) {
        OpenLineup();
        EXPECT_EQ(TextsOf("roleinformation/case/headback/list/head*/lv").size(), 5u);
        Tap(std::string("roleinformation/") + button);
        EXPECT_TRUE(IsShown("teamoperation")) << button;
        EXPECT_EQ(PropertyOf("maincontrol/zhenxing", "Selected"), "False");
    }
}

TEST_F(CMyBattleHerosDlgTest, SlidesOneHeroAtATimeAndStopsAtTheEnds) {
    CMyBattleHerosDlg& lineup = OpenLineup();
    // The order matters: the first step tries to go back from the first hero and must stay there,
    // the next two go forward and back by one.
    for (const auto& [previous, hero] :
         {std::pair{true, "Tamsel"}, {false, "Pell"}, {true, "Tamsel"}}) {
        lineup.SlideTo(previous);
        Frames(3);
        EXPECT_EQ(Hero(), hero);
    }
    lineup.HandleBigHeroClicked();
    EXPECT_EQ(TextOf("militaryinformation/name"), "Tamsel");
    OpenLineup().HandleChangeFormationClicked();
    EXPECT_TRUE(IsShown("teamoperation"));
}

TEST_F(CMyBattleHerosDlgTest, TheButtonForViceHeroesFadesOutAndInAgain) {
    CMyBattleHerosDlg& lineup = OpenLineup();
    lineup.SlideTo(true);
    // The steps build on one another, so the order of the pairs is part of the test: 2.1 seconds
    // lead to 0.3 the first time and to 0.5 the second, as the fade starts from another point.
    for (const auto& [seconds, alpha] :
         {std::pair(0.7F, 0.9F), {2.1F, 0.3F}, {3.5F, 0.9F}, {0.8F, 0.9F}, {2.1F, 0.5F}}) {
        lineup.run(seconds);
        EXPECT_NEAR(WindowOf("roleinformation/btnsyuanfen").getAlpha(), alpha, 0.001);
    }
}

TEST_F(CMyBattleHerosDlgTest, AnUnknownHeroLeavesNoGapAndTheRightPlaceIsChanged) {
    // The client forgets Pell while the troop still lists that key. The cells close up, so the
    // second cell now shows Dorrin.
    MainRole().GetHeroColumn().RemoveHero(TroopAt(1).heroKey);
    OpenLineup();
    Tap(Head(1));
    EXPECT_EQ(Hero(), "Dorrin");
    SetAnswers(Answers::Off);
    Tap("roleinformation/change");
    Tap("0militarychooseitem/check");
    Tap("militarychoose/sure");
    ASSERT_EQ(Sent<hero::CSwitchHero>().size(), 1u);
    // Places in the request count from 1. Dorrin stands third in the troop though second on the
    // screen, so sending the number of the cell would replace the wrong hero.
    EXPECT_EQ(Sent<hero::CSwitchHero>()[0].place, 3);
}

}  // namespace
