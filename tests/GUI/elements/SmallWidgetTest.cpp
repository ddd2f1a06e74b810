// Progress bars, animated texts, links, and images that can be tapped.
#include "GUI/include/elements/AnimateText.h"
#include "GUI/include/elements/AnimationButton.h"
#include "GUI/include/elements/AutoScrollStaticText.h"
#include "GUI/include/elements/IrregularButton.h"
#include "GUI/include/elements/IrregularFigure.h"
#include "GUI/include/elements/LinkText.h"
#include "GUI/include/elements/ProgressBarTwoValue.h"
#include "tests/GUI/elements/Widgets.h"

namespace GUI {
namespace {

using SmallWidgetTest = Widgets;

// The cases run in order on one bar, so whether an event comes depends on the value that the step
// before left behind.
TEST_F(SmallWidgetTest, ProgressStaysBetweenNothingAndAll) {
    auto* const bar = add<ProgressBar>("bar", Rect());
    log.listen(bar, {"ProgressChanged", "ProgressDone"});
    // Dividing zero by zero in floats yields NaN, which fails every ordered comparison, so a plain
    // clamp could let it through. The bar has to store 0 for it.
    const float none = 0, cases[][2] = {{-0.2f, 0},   {none / none, 0}, {0.5f, 0.5f},
                                        {0.5f, 0.5f}, {1.5f, 1},        {1, 1}};
    for (const auto& [set, stored] : cases) {
        bar->setProgress(set);
        EXPECT_EQ(bar->getProgress(), stored);
    }
    // Only a stored value that differs counts as a change: 0 to 0.5 gives the first event, and 0.5
    // to 1 gives the second together with ProgressDone. The clamped -0.2, the NaN and both repeats
    // stay silent.
    EXPECT_EQ(log.take(), "bar:ProgressChanged bar:ProgressChanged bar:ProgressDone");
}

TEST_F(SmallWidgetTest, TheSecondProgressTakesWhatTheFirstLeaves) {
    auto* const bar = add<ProgressBarTwoValue>("bar", Rect());
    log.listen(bar, {"ProgressChanged", "ProgressDone"});
    bar->setReverseProgress(1);
    EXPECT_EQ(bar->getReverseProgress(), 1);
    bar->setReverseProgress(-1);
    EXPECT_EQ(bar->getReverseProgress(), 0);
    // With 0.75 taken by the first progress, 1 - 0.75 = 0.25 is left, so the 0.5 asked for next is
    // cut to 0.25.
    bar->setProperty("CurrentProgress", "0.75");
    bar->setReverseProgress(0.5f);
    EXPECT_EQ(bar->getReverseProgress(), 0.25f);
    // The second value is limited when it is set, and raising the first one later does not shrink
    // it.
    bar->setProgress(1);
    EXPECT_EQ(bar->getReverseProgress(), 0.25f);
    // The log is read once, so this covers all the steps above. No ProgressDone appears, even
    // after the first progress was set to 1.
    EXPECT_EQ(log.take(), "bar:ProgressChanged bar:ProgressChanged");
}

TEST_F(SmallWidgetTest, AStoryIsWrittenOut) {
    auto* const text = add<AnimateText>("text", Rect(0, 0, 100, 20));
    text->setText("0123456789012345678901234567890123456789");
    // Text appears at 16 characters a second, so 1.01 seconds show 16 of the 40. The small surplus
    // keeps rounding from hiding the last one.
    wait(1.01f);
    EXPECT_EQ(text->getShownText(), "0123456789012345");
    // The rendered string holds just the part shown so far, hence 16 character widths and not 40.
    EXPECT_EQ(text->getRenderedString().getPixelSize(0).d_width, 16 * SquaredPaper::Width);
    // Setting an equal text must not restart the animation. The total is then 2.53 seconds, just
    // past the 40 / 16 = 2.5 needed, whereas a restart would have shown only 24 characters after
    // 1.52 seconds.
    text->setText("0123456789012345678901234567890123456789");
    wait(1.52f);
    EXPECT_EQ(text->getShownText(), text->getText()) << "the same text did not begin anew";

    text->setText(std::string(20000, 'a'));
    EXPECT_EQ(text->getShownText(), "");
    // 20000 characters at 16 a second take exactly 1250 seconds, here passed in a single pulse.
    system().injectTimePulse(1250);
    EXPECT_TRUE(text->isCompleted()) << "long texts end as well";
    text->setText("new");
    text->ShowAllText();
    EXPECT_EQ(text->getShownText(), "new");
}

// Each pulse lasts one character's time, so the lists give the text after each single step. A
// complete tag takes no time and appears along with the next visible character, an escape such as
// \[ or \n counts as one character, and a bracket that is never closed is ordinary text.
TEST_F(SmallWidgetTest, AStoryPassesOverItsMarkup) {
    auto* const text = add<AnimateText>("text", Rect(0, 0, 100, 20));
    const struct {
        const char* text;
        std::vector<const char*> shown;
    } cases[] = {
        {"a[colour='FF00FF00'][font='']bc", {"a", "a[colour='FF00FF00'][font='']b"}},
        {"\\[a]\\nb", {"\\[", "\\[a", "\\[a]", "\\[a]\\n"}},
        {"[a", {"[", "[a"}},
    };
    for (const auto& c : cases) {
        text->setText(c.text);
        for (const char* shown : c.shown) {
            // 1/16 has an exact binary form, so the pulses add up without rounding and no step
            // comes early or late.
            system().injectTimePulse(1 / 16.f);
            EXPECT_EQ(text->getShownText(), shown);
        }
    }
    // Without parsing, the bracket is a character like the others and takes a step of its own,
    // although the tag is closed.
    text->setTextParsingEnabled(false);
    text->setText("[a]b");
    system().injectTimePulse(1 / 16.f);
    EXPECT_EQ(text->getShownText(), "[");
}

TEST_F(SmallWidgetTest, ANoticeSlidesThroughItsWindow) {
    auto* const notice = add<AutoScrollStaticText>("notice", Rect(0, 0, 200, 20));
    // Returns the offset after one second and the one where the text comes to rest, packed in a
    // Vector2 so that both are compared at once. The 21 seconds in total are ample for the longest
    // path of 300 pixels.
    const auto offsetsOf = [&](bool fromLeft, bool stopAtEdge) {
        fromLeft ? notice->setScrollFromLeft() : notice->setScrollFromRight();
        notice->SetStopAtEdge(stopAtEdge);
        notice->setText("ten units.");
        system().injectTimePulse(1);
        const float early = notice->getLeftOffset();
        system().injectTimePulse(20);
        EXPECT_TRUE(notice->isStopped());
        return Vector2(early, notice->getLeftOffset());
    };
    // The window is 200 wide and the text 100. From the right it starts at 200 and moves 32 pixels
    // a second, so it is at 168 after one second. It rests at 0 when it stops at the edge, or at
    // -100 once it has left the window.
    EXPECT_EQ(offsetsOf(false, true), Vector2(168, 0));
    EXPECT_EQ(offsetsOf(false, false), Vector2(168, -100));
    // From the left it starts at -100 and is at -68 after a second. Stopping at the edge means
    // that the right ends meet, at 200 - 100 = 100; otherwise it runs on to 200.
    EXPECT_EQ(offsetsOf(true, true), Vector2(-68, 100));
    EXPECT_EQ(offsetsOf(true, false), Vector2(-68, 200));
}

TEST_F(SmallWidgetTest, ALinkTellsWhoseItIs) {
    // Static storage lets the two callbacks below use the string without capturing it. It also
    // outlives the test, so it is cleared before use.
    static std::string heard;
    heard.clear();
    system().d_LinkTextClickFunc = [](uint32_t user) { heard += " user " + std::to_string(user); };
    system().d_PlayUISoundFunc = [](const String& sound) { heard += sound.c_str(); };
    auto* const link = add<LinkText>("link", Rect(0, 0, 100, 20));
    log.listen(link, {"LinkTextClicked"});
    const auto heardOf = [&](MouseButton button) {
        heard.clear();
        press(10, 10, button);
        // The events are taken before the release, which shows that the press alone raises the
        // click.
        const std::string events = log.take();
        release(10, 10, button);
        return heard + " " + events;
    };
    EXPECT_EQ(heardOf(LeftButton), "btn.wav link:LinkTextClicked") << "it is nobody's";
    // The user callback runs only once an ID is set, after the sound and before the log is
    // appended.
    link->setProperty("UserID", "7");
    EXPECT_EQ(heardOf(LeftButton), "btn.wav user 7 link:LinkTextClicked");
    EXPECT_TRUE(link->isHovering() && !link->isPushed());
    slide(300, 300);
    EXPECT_FALSE(link->isHovering());
    // A lone space is the separator between two empty parts: the right button causes no sound, no
    // callback and no event.
    EXPECT_EQ(heardOf(RightButton), " ");
    // Disabling the link silences only the user callback; the sound and the event still come, as
    // for a link without an ID.
    link->setLinkEnabled(false);
    EXPECT_EQ(heardOf(LeftButton), "btn.wav link:LinkTextClicked");
}

TEST_F(SmallWidgetTest, APictureMovesUntilItIsTouched) {
    Imageset& images = ImagesetManager::getSingleton().get("paper");
    images.defineImage("flag1", Rect(0, 0, 5, 5), {});
    auto* const button = add<AnimationButton>("button", Rect(0, 0, 100, 100));
    button->setProperty("ImageSetName", "paper");
    button->setProperty("ImageName", "flag");
    // A name without a matching image is refused and the former one stays. "flag" was accepted
    // with flag1 defined, so the frame number is part of the image's name.
    button->setProperty("ImageName", "unknown");
    EXPECT_EQ(button->GetImageName(), "flag");
    button->SetTotalFrame(4);
    const auto frameAfter = [&](float seconds) {
        system().injectTimePulse(seconds);
        return button->GetCurFrame();
    };
    EXPECT_EQ(frameAfter(0.05f), 2);
    EXPECT_EQ(frameAfter(0.05f), 3);
    // This pulse covers two steps, from 3 to 4 and then round to 1, because frames count from 1 up
    // to the total.
    EXPECT_EQ(frameAfter(0.07f), 1);
    button->setProperty("AnimationSpeed", "0");
    EXPECT_EQ(button->GetCurFrame(), 1);
    button->setProperty("AnimationSpeed", "6");
    // Neither a speed nor a total of 0 may break the frame count, which stays at 1.
    button->setProperty("TotalFrame", "0");
    EXPECT_EQ(button->GetCurFrame(), 1);

    log.listen(button, {"AnimationButtonClicked"});
    press(50, 50);
    EXPECT_EQ(log.take(), "button:AnimationButtonClicked");
    EXPECT_TRUE(button->isHovering());
}

// A map of 4 x 2 pixels: the index of each pixel, and the area to which it belongs. The areas 1 and
// 2 lie side by side and have 2 x 2 pixels each.
const AreaMap::AreaInf TwoAreas{{0, 1}, {1, 1}, {4, 1}, {5, 1}, {2, 2}, {3, 2}, {6, 2}, {7, 2}};

TEST_F(SmallWidgetTest, EachAreaIsAButton) {
    Imageset& images = ImagesetManager::getSingleton().get("paper");
    for (const char* name :
         {"mapArea1Normal", "mapArea1Hover", "mapArea1Pushed", "mapArea1Disable", "mapArea2Normal"})
        images.defineImage(name, Rect(0, 0, 5, 5), {});
    auto* const map = add<IrregularButton>("map", Rect(100, 100, 200, 200));
    map->SetImageName("map");
    map->SetImageSetName("paper");
    map->SetAreaInf(4, 2, TwoAreas);
    const auto shown = [map] {
        std::string names;
        // The pointers are used unchecked, which relies on the list leaving out images that were
        // not found.
        for (const Image* image : map->GetCurrentImages()) names += image->getName().c_str();
        return names;
    };
    struct Listener {
        bool onEvent(const EventArgs&) { return ++clicks; }
        int clicks = 0;
    } first, second;
    // An area keeps one listener, so the second subscription replaces the first. The subscription
    // holds the listener's address, so both objects must live as long as the map can be pressed.
    for (Listener* listener : {&first, &second})
        map->subscribeAreaClickEvent(1, {&Listener::onEvent, listener});
    EXPECT_EQ(shown(), "mapArea1NormalmapArea2Normal");
    // The map starts at (100, 100), so this is column 1 of row 1: index 1 * 4 + 1 = 5, in area 1.
    press(101, 101);
    EXPECT_EQ(first.clicks, 0) << "the second listener has taken its place";
    EXPECT_EQ(second.clicks, 1);
    // Index 4 is also in area 1, so moving there keeps the area pushed.
    slide(100, 101);
    EXPECT_EQ(shown(), "mapArea1PushedmapArea2Normal");
    release(101, 101);
    EXPECT_EQ(shown(), "mapArea1NormalmapArea2Normal");
    // After the release the area shows its normal image even under the pointer. Going to area 2
    // (index 6) and back enters it anew and brings the hover image.
    slide(102, 101);
    slide(101, 101);
    EXPECT_EQ(shown(), "mapArea1HovermapArea2Normal");
    slide(300, 300);
    EXPECT_EQ(shown(), "mapArea1NormalmapArea2Normal");
    map->SetImageName("unknown");
    EXPECT_EQ(shown(), "");
    map->SetImageName("map");
    map->SetImageSetName("unknown");
    EXPECT_EQ(shown(), "");
    map->SetImageSetName("paper");

    // Points outside the map hit no area. The first of them must not count as a pixel of the next
    // row.
    for (const auto& [x, y] : {std::pair(104, 100), {99, 101}, {101, 102}}) press(x, y);
    press(101, 101, RightButton);
    map->SetAreaEnableState(1, false);
    EXPECT_EQ(shown(), "mapArea1DisablemapArea2Normal");
    press(101, 101);
    // The count is still 1, so the points outside, the right button and the disabled area added no
    // click.
    EXPECT_EQ(second.clicks, 1);
}

TEST_F(SmallWidgetTest, AWheelTurnsToItsArea) {
    auto* const wheel = add<IrregularFigure>("wheel", Rect(100, 100, 200, 200));
    wheel->SetAreaInf(4, 2, TwoAreas);
    log.listen(wheel, {"IrregularFigureClicked1", "IrregularFigureClicked2"});
    press(101, 101);
    // The wheel turns 160 degrees a second, so it has covered 40 of the 360 / 7 = 51.4 degrees to
    // its target and is still moving at the next press.
    system().injectTimePulse(0.25f);
    EXPECT_FLOAT_EQ(wheel->GetAngle(), 40);
    press(103, 101);
    EXPECT_EQ(log.take(), "wheel:IrregularFigureClicked1") << "it turns already";
    // Another 16 degrees would make 56, so the wheel stops at the target instead of overshooting.
    system().injectTimePulse(0.1f);
    EXPECT_FLOAT_EQ(wheel->GetAngle(), 360.0f / 7);
    EXPECT_FALSE(wheel->SetRotationTarget(0));
    // The target lies two sevenths of a circle back, about 102.9 degrees, and the wheel goes there
    // rather than 257.1 forward. The angle may become negative on the way.
    EXPECT_TRUE(wheel->SetRotationTarget(5));
    system().injectTimePulse(0.5f);
    EXPECT_FLOAT_EQ(wheel->GetAngle(), 360.0f / 7 - 80);
    system().injectTimePulse(0.25f);
    EXPECT_NEAR(wheel->GetAngle(), -360.0f / 7, 0.001f);
    for (const auto& [area, way] : {std::pair(3, 80), std::pair(4, -80)}) {
        const float before = wheel->GetAngle();
        EXPECT_TRUE(wheel->SetRotationTarget(area));
        system().injectTimePulse(0.5f);
        EXPECT_NEAR(wheel->GetAngle(), before + way, 0.001f) << "it turns the shorter way";
        // With this second the wheel has had time for 240 degrees, more than the 180 a shorter way
        // can need, so the next round starts from rest.
        system().injectTimePulse(1);
    }
}

}  // namespace
}  // namespace GUI
