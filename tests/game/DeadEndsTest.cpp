// A button clicks a moment after it is tapped, and the server answers later still. So screens can
// open in an order that nobody meant, and the player has to get out of each.
#include "game/shell/login/CLogininfoDlg.h"
#include "game/stages/CFormationDlg.h"
#include "tests/game/ScreenTest.h"

namespace {

using DeadEndsTest = ScreenTest;

TEST_F(DeadEndsTest, APopupThatOpensOverTheHelpTakesItsTaps) {
    Enter();
    Open<CLogininfoDlg>();
    CFormationDlg::Edit();

    Play("tap-text Back\n gone zhenxing\n tap baseinfomation/sure\n gone logininfo");
}

}  // namespace
