// Static frames, images and texts, and texts that move by themselves.
#include <gmock/gmock.h>

#include <functional>

#include "GUI/include/elements/AnimateText.h"
#include "GUI/include/elements/AutoScrollStaticText.h"
#include "GUI/include/elements/LinkText.h"
#include "GUI/include/elements/Scrollbar.h"
#include "tests/GUI/Skins.h"

namespace GUI {
namespace {

TEST_F(Skins, StaticsShowTheirFrameAndBackground) {
    Window* const box = show("DefaultWindow", "Skin/Static",
                             states("EnabledFrame DisabledFrame WithFrameEnabledBackground "
                                    "WithFrameDisabledBackground NoFrameEnabledBackground "
                                    "NoFrameDisabledBackground Enabled Disabled"));
    // With neither frame nor background switched on, nothing but the plain state is drawn.
    EXPECT_EQ(drawn(), "Enabled");
    box->setProperty("BackgroundEnabled", "True");
    EXPECT_EQ(drawn(), "NoFrameEnabledBackground Enabled");
    // The frame also changes which background is drawn, from the NoFrame to the WithFrame variant.
    // The order in the text is the order of drawing: frame, background, then the state.
    box->setProperty("FrameEnabled", "True");
    EXPECT_EQ(drawn(), "EnabledFrame WithFrameEnabledBackground Enabled");
    // The box itself is not touched. It has to follow its disabled parent.
    sheet->disable();
    EXPECT_EQ(drawn(), "DisabledFrame WithFrameDisabledBackground Disabled");
}

TEST_F(Skins, StaticImagesLieInTheirArea) {
    Window* const box = show("DefaultWindow", "Skin/StaticImage",
                             states("Enabled EnabledFrame WithFrameImage") + area("ImageArea", 10));
    EXPECT_EQ(drawn(), "Enabled");
    // The image fills the area with its margin of 10 and is drawn by WithFrameImage, although the
    // frame is still off.
    box->setProperty("Image", "set:paper image:picture");
    EXPECT_EQ(drawn(), "Enabled WithFrameImage(10 10 90 30)");
    // A quarter of the 80 pixels of the area is 20, so the image ends at 10 + 20.
    box->SetWidthClip(0.25f);
    EXPECT_EQ(drawn(), "Enabled WithFrameImage(10 10 30 30)");

    box->setProperty("FrameEnabled", "True");
    // Setting this to False gives the box a size of its own, with 16 and 13 pixels added for the
    // frame. While it is True, a size that is set stays as it is.
    box->setProperty("ImageSizeEnable", "False");
    EXPECT_EQ(box->getPixelSize(), Size(30 + 16, 40 + 13));
    box->setProperty("ImageSizeEnable", "True");
    box->setSize({{0, 100}, {0, 40}});
    EXPECT_EQ(box->getPixelSize(), Size(100, 40));
    // The greatest size bounds the box: of 100 x 40 pixels, 50 x 20 remain.
    box->setMaxSize({{0, 50}, {0, 20}});
    box->setProperty("ImageSizeEnable", "True");
    EXPECT_EQ(box->getPixelSize(), Size(50, 20));
}

// Lets a text be checked by its letters alone: where they were drawn and in which colour. Both
// functions render a new frame, so a change of a property shows in the next call.
class SkinText : public Skins {
protected:
    // The margin of 5 tells the two areas apart: with a frame, the letters start 5 pixels further
    // in.
    const std::string Look =
        states("Enabled") + area("WithFrameTextRenderArea", 5) + area("NoFrameTextRenderArea");

    // The positions of the drawn characters, relative to the widget.
    std::string letters() {
        // Called for the rendering; its text is not needed. The quads are then filtered by the
        // texture of the letters, which drops the images of the states, as those have a texture of
        // their own.
        drawn();
        std::ostringstream all;
        for (const RecordingRenderer::Quad& quad : renderer.getQuads())
            if (quad.texture == picture().getImageset()->getTexture())
                all << quad.area.d_left - Left << "," << quad.area.d_top - Top << " ";
        return all.str();
    }
    std::vector<uint32_t> colours() {
        drawn();
        std::vector<uint32_t> all;
        // The colour of one corner stands for the whole letter, so a gradient would go unnoticed
        // here.
        for (const RecordingRenderer::Quad& quad : renderer.getQuads())
            if (quad.texture == picture().getImageset()->getTexture())
                all.push_back(quad.topLeftARGB);
        return all;
    }
};

TEST_F(SkinText, LiesWhereItsFormattingSays) {
    Window* const text = show("DefaultWindow", "Skin/StaticText", Look);
    text->setText("ab");
    // The cases build on one another, since a property keeps its value until a later case sets it.
    // A letter is 10 x 20 pixels, so "ab" is 20 wide: aligned to the right it starts at 100 - 20 =
    // 80, centred at 80 / 2 = 40. Unknown values such as "Middle" put the text at the top or the
    // left. Wrapping fills a line with ten characters even if that splits a word: "abcdefgh i" and
    // "jkl". The rest of 30 pixels is centred at 70 / 2 = 35, and justifying does not stretch it.
    const struct {
        const char* property;
        const char* value;
        const char* letters;
    } cases[] = {
        {"VertFormatting", "VertCentred", "0,10 10,10 "},
        {"VertFormatting", "BottomAligned", "0,20 10,20 "},
        {"VertFormatting", "Middle", "0,0 10,0 "},
        {"HorzFormatting", "RightAligned", "80,0 90,0 "},
        {"HorzFormatting", "HorzCentred", "40,0 50,0 "},
        {"HorzFormatting", "CentreAligned", "0,0 10,0 "},
        {"Text", "abcdefgh ijkl", "0,0 10,0 20,0 30,0 40,0 50,0 60,0 70,0 80,0 90,0 "},
        {"HorzFormatting", "WordWrapLeftAligned",
         "0,0 10,0 20,0 30,0 40,0 50,0 60,0 70,0 80,0 90,0 0,20 10,20 20,20 "},
        {"HorzFormatting", "WordWrapCentred",
         "0,0 10,0 20,0 30,0 40,0 50,0 60,0 70,0 80,0 90,0 35,20 45,20 55,20 "},
        {"HorzFormatting", "WordWrapRightAligned",
         "0,0 10,0 20,0 30,0 40,0 50,0 60,0 70,0 80,0 90,0 70,20 80,20 90,20 "},
        {"HorzFormatting", "WordWrapJustified",
         "0,0 10,0 20,0 30,0 40,0 50,0 60,0 70,0 80,0 90,0 0,20 10,20 20,20 "},
        {"Text", "a", "0,0 "},
        {"FrameEnabled", "True", "5,5 "},
    };
    for (const auto& c : cases) {
        text->setProperty(c.property, c.value);
        EXPECT_EQ(letters(), c.letters) << c.property << " " << c.value;
    }
    EXPECT_EQ(text->getProperty("HorzExtent"), "10");
    EXPECT_EQ(text->getProperty("VertExtent"), "20");
    text->setProperty("VertFormatting", "VertCentred");
    // The frame leaves 35 - 10 = 25 pixels, so the letter lies at 5 + (25 - 20) / 2 = 7.5.
    text->setHeight({0, 35});
    EXPECT_EQ(letters(), "5,8 ");  // 7.5 is rounded up
    // With parsing switched off, the brackets are drawn like letters, which gives three positions.
    text->setTextParsingEnabled(false);
    text->setText("[a]");
    EXPECT_EQ(letters(), "5,8 15,8 25,8 ");
}

TEST_F(SkinText, ColoursAndBordersOfTheGameWinOverItsOwn) {
    // The title at the end changes to the font of this name, so it has to exist by then.
    addFont("hkhb-14");
    Window* const text = show("DefaultWindow", "Skin/StaticText", Look);
    EXPECT_EQ(text->getProperty("TextColours"), "tl:FF6EE6FF tr:FF6EE6FF bl:FF6EE6FF br:FF6EE6FF");
    text->setText("a");
    text->setProperty("TextColours", "FF00FF00");
    // A border consists of eight copies of the letter in the colour of the border. They come
    // first, so that the letter itself lies on top.
    const auto bordered = [](uint32_t border, uint32_t letter) {
        std::vector<uint32_t> all(8, border);
        all.push_back(letter);
        return all;
    };
    EXPECT_EQ(colours(), std::vector<uint32_t>{0xFF00FF00});
    text->setProperty("BorderEnable", "True");
    text->setProperty("BorderColour", "FF0000FF");
    EXPECT_EQ(colours(), bordered(0xFF0000FF, 0xFF00FF00));
    // The default border has a colour of its own and does not need BorderEnable, which is switched
    // off before the next frame.
    text->setProperty("DefaultBorderEnable", "True");
    text->setProperty("BorderEnable", "False");
    EXPECT_EQ(colours(), bordered(0xFF003454, 0xFF00FF00));
    // The default colour now wins over the green that was set in TextColours, without a change to
    // that property.
    text->setProperty("DefaultColourEnable", "True");
    EXPECT_EQ(colours(), bordered(0xFF003454, 0xFF6EE6FF));
    text->setProperty("Title", "True");
    EXPECT_EQ(colours(), bordered(0xFFA6E3FF, 0xFF132842));
    EXPECT_EQ(text->getFont()->getName(), "hkhb-14");
    // The alpha of the sheet reaches border and letter alike: 255 * 0.5 = 127.5 becomes 0x7F.
    sheet->setAlpha(0.5f);
    EXPECT_EQ(colours(), bordered(0x7FA6E3FF, 0x7F132842));
}

TEST_F(SkinText, ATitleWithoutItsFontKeepsTheOneItHas) {
    Window* const text = show("DefaultWindow", "Skin/StaticText", Look);
    text->setText("a");
    text->setProperty("Title", "True");
    // Eight quads of the border and one letter: the look of a title is applied even though its
    // font is missing.
    EXPECT_EQ(colours().size(), 9u);
    EXPECT_EQ(text->getFont()->getName(), "paper");
}

TEST_F(SkinText, ScrollsWhenItHasBarsAndTheyAreEnabled) {
    Window* const text =
        show("DefaultWindow", "Skin/StaticText",
             Look + scrollbars() + area("NoFrameTextRenderAreaVScroll", 0, 0, 20, 0));
    text->setProperty("HorzFormatting", "WordWrapLeftAligned");
    text->setText("abcdefgh ijklmnop qrs");
    const Window* bar = text->getChild("widget__auto_vscrollbar__");
    // Three lines of 20 pixels do not fit into 40, but the bar stays hidden as long as the
    // property is not set.
    EXPECT_FALSE(bar->isVisible());
    // A line holds ten characters, or eight beside the scroll bar.
    text->setProperty("VertScrollbar", "True");
    EXPECT_TRUE(bar->isVisible());
    // The page is the height of the area and the document that of the three lines, 3 * 20. The
    // step is a tenth of the page.
    EXPECT_EQ(bar->getProperty("PageSize"), "40.000000");
    EXPECT_EQ(bar->getProperty("DocumentSize"), "60.000000");
    EXPECT_EQ(bar->getProperty("StepSize"), "4.000000");
    // The wheel goes to the window under the mouse, so the mouse has to be over the text first.
    slide(5, 5);
    // The space in front keeps the position "10,20" from matching.
    EXPECT_THAT(letters(), testing::HasSubstr(" 0,20 "));
    // Two notches of 4 pixels move the second line from 20 to 12.
    system().injectMouseWheelChange(-2);
    EXPECT_THAT(letters(), testing::HasSubstr(" 0,12 "));
    text->setText("abcdefgh ijklmnop rst");
    EXPECT_THAT(letters(), testing::HasSubstr(" 0,20 ")) << "another text begins at its top";
    // The text is 60 pixels high, so at 60 it just fits and at 59 it needs the bar.
    for (const float height : {60, 59, 40}) {
        text->setHeight({0, height});
        EXPECT_EQ(bar->isVisible(), height < 60) << height;
    }
    // When the look is set again, the scroll bars are created anew.
    text->setLookNFeel("Test/Look");
    bar = text->getChild("widget__auto_vscrollbar__");
    EXPECT_TRUE(bar->isVisible());
    system().injectMouseWheelChange(-2);
    EXPECT_THAT(letters(), testing::HasSubstr(" 0,12 "));
    // At the scroll position 0, a text that is aligned to the bottom shows its last lines.
    text->setProperty("VertFormatting", "BottomAligned");
    // The position is still 8. The three lines would start at -20, 0 and 20, and scrolling moves
    // them down here, to -12, 8 and 28.
    EXPECT_THAT(letters(), testing::HasSubstr(" 0,8 "));
    text->setProperty("VertFormatting", "VertCentred");
    text->setText("a");
    EXPECT_FALSE(bar->isVisible());
    EXPECT_EQ(letters(), "0,10 ");
    // The replaced renderer must no longer handle events of the window, such as the change of its
    // text.
    text->setWindowRenderer("Skin/Static");
    text->setText("b");
}

// A line holds ten of the twelve characters.
TEST_F(SkinText, ScrollsSidewaysFromWhereItIsAligned) {
    Window* const text = show("DefaultWindow", "Skin/StaticText",
                              Look + scrollbars() + area("NoFrameTextRenderAreaHScroll"));
    text->setText("abcdefghijkl");
    text->setProperty("HorzScrollbar", "True");
    auto* const bar = dynamic_cast<Scrollbar*>(text->getChild("widget__auto_hscrollbar__"));
    ASSERT_TRUE(bar->isVisible());
    // The text is 120 pixels wide and the area 100. From the left, position 4 puts the letters at
    // -4, 6 and 16, and the first one is clipped to 0. A centred text that is too wide behaves the
    // same. From the right, the text starts at -20 and moves by 4 the other way: -16 is out of
    // sight, -6 is clipped to 0, and 4 and 14 follow.
    const std::pair<const char*, const char*> cases[] = {{"LeftAligned", "0,10 6,10 16,10 "},
                                                         {"HorzCentred", "0,10 6,10 16,10 "},
                                                         {"RightAligned", "0,10 4,10 14,10 "}};
    for (const auto& [formatting, start] : cases) {
        text->setProperty("HorzFormatting", formatting);
        bar->setScrollPosition(4);
        EXPECT_THAT(letters(), testing::StartsWith(start)) << formatting;
    }
    for (const float width : {119, 120}) {
        text->setWidth({0, width});
        EXPECT_EQ(bar->isVisible(), width < 120) << width;
    }
    // A scrolled text that has become shorter shows its end.
    text->setWidth({0, 100});
    // 20 is the greatest position, 120 - 100. With eleven letters it is 110 - 100 = 10, and the
    // bar is taken back to that instead of to 0.
    bar->setScrollPosition(20);
    text->setText("abcdefghijk");
    EXPECT_EQ(bar->getScrollPosition(), 10);
}

// The last setText() makes the bar raise the event, and the handler destroys the text while that
// call is still running. The call must not touch the window afterwards.
TEST_F(SkinText, AHandlerOfItsScrollBarsMayDestroyIt) {
    for (const char* event : {"Shown", "ScrollConfigChanged", "ScrollPosChanged"}) {
        Window* const text = show("DefaultWindow", "Skin/StaticText", Look + scrollbars());
        text->setProperty("HorzFormatting", "WordWrapLeftAligned");
        text->setProperty("VertScrollbar", "True");
        text->setText("abcdefgh ijklmnop qrs");
        // The new text sets the position back to 0, which is a change only if it was something
        // else before.
        static_cast<Scrollbar*>(text->getChild("widget__auto_vscrollbar__"))->setScrollPosition(20);
        // The bar can be shown again only if a short text has hidden it first.
        if (event == std::string("Shown")) text->setText("a");
        // The plus sign turns the lambda into a plain function pointer. That allows no captures,
        // so the handler finds the window by its name.
        text->getChild("widget__auto_vscrollbar__")
            ->subscribeEvent(
                event, +[](const EventArgs&) {
                    windows().destroyWindow("widget");
                    return true;
                });
        text->setText("abcdefgh ijklmnop qrstuvwx yz");
        // The pointer to the text is no longer valid here, so the window is looked up by name.
        // Finding none also proves that the event was raised.
        EXPECT_FALSE(windows().findWindow("widget")) << event;
        drawn();
    }
}

TEST_F(SkinText, ALinkShowsHowItIsTouched) {
    Window* const link =
        show("GUI/LinkText", "Skin/LinkText", area("LinkTextRenderingArea", 5, 7, 0, 0));
    link->setText("a");
    // The cases follow one another like the acts of a user: the mouse comes over the link, presses
    // it, and the link is disabled while the button is still down. A pressed link moves by one
    // pixel both ways, and disabling it takes that back.
    const struct {
        std::function<void()> act;
        uint32_t colour;
        const char* letters;
    } cases[] = {{[] {}, 0xFFFFFF00, "5,7 "},
                 {[] { slide(50, 20); }, 0xFFFF0000, "5,7 "},
                 {[] { press(50, 20); }, 0xFFA9A9A9, "6,8 "},
                 {[&] { link->disable(); }, 0xFF7F7F7F, "5,7 "}};
    for (const auto& c : cases) {
        c.act();
        EXPECT_EQ(colours(), std::vector<uint32_t>{c.colour});
        EXPECT_EQ(letters(), c.letters);
    }
}

TEST_F(SkinText, TextsThatMoveShowWhatTheyHaveReached) {
    auto* const story = show<AnimateText>("GUI/AnimateText", "Skin/AnimateText", Look);
    story->setText("abc");
    EXPECT_EQ(letters(), "");
    // This is time enough for two of the three letters.
    system().injectTimePulse(0.13f);
    EXPECT_EQ(letters(), "0,10 10,10 ");
    // The next widget bears the same name, so this one has to go first.
    windows().destroyWindow(story);

    auto* const news =
        show<AutoScrollStaticText>("GUI/AutoScrollStaticText", "Skin/AutoScrollStaticText", Look);
    news->setText("a");
    news->setScrollFromLeft();
    system().injectTimePulse(1);
    EXPECT_EQ(letters(), "22,10 ");
}

}  // namespace
}  // namespace GUI
