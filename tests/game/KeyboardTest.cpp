// The soft keyboard is there when a box is tapped, and gone when its page is, on every screen.
#include "app/GameWindows.h"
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

    // The player may close it by himself, and tap the box again.
    void TapBoxesOf(const Screen& screen) {
        SCOPED_TRACE(screen.layout);
        OpenScreen(screen);
        for (const std::string& box : EditBoxes()) {
            ++boxes;
            const std::string tap = "tap " + box + "\n keyboard up\n";
            EXPECT_NO_THROW(PlayAtOnce(tap + "close-keyboard\n" + tap));
            screen.close();
            EXPECT_NO_THROW(PlayAtOnce("keyboard down"));
            OpenScreen(screen);
        }
        screen.close();
    }

    int boxes = 0;
};

TEST_F(KeyboardTest, ComesAndGoesWithTheBoxesOfTheWorld) {
    for (const Screen& screen : AllScreens()) TapBoxesOf(screen);
    EXPECT_GE(boxes, 6);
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
