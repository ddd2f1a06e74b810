// The drawing of edit boxes.
#include <gmock/gmock.h>

#include "GUI/include/elements/Editbox.h"
#include "GUI/include/elements/MultiLineEditbox.h"
#include "GUI/include/elements/RichEditbox.h"
#include "GUI/include/elements/Scrollbar.h"
#include "tests/GUI/Skins.h"

namespace GUI {
namespace {

using testing::EndsWith;
using testing::HasSubstr;
using testing::Not;

// These tests type, select and scroll in the three kinds of edit box and compare the drawing with
// positions worked out by hand. A character is 10 pixels wide and 20 high and the widget 100 by
// 40, so the expected rectangles follow from counting characters and lines. The fixture supplies
// the carat's look and a ready, focused Editbox; SkinRichText below builds on it. Input goes
// through tap, type and key, which reach the box that was tapped, so a box has to be shown and
// tapped before anything is typed.
class SkinWriting : public Skins {
protected:
    // The look's carat, which is two pixels wide and as high as the area in which it is drawn.
    static std::string carat() {
        // Called for its effect: the image has to exist in the imageset "states" before the look
        // refers to it by name.
        stateImage("Carat");
        return "<ImagerySection name='Carat'><ImageryComponent><Area>"
               "<Dim type='Width'><AbsoluteDim value='2'/></Dim>"
               "<Dim type='Height'><UnifiedDim scale='1' type='Height'/></Dim></Area>"
               "<Image imageset='states' image='Carat'/><VertFormat type='Stretched'/>"
               "<HorzFormat type='Stretched'/></ImageryComponent></ImagerySection>";
    }
    // The box has room for nine characters, but not for the carat behind them.
    Editbox* showEditbox() {
        // The text area is inset by 5 pixels and so 90 wide. Nine characters fill it, and the
        // carat needs 2 more.
        auto* const box = show<Editbox>(
            "GUI/Editbox", "Skin/Editbox",
            "<PropertyDefinition name='SelectedTextColour' initialValue='FF00FF00'/>" +
                states("Enabled ReadOnly Disabled ActiveSelection InactiveSelection") +
                area("TextArea", 5) + carat());
        // The tap gives the box the focus. Without it, typed keys would not arrive and no carat
        // would show.
        tap(6, 6);
        return box;
    }
};

TEST_F(SkinWriting, AnEditboxKeepsItsCaratInSight) {
    Editbox* const box = showEditbox();
    EXPECT_EQ(drawn(), "Enabled Carat(5 5 7 35)");
    type("ab");
    EXPECT_EQ(drawn(), "Enabled character(5 10 15 30) character(15 10 25 30) Carat(25 5 27 35)");
    type("cdefghijkl");
    // Twelve characters and the carat need 122 pixels, so the text moves 32 to the left. The last
    // character then begins at 5 + 110 - 32 = 83.
    EXPECT_THAT(drawn(), EndsWith("character(83 10 93 30) Carat(93 5 95 35)"));
    // The first visible character is the fourth one. Eight of its ten pixels are visible.
    EXPECT_EQ(box->getTextIndexFromPosition({Left + 6, Top + 20}), 3u);
    // This point is 9 pixels into the text area, which is pixel 41 of the text after the shift by
    // 32, and so in the fifth character.
    EXPECT_EQ(box->getTextIndexFromPosition({Left + 14, Top + 20}), 4u);
    key(Key::ArrowLeft);
    // The carat moves within the visible part, so the text itself does not scroll.
    EXPECT_THAT(drawn(), EndsWith("character(83 10 93 30) Carat(83 5 85 35)"));
    key(Key::Home);
    EXPECT_THAT(drawn(), HasSubstr("Enabled character(5 10 15 30)"));
    box->setReadOnly(true);
    EXPECT_THAT(drawn(), HasSubstr("ReadOnly character(5 10 15 30)"));
    box->disable();
    EXPECT_THAT(drawn(), HasSubstr("Disabled character(5 10 15 30)"));
}

TEST_F(SkinWriting, WhatIsLeftOfALongTextFillsTheBox) {
    showEditbox();
    type("0123456789abc");
    for (int i = 0; i < 3; ++i) key(Key::Backspace);
    // Ten characters are left, 102 pixels with the carat. The shift has to shrink from 42 to 12
    // pixels, or a gap would open at the right.
    EXPECT_THAT(drawn(), EndsWith("character(83 10 93 30) Carat(93 5 95 35)"));
    for (int i = 0; i < 5; ++i) key(Key::Backspace);
    // Five characters fit as a whole, so the shift goes back to 0.
    EXPECT_THAT(drawn(), HasSubstr("Enabled character(5 10 15 30) character(15 10 25 30)"));
}

TEST_F(SkinWriting, AMaskHidesTheLetters) {
    Editbox* const box = showEditbox();
    type("ab");
    box->setTextMasked(true);
    EXPECT_THAT(drawn(), HasSubstr("Enabled star(5 10 15 30) star(15 10 25 30)"));
    box->setMaskCodePoint('+');
    EXPECT_THAT(drawn(), Not(HasSubstr("star")));
}

TEST_F(SkinWriting, TheSelectionLiesOnABrushInItsOwnColour) {
    Editbox* const box = showEditbox();
    type("abc");
    box->setSelection(1, 2);
    sheet->setAlpha(0.5f);
    // Selection 1 to 2 holds only the second character, as the end is exclusive. The brush fills
    // the height of the text area, 5 to 35, and is drawn just before the character that lies on
    // it.
    EXPECT_THAT(drawn(), HasSubstr("character(5 10 15 30) ActiveSelection(15 5 25 35) "
                                   "character(15 10 25 30) character(25 10 35 30)"));
    EXPECT_EQ(renderer.getQuads()[1].topLeftARGB, 0x7FFFFFFFu);
    // Quad 0 is the background, 1 the first character, 2 the brush and 3 the selected character,
    // which has the look's green with the sheet's alpha of 0x7F.
    EXPECT_EQ(renderer.getQuads()[3].topLeftARGB, 0x7F00FF00u);
    box->setReadOnly(true);
    EXPECT_THAT(drawn(), HasSubstr("InactiveSelection"));
}

TEST_F(SkinWriting, TheCaratBlinksUnlessToldOtherwise) {
    Editbox* const box = showEditbox();
    for (const char* blinks : {"True", "False"}) {
        box->setProperty("BlinkCaret", blinks);
        // In the second round, this also checks that the carat hidden by the first round comes
        // back when blinking is turned off.
        EXPECT_THAT(drawn(), HasSubstr("Carat"));
        // The pulse is just longer than the timeout of 0.66, so a blinking carat has changed once,
        // from shown to hidden.
        system().injectTimePulse(0.7f);
        EXPECT_EQ(drawn().find("Carat") == std::string::npos, blinks == std::string("True"));
    }
    EXPECT_EQ(box->getProperty("BlinkCaretTimeout"), "0.66");
}

TEST_F(SkinWriting, TheCaratComesAndGoesWithTheKeys) {
    Editbox* const box = showEditbox();
    // The box is not active during the loop, so the carat follows the keyboard target alone.
    box->deactivate();
    system().SetKeyBordTagetWnd(box);
    system().injectTimePulse(0.1f);
    // The type of the list is spelled out because nullptr and an Editbox pointer have no common
    // type that could be deduced.
    for (Window* const target : std::initializer_list<Window*>{nullptr, box}) {
        // Drawing before the change makes sure that the new target causes a new drawing, and that
        // the test does not pass on a first one.
        drawn();
        system().SetKeyBordTagetWnd(target);
        system().injectTimePulse(0.1f);
        EXPECT_EQ(drawn(), target ? "Enabled Carat(5 5 7 35)" : "Enabled");
    }
}

TEST_F(SkinWriting, SeveralLinesFollowATextThatIsSetWithoutAnEvent) {
    auto* const box =
        show<MultiLineEditbox>("GUI/MultiLineEditbox", "Skin/MultiLineEditbox",
                               states("Enabled") + area("TextArea") + scrollbars() + carat());
    tap(5, 5);
    type("abc");
    drawn();
    // The carat stood behind the third character. It has to return to the start even though no
    // event tells of the new text.
    box->setText("", 0, false);
    EXPECT_EQ(drawn(), "Enabled Carat(0 0 2 20)");
    box->setText("a\nb", 0, false);
    // The carat stays at index 0 when the longer text arrives; it does not jump to the end.
    EXPECT_EQ(drawn(), "Enabled character(0 0 10 20) character(0 20 10 40) Carat(0 0 2 20)");
}

TEST_F(SkinWriting, SeveralLinesScrollWithTheirCarat) {
    auto* const box = show<MultiLineEditbox>(
        "GUI/MultiLineEditbox", "Skin/MultiLineEditbox",
        "<PropertyDefinition name='SelectedTextColour' initialValue='FF00FF00'/>"
        "<PropertyDefinition name='ActiveSelectionColour' initialValue='FF0000FF'/>" +
            states("Enabled ReadOnly Brush") + area("TextArea") + scrollbars() + carat());
    tap(5, 5);
    type("ab");
    key(Key::Return);
    type("c");
    EXPECT_EQ(drawn(),
              "Enabled character(0 0 10 20) character(10 0 20 20) character(0 20 10 40) "
              "Carat(10 20 12 40)");
    EXPECT_EQ(renderer.getQuads()[1].topLeftARGB, 0xFF000000u) << "the look names no colour";
    for (const auto& [arrow, carat] :
         {std::pair(Key::ArrowLeft, "Carat(0 20 2 40)"), {Key::ArrowRight, "Carat(10 20 12 40)"}}) {
        key(arrow);
        EXPECT_THAT(drawn(), EndsWith(carat));
    }

    box->setSelectionBrushImage(&stateImage("Brush"));
    // The text is "ab", a line break and "c", so indices 1 to 4 cover b, the break and c. The
    // break itself gets no brush.
    box->setSelection(1, 4);
    sheet->setAlpha(0.5f);
    EXPECT_EQ(drawn(),
              "Enabled character(0 0 10 20) Brush(10 0 20 20) character(10 0 20 20) "
              "Brush(0 20 10 40) character(0 20 10 40) Carat(10 20 12 40)");
    // Quad 2 is the brush, tinted with ActiveSelectionColour, and quad 3 the character b in
    // SelectedTextColour. Both are halved in alpha by the sheet.
    EXPECT_EQ(renderer.getQuads()[2].topLeftARGB, 0x7F0000FFu);
    EXPECT_EQ(renderer.getQuads()[3].topLeftARGB, 0x7F00FF00u);
    box->setSelection(0, 1);
    EXPECT_THAT(drawn(), HasSubstr("Enabled Brush(0 0 10 20) character(0 0 10 20) character(10 0"));
    box->setSelectionBrushImage(&stateImage("Other"));
    // Nothing but the brush image has changed, so setting it has to cause a new drawing on its
    // own.
    EXPECT_THAT(drawn(), HasSubstr("Enabled Other(0 0 10 20) character(0 0 10 20) character(10 0"));
    box->clearSelection();
    key(Key::Return);
    box->getVertScrollbar()->setScrollPosition(20);
    // The new break makes three lines, 60 pixels in a box of 40. Scrolled by 20, the line with c
    // is at the top and the carat on the empty line below it.
    EXPECT_EQ(drawn(), "Enabled character(0 0 10 20) Carat(0 20 2 40)");
    box->setReadOnly(true);
    EXPECT_EQ(drawn(), "ReadOnly character(0 0 10 20)");
    box->SetFrameEnable(false);
    EXPECT_EQ(drawn(), "character(0 0 10 20)");
}

TEST_F(SkinWriting, TheCaratStaysInSightBehindAFullLine) {
    for (const char* type : {"MultiLineEditbox", "RichEditbox"}) {
        Window* const box = show(std::string("GUI/") + type, std::string("Skin/") + type,
                                 states("Enabled") + area("TextArea") + scrollbars() + carat());
        tap(5, 5);
        // The loop variable hides the fixture's type(), so the call needs this.
        this->type("0123456789");
        // Ten characters fill the 100 pixels exactly. The carat would begin at 100, outside the
        // box, and is moved back to 98.
        EXPECT_THAT(drawn(), EndsWith("Carat(98 0 100 20)")) << type;
        windows().destroyWindow(box);
        system().renderGUI();
    }
}

TEST_F(SkinWriting, LinesShowThatAreOnlyPartlyInSight) {
    auto* const box =
        show<MultiLineEditbox>("GUI/MultiLineEditbox", "Skin/MultiLineEditbox",
                               states("Enabled") + area("TextArea") + scrollbars() + carat());
    box->setText("a\nb\nc\nd");
    box->getVertScrollbar()->setScrollPosition(10);
    // At position 10, the first line spans -10 to 10 and the third 30 to 50. Both are cut off at
    // the edges of the box, and the fourth line, from 50 on, is left out.
    EXPECT_EQ(drawn(), "Enabled character(0 0 10 10) character(0 10 10 30) character(0 30 10 40)");
    box->getVertScrollbar()->setScrollPosition(20);
    // Now the first line ends at 0 and the fourth begins at 40. Lines that only touch the edge are
    // not drawn.
    EXPECT_EQ(drawn(), "Enabled character(0 0 10 20) character(0 20 10 40)");
}

// Rich text is a row of components, such as text, links, images and emoticons, placed in lines.
// The tests append components and call Refresh() before they look at the drawing, or insert them
// at the carat as a user would.
class SkinRichText : public SkinWriting {
protected:
    RichEditbox* showBox(const std::string& more = "") {
        return show<RichEditbox>(
            "GUI/RichEditbox", "Skin/RichEditbox",
            scrollbars() + states("Enabled ReadOnly") + area("TextArea") + carat() + more);
    }
    static void appendLines(RichEditbox& box, int count) {
        for (int i = 0; i < count; ++i) {
            box.AppendText("a");
            box.AppendBreak();
        }
        // One refresh after the last line is enough for all of them.
        box.Refresh();
    }
};

TEST_F(SkinRichText, ALongChatDrawsOnlyTheLinesInSight) {
    RichEditbox* const chat = showBox();
    chat->setReadOnly(true);
    appendLines(*chat, 500);
    chat->getVertScrollbar()->setScrollPosition(0);
    // A line takes 20 pixels and 1 of space, so the second begins at 21 and is cut off at 40.
    EXPECT_EQ(drawn(), "ReadOnly character(0 0 10 20) character(0 21 10 40)");
    // Lines are 21 pixels high.
    chat->getVertScrollbar()->setScrollPosition(21 * 300 + 10);
    EXPECT_EQ(drawn(), "ReadOnly character(0 0 10 10) character(0 11 10 31) character(0 32 10 40)");
    chat->Clear();
    EXPECT_EQ(drawn(), "ReadOnly");
}

TEST_F(SkinRichText, AllEmoticonsInSightMove) {
    // The box leaves the choice of an emoticon's picture to this callback. Here the picture
    // depends on the elapsed time, so a changed name proves that the time was passed on.
    system().d_EmotionFrameFunc = [](const EventArgs& e) {
        auto* const component = static_cast<const RichEditBoxCoponentEventArgs&>(e).component;
        auto& emotion = static_cast<RichEditboxEmotionComponent&>(*component);
        emotion.setImage(&stateImage(emotion.GetElapsed() > 1 ? "Later" : "Sooner"));
        return true;
    };
    RichEditbox* const chat = showBox();
    chat->setReadOnly(true);
    chat->AppendText("a");
    chat->AppendLinkText("b", ColourRect(0xFFFFFFFF));
    chat->AppendBreak();
    // The emoticon is on the second line, behind a text and a link, so it is found only if the
    // search goes on past other components and the first line.
    chat->AppendEmotion(7);
    chat->Refresh();
    chat->getVertScrollbar()->setScrollPosition(0);
    EXPECT_THAT(drawn(), HasSubstr("Sooner"));
    system().injectTimePulse(2);
    EXPECT_THAT(drawn(), HasSubstr("Later"));
}

TEST_F(SkinRichText, ContentIsCentredWhereThereIsRoom) {
    RichEditbox* const tip = showBox();
    tip->setReadOnly(true);
    tip->SetBackGroundEnable(false);
    tip->d_centreVertically = tip->d_centreHorizontally = true;
    tip->setWordWrapping(false);
    tip->AppendText("ab");
    tip->Refresh();
    // Two characters are 20 pixels wide and 20 high, which leaves (100 - 20) / 2 = 40 at the left
    // and (40 - 20) / 2 = 10 at the top.
    EXPECT_EQ(drawn(), "character(40 10 50 30) character(50 10 60 30)");
    tip->d_textBorder = true;
    // The border is a plain field whose assignment causes no new drawing, so the box has to be
    // told.
    tip->invalidate();
    drawn();
    // Each of the two characters has eight quads of border and one of its own.
    EXPECT_EQ(renderer.getQuads().size(), 2u * 9);
}

TEST_F(SkinRichText, LinksMoveDownWithTheText) {
    RichEditbox* const box = showBox();
    box->setReadOnly(true);
    box->setLineSpace(0);
    box->d_textOffsetY = 4;
    box->AppendText("a");
    box->AppendLinkText("b", ColourRect(0xFFFFFFFF));
    box->Refresh();
    // Links are placed apart from plain text elsewhere, so both have to take the offset of 4 for
    // them to stay on one line.
    EXPECT_EQ(drawn(), "ReadOnly character(0 4 10 24) character(10 4 20 24)");
}

// The first image is 40 pixels high, the second one 8, and a character 20.
TEST_F(SkinRichText, WhatIsLowerThanItsLineStaysInIt) {
    RichEditbox* const box = showBox();
    box->setHeight({0, 100});
    box->setLineSpace(0);
    for (const bool singleLine : {false, true}) {
        box->Clear();
        box->setReadOnly(!singleLine);
        box->setWordWrapping(!singleLine);
        box->AppendImage(&picture(), 0, 0);
        box->AppendImage(&stateImage("Enabled"), 0, 0);
        box->AppendLinkText("b", ColourRect(0xFFFFFFFF));
        box->AppendText("a");
        box->Refresh();
        // The line is as high as its tallest image, 40. In it, the small image is centred at (40 -
        // 8) / 2 = 16 and the link at 10, while plain text stands at the bottom, at 20. A single
        // line lies at the bottom of the box, so 60 is added to each of these.
        EXPECT_THAT(drawn(),
                    HasSubstr(singleLine ? "picture(0 60 30 100) Enabled(30 76 38 84) "
                                           "character(38 70 48 90) character(48 80 58 100)"
                                         : "picture(0 0 30 40) Enabled(30 16 38 24) "
                                           "character(38 10 48 30) character(48 20 58 40)"));
    }
}

TEST_F(SkinRichText, ASingleLineScrollsWithItsCarat) {
    RichEditbox* const box = showBox();
    box->setWordWrapping(false);
    tap(5, 5);
    type("ab");
    EXPECT_EQ(drawn(), "Enabled character(0 20 10 40) character(10 20 20 40) Carat(20 20 22 40)");
    type("cdefghijkl");
    // Twelve characters and the carat need 122 pixels, so the text scrolls by 22 and the carat
    // ends at the right edge.
    EXPECT_THAT(drawn(), EndsWith("Carat(98 20 100 40)"));
    // After the erasing, the text fits into the box again, and begins at the left edge.
    for (int i = 0; i < 2; ++i) key(Key::ArrowLeft);
    // The carat stands before the last two characters, so these eight keys erase the middle, and
    // four characters are left.
    for (int i = 0; i < 8; ++i) key(Key::Backspace);
    EXPECT_THAT(drawn(), HasSubstr("Enabled character(0 20 10 40) character(10 20 20 40)"));
    box->setReadOnly(true);
    EXPECT_THAT(drawn(), Not(HasSubstr("Carat")));
}

TEST_F(SkinRichText, LinesLieOnABarOfThreeImages) {
    Imageset& images =
        ImagesetManager::getSingleton().create("newcontrol10", renderer.createTexture({64, 64}));
    RichEditbox* const box = showBox();
    box->setReadOnly(true);
    box->SetBackGroundEnable(false);
    box->d_lineBrushMode = true;
    appendLines(*box, 1);
    // The bar's images are not defined yet. It is left out, and the text is drawn all the same.
    EXPECT_EQ(drawn(), "character(0 0 10 20)");
    for (const char* name : {"RoleBack_1", "RoleBack_2", "RoleBack_3"})
        images.defineImage(name, Rect(0, 0, 5, 5), {});
    box->invalidate();
    // The outer images keep their width of 5 and the middle one is stretched between them, from -2
    // to 94. The name "?" is what nameOf gives for images that it does not know.
    EXPECT_EQ(drawn(), "?(-7 2 -2 21) ?(-2 2 94 21) ?(94 2 99 21) character(0 0 10 20)");
}

TEST_F(SkinRichText, TheSelectionLiesOnABrush) {
    RichEditbox* const box = showBox();
    system().setMouseOnFlagImage(&stateImage("Brush"));
    box->setLineSpace(0);
    tap(5, 5);
    type("abc");
    box->InsertImageInCarat(&stateImage("Enabled"));
    box->InsertLinkTextInCarat("d", ColourRect(0xFF00FF00));
    // A position is a component and an offset in it: component 0 is "abc", 1 the image and 2 the
    // link. The selection runs from b to the end of the link.
    box->setSelection({0, 1}, {2, 1});
    // Each component draws its own brush before its content, so the brush for b and c comes even
    // before a. The brush behind the image has the image's size, not the line's height.
    EXPECT_EQ(drawn(),
              "Enabled Brush(10 0 30 20) character(0 0 10 20) character(10 0 20 20) "
              "character(20 0 30 20) Brush(30 6 38 14) Enabled(30 6 38 14) Brush(38 0 48 20) "
              "character(38 0 48 20) Carat(48 0 50 20)");
    box->setSelection({0, 1}, {0, 2});
    EXPECT_EQ(drawn(),
              "Enabled Brush(10 0 20 20) character(0 0 10 20) character(10 0 20 20) "
              "character(20 0 30 20) Enabled(30 6 38 14) character(38 0 48 20) Carat(48 0 50 20)");
    box->SetBackGroundEnable(false);
    EXPECT_THAT(drawn(), testing::StartsWith("Brush(10 0 20 20) character(0 0 10 20)"));
    // The selection begins at the image, so the whole text before it must stay without a brush.
    box->setSelection({1, 0}, {2, 1});
    EXPECT_THAT(drawn(), testing::StartsWith("character(0 0 10 20) character(10 0 20 20) "
                                             "character(20 0 30 20) Brush(30 6 38 14)"));
}

TEST_F(SkinRichText, AScrollBarTakesItsRoomFromTheText) {
    // With a scroll bar, 75 pixels go from the right of the text area. The 25 that are left hold
    // two characters, so "abc" needs a second line.
    RichEditbox* const box = showBox(area("TextAreaVScroll", 0, 0, 75, 0));
    const auto look = [&] {
        return (box->getVertScrollbar()->isVisible() ? "bar " : "no bar ") + drawn();
    };
    const std::string wide =
        "no bar Enabled character(0 0 10 20) character(10 0 20 20) character(20 0 30 20)";
    const std::string narrow =
        "bar Enabled character(0 0 10 20) character(10 0 20 20) character(0 20 10 40)";
    box->d_hideVertScrollbar = false;
    box->InsertText("abc");
    EXPECT_EQ(look(), wide + " Carat(30 0 32 20)");
    box->setCaratPos({0, 1});
    EXPECT_EQ(look(), wide + " Carat(10 0 12 20)");
    box->SetCaratEnd();
    box->setShowVertScrollbar(true);
    // The carat is behind c, which has moved to the second line, so it has to move there too.
    EXPECT_EQ(look(), narrow + " Carat(10 20 12 40)");
    box->setShowVertScrollbar(false);
    EXPECT_EQ(look(), wide + " Carat(30 0 32 20)");
    box->InsertText("a text that has more lines than the box");
    // The bar now shows by itself because the text is too high. The view stays at the top, with
    // "ab" and "ca", and the carat is out of sight.
    EXPECT_EQ(look(), narrow + " character(10 20 20 40)");
    // The wheel acts on the window under the mouse, so the mouse has to be over the box first.
    slide(5, 5);
    system().injectMouseWheelChange(-2);
    EXPECT_EQ(box->getVertScrollbar()->getScrollPosition(), 2 * SquaredPaper::Height);
    box->setWordWrapping(false);
    EXPECT_FALSE(box->getVertScrollbar()->isVisible());
    box->setWordWrapping(true);
    box->getVertScrollbar()->setScrollPosition(40);
    // The end lies far beyond the contents, so the whole text is selected. Once it is deleted, the
    // old position of 40 must not remain.
    box->setSelection({0, 0}, {99, 99});
    box->DeleteSelectText();
    EXPECT_EQ(box->getVertScrollbar()->getScrollPosition(), 0);
}

TEST_F(SkinRichText, LinksHaveTheColourThatTheyAreGiven) {
    RichEditbox* const box = showBox();
    box->InsertLinkTextInCarat("a", ColourRect(0xFF0000FF));
    box->InsertGoToTextInCarat("b", ColourRect(0xFF00FFFF));
    box->InsertNameLinkInCarat(7, "", 1);
    drawn();
    std::vector<uint32_t> colours;
    for (const RecordingRenderer::Quad& quad : renderer.getQuads())
        if (nameOf(quad) == "character") colours.push_back(quad.topLeftARGB);
    // The first two links have the colours that were passed in. The name link is given none, and
    // its two characters both have the box's default.
    EXPECT_EQ(colours, std::vector<uint32_t>({0xFF0000FF, 0xFF00FFFF, 0xFF06DB97, 0xFF06DB97}));
    box->Clear();
    box->AppendText("c", ColourRect(0xFF112233), true, 0xFF445566);
    box->Refresh();
    drawn();
    // Quad 0 is the background, 1 to 8 are the border and 9 is the character on top of it.
    EXPECT_EQ(renderer.getQuads()[1].topLeftARGB, 0xFF445566u) << "its border";
    EXPECT_EQ(renderer.getQuads()[9].topLeftARGB, 0xFF112233u);
}

}  // namespace
}  // namespace GUI
