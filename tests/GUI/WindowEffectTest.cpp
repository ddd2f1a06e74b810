/*
 * Starts window effects, lets time pass with injected pulses and checks where the window is, how
 * large and how visible. The tests send the time themselves through frames(), and both the number
 * of pulses and their length count. An opening effect spends its first two pulses waiting and
 * begins with the third, while a closing effect moves with the first. Expected positions follow
 * from a display of 1024 by 768 and a dialog of 400 by 200.
 */
#include "GUI/include/MemberProperty.h"
#include "tests/GUI/UserInterface.h"

namespace GUI {
namespace {

class WindowEffectTest : public UserInterface {
protected:
    void frames(int count, float seconds) {
        for (int i = 0; i < count; ++i) system().injectTimePulse(seconds);
    }

    Window* dialog = make("dialog", sheet, Rect(0, 0, 400, 200));
    const Vector2 centre{512, 384};
};

TEST_F(WindowEffectTest, ADialogDropsInOvershootsAndEndsCentred) {
    log.listen(dialog, {"CreateWndEffectEnd"});
    dialog->setProperty("CreateEffectType", "Drop");
    dialog->BeginCreateEffect();
    frames(2, 0.1f);
    EXPECT_EQ(dialog->getAlpha(), 0);
    // This pulse starts the drop. The dialog is 200 high, so a centre at -100 puts it just above
    // the display. Counted from here, it reaches the middle after 0.2 seconds, is 50 below it
    // after 0.3 and has ended after 0.41.
    frames(1, 0.001f);
    EXPECT_EQ(dialog->getAlpha(), 1);
    EXPECT_NEAR(dialog->GetScreenPosOfCenter().d_y, -100, 1);
    frames(1, 0.199f);
    EXPECT_NEAR(dialog->GetScreenPosOfCenter().d_y, centre.d_y, 1);
    frames(1, 0.1f);
    EXPECT_NEAR(dialog->GetScreenPosOfCenter().d_y, centre.d_y + 50, 1);
    EXPECT_EQ(log.take(), "");
    frames(1, 0.11f);
    EXPECT_EQ(log.take(), "dialog:CreateWndEffectEnd");
    EXPECT_EQ(dialog->GetScreenPosOfCenter(), centre);
    frames(2, 0.15f);
    EXPECT_EQ(dialog->GetScreenPosOfCenter(), centre) << "it stays there";
}

TEST_F(WindowEffectTest, ADialogBelowABarKeepsItsHeight) {
    // The effect only asks whether the window has this property. Its value does not matter.
    static MemberProperty<&Window::getID, &Window::setID, ValueText<uint32_t>> keepsTop("KeepsTop",
                                                                                        "0");
    dialog->addProperty(&keepsTop);
    dialog->setProperty("CreateEffectType", "Left");
    dialog->setYPosition({0, 70});
    dialog->BeginCreateEffect();
    frames(3, 1);
    // Centred across, x is (1024 - 400) / 2 = 312. Centred in height, y would be 284, but it stays
    // at 70.
    EXPECT_EQ(dialog->GetScreenPos(), Vector2(312, 70));
}

TEST_F(WindowEffectTest, SlidesComeFromTheirSideAndLeaveToIt) {
    // A window just outside has its centre half its size beyond the edge: -200 or 1024 + 200 =
    // 1224 across, -100 or 868 in height. The closing is caught 30 pixels before that, as in 868 -
    // 30 = 838. An unknown name such as "sideways" opens from the right and leaves to the left.
    const struct {
        const char *opens, *closes;
        // The window's centre at the start of the opening, and just before the end of the closing.
        // A coordinate of 0 is not compared.
        Vector2 first, last;
    } cases[] = {{"Left", "Left", {-200, 0}, {-170, 0}},
                 {"Right", "Right", {1224, 0}, {1194, 0}},
                 {"sideways", "sideways", {1224, 0}, {-170, 0}},
                 {"Drop", "Up", {0, -100}, {0, -70}},
                 {"Drop", "Down", {0, -100}, {0, 838}}};
    for (const auto& test : cases) {
        SCOPED_TRACE(test.closes);
        const auto along = [&](const Vector2& point) {
            return test.first.d_x != 0 ? point.d_x : point.d_y;
        };
        dialog->setProperty("CreateEffectType", test.opens);
        dialog->setProperty("CloseEffectType", test.closes);
        dialog->BeginCreateEffect();
        frames(3, 0);
        EXPECT_NEAR(along(dialog->GetScreenPosOfCenter()), along(test.first), 0.5f);
        frames(1, 1);
        dialog->BeginCloseEffect();
        frames(1, 0.29999f);
        EXPECT_NEAR(along(dialog->GetScreenPosOfCenter()), along(test.last), 0.5f);
        frames(1, 1);
    }
}

TEST_F(WindowEffectTest, AZoomEndsInFullSizeWithoutATexture) {
    dialog->setProperty("CreateEffectType", "ZoomOut");
    dialog->setProperty("CloseEffectType", "ZoomIn");
    dialog->BeginCreateEffect();
    frames(3, 0.05f);
    EXPECT_TRUE(dialog->isUsingAutoRenderingSurface());
    const float scale = dialog->getScale().d_x;
    EXPECT_LT(scale, 0.5f);
    // The window grows around the middle of the display, so its corner moves as well. At a scale
    // of 0.3 it would be 120 by 60, with its middle 60 and 30 from the corner.
    const Vector2 middle = dialog->GetScreenPos() + Vector2(400, 200) * (scale / 2);
    EXPECT_NEAR(middle.d_x, centre.d_x, 0.01f);
    EXPECT_NEAR(middle.d_y, centre.d_y, 0.01f);
    system().renderGUI();
    frames(1, 0.15f);
    EXPECT_NEAR(dialog->getScale().d_y, 1.1f, 0.01f) << "a little too large";
    frames(1, 1);
    EXPECT_FALSE(dialog->isUsingAutoRenderingSurface());
    EXPECT_EQ(dialog->getScale(), Vector3(1, 1, 1));
    EXPECT_EQ(dialog->GetScreenPosOfCenter(), centre);

    log.listen(dialog, {"CloseWndEffectEnd"});
    dialog->BeginCloseEffect();
    frames(1, 0.29999f);
    EXPECT_NEAR(dialog->getScale().d_x, 0.1f, 0.01f);
    EXPECT_EQ(log.take(), "");
    frames(2, 1);
    EXPECT_EQ(dialog->getScale(), Vector3(1, 1, 1));
    EXPECT_FALSE(dialog->isUsingAutoRenderingSurface());
    EXPECT_EQ(log.take(), "dialog:CloseWndEffectEnd");
}

TEST_F(WindowEffectTest, FliesAlongALine) {
    Window* page = make("page", sheet, Rect(100, 100, 500, 500));
    Window* item = make("item", page, Rect(0, 0, 20, 20));
    log.listen(item, {"FlyToTargetPosition"});
    item->FlyFromPointToWndCenter({0, 0}, *dialog, 2);
    EXPECT_EQ(item->GetScreenPosOfCenter(), Vector2(0, 0));
    frames(1, 1);
    EXPECT_EQ(item->GetScreenPosOfCenter(), Vector2(100, 50));
    frames(1, 1);
    EXPECT_EQ(item->GetScreenPosOfCenter(), Vector2(200, 100));
    EXPECT_EQ(log.take(), "item:FlyToTargetPosition");
    item->MoveToStartFlyPoint();
    frames(1, 1);
    EXPECT_EQ(item->GetScreenPosOfCenter(), Vector2(0, 0)) << "the flight has ended";
    // A flight starts where the item is. Half a second of 2 is a quarter of the way, (20, 10). The
    // next call replaces this flight from there, and half of the way to (200, 100) is (110, 55).
    item->FlyToScreenPoint({80, 40}, 2);
    frames(1, 0.5f);
    EXPECT_EQ(item->GetScreenPosOfCenter(), Vector2(20, 10));
    item->FlyToWndCenter(*dialog, 2);
    frames(1, 1);
    EXPECT_EQ(item->GetScreenPosOfCenter(), Vector2(110, 55));
}

TEST_F(WindowEffectTest, AFlashBeginsAnewAndEndsInFullView) {
    for (int time = 0; time < 2; ++time) {
        // Each start begins in full view. One second at 0.25 gives 0.707, the cosine of 45
        // degrees, and two give 0, that of 90. Without a new beginning, the second round would
        // already reach 0.
        dialog->StartFlash(0.25f);
        frames(1, 1);
        EXPECT_NEAR(dialog->getAlpha(), 0.707f, 0.001f);
    }
    frames(1, 1);
    EXPECT_NEAR(dialog->getAlpha(), 0, 0.001f);
    dialog->StopFlash();
    frames(1, 0.5f);
    EXPECT_EQ(dialog->getAlpha(), 1);
}

TEST_F(WindowEffectTest, TheTimeOfADyingWindowRunsOut) {
    log.listen(dialog, {"DieTimeTick"});
    dialog->setDieTime(3);
    frames(1, 1);
    EXPECT_EQ(dialog->getDieTime(), 3);
    dialog->setDieingState(true);
    frames(1, 1);
    EXPECT_EQ(dialog->getDieTime(), 2);
    EXPECT_EQ(log.take(), "dialog:DieTimeTick dialog:DieTimeTick");
    // Only 2 seconds are left, and the time stops at 0 instead of going to -1.
    frames(3, 1);
    EXPECT_EQ(dialog->getDieTime(), 0);
}

TEST_F(WindowEffectTest, UpdatesParentsBeforeChildrenAndNoneThatHasGone) {
    Window* button = make("button", dialog, Rect(0, 0, 20, 20));
    log.listen(dialog, {"WindowUpdate"});
    log.listen(button, {"WindowUpdate"});
    frames(1, 1);
    EXPECT_EQ(log.take(), "dialog:WindowUpdate button:WindowUpdate");
    dialog->setAutoDestroy(true);
    // This pulse still updates both windows. The next one reaches neither, as the button goes with
    // the dialog.
    frames(1, 2);
    EXPECT_EQ(log.take(), "dialog:WindowUpdate button:WindowUpdate");
    frames(1, 1);
    EXPECT_EQ(log.take(), "");
    EXPECT_FALSE(windows().isWindowPresent("button"));
    sheet->hide();
    EXPECT_FALSE(system().injectTimePulse(1));
}

}  // namespace
}  // namespace GUI
