#include "game/shell/login/CNetworkDlg.h"

#include "game/shell/ui/CWaitingDlg.h"
#include "GUI/include/elements/PushButton.h"
#include "GUI/include/System.h"
#include "tests/game/AllScreensTest.h"

namespace {

using CNetworkDlgTest = AllScreensTest;

struct Taps {
    bool Count(const GUI::EventArgs&) { return ++count; }
    int count = 0;
};

// Dialogs that open later may be modal, stay in front or filter the touches. The button that
// connects again must get the tap all the same.
TEST_F(CNetworkDlgTest, ItsButtonTakesTheTapWhateverOpensAfterIt) {
    for (const Screen& screen : AllScreens()) {
        if (screen.layout == "antiquegame") continue;  // hides all other dialogs until it is closed
        SCOPED_TRACE(screen.layout);
        PlayAtOnce("lose-connection\n until network");
        screen.close();
        screen.open();

        GUI::Window& button = WindowOf("network/image/");
        // The button's own handler would log in again, so it is removed.
        button.removeEvent(GUI::PushButton::EventClicked);
        Taps taps;
        const GUI::Event::ScopedConnection counting =
            button.subscribeEvent(GUI::PushButton::EventClicked, {&Taps::Count, &taps});
        EXPECT_NO_THROW(Tap("network/image/"));
        EXPECT_EQ(taps.count, 1);
        Enter("master");
    }
}

TEST_F(CNetworkDlgTest, TheSignThatTheGameWaitsIsInFrontOfIt) {
    PlayAtOnce("lose-connection\n until network");
    Open<CWaitingDlg>();
    const auto& drawn = GUI::System::getSingleton().getGUISheet()->getDrawList();
    EXPECT_EQ(drawn.back(), &WindowOf("wait"));
}

}  // namespace
