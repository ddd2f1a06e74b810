// The thumbs of scroll bars and sliders, and the room that visible scroll bars leave for the
// content.
#include <cmath>

#include "GUI/include/elements/ItemListbox.h"
#include "GUI/include/elements/Listbox.h"
#include "GUI/include/elements/MultiLineEditbox.h"
#include "GUI/include/elements/ScrollablePane.h"
#include "GUI/include/elements/Scrollbar.h"
#include "GUI/include/elements/ScrolledContainer.h"
#include "GUI/include/elements/Slider.h"
#include "GUI/include/elements/Thumb.h"
#include "GUI/include/elements/Tree.h"
#include "GUI/include/elements/WidgetRenderers.h"
#include "tests/GUI/Skins.h"

namespace GUI {
namespace {

// The constant Thumb hides the class of that name, so the tests have to write GUI::Thumb.
class SkinScrolling : public Skins {
protected:
    static inline const std::string Thumb =
        "<Child type='GUI/Thumb' nameSuffix='__auto_thumb__'>"
        "<Area><Dim type='Width'><AbsoluteDim value='10'/></Dim>"
        "<Dim type='Height'><AbsoluteDim value='10'/></Dim></Area></Child>";
    static inline const std::string Buttons =
        "<Child type='GUI/PushButton' nameSuffix='__auto_incbtn__'/>"
        "<Child type='GUI/PushButton' nameSuffix='__auto_decbtn__'/>";
    // The widgets are 100 x 40 pixels. The thumb is 10 pixels long, and its track leaves a margin
    // of 5 pixels at each end. So the thumb can move by 80 pixels sideways, or by 20 pixels in a
    // vertical bar.
    const std::string Look = Thumb + states("Enabled") + area("ThumbTrackArea", 5);

    static Vector2 placeOf(const Window& thumb) { return areaOf(thumb).getPosition(); }
};

TEST_F(SkinScrolling, TheThumbOfAScrollbarFollowsThePosition) {
    auto* const bar = show<Scrollbar>("GUI/Scrollbar", "Skin/Scrollbar", Look + Buttons);
    GUI::Thumb& thumb = *bar->getThumb();
    bar->setDocumentSize(300);
    bar->setPageSize(100);
    // The position runs from 0 to 300 - 100 = 200. 50 is a quarter of that, and a quarter of the
    // 80 free pixels is 20.
    bar->setScrollPosition(50);
    EXPECT_EQ(placeOf(thumb), Vector2(5 + 20, 5));
    // The track is now 170 pixels long and the thumb can move by 160, so the same position lies at
    // 40.
    bar->setWidth({0, 180});
    EXPECT_EQ(placeOf(thumb), Vector2(5 + 40, 5));
    bar->setWidth({0, 100});
    // The range is a fraction of the width of the bar: 5 and 5 + 80 of 100 pixels.
    EXPECT_EQ(thumb.getHorzRange(), std::pair(0.05f, 0.85f));

    auto& renderer = dynamic_cast<ScrollbarWindowRenderer&>(*bar->getWindowRenderer());
    thumb.setXPosition({0, 5 + 40});
    EXPECT_EQ(renderer.getValueFromThumb(), 100);
    // One pixel is worth 200 / 80 = 2.5 units of the position. The end has some tolerance: 1.2
    // pixels (3 units) are too far away, 0.6 pixels (1.5 units) are near enough.
    thumb.setXPosition({0, 5 + 80 - 1.2f});
    EXPECT_FALSE(bar->isThumbOnEnd());
    thumb.setXPosition({0, 5 + 80 - 0.6f});
    EXPECT_TRUE(bar->isThumbOnEnd());
    // The thumb now covers about 84 to 94 sideways, so the three points lie before it, on it and
    // behind it. They are points of the screen, hence Left and Top.
    EXPECT_EQ(renderer.getAdjustDirectionFromPoint({Left + 2, Top + 20}), -1);
    EXPECT_EQ(renderer.getAdjustDirectionFromPoint({Left + 90, Top + 20}), 0);
    EXPECT_EQ(renderer.getAdjustDirectionFromPoint({Left + 99, Top + 20}), 1);

    // 200 is the greatest position, so the thumb lies at the far end of its 20 pixels.
    bar->setProperty("VerticalScrollbar", "True");
    bar->setScrollPosition(200);
    EXPECT_EQ(placeOf(thumb), Vector2(5, 5 + 20));
}

TEST_F(SkinScrolling, AThumbIsDraggedAlongItsBar) {
    auto* const bar = show<Scrollbar>("GUI/Scrollbar", "Skin/Scrollbar", Look + Buttons);
    bar->setDocumentSize(300);
    bar->setPageSize(100);
    bar->getThumb()->setHorzFree(true);
    // The thumb covers 5 to 15 in both directions, so this press takes hold of it. Moving it by 40
    // of 80 pixels gives half of 200, and the 20 pixels downwards must not count.
    press(10, 10);
    slide(50, 30);
    EXPECT_EQ(placeOf(*bar->getThumb()), Vector2(5 + 40, 5));
    EXPECT_NEAR(bar->getScrollPosition(), 100, 0.01f);
}

TEST_F(SkinScrolling, WithoutRoomToMoveTheValueIsZero) {
    auto* const bar = show<Scrollbar>("GUI/Scrollbar", "Skin/Scrollbar", Look + Buttons);
    auto& renderer = dynamic_cast<ScrollbarWindowRenderer&>(*bar->getWindowRenderer());
    // The document fits the page, so the position has no range that the place of the thumb could
    // be a part of.
    bar->setDocumentSize(100);
    bar->setPageSize(100);
    EXPECT_EQ(placeOf(*bar->getThumb()), Vector2(5, 5));
    EXPECT_EQ(renderer.getValueFromThumb(), 0);
    bar->setDocumentSize(300);
    // At 20 pixels, the margins leave a track just as long as the thumb; at 0, they leave none.
    // The thumb stays at the margin, although the document is longer than the page again.
    for (const float width : {20, 0}) {
        bar->setWidth({0, width});
        EXPECT_EQ(renderer.getValueFromThumb(), 0) << width;
        EXPECT_EQ(placeOf(*bar->getThumb()), Vector2(5, 5)) << width;
    }
}

TEST_F(SkinScrolling, SlidersGrowToTheRightAndToTheTop) {
    auto* const slider = show<Slider>("GUI/Slider", "Skin/Slider", Look);
    auto& renderer = dynamic_cast<SliderWindowRenderer&>(*slider->getWindowRenderer());
    // 0.25 is a quarter of the way: 20 of 80 pixels, or 5 of 20. A vertical slider grows upwards,
    // which puts its thumb at 20 - 5 = 15, and a reversed one counts from the opposite end. The
    // direction belongs to the corner of the widget, before the thumb, where the values are
    // smaller or greater accordingly.
    const struct {
        const char* vertical;
        const char* reversed;
        Vector2 place;
        float directionBefore;
    } cases[] = {
        {"False", "False", {5 + 20, 5}, -1},
        {"False", "True", {5 + 60, 5}, 1},
        {"True", "False", {5, 5 + 15}, 1},
        {"True", "True", {5, 5 + 5}, -1},
    };
    for (const auto& c : cases) {
        slider->setProperty("VerticalSlider", c.vertical);
        slider->setProperty("ReversedDirection", c.reversed);
        slider->setCurrentValue(0.25f);
        EXPECT_EQ(placeOf(*slider->getThumb()), c.place) << c.vertical << c.reversed;
        EXPECT_FLOAT_EQ(renderer.getValueFromThumb(), 0.25f) << c.vertical << c.reversed;
        EXPECT_EQ(renderer.getAdjustDirectionFromPoint({Left, Top}), c.directionBefore);
    }
    // Without a range of values, the thumb goes to the start of its track.
    slider->setMaxValue(0);
    EXPECT_EQ(placeOf(*slider->getThumb()), Vector2(5, 5));
    EXPECT_EQ(renderer.getValueFromThumb(), 0);
}

TEST_F(SkinScrolling, APaneHoldsItsContentInItsViewableArea) {
    auto* const pane =
        show<ScrollablePane>("GUI/ScrollablePane", "Skin/ScrollablePane",
                             scrollbars() + states("Enabled") + area("ViewableArea", 4) +
                                 area("ViewableAreaVScroll", 4, 4, 14, 4));
    EXPECT_EQ(toWidget(pane->getUnclippedInnerRect()), Rect(4, 4, 96, 36));
    EXPECT_EQ(placeOf(*pane->getContentPane()), Vector2(4, 4));
    // Showing the bar is enough to select the area with the suffix VScroll. Its right margin of 14
    // instead of 4 moves the edge from 96 to 86.
    pane->getVertScrollbar()->show();
    EXPECT_EQ(pane->getViewableArea(), Rect(4, 4, 86, 36));
}

TEST_F(Skins, ContentLeavesRoomForTheScrollBarsThatAreShown) {
    const struct {
        const char* widget;
        const char* area;
        Rect (*getArea)(const Window&);
    } cases[] = {
        {"MultiLineEditbox", "TextArea",
         [](const Window& w) {
             return static_cast<const MultiLineEditbox&>(w).getTextRenderArea();
         }},
        {"Listbox", "ItemRenderingArea",
         [](const Window& w) { return static_cast<const Listbox&>(w).getListRenderArea(); }},
        {"ItemListbox", "ItemRenderArea",
         [](const Window& w) { return static_cast<const ItemListbox&>(w).getItemRenderArea(); }},
        {"Tree", "ItemRenderingArea",
         [](const Window& w) { return static_cast<const Tree&>(w).getTreeRenderArea(); }},
    };
    for (const auto& c : cases) {
        // This name hides the function area(), which is therefore called through this.
        const std::string area = c.area;
        Window* const widget = show(std::string("GUI/") + c.widget, std::string("Skin/") + c.widget,
                                    scrollbars() + states("Enabled") + this->area(area) +
                                        this->area(area + "HScroll", 0, 0, 0, 5) +
                                        this->area(area + "VScroll", 0, 0, 7, 0) +
                                        this->area(area + "HVScroll", 0, 0, 7, 5));
        drawn();
        for (const bool horizontal : {false, true})
            for (const bool vertical : {false, true}) {
                widget->getChild("widget__auto_hscrollbar__")->setVisible(horizontal);
                widget->getChild("widget__auto_vscrollbar__")->setVisible(vertical);
                widget->invalidate();
                drawn();
                // The vertical bar costs 7 pixels of the width and the horizontal one 5 of the
                // height. With both, the area with the suffix HVScroll counts.
                EXPECT_EQ(c.getArea(*widget), Rect(0, 0, vertical ? 93 : 100, horizontal ? 35 : 40))
                    << c.widget;
            }
        // The next pass creates a window of the same name, so this one has to go first.
        windows().destroyWindow(widget);
        drawn();
    }
}

}  // namespace
}  // namespace GUI
