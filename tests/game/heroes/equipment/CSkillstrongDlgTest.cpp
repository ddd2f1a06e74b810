/*
 * Plays through the dialog that trains a skill with spare skill books, tapping windows by name and
 * reading their texts back. The usual path is InitData() with a way, a key and the materials
 * chosen so far, then the chooser equipsale, then ok, which sends the request, and cansel, which
 * leads back. The key is that of a skill item for FromList and FromLineup, but that of a hero for
 * FromOwnSkill and FromHeroCard. EquipmentScreens first empties the bags of what nobody wears, so
 * that row numbers and sums can be foreseen.
 */
#include "game/heroes/equipment/CSkillstrongDlg.h"

#include "game/heroes/CHeroInfoDlg.h"
#include "game/shell/ui/CGameUImanager.h"
#include "GUI/include/elements/ItemCell.h"
#include "tests/game/heroes/equipment/EquipmentScreens.h"

using namespace dravel::gsp;

namespace {

using CSkillstrongDlgTest = EquipmentScreens;

TEST_F(CSkillstrongDlgTest, SixMaterialsAtMostTrainASkill) {
    const int skill = Give(Book);
    Open<CSkillstrongDlg>().InitData(FromList, skill, {}, 0);
    EXPECT_FALSE(IsEnabled("skillstrong/case/ok"));
    Tap("skillstrong/case/item0");
    EXPECT_EQ(LastTip(), MessageText(42));

    server::giveItem(Role(), Book, 7);
    Tap("skillstrong/case/item0");
    // Seven rows are tapped but six may be chosen, so row 6 stays unchecked. Six books at 80 each
    // make the 480 below.
    for (int row = 0; row < 7; ++row) Tap(std::to_string(row) + "equipsaleitem/check");
    EXPECT_EQ(PropertyOf("6equipsaleitem/check", "Selected"), "False");
    Tap("equipsale/sure");
    EXPECT_EQ(TextOf("skillstrong/case/give"), "480");
    Tap("skillstrong/case/ok");
    EXPECT_EQ(TextOf("skillstrong/case/lv"), "2");
    // Level 2 takes 450 (443 + 7 in the next test). A need of 50 means that 400 of the 480 were
    // carried over into it.
    EXPECT_EQ(TextOf("skillstrong/case/need"), "50");
    EXPECT_FALSE(IsEnabled("skillstrong/case/ok"));
    Tap("skillstrong/case/cansel");
    EXPECT_TRUE(IsShown("0equipitem") && !IsShown("equip/horse"));
}

TEST_F(CSkillstrongDlgTest, ShowsTheNextLevelAndEmptiesTheCellsOfWhatWasUsed) {
    const int skill = Give(Book, 2);
    Open<CSkillstrongDlg>().InitData(FromList, skill, {Give(Book), Give(Book)}, 0);
    // Each cell is either filled, or invites the player to fill it.
    const auto filledCells = [this] {
        std::string filled;
        for (const std::string cell : {"item0", "item1", "item2", "add0", "add1", "add2"}) {
            GUI::ItemCell& window = CellOf("skillstrong/case/" + cell);
            if (window.GetImage()) filled += cell + " ";
            // Exactly one of the two must hold. With two materials, item0 and item1 have a picture
            // and the other four cells have the effect.
            EXPECT_NE(window.GetImage() != nullptr,
                      CGameUImanager::GetInstance()->IsWindowHaveEffect(&window));
        }
        return filled;
    };
    EXPECT_EQ(filledCells(), "item0 item1 ");
    EXPECT_EQ(TextsOf("skillstrong/tips/attr*"),
              (std::vector<std::string>{"LV2", "LV3", "162", " 168(+6)"}));
    EXPECT_EQ(TextOf("skillstrong/case/need"), "443");
    // SetLevel() stored 7 towards the next level, so 450 - 7 = 443 is still needed. The bar's
    // fraction is read back as text, hence the tolerance.
    EXPECT_NEAR(std::stof(PropertyOf("skillstrong/case/progress", "CurrentProgress")), 7. / 450,
                0.0001);
    Tap("skillstrong/case/ok");
    EXPECT_EQ(filledCells(), "");
    EXPECT_EQ(TextOf("skillstrong/case/give"), "0");
}

TEST_F(CSkillstrongDlgTest, LeadsBackToWhereItCameFrom) {
    const Troop& dorrin = TroopAt(2);
    const struct {
        int way, key;
        std::string back, hero;
    } ways[] = {{FromList, Give(Book), "equip", ""},
                {FromLineup, dorrin.skillKeys.front(), "roleinformation/case/role/name", "Dorrin"},
                {FromOwnSkill, dorrin.heroKey, "roleinformation/case/role/name", "Dorrin"},
                {FromHeroCard, dorrin.heroKey, "militaryinformation/name", "Dorrin"}};
    // FromHeroCard has to stay last, because the check after the loop looks at the hero card that
    // its pass leaves open.
    for (const auto& way : ways) {
        SCOPED_TRACE(way.way);
        Open<CSkillstrongDlg>().InitData(way.way, way.key, {}, CHeroInfoDlg::FromList);
        Tap("skillstrong/case/cansel");
        EXPECT_EQ(TextOf(way.back), way.hero);
        EXPECT_FALSE(CSkillstrongDlg::m_sSingletonDlg);
    }
    EXPECT_TRUE(IsShown("militaryinformation/energy")) << "the card has its buttons again";
}

TEST_F(CSkillstrongDlgTest, TheChooserShowsEarlierMaterialsAndItsCancelDropsThem) {
    const int skill = Give(Book);
    // The key 9999 adds nothing to the sum. The 7 in it is what SetLevel() stored in the other
    // book.
    Open<CSkillstrongDlg>().InitData(FromList, skill, {9999, Give(Book + 1, 3)}, 0);
    EXPECT_EQ(TextOf("skillstrong/case/give"), std::to_string(160 + 450 + 7));
    Picture("skillstrong");
    Tap("skillstrong/case/add2");
    EXPECT_EQ(PropertyOf("0equipsaleitem/check", "Selected"), "True");
    Tap("equipsale/cansel");
    EXPECT_EQ(TextOf("skillstrong/case/give"), "0");
}

TEST_F(CSkillstrongDlgTest, AMaterialBeyondTheFirstPageStaysChosen) {
    const int skill = Give(Book);
    const int last = Give(Book + 1);
    for (int i = 0; i < 24; ++i) server::giveItem(Role(), Book);
    Frames(2);
    Open<CSkillstrongDlg>().InitData(FromList, skill, {last}, 0);
    Tap("skillstrong/case/item1");
    Tap("0equipsaleitem/check");
    Tap("equipsale/sure");
    Tap("skillstrong/case/ok");
    // One key is the material passed to InitData(), the other is the row just checked. A chooser
    // that kept no more than its visible page would send one.
    EXPECT_EQ(Sent<item::CLevelUpSkillItem>().at(0).materialKeys.size(), 2u);
}

TEST_F(CSkillstrongDlgTest, TrainsAHerosOwnSkillAndReturnsToThatHero) {
    Open<CSkillstrongDlg>().InitData(FromOwnSkill, TroopAt(1).heroKey, {}, 0);
    Give(Book, 2);
    Tap("skillstrong/case/item0");
    Tap("0equipsaleitem/check");
    Tap("equipsale/sure");
    Tap("skillstrong/case/ok");
    EXPECT_EQ(Sent<item::CLevelUpBindSkill>().size(), 1u);
    EXPECT_EQ(TextOf("skillstrong/case/lv"), "2");
    Tap("skillstrong/case/cansel");
    EXPECT_EQ(TextOf("roleinformation/case/role/name"), "Pell");
}

TEST_F(CSkillstrongDlgTest, ASkillThatHasGoneIsNeitherShownNorSent) {
    const int skill = Give(Book);
    Open<CSkillstrongDlg>().InitData(FromList, skill, {Give(Book)}, 0);
    // The material stays in the bag, so that the missing request is due to the missing skill
    // alone.
    Take(BagTypes::Skills, skill);
    EXPECT_EQ(TextOf("skillstrong/case/addname"), "");
    EXPECT_FALSE(IsShown("skillstrong/tips/attr*"));
    Tap("skillstrong/case/ok");
    EXPECT_TRUE(Sent<item::CLevelUpSkillItem>().empty());
}

}  // namespace
