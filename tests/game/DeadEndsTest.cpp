// Situations in which the player could get stuck. For example, screens can open in an order that
// nobody intended, because a button clicks a moment after it is tapped, and the server answers even
// later.
#include <SDL_keyboard.h>

#include "game/home/CConfirm2Dlg.h"
#include "game/home/shared/Screens.h"
#include "game/shell/CNetConnection.h"
#include "game/shell/login/CLogininfoDlg.h"
#include "game/social/CTypeinDlg.h"
#include "game/stages/CFormationDlg.h"
#include "protocols/Fight.h"
#include "tests/game/ScreenTest.h"

namespace {

using DeadEndsTest = ScreenTest;

TEST_F(DeadEndsTest, APopupThatOpensOverTheHelpTakesItsTaps) {
    Enter();
    Open<CLogininfoDlg>();
    CFormationDlg::Edit();

    Play("tap-text Back\n gone zhenxing\n tap baseinfomation/sure\n gone logininfo");
}

TEST_F(DeadEndsTest, AnAnswerForAPageLeavesThePopupOverItInFront) {
    Enter();
    Tap("maincontrol/battle");
    Show(&CConfirm2Dlg::Init, TopUpStamina);

    SendToServer(dravel::gsp::fight::msg::CEnterLadder());
    Frames(3);

    Tap("confirm2/queren");
    Play("tap maincontrol/home\n until maininterface");
}

TEST_F(DeadEndsTest, TheSoftKeyboardGoesWithTheConnection) {
    Enter();
    Show(&CTypeinDlg::Init, CTypeinDlg::PrivateMessage, 1);
    Type("typein/edit", "Hel");
    ASSERT_TRUE(SDL_IsTextInputActive());
    Play("lose-connection\n until network");
    EXPECT_FALSE(SDL_IsTextInputActive());
}

}  // namespace
