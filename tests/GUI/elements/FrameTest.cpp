// Windows that contain other windows: the sheet, group boxes, containers and frame windows.
#include "GUI/include/elements/ClippedContainer.h"
#include "GUI/include/elements/FrameWindow.h"
#include "GUI/include/elements/GroupBox.h"
#include "GUI/include/elements/GUISheet.h"
#include "GUI/include/elements/PushButton.h"
#include "GUI/include/elements/Titlebar.h"
#include "tests/GUI/elements/Widgets.h"

namespace GUI {
namespace {

using SheetTest = Widgets;

// A sheet that lets touches pass must still leave its children and its listeners in working order.
TEST_F(SheetTest, ARootThatLetsTouchesPassLeavesThemToTheGame) {
    make("dialog", sheet, Rect(100, 100, 200, 200));
    // Gives the common answer to press, move and release. The three have to agree, or the game
    // would see part of a gesture, such as a release without its press.
    const auto handles = [](float x, float y) {
        const bool pressed = press(x, y), moved = system().injectMouseMove(1, 0);
        const bool released = release(x, y);
        EXPECT_TRUE(pressed == moved && moved == released);
        return pressed;
    };
    EXPECT_TRUE(handles(10, 10));
    sheet->setMousePassThroughEnabled(true);
    EXPECT_FALSE(handles(10, 10));
    // The dialog lies here, and it takes the touch although the sheet behind it does not.
    EXPECT_TRUE(handles(150, 150));

    // A listener counts as a taker, even while the sheet lets touches pass.
    log.listen(sheet, {"MouseButtonDown"});
    EXPECT_TRUE(press(10, 10)) << "somebody has taken it";
}

TEST_F(SheetTest, WhatADragMoves) {
    auto* const dialog = static_cast<GUISheet*>(make("dialog", sheet, Rect(100, 100, 200, 200)));
    auto* const inner = static_cast<GUISheet*>(make("inner", dialog, Rect(10, 10, 50, 50)));
    const auto places = [&](const Vector2& way) {
        // The drag is always given to the inner window. The string shows which of the two has
        // moved: first the dialog's place on the screen, then the inner one's place in the dialog.
        inner->onDragMove(way);
        return PropertyHelper::vector2ToString(dialog->GetScreenPos()) + " " +
               PropertyHelper::vector2ToString(inner->GetTopLeftPosOnParent());
    };
    EXPECT_EQ(places({5, 0}), "x:100 y:100 x:10 y:10");
    dialog->setProperty("DragMoveEnable", "True");
    // The inner window may not be moved itself, so its drag moves the dialog that holds it.
    EXPECT_EQ(places({5, 0}), "x:105 y:100 x:10 y:10");
    inner->setProperty("DragMoveEnable", "True");
    // Now the inner window moves instead. 10 + 5.4 is shown as 15.
    EXPECT_EQ(places({0, 5.4f}), "x:105 y:100 x:10 y:15");
    inner->setDragMovingEnabled(true);
    // The drag goes to the dialog again. 105 - 300 would be -195, but the dialog is 100 wide and
    // stops at -70.
    EXPECT_EQ(places({-300, 0}), "x:-70 y:100 x:10 y:15") << "30 pixels stay in reach";
}

TEST_F(SheetTest, AGroupBoxKeepsItsChildrenInAPane) {
    // The pane begins 5 pixels from the left and 20 from the top, and ends 5 pixels before the
    // right and bottom edges. In a box of 100 x 100 it covers 5 to 95 across and 20 to 95 down.
    addType("Test/GroupBox", "GUI/GroupBox",
            {{{"DefaultWindow", "__auto_contentpane__", {{0, 5}, {0, 20}, {1, -5}, {1, -5}}}}});
    auto* const box = add<GroupBox>("box", Rect(0, 0, 100, 100), "Test/GroupBox");
    Window* const child = make("child", box, Rect(0, 0, 10, 10));
    box->setLookNFeel("Test/GroupBox");  // makes a new content pane, which takes the child over
    Window* const pane = box->getContentPane();
    EXPECT_EQ(pane->getParent(), box);
    EXPECT_EQ(child->getParent(), pane);
    EXPECT_EQ(child->GetScreenPos(), Vector2(5, 20));
    // The box finds the child although the pane is its parent. Removing it also destroys it,
    // unless setDestroyedByParent(false) was called, as for the next window.
    box->removeChildWindow(child);
    EXPECT_FALSE(windows().isWindowPresent("child"));
    Window* const kept = make("kept", box, Rect(0, 0, 10, 10));
    kept->setDestroyedByParent(false);
    box->removeChildWindow(kept);
    EXPECT_EQ(kept->getParent(), nullptr);
    // Adding the pane that is already there must not put it inside itself.
    box->addChildWindow(pane);
    EXPECT_EQ(box->getContentPane(), pane);
    // The pane can be removed like a child, and it is destroyed as well.
    box->removeChildWindow(pane);
    EXPECT_FALSE(windows().isAlive(pane));

    // This type has no pane, so children are put directly into the box.
    auto* const plain = add<GroupBox>("plain", Rect(0, 0, 100, 100));
    EXPECT_EQ(make("other", plain, Rect(0, 0, 10, 10))->getParent(), plain);
    // The window belongs to the sheet, so the box must leave it alone.
    plain->removeChildWindow(make("stranger", sheet, Rect()));
    EXPECT_TRUE(windows().isWindowPresent("stranger"));
}

TEST_F(SheetTest, AClippedContainerShowsItsChildrenInAnAreaOfAnother) {
    Window* const list = make("list", sheet, Rect(100, 100, 200, 200));
    auto* const rows = static_cast<ClippedContainer*>(
        make("rows", list, Rect(0, 10, 100, 100), "ClippedContainer"));
    Window* const row = make("row", rows, Rect(0, 0, 100, 50));
    // On the screen, rows covers 100 to 200 across and 110 to 200 down. The row is 50 high, so it
    // is visible from 110 to 160.
    EXPECT_EQ(row->getOuterRectClipper(), Rect(100, 110, 200, 160));
    rows->setClipperWindow(list);
    // The area is measured from the clipper window, the list at 100, 100. It becomes 100 to 190
    // across and 120 to 180 down, and the row's own end at 160 cuts it further.
    rows->setClipArea(Rect(0, 20, 90, 80));
    EXPECT_EQ(row->getOuterRectClipper(), Rect(100, 120, 190, 160));
}

// --- Frame windows

class FrameTest : public Widgets {
protected:
    FrameTest() {
        // The title bar is expected to use this font, so it is added before the frame is made.
        addFont("hkhb-14");
        // In the frame of 200 x 100 at 100, 100, the title bar covers the upper 20 pixels. The
        // close button covers the last 20 of them across, from 280 to 300.
        addType(
            "Test/FrameWindow", "GUI/FrameWindow",
            {{{"GUI/Titlebar", "__auto_titlebar__", {{0, 0}, {0, 0}, {1, 0}, {0, 20}}},
              {"GUI/PushButton", "__auto_closebutton__", {{1, -20}, {0, 0}, {1, 0}, {0, 20}}}}});
        frame = add<FrameWindow>("frame", Rect(100, 100, 300, 200), "Test/FrameWindow");
    }
    String area() const { return PropertyHelper::rectToString(frame->getUnclippedOuterRect()); }
    void drag(float fromX, float fromY, float toX, float toY) {
        press(fromX, fromY);
        slide(toX, toY);
        release(toX, toY);
    }

    FrameWindow* frame;
};

TEST_F(FrameTest, ATitleHasTheFramesColourUnlessItBringsItsOwn) {
    // Returns the text that reaches the title bar when the frame is given this one.
    const auto title = [this](const char* text) {
        frame->setText(text);
        return frame->getTitlebar()->getText();
    };
    EXPECT_EQ(title("Bag"), "[colrect='tl:FF132842 tr:FF132842 bl:FF132842 br:FF132842']Bag");
    // A colour anywhere in the text counts, not just at its start. Such a title gets no prefix.
    for (const char* coloured : {"[colrect='FF00FF00']Bag", "My [colour='FFFF0000']bag"})
        EXPECT_EQ(title(coloured), coloured);
    // The text was set before this look, so it has to be handed on to the title bar again.
    frame->setLookNFeel("Test/FrameWindow");
    EXPECT_EQ(frame->getTitlebar()->getText(), "My [colour='FFFF0000']bag") << "in a new look too";
    EXPECT_EQ(frame->getTitlebar()->getFont()->getName(), "hkhb-14");
    EXPECT_EQ(sheet->getTargetChildAtPosition({150, 110}), frame) << "a touch of the title";
    // The title bar must be told even when the text is changed silently.
    frame->setText("[colour='FF00FF00']Shop", 0, false);
    EXPECT_EQ(frame->getTitlebar()->getText(), "[colour='FF00FF00']Shop");
    EXPECT_FALSE(frame->getTitlebar()->isDraggingEnabled());
    frame->onDragMove({5, 6});
    EXPECT_EQ(frame->GetScreenPos(), Vector2(100, 100));
    // The frame and its title bar each have a drag setting, and the title bar's follows the
    // frame's.
    frame->setDragMovingEnabled(true);
    EXPECT_TRUE(frame->getTitlebar()->isDraggingEnabled());
    frame->onDragMove({5, 6});
    EXPECT_EQ(frame->GetScreenPos(), Vector2(105, 106));
    frame->setTitleBarEnabled(false);
    EXPECT_FALSE(frame->getTitlebar()->isVisible());
}

TEST_F(FrameTest, TheCloseButtonIsTheFramesOwnEvent) {
    log.listen(frame, {"CloseClicked"});
    tap(290, 110);
    wait(1);
    EXPECT_EQ(log.take(), "frame:CloseClicked");
    frame->setProperty("CloseButtonEnabled", "False");
    EXPECT_EQ(frame->getProperty("CloseButtonEnabled"), "False");
    EXPECT_FALSE(frame->getCloseButton()->isVisible());
    // The same place is tapped again. With the button hidden, the tap must not close the frame.
    tap(290, 110);
    wait(1);
    EXPECT_EQ(log.take(), "");
}

TEST_F(FrameTest, EachBorderAndCornerHasItsNumber) {
    // The numbers in the string are asked for with sizing switched on.
    frame->setSizingEnabled(true);
    std::string locations;
    // The points lie just inside and just outside the borders of a frame of 200 x 100. 7 is the
    // last pixel of a border and 8 the first behind it, and 192 and 92 begin the opposite borders.
    // The string reads as four rows: 1552, 6008, 6008, 3774, where the corners are 1, 2, 3 and 4,
    // the sides 5 to 8, and 0 is the inside.
    for (const float y : {7, 8, 91, 92})
        for (const float x : {7, 8, 191, 192})
            locations += std::to_string(frame->getSizingBorderAtPoint({x, y}));
    EXPECT_EQ(locations, "1552600860083774") << "a border is 8 pixels wide";
    // A point beside the frame belongs to no border, however near it is.
    EXPECT_EQ(frame->getSizingBorderAtPoint({-1, 3}), FrameWindow::SizingNone);
}

TEST_F(FrameTest, ThePointerShowsWhichWayABorderMoves) {
    Imageset& images = ImagesetManager::getSingleton().get("paper");
    for (const char* name : {"NS", "EW", "NWSE", "NESW"})
        images.defineImage(name, Rect(0, 0, 5, 5), {});
    frame->setNSSizingCursorImage("paper", "NS");
    frame->setEWSizingCursorImage("paper", "EW");
    frame->setNWSESizingCursorImage("paper", "NWSE");
    frame->setNESWSizingCursorImage("paper", "NESW");
    // The button covers the upper right corner, where the pointer at 297, 103 has to meet the
    // border.
    frame->setCloseButtonEnabled(false);
    frame->setSizingEnabled(true);
    std::string cursors;
    // Nine points, row by row: 3 pixels inside the edges, and halfway between them. Opposite
    // corners share an image, and the middle has none, which is written as "-".
    for (const float y : {103, 150, 197})
        for (const float x : {103, 200, 297}) {
            slide(x, y);
            const Image* const cursor = MouseCursor::getSingleton().getImage();
            cursors += cursor ? cursor->getName().c_str() + std::string(" ") : "- ";
        }
    EXPECT_EQ(cursors, "NWSE NS NESW EW - EW NESW NS NWSE ");
}

TEST_F(FrameTest, ABorderThatIsDraggedSizesTheFrame) {
    drag(102, 150, 82, 150);
    EXPECT_EQ(area(), "l:100 t:100 r:300 b:200") << "a new frame has a fixed size";
    frame->setSizingEnabled(true);
    // A side follows just its own direction, so the 7 of "right" and the 9 of "bottom" are without
    // effect. "left" dragged by 180 would leave a width of 20, so it stops at 250, where the width
    // is 50. "bottom" dragged by 90 would give a height of 190 and stops at 150.
    const struct {
        const char* border;
        float x, y, wayX, wayY;
        const char* area;
    } cases[] = {{"left", 102, 150, -20, 0, "l:80 t:100 r:300 b:200"},
                 {"right", 298, 150, 10, 7, "l:100 t:100 r:310 b:200"},
                 {"top left", 102, 102, 10, 20, "l:110 t:120 r:300 b:200"},
                 {"bottom right", 298, 198, -10, 10, "l:100 t:100 r:290 b:210"},
                 {"left, up to the smallest size", 102, 150, 180, 0, "l:250 t:100 r:300 b:200"},
                 {"bottom, up to the largest size", 200, 198, 9, 90, "l:100 t:100 r:300 b:250"},
                 {"none", 200, 150, 20, 20, "l:100 t:100 r:300 b:200"}};
    frame->setMinSize({{0, 50}, {0, 50}});
    frame->setMaxSize({{0, 500}, {0, 150}});
    for (const auto& c : cases) {
        SCOPED_TRACE(c.border);
        drag(c.x, c.y, c.x + c.wayX, c.y + c.wayY);
        EXPECT_EQ(area(), c.area);
        // The next case starts from the first area again.
        frame->setArea({{0, 100}, {0, 100}}, {{0, 200}, {0, 100}});
    }
    press(298, 150);
    // The finger goes 180 pixels left, but the edge stops at 150. What was dragged too far is not
    // added up: at 248 the edge is back at 250, 2 pixels from the finger as at the press.
    slide(118, 150);
    EXPECT_EQ(area(), "l:100 t:100 r:150 b:200") << "it gets no smaller";
    slide(248, 150);
    release(248, 150);
    EXPECT_EQ(area(), "l:100 t:100 r:250 b:200") << "the border is at the finger again";
    slide(200, 150);
    EXPECT_EQ(area(), "l:100 t:100 r:250 b:200") << "the drag has ended";
    frame->setArea({{0, 100}, {0, 100}}, {{0, 200}, {0, 100}});
    log.listen(frame, {"DragSizingStarted"});
    // A press in the middle must not even announce a sizing, let alone change the area.
    drag(200, 150, 220, 170);
    EXPECT_EQ(log.take(), "") << "there is no border";
    log.listen(frame, {"DragSizingEnded"});
    drag(102, 150, 90, 150);
    EXPECT_EQ(log.take(), "frame:DragSizingStarted frame:DragSizingEnded");
}

// A drag at a corner moves only the two borders that meet there, even if the frame is aligned to
// the right, the centre or the bottom of its parent.
TEST_F(FrameTest, AnAlignedFrameIsSizedOnOneSide) {
    frame->setSizingEnabled(true);
    // With this alignment a wider frame would grow to the left if its width alone changed. Sizing
    // therefore has to change the position too.
    frame->setHorizontalAlignment(HorizontalAlignment::Right);
    for (const char* alignment : {"Centre", "Bottom"}) {
        frame->setProperty("VerticalAlignment", alignment);
        frame->setArea({{0, -100}, {0, -100}}, {{0, 200}, {0, 100}});
        // The place on the screen depends on the size of the parent, so the drags are worked out
        // from the rectangle found here.
        const Rect before = frame->getUnclippedOuterRect();
        // The press is 2 pixels inside the corner and the release 18 and 28 outside, which makes
        // 20 across and 30 down.
        drag(before.d_right - 2, before.d_bottom - 2, before.d_right + 18, before.d_bottom + 28);
        EXPECT_EQ(frame->getUnclippedOuterRect(), before + Rect(0, 0, 20, 30)) << alignment;
        // The second drag adds to the first: the upper left corner moves by -40 and -10, and the
        // lower right one keeps its 20 and 30.
        drag(before.d_left + 2, before.d_top + 2, before.d_left - 38, before.d_top - 8);
        EXPECT_EQ(frame->getUnclippedOuterRect(), before + Rect(-40, -10, 20, 30)) << alignment;
    }
}

TEST_F(FrameTest, ARolledUpFrameIsNotTouched) {
    log.listen(frame, {"RollupToggled"});
    // The pointer rests on the frame and does not move again before the checks below. Rolling up
    // alone must pass it on to the sheet.
    slide(200, 150);
    EXPECT_EQ(system().getWindowContainingMouse(), frame);
    frame->setProperty("RollUpState", "True");
    EXPECT_TRUE(frame->isRolledup());
    EXPECT_EQ(system().getWindowContainingMouse(), sheet);
    frame->setProperty("RollUpEnabled", "False");
    EXPECT_FALSE(frame->isRolledup()) << "it would never open again";
    frame->setProperty("RollUpState", "True");
    EXPECT_FALSE(frame->isRolledup());
    // Rolling up and opening again make two events. The request that was refused makes none.
    EXPECT_EQ(log.take(), "frame:RollupToggled frame:RollupToggled");

    frame->setRollupEnabled(true);
    MouseEventArgs e(frame->getTitlebar());
    EventLog title;
    title.listen(*frame->getTitlebar(), "title", {"MouseDoubleClick"});
    // The right button comes first, while the frame is open, so a wrong reaction would show. The
    // title bar raises its event for both buttons, but the left one alone rolls the frame up.
    for (const MouseButton button : {RightButton, LeftButton}) {
        e.button = button;
        frame->getTitlebar()->onMouseDoubleClicked(e);
        EXPECT_EQ(title.take(), "title:MouseDoubleClick");
        EXPECT_EQ(frame->isRolledup(), button == LeftButton);
    }
}

}  // namespace
}  // namespace GUI
