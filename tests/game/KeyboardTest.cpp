// The soft keyboard appears when a text box is tapped, but not when a finger only slides onto the
// box. It disappears when the screen closes.
#include <sstream>

#include "app/GameWindows.h"
#include "GUI/include/System.h"
#include "GUI/include/Window.h"
#include "tests/game/AllScreensTest.h"

namespace {

class KeyboardTest : public AllScreensTest {
protected:
    using AllScreensTest::AllScreensTest;

    std::vector<std::string> EditBoxes() {
        std::vector<std::string> names;
        for (const auto& window : app::windows::visible())
            if (WindowOf(window.name).isAcceptKeyboardInput()) names.push_back(window.name);
        return names;
    }

    // Checks that a tap on each text box opens the keyboard, also after the player has closed it.
    void TapBoxesOf(const Screen& screen) {
        SCOPED_TRACE(screen.layout);
        OpenScreen(screen);
        for (const std::string& box : EditBoxes()) {
            ++boxes;
            PlayAtOnce("show " + box);
            FlickOnto(WindowOf(box));
            const std::string tap = "tap " + box + "\n keyboard up\n";
            EXPECT_NO_THROW(PlayAtOnce(tap + "close-keyboard\n" + tap));
            screen.close();
            EXPECT_NO_THROW(PlayAtOnce("keyboard down"));
            OpenScreen(screen);
        }
        screen.close();
    }

    // Slides a finger onto the box, which must not open the keyboard. Does nothing when the slide
    // would begin on another text box.
    void FlickOnto(const GUI::Window& box) {
        const GUI::Rect area = box.getUnclippedOuterRect();
        const int x = int(area.d_left) + 20, y = int(area.d_top + area.d_bottom) / 2;
        const int start = y > 300 ? y - 200 : y + 200;
        const GUI::Window* const touched =
            GUI::System::getSingleton().getTargetWindow({float(x), float(start)}, false);
        if (!touched || touched->isAcceptKeyboardInput()) return;
        ++flicks;
        std::ostringstream flick;
        flick << "drag " << x << " " << start << " " << x << " " << y << " 0.1\n frames 3\n";
        EXPECT_NO_THROW(PlayAtOnce(flick.str() + "keyboard down")) << box.getName();
    }

    int boxes = 0;
    int flicks = 0;
};

TEST_F(KeyboardTest, ComesAndGoesWithTheBoxesOfTheWorld) {
    for (const Screen& screen : AllScreens()) TapBoxesOf(screen);
    EXPECT_GE(boxes, 6);
    EXPECT_GE(flicks, 5);
}

class KeyboardAtTheLoginTest : public KeyboardTest {
protected:
    KeyboardAtTheLoginTest() : KeyboardTest(AtTheLogin) {}
};

TEST_F(KeyboardAtTheLoginTest, ComesAndGoesWithTheBoxesThere) {
    for (const Screen& screen : ShellScreens())
        if (screen.layout != "initmilitary") TapBoxesOf(screen);  // its box opens another dialog
    EXPECT_GE(boxes, 4);
}

}  // namespace
