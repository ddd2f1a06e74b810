/*
 * Fills the open role dialog with four roles and then with two, and checks that nothing of the
 * first list remains.
 */
#include "game/shell/login/CRoleChooseDlg.h"

#include "tests/game/GameUi.h"

namespace {

using CRoleChooseDlgTest = GameUi;

TEST_F(CRoleChooseDlgTest, RolesOfAnotherAccountTakeThePlaceOfTheFormer) {
    const std::string button = "rolechoose/case/case4/role";
    // Joins the numbers of the enabled places, so "12" means that 3 and 4 are disabled.
    const auto offered = [&] {
        std::string places;
        for (const char* place : {"1", "2", "3", "4"})
            if (!find(button + place)->isDisabled()) places += place;
        return places;
    };
    const dravel::gsp::RoleInfo role;
    CRoleChooseDlg* const dialog = CRoleChooseDlg::GetSingletonDialogAndShowIt();
    ASSERT_TRUE(dialog);
    dialog->initData({role, role, role, role});
    EXPECT_EQ(offered(), "1234");
    // All roles here are equal, so place 1 is altered by hand to make a leftover visible.
    find(button + "1/text2")->setText("Tam");
    find(button + "1/text1")->setTextParsingEnabled(false);
    dialog->initData({role, role});
    EXPECT_EQ(offered(), "12");
    EXPECT_EQ(find(button + "1/text2")->getText(), "");
    EXPECT_TRUE(find(button + "1/text1")->isTextParsingEnabled()) << "names have escape characters";
}

}  // namespace
