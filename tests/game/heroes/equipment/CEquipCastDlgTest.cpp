#include "game/heroes/equipment/CEquipCastDlg.h"

#include "tests/game/heroes/equipment/EquipmentScreens.h"

using namespace dravel::gsp;

namespace {

using CEquipCastDlgTest = EquipmentScreens;

TEST_F(CEquipCastDlgTest, PicksOnlyUntouchedPiecesAndTakesOneClickInFiveSeconds) {
    const int sword = Give(Sword, 20);
    Give(Sword, 2);
    const int first = Give(Sword);
    const int second = Give(Sword);
    Open<CEquipCastDlg>().InitData(sword, 0, FromList);
    Tap("equipcast/case/ok");
    Tap("equipcast/case/ok");
    ASSERT_EQ(Sent<item::CRenewEquip>().size(), 1u);
    EXPECT_EQ(Sent<item::CRenewEquip>()[0].materialKey, first);
    EXPECT_EQ(TextOf("equipcast/case/name"), "Recruit's Sword+1");
    EXPECT_FALSE(IsShown("equipcast/case/tips/list2")) << "the sword has fewer values";
    Wait(5000);
    Picture("equipcast");
    Tap("equipcast/case/ok");
    EXPECT_EQ(Sent<item::CRenewEquip>().back().materialKey, second);
    Wait(5000);
    Tap("equipcast/case/ok");
    EXPECT_EQ(LastTip(), MessageText(141));
    EXPECT_EQ(Sent<item::CRenewEquip>().size(), 2u);
}

TEST_F(CEquipCastDlgTest, ThePlayerChoosesAnEnhancedPieceAndTheWayBackIsKept) {
    const int sword = Give(Sword, 20);
    Open<CEquipCastDlg>().InitData(sword, 0, FromList);
    EXPECT_TRUE(IsShown("equipcast/case/nlevel1"));
    EXPECT_FALSE(IsShown("equipcast/case/nlevel11"));
    Tap("equipcast/case/add");
    EXPECT_EQ(LastTip(), MessageText(40));
    Give(Sword, 7);
    Tap("equipcast/case/add");
    EXPECT_EQ(TextsOf("*equipsaleitem/percent"), std::vector<std::string>{"7"});
    Tap("0equipsaleitem/check");
    Tap("equipsale/sure");
    EXPECT_EQ(TextOf("equipcast/case/level1"), "7");
    Tap("equipcast/case/cansel");
    EXPECT_TRUE(IsShown("equip"));
}

TEST_F(CEquipCastDlgTest, UsesIronsUntilThereIsNone) {
    KeepIrons(1);
    Open<CEquipCastDlg>().InitData(Give(Sword), 0, FromList);
    Tap("equipcast/case/ok1");
    Tap("equipcast/case/ok");
    EXPECT_EQ(Sent<item::CRenewEquipByXuanTie>().size(), 1u);
    EXPECT_EQ(LastTip(), MessageText(254));
    EXPECT_FALSE(IsEnabled("equipcast/case/ok"));
}

}  // namespace
