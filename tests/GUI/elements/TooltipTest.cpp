#include "GUI/include/elements/Tooltip.h"

#include "tests/GUI/elements/Widgets.h"

namespace GUI {
namespace {

class TooltipTest : public Widgets {
protected:
    TooltipTest() {
        system().setDefaultTooltip("GUI/Tooltip");
        tip = system().getDefaultTooltip();
        window->setTooltipText("ten units.");
    }
    void point(float x, float y) {
        system().injectMousePosition(x, y);
        wait(0.2f);
    }

    Tooltip* tip = nullptr;
    Window* window = make("window", sheet, Rect(0, 0, 500, 768));
};

TEST_F(TooltipTest, ShowsTheTextOfTheWindowUnderThePointer) {
    EXPECT_FALSE(tip->isVisible());
    EXPECT_EQ(tip->getAlpha(), 0);
    log.listen(tip, {"TooltipActive", "TooltipInactive"});
    system().injectMousePosition(300, 300);
    wait(0.05f);
    EXPECT_EQ(log.take(), tip->getName() + ":TooltipActive");
    EXPECT_NEAR(tip->getAlpha(), 0.4f, 0.001f) << "it fades in";
    wait(0.07f);
    EXPECT_EQ(tip->getAlpha(), 1);
    wait(0.05f);
    EXPECT_EQ(tip->getAlpha(), 1) << "it fades in only once";
    EXPECT_EQ(tip->getText(), "ten units.");
    EXPECT_EQ(tip->getUnclippedOuterRect(), Rect(200, 280, 300, 300));
    EXPECT_EQ(system().getTargetWindow({250, 290}, true), window) << "touches go through it";
    window->moveToFront();
    EXPECT_EQ(sheet->getDrawList().back(), tip) << "no window covers it";
    wait(20);
    EXPECT_TRUE(tip->isVisible()) << "it stays for as long as the pointer does";

    window->setTooltipText("five.");
    EXPECT_EQ(tip->getUnclippedOuterRect(), Rect(250, 280, 300, 300));
    window->setTooltipText("");
    wait(0.02f);
    EXPECT_FALSE(tip->isVisible());
    EXPECT_EQ(tip->getAlpha(), 0) << "the next one fades in from nothing";
    EXPECT_EQ(log.take(), tip->getName() + ":TooltipInactive");
    window->setTooltipText("again");
    point(700, 300);
    EXPECT_FALSE(tip->isVisible());
    point(300, 300);
    EXPECT_TRUE(tip->isVisible());
}

TEST_F(TooltipTest, StaysOnTheDisplay) {
    point(20, 5);
    EXPECT_EQ(tip->getUnclippedOuterRect(), Rect(20, 5, 120, 25));
    point(100, 20);
    window->setTooltipText("new units.");
    EXPECT_EQ(tip->getUnclippedOuterRect(), Rect(0, 0, 100, 20)) << "there is just enough room";
}

TEST_F(TooltipTest, StaysInTheLayerOfTheChatForWindowsInIt) {
    Window* const chat = make("chat", sheet, Rect(600, 100, 1000, 500));
    make("line", chat, Rect(0, 0, 400, 20))->setTooltipText("who");
    system().setChatOutWindow(chat);
    point(980, 110);
    EXPECT_EQ(tip->getText(), "who");
    EXPECT_EQ(tip->getParent(), chat);
    point(300, 300);
    EXPECT_EQ(tip->getParent(), sheet);
    point(980, 110);
    windows().destroyWindow(chat);
    EXPECT_TRUE(windows().isAlive(tip));
}

TEST_F(TooltipTest, WaitsForAPointerThatRests) {
    tip->setProperty("HoverTime", "0.4");
    system().injectMousePosition(300, 300);
    wait(0.3f);
    slide(301, 300);
    wait(0.3f);
    EXPECT_FALSE(tip->isVisible());
    wait(0.2f);
    EXPECT_TRUE(tip->isVisible());
    EXPECT_EQ(tip->getUnclippedOuterRect(), Rect(201, 280, 301, 300));
}

TEST_F(TooltipTest, GoesWithItsWindow) {
    point(300, 300);
    windows().destroyWindow(window);
    system().renderGUI();
    wait(0.02f);
    EXPECT_FALSE(tip->isVisible());
    windows().destroyWindow(tip);
    point(200, 300);
}

TEST_F(TooltipTest, FadesOutWhenItIsToldTo) {
    point(300, 300);
    tip->switchToFadeOutState();
    wait(0.04f);
    EXPECT_NEAR(tip->getAlpha(), 0.6f, 0.001f);
    wait(0.07f);
    EXPECT_FALSE(tip->isVisible());
}

}  // namespace
}  // namespace GUI
