/*
 * Enhances equipment, one level at a time or with one click up to the role's level, and checks the
 * price, the values shown and the effect played afterwards. The server does the reckoning: a tap
 * sends a request, and the dialog changes with the answer. Some tests change the main role or its
 * item directly to reach levels and values that the server's helpers would not give. As with
 * recasting, the way in decides where cancelling leads.
 */
#include "game/heroes/equipment/CEquipStrongDlg.h"

#include "game/heroes/equipment/CEquipTipsDlg.h"
#include "GUI/include/System.h"
#include "GUI/include/Window.h"
#include "tests/game/heroes/equipment/EquipmentScreens.h"

using namespace dravel::gsp;

namespace {

using CEquipStrongDlgTest = EquipmentScreens;

TEST_F(CEquipStrongDlgTest, AStepCostsWhatIsShownAndOneClickGoesToTheRolesLevel) {
    Open<CEquipStrongDlg>().InitData(Give(Sword), FromList);
    EXPECT_EQ(TextOf("equipstrong/case/tips/info"), "Costs 57 silver");
    // The texts list0 to list4 are for the present level and list5 to list9 for the next. Each
    // begins with the level, so list1 and list6 are the same value before and after: 27 + 3 = 30.
    EXPECT_EQ(TextOf("equipstrong/case/tips/list0"), "Level 1");
    EXPECT_EQ(TextOf("equipstrong/case/tips/list5"), "Level 2");
    EXPECT_EQ(TextOf("equipstrong/case/tips/list1"), "27");
    EXPECT_EQ(TextOf("equipstrong/case/tips/list6"), " 30(+3)");
    // The sword has two values, so the third place stays hidden.
    EXPECT_FALSE(IsShown("equipstrong/case/tips/list3"));
    Picture("equipstrong");
    const int64_t silver = Role().role.money;
    Tap("equipstrong/case/ok");
    // Exactly the price that was shown must be taken.
    EXPECT_EQ(Role().role.money, silver - 57);
    EXPECT_TRUE(IsShown("texiao"));

    Tap("equipstrong/case/yijian");
    EXPECT_EQ(TextOf("equipstrong/case/nlevel2"), "30");
    // The sword has reached the role's level, so neither button may be used any more.
    EXPECT_FALSE(IsEnabled("equipstrong/case/ok") || IsEnabled("equipstrong/case/yijian"));
    Tap("equipstrong/case/cansel");
    EXPECT_TRUE(IsShown("0equipitem"));

    Open<CEquipStrongDlg>().InitData(TroopAt(1).weaponKey, FromLineup);
    Tap("equipstrong/case/cansel");
    EXPECT_EQ(TextOf("roleinformation/case/role/name"), "Pell");
}

TEST_F(CEquipStrongDlgTest, APieceWithFiveValuesShowsTheFirstFour) {
    const int sword = Give(Sword);
    // Changes the game's own copy of the sword, without the server. No refresh of this item may
    // come before the dialogs are opened, or the five values would be lost.
    auto& piece = dynamic_cast<CEquipItem&>(*MainRole().GetItemByKey(BagTypes::Equipment, sword));
    piece.m_stats = {11, 12, 13, 14, 15};
    piece.m_nextLevel = {21, 22, 23, 24, 25};
    Open<CEquipStrongDlg>().InitData(sword, FromList);
    // Each side has room for its level and four values. The fifth pair, 15 and 25, must not spill
    // into the other side.
    EXPECT_EQ(TextsOf("equipstrong/case/tips/list*"),
              (std::vector<std::string>{"Level 1", "11", "12", "13", "14", "Level 2", " 21(+10)",
                                        " 22(+10)", " 23(+10)", " 24(+10)"}));
    Open<CEquipTipsDlg>().InitData(&piece, FromList, 0);
    EXPECT_EQ(TextsOf("equiptips/skillname*"), (std::vector<std::string>{"11", "12", "13", "14"}));
}

TEST_F(CEquipStrongDlgTest, OneClickOpensAtLevel14) {
    const int sword = Give(Sword);
    // Tries both sides of the limit. The level is set before the dialog opens, which then decides
    // whether to offer the button.
    for (const int16_t level : {13, 14}) {
        MainRole().GetRoleDetail().level = level;
        Open<CEquipStrongDlg>().InitData(sword, FromList);
        EXPECT_EQ(IsEnabled("equipstrong/case/yijian"), level == 14);
        EXPECT_EQ(IsShown("equipstrong/case/yijiantext"), level == 14);
    }
}

TEST_F(CEquipStrongDlgTest, WithoutSilverItIsRefusedAndWithoutTheItemNothingIsSent) {
    const int sword = Give(Sword);
    // Takes all the silver, so even the first step cannot be paid for.
    server::take(Role(), server::Currency::Silver, Role().role.money);
    Open<CEquipStrongDlg>().InitData(sword, FromList);
    Tap("equipstrong/case/ok");
    // The request does go out and the server refuses it. The refusal must end the waiting, or the
    // player would be stuck.
    EXPECT_FALSE(IsWaiting());
    EXPECT_EQ(TextOf("equipstrong/case/nlevel2"), "1");
    Take(BagTypes::Equipment, sword);
    Tap("equipstrong/case/ok");
    EXPECT_EQ(TextOf("equipstrong/case/name"), "");
    EXPECT_EQ(WindowOf("equipstrong/case/nlevel").getProperty("Image"), "");
    // This one message comes from the first tap. The tap after the sword had gone added none.
    EXPECT_EQ(Sent<item::CRefineEquip>().size(), 1u);
}

TEST_F(CEquipStrongDlgTest, OnlyKnownResultsHaveAnEffect) {
    item::SRefreshRefineEquip reply;
    // The result that has an effect comes last, since its window would still be showing when the
    // others were checked.
    for (const int8_t result : {0, 6, 5}) {
        reply.result = result;
        Receive(reply);
        EXPECT_EQ(IsShown("texiao"), result == 5);
    }
    Frames(10);  // the effect's dialog slides in
    // Once it has slid in, the effect's window must be the one that a touch at this point reaches.
    EXPECT_EQ(GUI::System::getSingleton().getTargetWindow({320, 480}, false), &WindowOf("texiao"));
}

}  // namespace
