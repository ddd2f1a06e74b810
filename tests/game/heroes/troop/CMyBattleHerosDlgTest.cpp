#include "game/heroes/troop/CMyBattleHerosDlg.h"

#include <gmock/gmock.h>

#include "game/shell/ui/CGameUImanager.h"
#include "tests/game/heroes/equipment/EquipmentScreens.h"
#include "util/StringCover.h"

using namespace dravel::gsp;

namespace {

class CMyBattleHerosDlgTest : public EquipmentScreens {
protected:
    CMyBattleHerosDlg& OpenLineup() {
        Open<CMyBattleHerosDlg>().Init();
        return *CMyBattleHerosDlg::m_sSingletonDlg;
    }
    static std::string Head(int cell) {
        return "roleinformation/case/headback/list/head" + std::to_string(cell);
    }
    std::string Hero() { return TextOf("roleinformation/case/role/name"); }
    bool Beckons(const std::string& cell) {
        return !CGameUImanager::GetInstance()->getUIEffectsByWindow(&WindowOf(cell)).empty();
    }
};

TEST_F(CMyBattleHerosDlgTest, ShowsAHeroWithItsThingsAndBonds) {
    OpenLineup();
    Tap(Head(1));
    EXPECT_EQ(Hero(), "Pell");
    EXPECT_EQ(TextOf("roleinformation/case/score"), std::to_string(TroopAt(1).battleValue));
    EXPECT_EQ(TextOf("roleinformation/case/name0"), "Warm Hands");
    EXPECT_EQ(TextOf("roleinformation/case/name11"), "Forgefire Plate");
    EXPECT_EQ(TextOf("roleinformation/case/name21"), "Forgefire Ram");
    EXPECT_FALSE(Beckons("roleinformation/case/skill1"));
    EXPECT_TRUE(Beckons("roleinformation/case/skill2"));
    EXPECT_EQ(TextOf("roleinformation/case/mid0"), "Dorrin, Sefa");
    EXPECT_NE(PropertyOf("roleinformation/case/mid0", "TextColours").find("FFFFE326"),
              std::string::npos);
    Picture("roleinformation");
    Tap("roleinformation/case/role/image");
    EXPECT_EQ(TextOf("roleinformation/yuanfentxt").rfind("Dorrin and Sefa in the troop", 0), 0u);
    Picture("roleinformation-bonds");
    Tap("roleinformation/case/fateClose");
    EXPECT_FALSE(IsShown("roleinformation/yuanfenback"));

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
    EXPECT_THAT(TextsOf("*equipsaleitem/already"),
                testing::Not(testing::Contains("Held by Dorrin")));
    Tap(RowOf("equipsaleitem", name) + "/check");
    Tap("equipsale/sure");
    EXPECT_EQ(TextOf("roleinformation/case/name2"), name);
    EXPECT_EQ(TroopAt(2).skillKeys, (std::list{own, book}));

    Tap("roleinformation/case/skill1");
    Tap("equiptips/change");
    Tap(RowOf("equipsaleitem", name) + "/check");
    Tap("equipsale/sure");
    EXPECT_EQ(TroopAt(2).skillKeys, (std::list{book, own}));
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
    Tap(Head(3));
    EXPECT_EQ(LastTip(), MessageText(39, {L"5"}));
    EXPECT_EQ(Hero(), "Tamsel");
    Picture("roleinformation-new");
}

TEST_F(CMyBattleHerosDlgTest, TheSelectionFallsBackWhenItsPlaceGoes) {
    OpenLineup().SelectCell(4);
    Role().role.troops.pop_back();
    server::refreshTroops(Role());
    Frames(2);
    EXPECT_EQ(Hero(), "Tamsel");
    EXPECT_TRUE(Beckons(Head(4)));
}

TEST_F(CMyBattleHerosDlgTest, SlidesOneHeroAtATimeAndStopsAtTheEnds) {
    CMyBattleHerosDlg& lineup = OpenLineup();
    for (const auto& [previous, hero] :
         {std::pair{true, "Tamsel"}, {false, "Pell"}, {true, "Tamsel"}}) {
        lineup.SlideTo(previous);
        Frames(3);
        EXPECT_EQ(Hero(), hero);
    }
}

TEST_F(CMyBattleHerosDlgTest, AnUnknownHeroLeavesNoGapAndTheRightPlaceIsChanged) {
    MainRole().GetHeroColumn().RemoveHero(TroopAt(1).heroKey);
    OpenLineup();
    Tap(Head(1));
    EXPECT_EQ(Hero(), "Dorrin");
    SetAnswers(Answers::Off);
    Tap("roleinformation/change");
    Tap("0militarychooseitem/check");
    Tap("militarychoose/sure");
    ASSERT_EQ(Sent<hero::CSwitchHero>().size(), 1u);
    EXPECT_EQ(Sent<hero::CSwitchHero>()[0].place, 3);
}

}  // namespace
