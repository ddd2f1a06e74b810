// Taps count, even if another finger rests on the screen, if the finger slips, or if the system has
// cancelled an earlier touch.
#include <cmath>

#include "app/GameWindows.h"
#include "GUI/include/elements/PushButton.h"
#include "tests/game/AllScreensTest.h"
#include "tests/game/GameUi.h"

namespace {

// The system cancels a touch before it ends. This is tried on each type of widget that a finger can
// touch in gallery.layout.
class LostTouchesTest : public GameUi {
protected:
    void Wait(int frames) {
        while (frames-- > 0) frame();
    }
    // Moves the widget to half the height of the screen, and returns its centre.
    GUI::Vector2 PointOn(const GUI::Window& widget) {
        const auto middle = [&] { return widget.getUnclippedOuterRect().getCentre(); };
        gallery->setYPosition(gallery->getYPosition() + GUI::UDim(0, 480 - middle().d_y));
        return middle();
    }

    GUI::Window* const gallery =
        GUI::WindowManager::getSingleton().loadWindowLayout("gallery.layout");
};

TEST_F(LostTouchesTest, LeaveNothingPressedAndTakeNoTap) {
    constexpr float Longer = 4000;  // higher than the screen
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

// While one finger taps, the thumb of the hand that holds the phone touches the screen too. On a
// tall screen, the thumb may touch the border around the game.
using OtherFingerTest = ScreenTest;

TEST_F(OtherFingerTest, AHandThatHoldsThePhoneTakesNoTap) {
    Enter("master");
    const GUI::Rect ladder = WindowOf("maincontrol/ladder").getUnclippedOuterRect();
    const float x = ladder.getCentre().d_x;
    const auto tapAt = [&](float y) {
        Touch(platform::Finger::Down, x, y);
        Frames(3);
        Touch(platform::Finger::Up, x, y);
        Wait(500);
        return IsShown("createcopylevel");
    };
    constexpr float Border = 1000, Inside = 500;
    EXPECT_FALSE(tapAt(Border)) << "the hand alone";
    Tap("maininterface/face/shop");
    EXPECT_TRUE(IsShown("shop")) << "a tap elsewhere, after the hand";
    Tap("maincontrol/home");
    for (const float y : {Border, Inside}) {
        Touch(platform::Finger::Down, 5, y, 1);
        Frames(3);
        EXPECT_TRUE(tapAt(ladder.d_top + 20)) << "with a thumb at " << y;
        Touch(platform::Finger::Up, 5, y, 1);
        Tap("maincontrol/home");
    }
}

// Taps by quick and careless fingers.
class AnyTapTest : public AllScreensTest {
protected:
    // Long enough for a button to click after a tap, and for the next tap not to count as the
    // second half of a double click.
    static constexpr int MillisecondsToNextTap = 1000 * platform::DoubleClickTime + 70;

    static GUI::Vector2 MiddleOf(const GUI::Window& window) {
        return window.getUnclippedOuterRect().getCentre();
    }

    static bool IsAt(const GUI::Vector2& point, const GUI::Window& window) {
        return GUI::System::getSingleton().getTargetWindow(point, false) == &window;
    }

    // Taps with a finger that slips, but too slowly for a swipe.
    void TapAndSlip(const GUI::Vector2& from, const GUI::Vector2& way) {
        constexpr int Moves = 6;
        Touch(platform::Finger::Down, from.d_x, from.d_y);
        for (int move = 1; move <= Moves; ++move) {
            Frames();
            const GUI::Vector2 at = from + way * (float(move) / Moves);
            Touch(platform::Finger::Moved, at.d_x, at.d_y);
        }
        Touch(platform::Finger::Up, from.d_x + way.d_x, from.d_y + way.d_y);
    }

    // Whether the tap reaches the window. The window's own handlers do not run.
    bool HearsTap(GUI::Window& window, const GUI::Vector2& from, const GUI::Vector2& way) {
        struct Listener {
            const GUI::Window* window;
            bool heard = false;
            bool OnClick(const GUI::EventArgs& e) {
                heard |= static_cast<const GUI::WindowEventArgs&>(e).window == window;
                return false;
            }
        } listener{&window};
        const bool isButton = dynamic_cast<const GUI::PushButton*>(&window);
        const GUI::Event::ScopedConnection connection =
            GUI::GlobalEventSet::getSingleton().subscribeEvent(
                isButton ? "PushButton/Clicked" : "Window/MouseClick",
                {&Listener::OnClick, &listener});
        window.setMutedState(true);
        TapAndSlip(from, way);
        Wait(MillisecondsToNextTap);
        window.setMutedState(false);
        return listener.heard;
    }

    // Returns the visible windows that react to taps, except those that an earlier call has
    // returned. Windows whose names differ only in their digits count as one.
    std::vector<GUI::Window*> NewTargets() {
        std::vector<GUI::Window*> targets;
        for (const auto& visible : app::windows::visible()) {
            GUI::Window* const window = GUI::WindowManager::getSingleton().findWindow(visible.name);
            if (!window || window->isDisabled() || !app::windows::obstacle(visible.name).empty() ||
                !(window->isEventPresent(GUI::PushButton::EventClicked) ||
                  window->isEventPresent(GUI::Window::EventMouseClick)))
                continue;
            if (kinds_.insert(WithoutDigits(visible.name)).second) targets.push_back(window);
        }
        return targets;
    }

    std::set<std::string> kinds_;
};

TEST_F(AnyTapTest, CountsWhenTheFingerSlips) {
    for (const Screen& screen : AllScreens()) {
        OpenScreen(screen);
        Wait(MillisecondsToSlideIn);
        for (GUI::Window* target : NewTargets())
            for (const GUI::Vector2& way : {GUI::Vector2(16, 0), GUI::Vector2(0, -29)}) {
                const GUI::Vector2 middle = MiddleOf(*target) - way * 0.5F;
                const GUI::Vector2 from(std::floor(middle.d_x), std::floor(middle.d_y));
                if (!IsAt(from, *target) || !IsAt(from + way, *target)) continue;
                EXPECT_TRUE(HearsTap(*target, from, way))
                    << screen.layout << ": " << target->getName() << ", by " << way.d_x << ", "
                    << way.d_y;
            }
        screen.close();
    }
    EXPECT_GT(kinds_.size(), 150u);
}

TEST_F(AnyTapTest, CountsOnAButtonThatCounts) {
    int counters = 0;
    for (const Screen& screen : AllScreens()) {
        if (screen.layout != "buyconfirm" && screen.layout != "peiyangconfirm") continue;
        ++counters;
        OpenScreen(screen);
        Wait(MillisecondsToSlideIn);
        for (int tap = 0; tap < 10; ++tap) {
            TapAndSlip(MiddleOf(WindowOf("buyconfirm/jia1")), {});
            Frames(2);
        }
        EXPECT_EQ(TextOf("buyconfirm/num"), "11") << screen.layout;
        screen.close();
    }
    EXPECT_EQ(counters, 2);
}

}  // namespace
