/*
 * Drags an item across a sheet with a drop target and checks where it lies, how it looks and which
 * events the two raise. A press alone starts nothing: the pointer must first move far enough,
 * after which the item follows it with a changed alpha and unclipped. When the drag ends, the
 * item's own alpha and clipping return, and so does its place, unless the drop handler has moved
 * it. Sticky mode and pickUp begin a drag without a held button.
 */
#include "GUI/include/elements/DragContainer.h"

#include "GUI/include/RenderingSurface.h"
#include "tests/GUI/elements/Widgets.h"

namespace GUI {
namespace {

class DragTest : public Widgets {
protected:
    DragTest() {
        make("target", sheet, Rect(200, 0, 300, 100));
        // This one is made later in the same place but hidden, so it must not be taken for the
        // drop target.
        make("hidden", sheet, Rect(200, 0, 300, 100))->hide();
        item = add<DragContainer>("item", Rect(10, 10, 60, 60));
        // The picture covers the whole item, so it has to let presses through to it.
        make("picture", item, Rect(0, 0, 50, 50))->setMousePassThroughEnabled(true);
        log.listen(windows().getWindow("target"),
                   {"DragDropItemEnters", "DragDropItemLeaves", "DragDropItemDropped"});
        log.listen(item, {"DragStarted", "DragEnded"});
    }
    std::string place() const {
        return PropertyHelper::vector2ToString(item->GetScreenPos()).c_str();
    }

    DragContainer* item;
};

TEST_F(DragTest, ItFollowsThePointerAndSpringsBack) {
    item->setDragCursorImage(&picture());
    log.listen(item, {"DragDropTargetChanged"});
    press(20, 20);
    slide(28, 20);
    EXPECT_FALSE(item->isBeingDragged());
    EXPECT_EQ(MouseCursor::getSingleton().getImage(), nullptr);
    slide(29, 20);
    EXPECT_TRUE(item->isBeingDragged());
    EXPECT_EQ(MouseCursor::getSingleton().getImage(), &picture());
    EXPECT_EQ(item->getAlpha(), 0.5f);
    // An alpha set during a drag is kept for later: the getter still gives 0.5 and turns to 0.8
    // after the release.
    item->setAlpha(0.8f);
    EXPECT_EQ(item->getAlpha(), 0.5f);
    // The item was gripped 10 pixels from its corner on both axes and keeps that distance: 250 -
    // 10 = 240 and 50 - 10 = 40.
    slide(250, 50);
    EXPECT_EQ(place(), "x:240 y:40");
    // A further move within the same target must not report it again.
    slide(251, 50);
    EXPECT_EQ(log.take(), "item:DragStarted item:DragDropTargetChanged target:DragDropItemEnters");
    slide(150, 50);
    release(150, 50);
    EXPECT_EQ(log.take(), "item:DragDropTargetChanged target:DragDropItemLeaves item:DragEnded");
    EXPECT_EQ(place(), "x:10 y:10");
    EXPECT_EQ(item->getAlpha(), 0.8f);
    EXPECT_EQ(MouseCursor::getSingleton().getImage(), nullptr);
    EXPECT_TRUE(item->isClippedByParent());
}

TEST_F(DragTest, ClippingThatIsSwitchedOnInADragTakesEffectAfterIt) {
    item->setClippedByParent(false);
    for (const bool clipped : {false, true}) {
        press(20, 20);
        slide(40, 20);
        item->setClippedByParent(clipped);
        // The getter tells the state in force, which is unclipped during a drag, whatever was
        // asked for. The wish takes effect on release.
        EXPECT_FALSE(item->isClippedByParent());
        release(40, 20);
        EXPECT_EQ(item->isClippedByParent(), clipped);
    }
}

TEST_F(DragTest, ADragBeginsNinePixelsFromThePress) {
    const struct {
        float x, y;
        bool begins;
    } cases[] = {{28, 12, false}, {29, 20, true}, {11, 20, true}, {20, 29, true}, {20, 11, true}};
    for (const auto& [x, y, begins] : cases) {
        press(20, 20);
        slide(x, y);
        EXPECT_EQ(item->isBeingDragged(), begins) << x << ", " << y;
        // Letting go brings the item back to its place, so the next case can press the same point.
        release(x, y);
    }
}

TEST_F(DragTest, ATapLeavesItAsItIs) {
    item->setAlpha(0.8f);
    tap(20, 20);
    EXPECT_EQ(place(), "x:10 y:10");
    EXPECT_EQ(item->getAlpha(), 0.8f);
    EXPECT_TRUE(item->isClippedByParent());
    EXPECT_EQ(log.take(), "");
}

TEST_F(DragTest, ItCanHangAtAFixedPoint) {
    item->setProperty("FixedDragOffset", "{{0,5},{0,-10}}");
    item->setProperty("UseFixedDragOffset", "True");
    press(20, 20);
    slide(40, 20);
    slide(150, 50);
    // The offset is subtracted from the pointer: 150 - 5 = 145 and 50 + 10 = 60. Where the item
    // was gripped no longer counts.
    EXPECT_EQ(place(), "x:145 y:60");
    log.take();
    log.listen(item, {"DragMouseCursorChanged"});
    // Setting the same image twice raises one event; the second one in the log comes from the
    // default cursor below.
    for (int i = 0; i < 2; ++i) item->setDragCursorImage("paper", "picture");
    EXPECT_EQ(MouseCursor::getSingleton().getImage(), &picture());
    item->setDragCursorImage(DefaultMouseCursor);
    EXPECT_EQ(MouseCursor::getSingleton().getImage(), nullptr);
    EXPECT_EQ(log.take(), "item:DragMouseCursorChanged item:DragMouseCursorChanged");
}

TEST_F(DragTest, ItStaysWhereTheTargetPutsIt) {
    Window* const target = windows().getWindow("target");
    target->subscribeEvent(
        "DragDropItemDropped", SubscriberSlot([](const EventArgs& e) {
            // The new place is set while the drop is being reported, and the end of the drag must
            // not overwrite it.
            static_cast<const DragDropEventArgs&>(e).dragDropItem->setPosition({{0, 200}, {0, 0}});
            return true;
        }));
    press(20, 20);
    slide(40, 20);
    slide(250, 50);
    release(250, 50);
    EXPECT_EQ(place(), "x:200 y:0");
    EXPECT_FALSE(item->isBeingDragged());
}

TEST_F(DragTest, OneClickPicksItUpAndTheNextDropsIt) {
    item->setProperty("StickyMode", "True");
    // The item stays attached after this tap is released, so the slide below moves it with no
    // button down.
    tap(20, 20);
    wait(0.01f);
    slide(250, 50);
    EXPECT_EQ(place(), "x:240 y:40");
    log.take();
    tap(250, 50);
    EXPECT_EQ(log.take(), "item:DragEnded target:DragDropItemDropped");
    EXPECT_EQ(place(), "x:10 y:10");

    slide(250, 60);
    item->setStickyModeEnabled(false);
    EXPECT_FALSE(item->pickUp());
    EXPECT_FALSE(item->isBeingDragged());
    // The argument forces the pick-up although sticky mode is off. The item is 50 pixels wide, so
    // its middle under 250, 60 puts its corner at 225, 35.
    EXPECT_TRUE(item->pickUp(true));
    EXPECT_EQ(place(), "x:225 y:35") << "by its middle";
    EXPECT_EQ(log.take(), "target:DragDropItemEnters");
    item->setDraggingEnabled(false);
    EXPECT_EQ(place(), "x:10 y:10");
    // Without dragging, two clicks leave everything as it was.
    tap(20, 20);
    tap(20, 20);
    slide(40, 20);
    EXPECT_EQ(log.take(), "");
}

TEST_F(DragTest, WhileDraggedItIsInFront) {
    press(20, 20);
    slide(40, 20);
    // This window is newer and covers the item, so the drawing queue must lift the item, and its
    // child too, above the base queue.
    make("front", sheet, Rect(0, 0, 500, 500));
    RenderingContext context;
    windows().getWindow("picture")->getRenderingContext(context);
    EXPECT_GT(context.queue, BaseQueue);
    // Destroying the item in the middle of a drag must leave nothing behind that the next drawing
    // would touch.
    windows().destroyWindow(item);
    system().renderGUI();
}

TEST_F(DragTest, AnotherButtonEndsADragWithoutADrop) {
    press(20, 20);
    slide(40, 20);
    slide(250, 50);
    log.take();
    // The left button is still held over the target. The right one cancels the drag, so neither
    // DragEnded nor a drop is logged.
    tap(250, 50, RightButton);
    EXPECT_FALSE(item->isBeingDragged());
    EXPECT_EQ(place(), "x:10 y:10");
    EXPECT_EQ(log.take(), "");
}

TEST_F(DragTest, ADragAlphaOutOfRangeIsLimited) {
    item->setAlpha(0.8f);
    // 1.5 is limited to 1 and -1 to 0. The second is set during the drag and applies at once.
    item->setProperty("DragAlpha", "1.5");
    press(20, 20);
    slide(40, 20);
    item->setAlpha(0.7f);
    EXPECT_EQ(item->getAlpha(), 1);
    item->setDragAlpha(-1);
    EXPECT_EQ(item->getAlpha(), 0);
    release(40, 20);
    EXPECT_EQ(item->getAlpha(), 0.7f);
}

TEST_F(DragTest, SwitchedOffInADragItLetsThePointerGo) {
    press(20, 20);
    slide(40, 20);
    item->setDraggingEnabled(false);
    // The button is still down here, so the item has to release the pointer itself instead of
    // waiting for the finger.
    EXPECT_FALSE(item->isCapturedByThis());
}

}  // namespace
}  // namespace GUI
