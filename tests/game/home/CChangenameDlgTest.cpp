/*
 * Checks the dialog that renames the role, from the typed name to the server's answer. The client
 * itself turns down an empty name and the present one. Other names go to the server, which may
 * refuse them, and the role's name changes only when it agrees.
 */
#include "game/home/CChangenameDlg.h"

#include "game/role/CMainRoleDataManager.h"
#include "protocols/Role.h"
#include "tests/game/ScreenTest.h"

using namespace dravel::gsp;

namespace {

class CChangenameDlgTest : public ScreenTest {
protected:
    CChangenameDlgTest() { Enter("veteran"); }

    void AskFor(const std::string& name) {
        Open<CChangenameDlg>();
        Type("randomname2/name", name);
        Tap("randomname2/ok");
    }
    static std::wstring Name() {
        return CMainRoleDataManager::GetInstance()->GetRoleDetail().roleName;
    }
};

TEST_F(CChangenameDlgTest, TheRoleGetsAFreeName) {
    AskFor("Tamsin");
    EXPECT_EQ(Name(), L"Tamsin");
    EXPECT_EQ(LastTip(), "You have a new name.");
    // The checks for the pages come after the keyboard has been put away.
    Play("keyboard down");
    EXPECT_FALSE(IsShown("randomname2"));
    EXPECT_TRUE(IsShown("mainpack"));
    // The new name is paid for with one item 3004, and 49 must be left.
    EXPECT_EQ(server::countItems(Role(), 3004), 49);
}

TEST_F(CChangenameDlgTest, CancelLeadsBackToTheBackpack) {
    Open<CChangenameDlg>();
    EXPECT_EQ(TextOf("randomname2/name"), "Old Tam");
    Type("randomname2/name", "Tam sin");
    EXPECT_EQ(TextOf("randomname2/name"), "Tamsin") << "a new name has no spaces";
    Tap("randomname2/quxiao");
    Play("keyboard down");
    EXPECT_TRUE(IsShown("mainpack"));
    EXPECT_EQ(Name(), L"Old Tam");
}

TEST_F(CChangenameDlgTest, TheNameOfAnotherIsRefused) {
    AskFor("Alder");
    EXPECT_EQ(Name(), L"Old Tam");
    EXPECT_EQ(LastTip(), "This name cannot be used.");
}

TEST_F(CChangenameDlgTest, TheServerIsNotAskedForThePresentNameOrNone) {
    Open<CChangenameDlg>();
    // The field starts with the present name, so confirming without typing asks for that very
    // name.
    Tap("randomname2/ok");
    EXPECT_EQ(LastTip(), "That is your name already.");
    AskFor("");
    EXPECT_EQ(LastTip(), "This name cannot be used.");
    // The empty name gets the same tip as one that the server refuses, so only the list of sent
    // requests shows who refused it.
    EXPECT_TRUE(Sent<CChangeName>().empty());
}

}  // namespace
