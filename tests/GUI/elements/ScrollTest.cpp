// Scroll bars, sliders, and panes that are scrolled by the finger.

#include "GUI/include/elements/PushButton.h"
#include "GUI/include/elements/ScrollablePane.h"
#include "GUI/include/elements/Scrollbar.h"
#include "GUI/include/elements/ScrolledContainer.h"
#include "GUI/include/elements/Slider.h"
#include "GUI/include/elements/Thumb.h"
#include "GUI/include/Exceptions.h"
#include "GUI/include/WindowRendererModule.h"
#include "tests/GUI/elements/RichEditboxLook.h"
#include "tests/GUI/elements/Widgets.h"

namespace GUI {
namespace {

// Scroll bars, sliders and scrollable panes are built here from simple looks and then moved by
// touches, the wheel, properties and changes of their content. ScrollTest registers the looks and
// provides fling, which moves a finger and lifts it at speed. PaneTest adds a pane of 200 x 200
// pixels that is filled with rows. The injected clock matters throughout: if it advances before
// the release, the finger has come to rest and a drag ends there, and if it does not, the pane
// slides on while wait lets time pass.
const URect Everything{{0, 0}, {0, 0}, {1, 0}, {1, 0}};

// Registers the widget looks before any test creates a window, because the types are looked up by
// name at that moment.
class ScrollTest : public Widgets {
protected:
    // Each scroll bar has a button of 20 pixels at each end, and a thumb of 20 pixels.
    ScrollTest() {
        // The skin renderers named in the types below must be registered before a window of such a
        // type is made.
        getWindowRendererModule().registerAllFactories();
        const Child thumb{"GUI/Thumb", "__auto_thumb__", {{0, 0}, {0, 0}, {1, 0}, {0, 20}}};
        // The track leaves out the two buttons, so the thumb moves only between them.
        addType("Test/Scrollbar", "GUI/Scrollbar",
                {{thumb,
                  {"GUI/PushButton", "__auto_decbtn__", {{0, 0}, {0, 0}, {1, 0}, {0, 20}}},
                  {"GUI/PushButton", "__auto_incbtn__", {{0, 0}, {1, -20}, {1, 0}, {1, 0}}}},
                 {{"ThumbTrackArea", {{0, 0}, {0, 20}, {1, 0}, {1, -20}}}}},
                "Skin/Scrollbar");
        addType("Test/Slider", "GUI/Slider", {{thumb}, {{"ThumbTrackArea", Everything}}},
                "Skin/Slider");
        // The viewable area and both bars cover the whole pane. A page is therefore as large as
        // the pane itself, which keeps the numbers in the tests simple.
        addType("Test/Pane", "GUI/ScrollablePane",
                {{{"Test/Scrollbar", "__auto_vscrollbar__", Everything},
                  {"Test/Scrollbar", "__auto_hscrollbar__", Everything}},
                 {{"ViewableArea", Everything}}},
                "Skin/ScrollablePane");
    }

    // The bar is 140 pixels high. Without the buttons the track has 100, and the thumb of 20 can
    // travel 80. A document of 500 with a page of 100 can scroll by 400, so one pixel of the thumb
    // stands for 5 units.
    Scrollbar* addBar() {
        auto* const bar = add<Scrollbar>("bar", Rect(100, 100, 120, 240), "Test/Scrollbar");
        bar->setProperty("VerticalScrollbar", "True");
        bar->getThumb()->setVertFree(true);
        bar->setDocumentSize(500);
        bar->setPageSize(100);
        return bar;
    }
    // Moves the finger for a quarter of a second, and lifts it while it still moves. `speed` is in
    // pixels per second.
    void fling(const Vector2& from, const Vector2& speed) {
        Vector2 at = from;
        press(at.d_x, at.d_y);
        // Five steps of 0.05 seconds give the quarter of a second. The clock does not advance
        // between the last step and the release, so the finger still has its speed.
        for (int i = 0; i < 5; ++i) {
            clock.advance(0.05);
            at = at + speed * 0.05f;
            slide(at.d_x, at.d_y);
        }
        release(at.d_x, at.d_y);
    }
};

TEST_F(ScrollTest, APositionStaysInsideTheDocument) {
    Scrollbar* const bar = addBar();
    log.listen(bar, {"ScrollPosChanged", "ScrollConfigChanged"});
    // The last value is 0 / 0 and thus not a number. It must become 0, since no comparison with
    // the limits would catch it.
    const float none = 0, cases[][2] = {{-5, 0}, {50, 50}, {50, 50}, {600, 400}, {none / none, 0}};
    for (const auto& [set, stored] : cases) {
        bar->setScrollPosition(set);
        EXPECT_EQ(bar->getScrollPosition(), stored);
    }
    // Only a change is reported. The position is 0 at the start, so -5 changes nothing, and
    // neither does the second 50. The changes to 50, to 400 and back to 0 remain.
    EXPECT_EQ(log.take(), "bar:ScrollPosChanged bar:ScrollPosChanged bar:ScrollPosChanged");
    bar->setProperty("DocumentSize", "80");
    // Setting the same size again must not report a second change.
    bar->setProperty("DocumentSize", "80");
    bar->setScrollPosition(10);
    EXPECT_EQ(bar->getProperty("ScrollPosition"), "0.000000") << "all of it is on the page";
    EXPECT_EQ(log.take(), "bar:ScrollConfigChanged");
}

TEST_F(ScrollTest, WaysToScrollABar) {
    Scrollbar* const bar = addBar();
    bar->setStepSize(10);
    bar->setOverlapSize(5);
    bar->setScrollPosition(200);
    // A position of 200 is half of the 400 that can be scrolled, so the thumb is 40 of its 80
    // pixels below the start of the track at 120.
    ASSERT_EQ(bar->getThumb()->getUnclippedOuterRect(), Rect(100, 160, 120, 180));
    // The buttons move by the step of 10, and the wheel by 10 for each of its two notches. A press
    // on the track moves by a page less the overlap, 100 - 5 = 95. A drag that starts on the track
    // moves the content with the finger, so 30 pixels add 30 to 295. A drag of the thumb counts 5
    // for a pixel, so 20 pixels add 100. The right button does nothing.
    const struct {
        const char* way;
        std::function<void()> go;
        float position;
    } cases[] = {{"decrease button", [] { press(110, 110); }, 190},
                 {"increase button", [] { press(110, 230); }, 210},
                 {"right button on it", [] { press(110, 230, RightButton); }, 200},
                 {"above the thumb", [] { press(110, 130); }, 105},
                 {"right button above the thumb", [] { press(110, 130, RightButton); }, 200},
                 {"below the thumb", [] { press(110, 210); }, 295},
                 {"below the thumb, and a drag", [] { press(110, 210), slide(110, 180); }, 325},
                 {"wheel up",
                  [] {
                      system().injectMousePosition(110, 130);
                      system().injectMouseWheelChange(2);
                  },
                  180},
                 {"thumb", [] { press(110, 170), slide(300, 190); }, 300},
                 {"thumb, past the end", [] { press(110, 170), slide(110, 500); }, 400},
                 {"right button on the thumb",
                  [] {
                      press(110, 170, RightButton);
                      slide(110, 190);
                      release(110, 190, RightButton);
                  },
                  200}};
    log.listen(sheet, {"MouseWheel"});
    for (const auto& [way, go, position] : cases) {
        SCOPED_TRACE(way);
        clock.advance(1);
        // Each way starts from 200, so the expected positions do not depend on the order of the
        // table.
        bar->setScrollPosition(200);
        go();
        // Lifts the left button for the cases that pressed it, so that the next case does not
        // begin with the thumb or a button still held.
        release(110, 130);
        EXPECT_NEAR(bar->getScrollPosition(), position, 0.01f);
    }
    EXPECT_EQ(log.take(), "") << "the wheel turns only the bar";
    bar->setScrollPosition(200);
    log.listen(bar, {"ThumbTrackStarted", "ThumbTrackEnded"});
    press(110, 170);
    slide(300, 190);
    EXPECT_EQ(log.take(), "bar:ThumbTrackStarted");
    EXPECT_TRUE(bar->getThumb()->isPushed()) << "the finger is beside it, but still holds it";
    release(110, 190);
    EXPECT_EQ(log.take(), "bar:ThumbTrackEnded");
    const float released = bar->getScrollPosition();
    // The thumb follows only while it is held. After the release, a movement over it changes
    // nothing.
    slide(110, 195);
    EXPECT_EQ(bar->getScrollPosition(), released);
    // Without hot tracking, dragging the thumb does not scroll the bar, not even when it is
    // released.
    bar->getThumb()->setHotTracked(false);
    press(110, 190);
    slide(110, 170);
    release(110, 170);
    EXPECT_EQ(bar->getScrollPosition(), released);
    bar->setDocumentSize(1000);
    bar->setScrollPosition(450);
    // A document of 1000 can scroll by 900, and 450 is half of that, so the thumb is in the middle
    // again.
    EXPECT_EQ(bar->getThumb()->getUnclippedOuterRect(), Rect(100, 160, 120, 180));
    bar->setDocumentSize(1900);
    // Now 1800 can be scrolled and 450 is a quarter, which puts the thumb 20 pixels below 120. A
    // new document size has to move the thumb even though the position stays the same.
    EXPECT_EQ(bar->getThumb()->getUnclippedOuterRect(), Rect(100, 140, 120, 160));
}

TEST_F(ScrollTest, ARangeHoldsItsThumb) {
    Window* const parent = make("parent", sheet, Rect(0, 0, 100, 200));
    auto* const thumb =
        static_cast<Thumb*>(make("thumb", parent, Rect(0, 150, 10, 160), "GUI/Thumb"));
    EXPECT_EQ(thumb->getProperty("VertRange"), "min:0.000000 max:1.000000");
    thumb->setProperty("VertRange", "min:0.25 max:0.5");
    // The thumb is at 150 of 200 pixels, or 0.75, which is beyond the new end of the range. It is
    // moved to that end at once, and its offset in pixels becomes part of the relative position.
    EXPECT_EQ(thumb->getYPosition(), UDim(0.5f, 0));
    thumb->setVertRange(0.8f, 0.2f);
    // A range whose end lies before its start shrinks to the start.
    EXPECT_EQ(thumb->getVertRange(), Thumb::Range(0.8f, 0.8f));
    EXPECT_EQ(thumb->getYPosition(), UDim(0.8f, 0));
    thumb->setHorzRange(0.3f, 0.6f);
    // The horizontal range moves the thumb from 0 to 0.3 and leaves the vertical position alone.
    EXPECT_EQ(thumb->getPosition(), UVector2({0.3f, 0}, {0.8f, 0}));
}

TEST_F(ScrollTest, LayoutsLeaveTheThumbToTheLook) {
    const std::string xml = layoutOf(*addBar());
    // The size of the document belongs to the bar and is written. The freedom and range of the
    // thumb are set by the look, and a layout that stored them would override it.
    EXPECT_NE(xml.find("DocumentSize"), std::string::npos);
    for (const char* name : {"VertFree", "VertRange"})
        EXPECT_EQ(xml.find(name), std::string::npos) << name;
}

TEST_F(ScrollTest, ABarWithoutARendererSaysSo) {
    auto* const bar = add<Scrollbar>("bar", Rect());
    EXPECT_THROW(bar->setScrollPosition(1), InvalidRequestException);
    // Asking for the end must not throw without a renderer, although setting a position does.
    EXPECT_FALSE(bar->isThumbOnEnd());
}

TEST_F(ScrollTest, SliderValues) {
    auto* const slider = add<Slider>("slider", Rect(100, 100, 120, 220), "Test/Slider");
    slider->setProperty("VerticalSlider", "True");
    slider->getThumb()->setVertFree(true);
    log.listen(slider, {"ValueChanged", "ThumbTrackStarted", "ThumbTrackEnded"});
    slider->setCurrentValue(-1);
    // A slider starts at 0, so -1 is cut to the value it already has and nothing is reported.
    EXPECT_EQ(log.take(), "");
    slider->setCurrentValue(0.5f);
    // The slider's value grows upwards. A press above the thumb raises it by one step of 0.01, and
    // so does one notch of the wheel further down.
    press(110, 110);
    release(110, 110);
    EXPECT_FLOAT_EQ(slider->getCurrentValue(), 0.51f);
    tap(110, 110, RightButton);
    EXPECT_FLOAT_EQ(slider->getCurrentValue(), 0.51f);
    system().injectMouseWheelChange(1);
    EXPECT_FLOAT_EQ(slider->getCurrentValue(), 0.52f);
    log.take();
    slider->setProperty("MaximumValue", "0.4");
    // The value of 0.52 exceeds the new maximum and is cut to it, which is reported once.
    EXPECT_FLOAT_EQ(slider->getCurrentValue(), 0.4f);
    EXPECT_EQ(log.take(), "slider:ValueChanged");
    press(110, 110);
    slide(110, 160);
    release(110, 160);
    // The track of 120 pixels leaves 100 for the thumb to travel. At the maximum the thumb is at
    // the top, and 50 pixels down are half of 0.4.
    EXPECT_FLOAT_EQ(slider->getCurrentValue(), 0.2f);
    EXPECT_EQ(log.take(), "slider:ThumbTrackStarted slider:ValueChanged slider:ThumbTrackEnded");
}

// --- Panes

class PaneTest : public ScrollTest {
protected:
    // Names count from row1, so rowN of a fresh series made by addRows starts at (N - 1) * 50.
    // Tests that look up rows by name rely on this.
    Window* addRow(float top, float height = 50) {
        return make("row" + std::to_string(++rowCount), pane, Rect(0, top, 200, top + height));
    }
    void addRows(int count) {
        for (int i = 0; i < count; ++i) addRow(i * 50);
    }
    // The bar is asked for each time, since a new look may replace it.
    float position() const { return pane->getVertScrollbar()->getScrollPosition(); }
    float top(const char* row) const { return windows().getWindow(row)->GetScreenPos().d_y; }

    // The member is initialised after the base class has run its constructor, which is what makes
    // the type "Test/Pane" known in time.
    ScrollablePane* pane = add<ScrollablePane>("pane", Rect(0, 0, 200, 200), "Test/Pane");
    int rowCount = 0;
};

TEST_F(PaneTest, TakesTheSlidesOfItsRows) {
    struct Slides {
        bool onDrag(const EventArgs& e) {
            // The row passes its drag on to its own slide handler, as a window with a drag handler
            // of its own would. The slide must still reach the pane.
            return row->onMouseSlide(static_cast<const GestureEventArgs&>(e).recognizer);
        }
        Window* row;
    } slides{addRow(0, 500)};
    slides.row->subscriberEventDrag({&Slides::onDrag, &slides});
    log.listen(pane, {"Slide"});
    fling({100, 150}, {0, -400});
    EXPECT_NE(log.take(), "");
}

TEST_F(PaneTest, IsAsLongAsItsVisibleRows) {
    addRows(10);
    EXPECT_EQ(windows().getWindow("row1")->getParent(), pane->getContentPane());
    // While the pane sizes its content itself, an area that is set by hand has no effect.
    pane->setContentPaneArea(Rect(0, 0, 900, 900));
    EXPECT_EQ(pane->getVertScrollbar()->getDocumentSize(), 500) << "the rows alone decide";
    pane->setProperty("VertScrollPosition", "0.5");
    // The relative position refers to the whole document of 500 pixels, not to the 300 that can be
    // scrolled. For the same reason a value of 1 is cut to 300 below.
    EXPECT_EQ(position(), 250);
    EXPECT_EQ(top("row1"), -250);
    pane->setVerticalScrollPosition(1);
    EXPECT_EQ(position(), 300);
    log.listen(pane, {"ContentPaneChanged"});
    windows().getWindow("row10")->hide();
    // Hiding the last row shortens the document to 450. The old position of 300 would show an
    // empty strip, so the bar moves back to 250.
    EXPECT_EQ(position(), 250);
    EXPECT_EQ(log.take(), "pane:ContentPaneChanged");
    windows().getWindow("row10")->show();
    EXPECT_EQ(pane->getVertScrollbar()->getDocumentSize(), 500);
    windows().getWindow("row9")->setHeight({0, 150});
    // Row 9 starts at 400 and is now 150 high, so it ends below row 10 and decides the length.
    EXPECT_EQ(pane->getVertScrollbar()->getDocumentSize(), 550);
    // The second width is smaller than the first, to see that the content also shrinks again.
    for (const float width : {300, 250}) {
        windows().getWindow("row2")->setWidth({0, width});
        EXPECT_EQ(pane->getHorzScrollbar()->getDocumentSize(), width);
    }
    windows().getWindow("row2")->setWidth({0, 200});
    pane->removeChildWindow(windows().getWindow("row9"));
    windows().destroyWindow("row10");
    // Eight rows are left, 400 pixels in all. A row may leave by being removed or by being
    // destroyed, and both must update the area.
    EXPECT_EQ(pane->getProperty("ContentArea"), "l:0.000000 t:0.000000 r:200.000000 b:400.000000");
}

TEST_F(PaneTest, ANewLookLeavesTheRowsWhereTheyAre) {
    // This row starts above and, after the move below, to the left of the origin. The content area
    // then begins at (-30, -50), and scroll positions are counted from there.
    Window* const row = addRow(-50);
    addRows(10);
    row->setXPosition({0, -30});
    row->setWidth({0, 700});
    pane->getVertScrollbar()->setScrollPosition(100);
    pane->getHorzScrollbar()->setScrollPosition(70);
    // Setting the look makes the parts of the pane anew, among them the bars, so positions and
    // rows have to be carried over.
    pane->setLookNFeel("Test/Pane");
    EXPECT_EQ(position(), 100);
    EXPECT_EQ(pane->getHorzScrollbar()->getScrollPosition(), 70);
    // The row is at the very start of the content, so it is shifted by exactly the scroll
    // positions.
    EXPECT_EQ(row->GetScreenPos(), Vector2(-70, -100));
}

TEST_F(PaneTest, RowsThatComeInFrontLeaveTheViewWhereItIs) {
    addRows(10);
    // 0.2 of 500 is 100, which is where row 3 begins.
    pane->setVerticalScrollPosition(0.2f);
    EXPECT_EQ(top("row3"), 0);
    addRow(-50);
    // The content now starts 50 pixels earlier. The scroll position has to grow by as much, or the
    // rows would jump under the reader's eyes.
    EXPECT_EQ(top("row3"), 0);
    windows().getWindow("row5")->setXPosition({0, -30});
    EXPECT_EQ(windows().getWindow("row3")->GetScreenPos(), Vector2(0, 0));
    pane->setHorizontalScrollPosition(0);
    // The content reaches from -30 to 200. At position 0 its left edge is in view, and a row at x
    // = 0 is 30 pixels to the right.
    EXPECT_EQ(windows().getWindow("row3")->GetScreenPos(), Vector2(30, 0));
    pane->setVerticalScrollPosition(0);
    EXPECT_EQ(top("row11"), 0);
    EXPECT_EQ(pane->getHorzScrollbar()->getDocumentSize(), 230);
    windows().getWindow("row5")->setXPosition({0, 0});
    EXPECT_EQ(pane->getHorzScrollbar()->getDocumentSize(), 200);
    windows().destroyWindow("row11");
    // When the row in front goes, the content starts at 0 again and the view must not keep the old
    // start.
    EXPECT_EQ(windows().getWindow("row1")->GetScreenPos(), Vector2(0, 0)) << "no gap is left";
}

TEST_F(PaneTest, ARowMayBeAsWideAsItsPane) {
    // The row is as wide as the pane and half as high, and it starts at 150. Relative sizes refer
    // to the pane and not to the content, whose size depends on the rows.
    Window* const row = make("row", pane, URect({0, 0}, {0, 150}, {1, 0}, {0.5f, 150}));
    EXPECT_EQ(row->getPixelSize(), Size(200, 100));
    // Half of the row lies below the pane and is clipped there. A touch in that half reaches the
    // sheet, as the next checks show.
    EXPECT_EQ(row->getOuterRectClipper(), Rect(0, 150, 200, 200));
    EXPECT_EQ(system().getTargetWindow({100, 199}, true), row);
    EXPECT_EQ(system().getTargetWindow({100, 201}, true), sheet);
    pane->setSize({{0, 300}, {0, 260}});
    EXPECT_EQ(row->getPixelSize(), Size(300, 130));
    EXPECT_EQ(pane->getHorzScrollbar()->getDocumentSize(), 300);
    // Half of the new height of 260 is 130, and the row still starts at 150.
    EXPECT_EQ(pane->getVertScrollbar()->getDocumentSize(), 280);
}

TEST_F(PaneTest, LayoutsLeaveTheBarsToTheLook) {
    addRows(10);
    pane->setVerticalScrollPosition(0.2f);
    // Auto-sizing is turned off so that the area is set by hand and has to be written to the
    // layout.
    pane->setContentPaneAutoSized(false);
    pane->setContentPaneArea(Rect(0, 0, 700, 500));
    const std::string xml = layoutOf(*pane);
    // These properties of the bars follow from the pane and its content. In a layout they would be
    // stale copies.
    for (const char* name : {"DocumentSize", "PageSize", "StepSize", "Visible"})
        EXPECT_EQ(xml.find(name), std::string::npos) << name;
    // The search for the area begins at the last mention of the auto-sizing. When a layout is
    // loaded, an area that comes before it would be ignored, because a pane is auto-sized at that
    // time.
    EXPECT_NE(xml.find("Name=\"ContentArea\"", xml.rfind("Name=\"ContentPaneAutoSized\"")),
              std::string::npos)
        << "the area counts only after that";
}

// A row may draw outside its area, by less than its own size. The row is 50 x 40 pixels, and the
// visible area 200 x 200.
TEST_F(PaneTest, ARowIsDrawnWhileItsPicturesCanBeInSight) {
    Window* const view = make("view", sheet, Rect(300, 300, 500, 500));
    Window* const rows =
        make("rows", view, Rect(0, 0, 200, 200), ScrolledContainer::WidgetTypeName);
    Window* const row = make("row", rows, Rect(0, 0, 50, 40));
    log.listen(row, {Window::EventRenderingEnded});
    // At -100 the row ends at -50, and pictures that reach out by its width of 50 just fail to
    // touch the view. At 250 they would end at 200, the right edge. Vertically the same holds with
    // the height of 40, at -80 and 240. One pixel nearer, the row must be drawn.
    const std::pair<Vector2, bool> cases[] = {
        {{-99, 0}, true}, {{-100, 0}, false}, {{249, 0}, true}, {{250, 0}, false},
        {{0, -79}, true}, {{0, -80}, false},  {{0, 239}, true}, {{0, 240}, false}};
    for (const auto& [place, isDrawn] : cases) {
        row->setPosition({{0, place.d_x}, {0, place.d_y}});
        rows->invalidate();
        // Empties the log first, so that only the drawing of this position is counted.
        log.take();
        system().renderGUI();
        EXPECT_EQ(!log.take().empty(), isDrawn) << place.d_x << " " << place.d_y;
    }
}

TEST_F(PaneTest, RowsAreDrawnOnceTheirPaneHasMovedOntoTheScreen) {
    Window* const row = make("row", nullptr, Rect(0, 0, 200, 50));
    pane->addChildWindow(row);
    // The slot takes a plain function, and a lambda becomes one only if it captures nothing. The
    // flag is therefore static, and it is reset by hand because it keeps its value between runs.
    static bool drawn;
    drawn = false;
    row->subscribeEvent(Window::EventRenderingEnded,
                        SubscriberSlot(+[](const EventArgs&) { return drawn = true; }));
    pane->setXPosition({0, -2000});
    System::getSingleton().renderGUI();
    // Makes sure that the row was skipped outside the screen. Without this, the check at the end
    // would prove nothing.
    ASSERT_FALSE(drawn);
    pane->setXPosition({0, 0});
    System::getSingleton().renderGUI();
    EXPECT_TRUE(drawn);
}

TEST_F(PaneTest, ARowThatMovesIntoViewIsDrawn) {
    addRows(10);
    // At this time row 9 is below the visible 200 pixels. The listener comes only afterwards, so
    // the log shows nothing but the drawing after the move.
    system().renderGUI();
    Window* const row = windows().getWindow("row9");
    log.listen(row, {Window::EventRenderingEnded});
    row->setYPosition({0, 0});
    system().renderGUI();
    EXPECT_NE(log.take(), "");
}

TEST_F(PaneTest, FollowsAFingerOnAnythingInARow) {
    Window* const row = make("row", nullptr, Rect(0, 0, 200, 50));
    Window* const label = make("label", row, Rect(0, 0, 50, 50));
    // The row already has its label when it is added, so the pane has to take care of the children
    // too.
    pane->addChildWindow(row);
    for (int i = 1; i < 10; ++i) addRow(i * 50);
    pane->setVerticalScrollPosition(0.2f);

    const auto scrolledBy = [&](float x) {
        const float before = position();
        press(x, 160);
        slide(x, 120);
        slide(x, 110);
        // The finger rests for a second before it is lifted, so the pane does not slide on and the
        // distance is exact.
        clock.advance(1);
        release(x, 110);
        return position() - before;
    };
    EXPECT_EQ(scrolledBy(100), 50);
    pane->setVerticalScrollPosition(0);
    // The label is asked for its place only after the pane is back at the top, as it moves with
    // its row.
    const Vector2 onLabel = label->GetScreenPos() + Vector2(10, 45);
    press(onLabel.d_x, onLabel.d_y);
    slide(onLabel.d_x, onLabel.d_y - 40);
    EXPECT_EQ(position(), 40);
    release(onLabel.d_x, onLabel.d_y - 40);

    pane->setVerticalScrollPosition(0);
    pane->EnableAllChildDrag(pane);
    // EnableAllChildDrag is called on top of what the pane has set up for its rows. The same 50
    // pixels of the finger are then handled twice.
    EXPECT_EQ(scrolledBy(100), 100) << "each call counts";
}

// The card and the button are added after their row is in the pane, as when a layout is loaded. The
// other row is added directly to the content pane. A drag on any of them must scroll the pane.
TEST_F(PaneTest, FollowsAFingerOnWhatCameLater) {
    Window* const row = make("row", nullptr, Rect(0, 0, 200, 500));
    pane->addChildWindow(row);
    Window* const card = make("card", row, Rect(0, 0, 200, 400));
    // The button covers the left half of the card, so a touch at x = 50 is on the button and one
    // at x = 150 on the card.
    make("button", card, Rect(0, 0, 100, 400), "GUI/PushButton");
    make("other", pane->getContentPane(), Rect(0, 500, 200, 1000));
    const auto scrolledBy = [&](float start, float x) {
        pane->getVertScrollbar()->setScrollPosition(start);
        press(x, 150);
        slide(x, 110);
        clock.advance(1);
        release(x, 110);
        return position() - start;
    };
    EXPECT_EQ(scrolledBy(0, 150), 40) << "on the card";
    // Started at 600, the view shows the second row, which lies between 500 and 1000.
    EXPECT_EQ(scrolledBy(600, 150), 40) << "on the other row";

    log.listen(windows().getWindow("button"), {"Clicked"});
    EXPECT_EQ(scrolledBy(0, 50), 40);
    // Waits before looking at the log, so that a click reported with a delay would also be found.
    wait(1);
    EXPECT_EQ(log.take(), "") << "a drag is no click";
    tap(50, 110);
    wait(1);
    EXPECT_EQ(log.take(), "button:Clicked");
}

TEST_F(PaneTest, FollowsAFingerBetweenItsRows) {
    // The rows lie at 0 and at 500, and the touch at 150 hits neither. The empty part of the pane
    // must scroll as well.
    for (const float top : {0, 500}) addRow(top);
    press(100, 150);
    slide(100, 110);
    EXPECT_EQ(position(), 40);
    release(100, 110);
}

TEST_F(PaneTest, SlidesOnUntilItIsTouched) {
    addRows(200);
    const auto slidBy = [&](float speed) {
        pane->setVerticalScrollPosition(0.5f);
        // The finger starts near the edge it moves away from. At 700 pixels per second it covers
        // 175, which fits between 190 and 15.
        fling({100, speed > 0 ? 190.0f : 10.0f}, {0, -speed});
        const float released = position();
        // The longest slide expected below takes 2.5 seconds, so it has ended after 3.
        wait(3);
        return position() - released;
    };
    // A finger that is almost at rest must not set the pane in motion, and 59 pixels per second
    // still count as rest.
    EXPECT_EQ(slidBy(59), 0);
    // The pane slows down evenly, so it covers half of speed times duration. At 300 it slides for
    // 1.75 seconds, about 262 pixels, and at 700 for 2.5 seconds, 875 pixels.
    EXPECT_NEAR(slidBy(300), 300 * 1.75f / 2, 5);
    EXPECT_NEAR(slidBy(700), 700 * 2.5f / 2, 5);
    EXPECT_NEAR(slidBy(-700), -700 * 2.5f / 2, 5);

    fling({100, 190}, {0, -700});
    wait(0.5f);
    // A press on the sliding pane stops it at once, and it stays there while the finger is down.
    press(100, 100);
    const float held = position();
    wait(0.5f);
    EXPECT_EQ(position(), held);
    release(100, 100);

    pane->setVerticalScrollPosition(1);
    fling({100, 190}, {0, -700});
    wait(0.01f);
    // 200 rows make 10000 pixels, of which 200 are the page.
    EXPECT_EQ(position(), 9800) << "nothing lies behind the end";
    EXPECT_FALSE(pane->getVertScrollbar()->isSliding()) << "it would take the next tap";
}

TEST_F(PaneTest, StopsWhereTheFingerRests) {
    addRows(200);
    // A finger at rest may still tremble by a pixel or two. Such small moves must not be taken for
    // the speed of a fling.
    for (const float tremble : {0, 2}) {
        for (int pause = 10; pause < 20; ++pause) {
            pane->setVerticalScrollPosition(0);
            press(100, 190);
            // The finger moves at 1000 pixels per second, far more than is needed to slide on. The
            // rest that follows has to cancel this.
            for (float y = 180; y >= 50; y -= 10) {
                clock.advance(0.01);
                slide(100, y);
            }
            const float reached = position();
            // The rests last between 0.11 and about 0.21 seconds. Trying many lengths finds an
            // error that depends on how the moves fall into the time span used for the speed.
            for (int i = 0; i < pause; ++i) {
                clock.advance(0.011);
                slide(100, 50 + float(i % 2) * tremble);
            }
            release(100, 50);
            wait(3);
            EXPECT_NEAR(position(), reached, 2);
        }
    }
}

TEST_F(PaneTest, TheTouchThatStopsItPressesNothing) {
    addRows(200);
    Window* const row = windows().getWindow("row30");
    Window* const button = make("button", row, Rect(0, 0, 200, 50), "GUI/PushButton");
    log.listen(button, {"MouseButtonDown", "MouseClick", "Clicked"});
    const auto flyToButton = [&] {
        // The button starts at 1450 in the content, so it is 450 pixels down at first. It comes
        // under the finger only through the slide, not through the drag of 175 pixels.
        pane->getVertScrollbar()->setScrollPosition(1000);
        fling({100, 190}, {0, -700});
        while (button->getUnclippedOuterRect().d_top > 50) wait(0.01f);
        ASSERT_TRUE(pane->getVertScrollbar()->isSliding());
    };
    flyToButton();
    const float stopped = position();
    // This tap only stops the pane. The button under it hears nothing, neither the press nor the
    // click.
    tap(100, 60);
    wait(1);
    EXPECT_EQ(log.take(), "");
    EXPECT_EQ(position(), stopped);

    // The pane is at rest now, so the same tap reaches the button.
    tap(100, 60);
    wait(1);
    EXPECT_EQ(log.take(), "button:MouseButtonDown button:MouseClick button:Clicked");

    flyToButton();
    const float caught = position();
    press(100, 60);
    slide(100, 20);
    // The touch that catches the pane may turn into a drag without being lifted. The distance
    // counts from where the pane was caught.
    EXPECT_EQ(position(), caught + 40) << "it goes on with the finger";
    release(100, 20);
    EXPECT_EQ(log.take(), "");
}

// A drag scrolls a list just as far as the finger moves, even if the row under the finger was
// removed and added again, or comes from another list.
TEST_F(PaneTest, RowsComeAgainAndGoIntoOtherLists) {
    addRows(10);
    auto* const other = add<ScrollablePane>("other", Rect(300, 0, 500, 200), "Test/Pane");
    Window* const row = windows().getWindow("row1");
    // Gives the second list enough content to scroll, and leaves its first 50 pixels to the row
    // that moves in.
    make("long", other, Rect(0, 50, 200, 1000));
    const auto drag = [&](float x) {
        // Both lists start at 0, so the result also shows whether the list that is not touched has
        // moved.
        for (ScrollablePane* list : {pane, other}) list->getVertScrollbar()->setScrollPosition(0);
        press(x, 45);
        slide(x, 5);
        clock.advance(1);
        release(x, 5);
        return Vector2(position(), other->getVertScrollbar()->getScrollPosition());
    };
    // Removing must undo what adding has set up. Otherwise the row would report its drag twice and
    // the list would scroll by 80.
    pane->removeChildWindow(row);
    pane->addChildWindow(row);
    EXPECT_EQ(drag(100), Vector2(40, 0));
    // Adding the row to another list takes it from the first, which must no longer follow its
    // drags.
    other->addChildWindow(row);
    EXPECT_EQ(drag(400), Vector2(0, 40));
    pane->addChildWindow(row);
    EXPECT_EQ(drag(100), Vector2(40, 0));
}

TEST_F(PaneTest, AListInItMovesAloneUnlessItScrollsTheOtherWay) {
    addRows(10);
    auto* const inner =
        static_cast<ScrollablePane*>(make("inner", pane, Rect(0, 0, 200, 100), "Test/Pane"));
    Window* const cell = make("cell", inner, Rect(0, 0, 1000, 50));
    const auto drag = [&](float x, float y) {
        press(150, 90);
        slide(x, y);
        clock.advance(1);
        release(x, y);
        return Vector2(inner->getHorzScrollbar()->getScrollPosition(), position());
    };
    // The cell is only 50 high, so the inner list has nothing to scroll vertically and leaves the
    // drag to the outer one.
    EXPECT_EQ(drag(150, 50), Vector2(0, 40)) << "nothing in it is out of sight";
    pane->setVerticalScrollPosition(0);
    cell->setHeight({0, 1000});
    // With a cell of 1000 pixels the inner list can scroll and takes the whole drag for itself.
    EXPECT_EQ(drag(150, 50), Vector2(0, 0));
    EXPECT_EQ(inner->getVertScrollbar()->getScrollPosition(), 40);
    // From here the inner list scrolls sideways. It keeps the sideways drags and leaves the
    // vertical ones to the outer pane, although it has enough content for both.
    inner->EnableHorzScrollBar(true);
    EXPECT_EQ(drag(110, 90), Vector2(40, 0));
    EXPECT_EQ(drag(150, 50), Vector2(40, 40));

    pane->setVerticalScrollPosition(0);
    // The slanted fling sets both lists in motion, the inner one sideways and the outer one
    // vertically.
    fling({190, 90}, {-300, -300});
    wait(0.01f);
    ASSERT_TRUE(inner->getHorzScrollbar()->isSliding() && pane->getVertScrollbar()->isSliding());
    press(100, 10);
    // One press has to stop both, no matter which of them it is delivered to.
    EXPECT_FALSE(inner->getHorzScrollbar()->isSliding() || pane->getVertScrollbar()->isSliding());
    release(100, 10);
}

TEST_F(PaneTest, ATextInItMovesAloneUpToItsEnd) {
    addRichEditboxType("Test/RichEditbox");
    addRows(10);
    auto* const text =
        static_cast<RichEditbox*>(make("text", pane, Rect(0, 0, 200, 150), "Test/RichEditbox"));
    text->setReadOnly(true);
    for (int line = 0; line < 10; ++line) text->AppendText("twenty letters, as it");
    text->Refresh();
    text->HandleTop();
    const float room = text->getVertScrollbar()->getDocumentSize() - 150;
    // The drags below move by 40, so they stay inside the text only if it can scroll further than
    // that.
    ASSERT_GT(room, 50);
    // A positive way moves the finger up and the content forward. The result holds the position of
    // the text first and that of the pane second.
    const auto drag = [&](float way) {
        press(100, 100);
        slide(100, 100 - way);
        clock.advance(1);
        release(100, 100 - way);
        return Vector2(text->getVertScrollbar()->getScrollPosition(), position());
    };
    EXPECT_EQ(drag(40), Vector2(40, 0));
    EXPECT_EQ(drag(-40), Vector2(0, 0));
    text->HandleEnd();
    // At its end the text cannot follow, so the drag goes to the pane, which moves by the same 40.
    EXPECT_EQ(drag(40), Vector2(room, 40));
    pane->setVerticalScrollPosition(0);
    text->HandleTop();
    // The button covers the text completely and takes the touch instead of it.
    make("button", text, Rect(0, 0, 200, 150), "GUI/PushButton");
    EXPECT_EQ(drag(40), Vector2(0, 40)) << "the text hears nothing of a finger on its button";
    windows().destroyWindow("button");
    text->HandleEnd();
    pane->setVerticalScrollPosition(0);
    pane->EnableHorzScrollBar(true);
    // A pane that scrolls sideways does not change how the text takes a vertical drag away from
    // its end.
    EXPECT_EQ(drag(-40), Vector2(room - 40, 0));
}

TEST_F(PaneTest, GoesOnWithTheFingerWhileItsRowsAreMadeAnew) {
    // The rows are replaced once right after the press, and once when the drag is already under
    // way.
    for (const float drawn : {0, 40}) {
        addRows(20);
        pane->getVertScrollbar()->setScrollPosition(100);
        press(100, 190);
        if (drawn) slide(100, 190 - drawn);
        const float reached = position();
        EXPECT_EQ(reached, 100 + drawn);
        while (rowCount > 0) windows().destroyWindow("row" + std::to_string(rowCount--));
        // The names start at row1 again, because the loop above has counted rowCount down to 0.
        addRows(20);
        // Goes back to where the finger had brought the list, since an empty pane has nothing to
        // scroll.
        pane->getVertScrollbar()->setScrollPosition(reached);
        slide(100, 145 - drawn);
        slide(100, 140 - drawn);
        // The finger was last at 190 - drawn and is now at 140 - drawn. The whole 50 pixels count,
        // although the row that was pressed no longer exists.
        EXPECT_EQ(position(), reached + 50);
        clock.advance(1);
        release(100, 140 - drawn);
        // After the release no window may keep the capture, or it would receive the touches meant
        // for others.
        EXPECT_EQ(Window::getCaptureWindow(), nullptr);
        while (rowCount > 0) windows().destroyWindow("row" + std::to_string(rowCount--));
    }
    Window* const button = make("button", sheet, Rect(300, 0, 400, 100));
    addRow(0);
    press(350, 50);
    windows().destroyWindow("row1");
    // Destroying a row must not take the capture from a window outside the pane.
    EXPECT_EQ(Window::getCaptureWindow(), button) << "the finger was not on the row";
}

TEST_F(PaneTest, ALayoutSetsThePositionBeforeTheRows) {
    pane->beginInitialisation();
    // At this time there is no content, and a position applied at once would be cut to 0. The pane
    // has to keep it until the initialisation ends and the rows are known.
    pane->setProperty("VertScrollPosition", "0.25");
    pane->setProperty("HorzScrollPosition", "0.5");
    make("row", pane, Rect(0, 0, 1000, 800));
    pane->endInitialisation();
    // A quarter of 800 is 200, and half of 1000 is 500.
    EXPECT_EQ(position(), 200);
    EXPECT_EQ(pane->getHorzScrollbar()->getScrollPosition(), 500);
}

TEST_F(PaneTest, MayScrollSideways) {
    for (int i = 0; i < 10; ++i)
        make("column" + std::to_string(i), pane, Rect(i * 100, 0, i * 100 + 100, 200));
    pane->EnableHorzScrollBar(true);
    fling({100, 190}, {0, -700});
    // With the horizontal bar enabled, a vertical fling must not move the pane sideways.
    EXPECT_EQ(pane->getHorizontalScrollPosition(), 0);
    fling({190, 100}, {-600, 0});
    const float released = pane->getHorizontalScrollPosition();
    // 600 pixels per second for a quarter of a second are 150 of the 1000 pixels.
    EXPECT_FLOAT_EQ(released, 0.15f);
    wait(0.1f);
    EXPECT_GT(pane->getHorizontalScrollPosition(), released);
}

TEST_F(PaneTest, ARowMayOutliveItsPane) {
    addRows(10);
    Window* const row = windows().getWindow("row1");
    // This row leaves the pane before the pane is destroyed, and row 3 stays alive because it is
    // not destroyed with its parent. Row 2 shows the normal case.
    sheet->addChildWindow(row);
    Window* const kept = windows().getWindow("row3");
    kept->setDestroyedByParent(false);
    windows().destroyWindow(pane);
    // Moving the row would tell its old pane to measure the content again. That link must have
    // been cut with the pane.
    kept->setXPosition({0, 5});
    system().renderGUI();
    EXPECT_FALSE(windows().isWindowPresent("row2"));
    // The touch lands on row 1, which is now on the sheet. Its drag must not reach the destroyed
    // pane.
    fling({100, 10}, {0, 700});
}

TEST_F(PaneTest, ADestroyedOneScrollsNoPaneThatHasItsName) {
    addRows(10);
    windows().destroyWindow(pane);
    // The new pane takes the name that has become free. If the old one found its bars by name, it
    // would now move those of the new one.
    auto* const next = add<ScrollablePane>("pane", Rect(0, 0, 200, 200), "Test/Pane");
    make("row", next, Rect(0, 0, 200, 1000));
    for (const bool isDestroyed : {false, true}) {
        if (isDestroyed) windows().destroyWindow(next);
        // The destroyed pane is still used here and must move its own bars only. In the second
        // round the new pane is destroyed as well.
        pane->setVerticalScrollPosition(0.2f);
        // The ten rows still count for the destroyed pane: 0.2 of 500 is 100.
        EXPECT_EQ(position(), 100);
        EXPECT_EQ(next->getVerticalScrollPosition(), 0);
        pane->setVerticalScrollPosition(0);
    }
}

TEST_F(PaneTest, AHandlerMayDestroyThePaneThatItHearsOf) {
    struct Closer {
        bool onEvent(const EventArgs&) {
            WindowManager::getSingleton().destroyWindow("pane");
            return true;
        }
    } closer;
    addRows(100);
    // The fling comes before the subscription, so the pane is destroyed during the slide and not
    // by the drag itself.
    fling({100, 190}, {0, -700});
    pane->subscribeEvent("ContentPaneScrolled", {&Closer::onEvent, &closer});
    // The first step of the slide calls the handler. When the handler returns, the pane and its
    // bar are already destroyed, and the rest of the step must cope with that.
    wait(0.1f);
    system().renderGUI();
    EXPECT_FALSE(windows().isWindowPresent("pane"));
}

TEST_F(PaneTest, ItsSizeIsItsPage) {
    log.listen(pane, {"ContentPaneScrolled"});
    for (const bool autoSized : {true, false}) {
        pane->setSize({{0, 200}, {0, 200}});
        // The row is made only in the first round and stays for the second, where the area of the
        // same size is set by hand.
        if (autoSized) make("row", pane, Rect(0, 0, 700, 500));
        pane->setContentPaneAutoSized(autoSized);
        pane->setContentPaneArea(Rect(0, 0, 700, 500));
        pane->setVerticalScrollPosition(1);
        pane->setHorizontalScrollPosition(1);
        // One report for each direction, because each call moves one bar.
        EXPECT_EQ(log.take(), "pane:ContentPaneScrolled pane:ContentPaneScrolled");
        pane->setSize({{0, 260}, {0, 350}});
        log.take();
        const std::tuple<Scrollbar*, float, float> bars[] = {{pane->getVertScrollbar(), 500, 350},
                                                             {pane->getHorzScrollbar(), 700, 260}};
        for (const auto& [bar, document, page] : bars) {
            EXPECT_EQ(bar->getDocumentSize(), document);
            EXPECT_EQ(bar->getPageSize(), page);
            // The step is a tenth of the page and the overlap a hundredth, so both have to follow
            // when the pane gets a new size.
            EXPECT_EQ(bar->getStepSize(), page * 0.1f);
            EXPECT_EQ(bar->getOverlapSize(), page * 0.01f);
            // The pane was at its end before it grew. A larger page leaves less to scroll, so the
            // positions go back to 500 - 350 and 700 - 260.
            EXPECT_EQ(bar->getScrollPosition(), document - page);
        }
        EXPECT_EQ(windows().getWindow("row")->GetScreenPos(), Vector2(260 - 700, 350 - 500));
    }
    pane->setContentPaneArea(Rect(0, 0, 900, 600));
    // Auto-sizing is off after the second round, so the area set by hand counts, although the row
    // is smaller.
    EXPECT_EQ(pane->getHorzScrollbar()->getDocumentSize(), 900);
    EXPECT_EQ(pane->getVertScrollbar()->getDocumentSize(), 600);
    pane->setContentPaneAutoSized(true);
    // With auto-sizing on again, the row alone decides the width.
    EXPECT_EQ(pane->getHorzScrollbar()->getDocumentSize(), 700);
}

TEST_F(PaneTest, ASliderInItMovesAlone) {
    addRows(10);
    auto* const slider = static_cast<Slider*>(
        make("slider", windows().getWindow("row1"), Rect(0, 0, 20, 50), "Test/Slider"));
    slider->setProperty("VerticalSlider", "True");
    slider->getThumb()->setVertFree(true);
    // The slider is 50 pixels high and its thumb can travel 30. At 0.1 the thumb is 3 pixels above
    // its lowest place, so the press at 40 hits it.
    slider->setCurrentValue(0.1f);
    // Makes the children of the pane report their drags to it, and the thumb must still keep the
    // finger for itself.
    pane->EnableAllChildDrag(pane);
    press(10, 40);
    for (const float y : {35, 25, 15}) slide(10, y);
    // The finger moves up by 25 of the 30 pixels, which takes the value from 0.1 to about 0.93.
    EXPECT_GT(slider->getCurrentValue(), 0.5f);
    EXPECT_EQ(position(), 0);
    release(10, 15);
}

}  // namespace
}  // namespace GUI
