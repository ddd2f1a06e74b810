// Touches that the player does not mean, or that never end, take no tap away.
#include "GUI/include/elements/ButtonBase.h"
#include "tests/game/GameUi.h"
#include "tests/game/ScreenTest.h"

namespace {

// The system takes a touch away in the middle, on each type of widget that the game has.
class LostTouchesTest : public GameUi {
protected:
    void Wait(int frames) {
        while (frames-- > 0) frame();
    }
    // Once it has been moved into the middle of the screen.
    GUI::Vector2 PointOn(const GUI::Window& widget) {
        const auto middle = [&] {
            const GUI::Rect& area = widget.getUnclippedOuterRect();
            return (area.getPosition() + GUI::Vector2(area.d_right, area.d_bottom)) * 0.5f;
        };
        gallery->setYPosition(gallery->getYPosition() + GUI::UDim(0, 480 - middle().d_y));
        return middle();
    }

    GUI::Window* const gallery =
        GUI::WindowManager::getSingleton().loadWindowLayout("gallery.layout");
};

TEST_F(LostTouchesTest, LeaveNothingPressedAndTakeNoTap) {
    constexpr float Longer = 4000;  // than the screen
    gallery->setMaxSize({{1, 0}, {0, Longer}});
    gallery->setHeight({0, Longer});
    ui().AddWndToRootWindow(gallery);
    GUI::Window* const next = add("GameLook/Button", "next", {0, 0, 100, 50});
    next->setAlwaysOnTop(true);
    int clicks = 0;
    count(next, "Clicked", clicks);

    std::set<std::string> types;
    std::vector<GUI::Window*> widgets;
    for (const auto& [name, window] : GUI::WindowManager::getSingleton().getIterator())
        if (window->isAncestor(gallery)) widgets.push_back(window);
    for (GUI::Window* widget : widgets) {
        const auto [x, y] = PointOn(*widget);
        if (GUI::System::getSingleton().getTargetWindow({x, y}, false) != widget) continue;
        if (!types.insert(widget->getType().c_str()).second) continue;
        SCOPED_TRACE(widget->getName() + ", a " + widget->getType());
        for (const int way : {0, 10, 60}) {
            ui().OnWindowsMessage(0, Vendrake::INPUT_TOUCH_BEGAN, int(x), int(y));
            Wait(5);
            ui().OnWindowsMessage(0, Vendrake::INPUT_TOUCH_MOVED, int(x), int(y) - way);
            ui().CancelTouch();
            EXPECT_EQ(GUI::Window::getCaptureWindow(), nullptr);
            clicks = 0;
            tap(50, 25);
            Wait(15);
            EXPECT_EQ(clicks, 1);
            EXPECT_EQ(widget->GetClickAniScale(), 1);
            const auto* const button = dynamic_cast<GUI::ButtonBase*>(widget);
            EXPECT_TRUE(!button || button->isDrawFlash()) << "it is drawn as if it were touched";
        }
    }
    EXPECT_GT(types.size(), 40u);
}

// A finger beside the one that taps; on a high screen there is a border around the game.
using OtherFingerTest = ScreenTest;

TEST_F(OtherFingerTest, AHandThatHoldsThePhoneTakesNoTap) {
    Enter("master");
    const GUI::Rect ladder = WindowOf("maincontrol/ladder").getUnclippedOuterRect();
    const float x = (ladder.d_left + ladder.d_right) / 2;
    const auto tapAt = [&](float y) {
        Touch(platform::Finger::Down, x, y);
        Frames(3);
        Touch(platform::Finger::Up, x, y);
        Wait(500);
        return IsShown("createcopylevel");
    };
    constexpr float Border = 1000, Inside = 500;
    EXPECT_FALSE(tapAt(Border)) << "the hand alone";
    for (const float y : {Border, Inside}) {
        Touch(platform::Finger::Down, 5, y, 1);
        Frames(3);
        EXPECT_TRUE(tapAt(ladder.d_top + 20)) << "with a thumb at " << y;
        Touch(platform::Finger::Up, 5, y, 1);
        Tap("maincontrol/home");
    }
}

}  // namespace
