/*
 * Checks the one dialog in which the player picks items for several purposes: to sell, to wear, to
 * carry as a skill, to melt down or to trade. The mode given to InitData sets the title, which
 * items are listed and where cancelling leads, and it also gives the two numbers after it their
 * meaning. The tests tick rows, confirm, and then look at the role on the server or at the message
 * sent. Worn pieces matter throughout: they are left out of a sale but may be swapped between
 * heroes.
 */
#include "game/heroes/equipment/CEquipSaleDlg.h"

#include "tests/game/heroes/equipment/EquipmentScreens.h"

using namespace dravel::gsp;

namespace {

using CEquipSaleDlgTest = EquipmentScreens;
using Texts = std::vector<std::string>;

TEST_F(CEquipSaleDlgTest, SellsWhatNobodyWearsAndWarnsOfWhatIsValuable) {
    Give(4013);
    Give(4004);
    Give(Sword);
    Open<CEquipSaleDlg>().InitData(CEquipSaleDlg::Sell, 0, 0, 0);
    // Only the three spare swords are listed, not the weapons that the troop wears. The rows do
    // not follow the order in which the swords were given.
    EXPECT_EQ(TextsOf("*equipsaleitem/name"),
              (Texts{"Recruit's Sword", "Militia Sword", "Marshal's Sword"}));
    // Nothing is ticked yet, so confirming must not send an empty sale.
    Tap("equipsale/sure");
    EXPECT_TRUE(Sent<item::CSellItem>().empty());
    // A tap anywhere on the row ticks it too, and a plain sword brings no warning. Rows 0 and 2
    // are then sold together, which leaves the Militia Sword.
    Tap("0equipsaleitem");
    EXPECT_EQ(LastTip(), "");
    Tap("2equipsaleitem/check");
    EXPECT_EQ(LastTip(), MessageText(207, {L"Marshal's Sword"}));
    Picture("equipsale");
    const int64_t silver = Role().role.money;
    Tap("equipsale/sure");
    EXPECT_EQ(TextsOf("*equipsaleitem/name"), Texts{"Militia Sword"});
    EXPECT_GT(Role().role.money, silver);
}

TEST_F(CEquipSaleDlgTest, WarnsOfPurpleAndOfRecastPieces) {
    constexpr int BlueSword = 4007, PurpleSword = 4010;
    dravel::gsp::Item& recast = server::ownItem(Role(), BagTypes::Equipment, Give(Sword));
    // The second number is what makes the name end in +1. It turns the plain sword into one worth
    // a warning.
    recast.tips = server::tipsOf(item::EquipItemData{1, 1, 0});
    server::refreshItem(Role(), recast);
    Give(BlueSword);
    Give(PurpleSword);
    Open<CEquipSaleDlg>().InitData(CEquipSaleDlg::Sell, 0, 0, 0);
    // The blue sword, which needs no warning, is tapped first, while no tip has been given that
    // could be mistaken for its own.
    for (const auto& [row, warning] : {std::pair("1", std::string()),
                                       {"0", MessageText(207, {L"Recruit's Sword+1"})},
                                       {"2", MessageText(207, {L"Captain's Sword"})}}) {
        Tap(row + std::string("equipsaleitem/check"));
        EXPECT_EQ(LastTip(), warning);
    }
}

TEST_F(CEquipSaleDlgTest, TheLastChoiceCountsAndWornPiecesChangeHands) {
    // A copy, because the exchange below changes the troop and the old weapon's key is still
    // needed to see where it went.
    const Troop before = TroopAt(1);
    const int wanted = TroopAt(3).weaponKey;
    Open<CEquipSaleDlg>().InitData(CEquipSaleDlg::Wear, 1, before.heroKey, 0);
    Tap("0equipsaleitem/check");
    // Only one piece can be worn, so this tick must take back the one on row 0. The piece belongs
    // to another hero, which the tip tells.
    Tap("3equipsaleitem/check");
    EXPECT_EQ(PropertyOf("0equipsaleitem/check", "Selected"), "False");
    EXPECT_EQ(LastTip(), MessageText(88, {L"Forgefire Hammer"}));
    Tap("equipsale/sure");
    EXPECT_EQ(TroopAt(1).weaponKey, wanted);
    // The fourth hero gets the second hero's old weapon, so neither is left without one.
    EXPECT_EQ(TroopAt(3).weaponKey, before.weaponKey);
    EXPECT_EQ(TextOf("roleinformation/case/role/name"), "Pell");
}

TEST_F(CEquipSaleDlgTest, TellsWhatItIsForAndLeadsBackToWhereItCameFrom) {
    const int sword = Give(Sword), skill = Give(Book), pell = TroopAt(1).heroKey;
    const struct {
        CEquipSaleDlg::Mode mode;
        // The two numbers change with the mode: a place and a hero's key for a skill to carry, an
        // item's key and the way back for material, a bag and the number of the trade for a trade.
        int value, partner;
        std::string title, info, back;
    } purposes[] = {
        {CEquipSaleDlg::Wear, 1, pell, MessageText(28), MessageText(29), "roleinformation"},
        {CEquipSaleDlg::CarrySkill, 1, pell, MessageText(32), MessageText(33), "roleinformation"},
        {CEquipSaleDlg::RecastMaterial, sword, FromList, MessageText(30), MessageText(31),
         "equipcast"},
        {CEquipSaleDlg::SkillMaterials, skill, FromList, MessageText(32), MessageText(33),
         "skillstrong"},
        {CEquipSaleDlg::HeroSkillMaterials, pell, FromOwnSkill, MessageText(32), MessageText(33),
         "skillstrong"},
        {CEquipSaleDlg::Trade, BagTypes::Equipment, 4, MessageText(264), MessageText(265),
         "exchange"},
        {CEquipSaleDlg::Sell, 0, 0, "Sell equipment",
         "Each brings silver, and half of what enhancing it has cost.", "equip"}};
    for (const auto& purpose : purposes) {
        SCOPED_TRACE(purpose.mode);
        Open<CEquipSaleDlg>().InitData(purpose.mode, purpose.value, purpose.partner, 0);
        EXPECT_EQ(TextOf("equipsale/all"), purpose.title);
        EXPECT_EQ(TextOf("equipsale/case/info"), purpose.info);
        Tap("equipsale/cansel");
        EXPECT_TRUE(IsShown(purpose.back));
        // Cancelling must also end the dialog, not merely hide it, before the next purpose opens
        // it again.
        EXPECT_FALSE(CEquipSaleDlg::m_sSingletonDlg);
    }
}

TEST_F(CEquipSaleDlgTest, ATapOnTheCellShowsTheCardAndChoosesNothing) {
    Open<CEquipSaleDlg>().InitData(CEquipSaleDlg::Wear, 1, TroopAt(0).heroKey, 0);
    Tap("0equipsaleitem/item");
    // The card opened from a choice is for looking only, so the item cannot be enhanced from it.
    EXPECT_FALSE(IsEnabled("equiptips/strong"));
    EXPECT_EQ(PropertyOf("0equipsaleitem/check", "Selected"), "False");
}

TEST_F(CEquipSaleDlgTest, AHerosSkillMayChangePlacesButFillsNoFreeOne) {
    const size_t all = MainRole().GetItemsByBag(BagTypes::Skills).size();
    const int carried = static_cast<int>(TroopAt(1).skillKeys.size());
    // The first place is the last one in use, the second the first free one. With two skills
    // carried these are places 1 and 2: place 1 lists all skills, place 2 leaves out the hero's
    // own two.
    for (const int place : {carried - 1, carried}) {
        Open<CEquipSaleDlg>().InitData(CEquipSaleDlg::CarrySkill, place, TroopAt(1).heroKey, 0);
        EXPECT_EQ(TextsOf("*equipsaleitem/name").size(), place < carried ? all : all - carried);
    }
}

TEST_F(CEquipSaleDlgTest, NothingIsSentForAHeroOutsideTheTroop) {
    // No hero of the troop has the key 999. Confirming must send nothing, yet still lead back to
    // the hero's page.
    Open<CEquipSaleDlg>().InitData(CEquipSaleDlg::CarrySkill, 1, 999, 0);
    Tap("0equipsaleitem/check");
    Tap("equipsale/sure");
    EXPECT_TRUE(Sent<hero::CSwitchSkill>().empty());
    EXPECT_TRUE(IsShown("roleinformation"));
}

TEST_F(CEquipSaleDlgTest, ATradeTakesASparePieceOfItsKinds) {
    Give(Jerkin);
    const int sword = Give(Sword);
    // Turned off after the gifts, so that the request stays unanswered and only its contents are
    // checked.
    SetAnswers(Answers::Off);
    // The last argument limits the list to the kinds the trade accepts. The jerkin is spare too
    // but is not among them.
    Open<CEquipSaleDlg>().InitData(CEquipSaleDlg::Trade, BagTypes::Equipment, 4, 0, {Sword, 4104});
    EXPECT_EQ(TextsOf("*equipsaleitem/name"), Texts{"Recruit's Sword"});
    Tap("0equipsaleitem/check");
    Tap("equipsale/sure");
    const auto sent = Sent<item::CRequestTradeItem>();
    ASSERT_EQ(sent.size(), 1u);
    EXPECT_EQ(std::tuple(sent[0].tradeId, int{sent[0].bag}, sent[0].itemKey),
              std::tuple(4, int{BagTypes::Equipment}, sword));
}

}  // namespace
