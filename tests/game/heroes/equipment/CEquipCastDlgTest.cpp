/*
 * Recasts a piece of equipment through taps and checks the requests that reach the server and what
 * the dialog shows afterwards. A recast melts down a second piece of the same kind or, once ok1
 * has been tapped, uses irons, and the two ways send different messages. The tests first put the
 * needed pieces or irons into the bag, then open the dialog with the key of the piece. The last
 * argument of InitData says where the player came from, which decides where cancelling leads.
 */
#include "game/heroes/equipment/CEquipCastDlg.h"

#include "game/shell/ui/CGameUImanager.h"
#include "GUI/include/elements/ItemCell.h"
#include "tests/game/heroes/equipment/EquipmentScreens.h"

using namespace dravel::gsp;

namespace {

using CEquipCastDlgTest = EquipmentScreens;

// Follows the automatic choice of material through several clicks. The two swords at level 1 are
// used up in the order in which they were given, with five seconds between the requests.
TEST_F(CEquipCastDlgTest, PicksOnlyUntouchedPiecesAndTakesOneClickInFiveSeconds) {
    const int sword = Give(Sword, 20);
    // Enhanced to level 2, so the dialog must not pick it by itself. It stays in the bag to the
    // end, and the dialog still counts as having no material left.
    Give(Sword, 2);
    const int first = Give(Sword);
    const int second = Give(Sword);
    Open<CEquipCastDlg>().InitData(sword, 0, FromList);
    Tap("equipcast/case/ok");
    // Falls within the five seconds after the first click and must send nothing.
    Tap("equipcast/case/ok");
    ASSERT_EQ(Sent<item::CRenewEquip>().size(), 1u);
    EXPECT_FALSE(CGameUImanager::GetInstance()->getUIEffectsByWindow(nullptr).empty());
    EXPECT_EQ(Sent<item::CRenewEquip>()[0].materialKey, first);
    EXPECT_EQ(TextOf("equipcast/case/name"), "Recruit's Sword+1");
    EXPECT_FALSE(IsShown("equipcast/case/tips/list2")) << "the sword has fewer values";
    Wait(5000);
    Picture("equipcast");
    Tap("equipcast/case/ok");
    EXPECT_EQ(Sent<item::CRenewEquip>().back().materialKey, second);
    EXPECT_TRUE(CGameUImanager::GetInstance()->IsWindowHaveEffect(&WindowOf("equipcast/case/add")))
        << "no other piece is left";
    // The pause is over, so the missing material is the reason that this click is refused: a tip
    // comes and the count of requests stays at 2.
    Wait(5000);
    Tap("equipcast/case/ok");
    EXPECT_EQ(LastTip(), MessageText(141));
    EXPECT_EQ(Sent<item::CRenewEquip>().size(), 2u);
    // No time passes between the refused click and the next one. The third request goes out at
    // once only if the refusal did not start the five seconds anew.
    Give(Sword);
    Tap("equipcast/case/ok");
    EXPECT_EQ(Sent<item::CRenewEquip>().size(), 3u) << "a tip starts no pause";
}

TEST_F(CEquipCastDlgTest, ThePlayerChoosesAnEnhancedPieceAndTheWayBackIsKept) {
    const int sword = Give(Sword, 20);
    Open<CEquipCastDlg>().InitData(sword, 0, FromList);
    EXPECT_TRUE(IsShown("equipcast/case/nlevel1"));
    EXPECT_FALSE(IsShown("equipcast/case/nlevel11"));
    // The only sword is the one being recast, so there is nothing to choose from and a tip comes
    // instead of the list.
    Tap("equipcast/case/add");
    EXPECT_EQ(LastTip(), MessageText(40));
    Give(Sword, 7);
    Tap("equipcast/case/add");
    // The one row is the sword at level 7. The sword at level 20 is the piece being recast and is
    // not offered as its own material.
    EXPECT_EQ(TextsOf("*equipsaleitem/percent"), std::vector<std::string>{"7"});
    Tap("0equipsaleitem/check");
    Tap("equipsale/sure");
    EXPECT_EQ(TextOf("equipcast/case/level1"), "7");
    // The choice went through another dialog, yet cancelling must still lead to the list named
    // when the dialog was first opened.
    Tap("equipcast/case/cansel");
    EXPECT_TRUE(IsShown("equip"));
}

TEST_F(CEquipCastDlgTest, ShowsThePieceWhatRecastingAddsAndWhatIsMeltedDown) {
    dravel::gsp::Item& jerkin = server::ownItem(Role(), BagTypes::Equipment, Give(Jerkin));
    // The three numbers show up below as level 21, the +3 behind the name and a progress of 20.
    jerkin.tips = server::tipsOf(item::EquipItemData{21, 3, 20});
    server::refreshItem(Role(), jerkin);
    Give(Jerkin);
    KeepIrons(7);
    Open<CEquipCastDlg>().InitData(jerkin.itemKey, 0, FromList);
    const auto texts = [&](std::vector<std::string> names) {
        for (std::string& name : names) name = TextOf("equipcast/case/" + name);
        return names;
    };
    EXPECT_EQ(texts({"name", "level", "addname", "level1"}),
              (std::vector<std::string>{"Recruit's Jerkin+3", "21", "Recruit's Jerkin", "1"}));
    EXPECT_EQ(TextOf("equipcast/case/tips/info").rfind("Takes a second piece of its kind", 0), 0u);
    for (const char* cell : {"equipcast/case/item", "equipcast/case/add"})
        EXPECT_TRUE(CellOf(cell).GetImage()) << cell;
    EXPECT_EQ(PropertyOf("equipcast/case/color", "Image"), "set:newbutton1 image:green");
    EXPECT_EQ(PropertyOf("equipcast/case/color1", "Image"), "set:newbutton1 image:white");
    // The first two texts are the present values and the last two those after recasting: 525 + 13
    // = 538 and 74 + 2 = 76.
    EXPECT_EQ(TextsOf("equipcast/case/tips/list*"),
              (std::vector<std::string>{"525", "74", " 538(+13)", " 76(+2)"}));
    EXPECT_EQ(std::stof(PropertyOf("equipcast/case/tips/", "CurrentProgress")), 0.25F)
        << "20 of 80";

    // From here on the add cell stands for irons, so the name of the second jerkin goes and the
    // cell shows a count.
    Tap("equipcast/case/ok1");
    EXPECT_FALSE(IsShown("equipcast/case/addname"));
    EXPECT_FALSE(
        CGameUImanager::GetInstance()->IsWindowHaveEffect(&WindowOf("equipcast/case/add")));
    // The first round keeps the 7 irons already there, the second takes one away while the dialog
    // is open, and the cell must follow.
    for (const int irons : {7, 6}) {
        KeepIrons(irons);
        EXPECT_EQ(CellOf("equipcast/case/add").GetTextUnit(GUI::ItemCellTextBottomRight)->text,
                  std::to_string(irons));
    }

    Open<CEquipCastDlg>().InitData(TroopAt(1).weaponKey, 0, FromLineup);
    Tap("equipcast/case/cansel");
    EXPECT_EQ(TextOf("roleinformation/case/role/name"), "Pell");
}

TEST_F(CEquipCastDlgTest, NoIronIsUsedForAPieceThatHasGone) {
    const int sword = Give(Sword);
    Open<CEquipCastDlg>().InitData(sword, 0, FromList);
    // Irons are chosen before the piece goes, so the later tap on ok would take the way that uses
    // irons.
    Tap("equipcast/case/ok1");
    Take(BagTypes::Equipment, sword);
    EXPECT_FALSE(IsShown("equipcast/case/name"));
    Tap("equipcast/case/ok");
    EXPECT_TRUE(Sent<item::CRenewEquipByXuanTie>().empty());
}

TEST_F(CEquipCastDlgTest, UsesIronsUntilThereIsNone) {
    KeepIrons(1);
    Open<CEquipCastDlg>().InitData(Give(Sword), 0, FromList);
    Tap("equipcast/case/ok1");
    // This uses the last iron. The request is sent, and the dialog then gives a tip and disables
    // its button, so no further one can follow.
    Tap("equipcast/case/ok");
    EXPECT_EQ(Sent<item::CRenewEquipByXuanTie>().size(), 1u);
    EXPECT_EQ(LastTip(), MessageText(254));
    EXPECT_FALSE(IsEnabled("equipcast/case/ok"));
}

}  // namespace
