// Tests of rendered texts: their markup, lines and positions.
#include "GUI/include/Exceptions.h"
#include "GUI/include/FormattedRenderedString.h"
#include "GUI/include/ImagesetManager.h"
#include "GUI/include/RenderedStringComponents.h"
#include "GUI/include/RenderedStringParser.h"
#include "GUI/include/TextFlaws.h"
#include "GUI/include/Window.h"
#include "GUI/include/WindowManager.h"
#include "platform/Flaws.h"
#include "tests/GUI/Fonts.h"
#include "tests/GUI/Screen.h"

namespace GUI {
namespace {

// Parses markup with a real font and records the quads that are drawn for it. A visible character
// without a border is one quad, and a blank gives none, so the tests can count and index
// characters.
class RenderedText : public Fonts {
protected:
    using Quads = std::vector<RecordingRenderer::Quad>;

    RenderedString parse(const String& text) { return markup.parse(text, &font, nullptr); }
    float extent(const String& text) { return font.getTextExtent(text); }
    Quads drawLines(const FormattedRenderedString& lines) {
        return draw([&](GeometryBuffer& b) { lines.draw(b, {0, 0}, nullptr, nullptr); });
    }
    // Counts the characters in each line. The vertical position of a character tells its line.
    std::vector<size_t> countByLine(const FormattedRenderedString& lines) {
        // One counter for each line. The number of lines follows from the height, so this suits
        // texts in which every line is one font height high.
        std::vector<size_t> counts(toIndex(lines.getVerticalExtent() / font.getFontHeight(), 1000));
        for (const auto& quad : drawLines(lines))
            ++counts.at(toIndex(quad.area.d_bottom / font.getFontHeight(), counts.size()));
        return counts;
    }

    Font& font = FontFiles::create();
    BasicRenderedStringParser markup;
};

TEST_F(RenderedText, ControlStringsAreNotShown) {
    const struct {
        const char* text;
        const char* shown;
    } cases[] = {
        {"a[colour='FF00FF00']b", "ab"},
        {" [ colour = 'FF00FF00' ]b", " b"},
        {"a\\[b]", "a[b]"},
        {"a[b", "a[b"},
        {"a[b='", "a[b='"},
        {"a[]b[colour]c[ghost='1']d", "abcd"},
        {"a[colour=FF00FF00]b", "ab"},
        {"a[font='none']b[image='set:none image:none']c[window='none']d", "abcd"},
        {"", ""},
    };
    for (const auto& c : cases) {
        const RenderedString text = parse(c.text);
        EXPECT_EQ(text.getLineCount(), 1u);
        // A control string adds no width, so the parsed text must be exactly as wide as the
        // characters that remain visible.
        EXPECT_EQ(text.getPixelSize(0).d_width, extent(c.shown)) << c.text;
    }

    // A backslash with an n breaks a line only if no real line break follows it.
    EXPECT_EQ(parse("one\ntwo\n").getLineCount(), 3u);
    EXPECT_EQ(parse("one\\ntwo").getLineCount(), 2u);
    // The two lines come from the real break. If the backslash and n counted as well, there would
    // be three.
    EXPECT_EQ(parse("one\\ntwo\nthree").getLineCount(), 2u);
}

TEST_F(RenderedText, EscapedTextStaysOnItsLineAndLeavesTheTagsAroundIt) {
    const struct {
        const char* foreign;
        const char* shown;
    } cases[] = {{"[colour='FF00FF00'] \\[x] [", "[colour='FF00FF00'] \\[x] ["},
                 {"ends with \\", "ends with \\"},
                 {"hi\\nAdmin: x", "hi\\nAdmin: x"},
                 {"hi\nAdmin: x", "hi Admin: x"}};
    for (const auto& c : cases) {
        // The tag after the foreign text has to work as a tag still. A foreign text that ends with
        // a backslash could otherwise escape the tag's bracket and make it visible, which would
        // show in the width.
        const RenderedString text = parse(escapeControlStrings(c.foreign) + "[colour='FFFFFFFF']");
        EXPECT_EQ(text.getLineCount(), 1u) << c.foreign;
        EXPECT_EQ(text.getPixelSize(0).d_width, extent(c.shown)) << c.foreign;
    }
}

TEST_F(RenderedText, ControlStringsChangeWhatFollows) {
    Imageset& icons = ImagesetManager::getSingleton().createFromImageFile("icons", "icons.tga");
    icons.defineImage("coin", Rect(0, 0, 8, 6), Vector2());
    const RenderedString text = parse(
        "a[colour='FF00FF00'][border='FF0000FF']b"
        "[vert-alignment='top'][padding='l:1 t:2 r:3 b:4'][image='set:icons image:coin']");
    const Quads quads = draw([&](GeometryBuffer& b) {
        // White with half the opacity. It is multiplied with the text's own colours, so that 0xFF
        // becomes 0x7F in their alpha.
        const ColourRect half(colour(1, 1, 1, 0.5f));
        text.draw(0, b, {0, 0}, &half, nullptr, 0);
    });
    // One quad for the a, nine for the b and one for the image. The b has eight quads in the
    // border's colour, and the letter itself comes last, at index 9, so that it covers them.
    ASSERT_EQ(quads.size(), 1u + 9 + 1);
    EXPECT_EQ(quads[0].topLeftARGB, 0x7FFFFFFFu);
    EXPECT_EQ(quads[1].topLeftARGB, 0x7F0000FFu);
    EXPECT_EQ(quads[9].topLeftARGB, 0x7F00FF00u);
    // The image keeps its own colours, whatever `half` and the control strings say. It stands
    // inside its padding.
    EXPECT_EQ(quads[10].topLeftARGB, 0xFFFFFFFFu);
    // The image follows both letters and its left padding of 1. The top padding of 2 and the
    // height of 6 put its lower edge at 8.
    const float left = extent("a") + extent("b") + 1;
    EXPECT_EQ(quads[10].area, Rect(left, 2, left + 8, 8));
    // The right padding of 3 counts for the width of the line although nothing is drawn there.
    EXPECT_EQ(text.getPixelSize(0).d_width, left + 8 + 3);
    EXPECT_THROW(text.getPixelSize(1), InvalidRequestException);

    // Parses a text, draws its first line at the origin and returns the area of one of its quads.
    const auto areaOf = [&](const String& text, size_t quad) {
        const RenderedString line = parse(text);
        return draw([&](GeometryBuffer& b) {
                   line.draw(0, b, {0, 0}, nullptr, nullptr, 0);
               })
            .at(quad)
            .area;
    };
    EXPECT_EQ(areaOf("[padding='l:3 t:7 r:0 b:0']a", 0), areaOf("a", 0).offset({3, 7}));
    // A coin that is 20 pixels wide stands in the middle of the line, beside one that is 10 high.
    const String coins =
        "[vert-alignment='centre'][image-size='w:20 h:0'][image='set:icons image:coin']"
        "[image-size='w:0 h:10'][image='set:icons image:coin']";
    EXPECT_EQ(areaOf(coins, 0), Rect(0, 2, 20, 8));
    // Here the width of 0 keeps the image's own 8 pixels, from 20 to 28.
    EXPECT_EQ(areaOf(coins, 1), Rect(20, 0, 28, 10));
}

TEST_F(RenderedText, WhatAPlayerTypesLosesItsControlStrings) {
    const struct {
        const char* typed;
        // What parse() returns: whether it removed a control string. Unknown ones such as ghost
        // stay in the text and do not count.
        bool found;
        const char* left;
    } cases[] = {
        {"ab[colour='FFFFFFFF']cd", true, "abcd"},
        {"ab[ghost='1']cd", false, "ab[ghost='1']cd"},
        // The parser removes the backslash. Then the first bracket begins a control string, which
        // is removed too.
        {"\\[colour='FF000000'][font='x']a", true, "a"},
        {"[]", false, "[]"},
    };
    EditboxStringParser parser;
    for (const auto& c : cases) {
        String left;
        EXPECT_EQ(parser.parse(c.typed, left), c.found) << c.typed;
        EXPECT_EQ(left, c.left);
    }
}

TEST_F(RenderedText, LinesStandWhereTheirFormattingSays) {
    // The tag splits the first line into two components. Formatting has to treat them as one line
    // all the same.
    RenderedString text = parse("a [colour='FF00FF00']b c\nI");
    const float width = extent("a b c"), room = 100;
    // Returns the left edge of one visible character after formatting with 100 pixels to spare.
    // Blanks have no quads, so 0 is the a and 2 is the c.
    const auto firstOf = [&](HorizontalTextFormatting formatting, size_t character) {
        const auto lines = makeFormattedString(formatting, text);
        lines->format({width + room, 0});
        return drawLines(*lines)[character].area.d_left;
    };
    const float left = firstOf(HorizontalTextFormatting::LeftAligned, 0),
                last = firstOf(HorizontalTextFormatting::LeftAligned, 2);
    EXPECT_EQ(firstOf(HorizontalTextFormatting::RightAligned, 0), left + room);
    EXPECT_EQ(firstOf(HorizontalTextFormatting::CentreAligned, 0), left + room / 2);
    EXPECT_EQ(firstOf(HorizontalTextFormatting::Justified, 0), left);
    // The line has two blanks, which share the spare 100 pixels. So the c, which comes after both,
    // moves by all of them.
    EXPECT_EQ(firstOf(HorizontalTextFormatting::Justified, 2), last + room);
    const auto justified = makeFormattedString(HorizontalTextFormatting::Justified, text);
    justified->format({width + room, 0});
    EXPECT_EQ(justified->getHorizontalExtent(), width + room);

    // A formatter follows a change of its text without another call of format().
    RightAlignedRenderedString lines(text);
    lines.format({width, 0});
    EXPECT_EQ(lines.getVerticalExtent(), 2 * font.getFontHeight());
    text = parse("a b c\nI\nI\nI");
    // Three letters in the first line and one in each of the other three. The formatter refers to
    // `text`, so `text` has to outlive it.
    EXPECT_EQ(drawLines(lines).size(), 6u);
    EXPECT_EQ(lines.getVerticalExtent(), 4 * font.getFontHeight());
    // The new component joins the last line, which becomes III.
    text.appendComponent(RenderedStringTextComponent("II", &font));
    const Quads longer = drawLines(lines);
    EXPECT_NEAR(longer.back().area.d_right, longer[3].area.d_right, 1) << "the lines' last letters";
}

TEST_F(RenderedText, WideLinesAreBroken) {
    const float digit = extent("0");
    // Widths are counted in digits, which takes for granted that all digits are equally wide. Room
    // for 4.5 digits holds 4, so ten digits become 4, 4 and 2. A colour change inside the text
    // does not begin a new line: with room for 3, the digit before the change shares its line with
    // two after it.
    const struct {
        const char* text;
        float width;
        std::vector<size_t> lines;
    } cases[] = {
        {"0123456789", 10 * digit, {10}},
        {"0123456789", 10 * digit - 1, {9, 1}},
        {"0123456789", 4.5f * digit, {4, 4, 2}},
        {"0123[colour='FF00FF00']456789\n01", 3 * digit, {3, 3, 3, 1, 2}},
        {"0123[colour='FF00FF00']456789", 4 * digit, {4, 4, 2}},
        {"01\n0\n0123[colour='FF00FF00']456\n01", 3 * digit, {2, 1, 3, 3, 1, 2}},
        {"012", 0.5f * digit, {1, 1, 1}},  // not even one character fits
        {"0123", 0, {4}},                  // the window has no width yet
        {"", 1, {}},
    };
    for (const auto& c : cases) {
        const RenderedString text = parse(c.text);
        const auto lines = makeFormattedString(HorizontalTextFormatting::WordWrapLeftAligned, text);
        lines->format({c.width, 0});
        EXPECT_EQ(countByLine(*lines), c.lines) << c.text << " " << c.width;
    }

    // Justified lines are stretched to the width, except the text after the last wrap.
    const RenderedString text = parse("0 0 0 0 0");
    const auto lines = makeFormattedString(HorizontalTextFormatting::WordWrapJustified, text);
    // The first line holds three digits with a blank after each, and has 6 pixels to spare. Each
    // blank gets 2 of them.
    const float width = extent("0 0 0 ") + 6;
    lines->format({width, 0});
    const Quads quads = drawLines(*lines);
    ASSERT_EQ(quads.size(), 5u);
    EXPECT_EQ(quads[1].area.d_left - quads[0].area.d_left, extent("0 ") + 2);
    // Both digits stand in the last line, where the blank keeps its natural width.
    EXPECT_EQ(quads[4].area.d_left - quads[3].area.d_left, extent("0 "));

    lines->SetBorderInf(true, 0xFF0000FF);
    // A border adds eight quads to each character, so five characters give 45.
    EXPECT_EQ(drawLines(*lines).size(), 5u * 9);
}

TEST_F(RenderedText, AWideImageHasALineOfItsOwn) {
    Imageset& icons = ImagesetManager::getSingleton().createFromImageFile("icons", "icons.tga");
    icons.defineImage("map", Rect(0, 0, 100, 40), Vector2());
    const RenderedString text = parse("0[image='set:icons image:map']0");
    const auto lines = makeFormattedString(HorizontalTextFormatting::WordWrapLeftAligned, text);
    // The image is 100 pixels wide and does not fit into 60. It is not cut or shrunk, but the text
    // before and after it moves to lines of its own.
    lines->format({60, 0});
    const Quads quads = drawLines(*lines);
    ASSERT_EQ(quads.size(), 3u);
    const float height = font.getFontHeight();
    EXPECT_EQ(quads[1].area, Rect(0, pixelAligned(height), 100, pixelAligned(height + 40)));
    EXPECT_FLOAT_EQ(lines->getVerticalExtent(), height * 2 + 40);
    // The extent is that of the widest line, even if it is more than format() allowed.
    EXPECT_EQ(lines->getHorizontalExtent(), 100);
}

TEST_F(RenderedText, AWindowInATextMovesWithIt) {
    WindowManager& windows = WindowManager::getSingleton();
    WindowFactoryManager::getSingleton().addFactory<Canvas>("Canvas");
    auto* const sheet = static_cast<Canvas*>(windows.createWindow("Canvas", "sheet"));
    // The sheet's children are placed inside this frame. So their positions are 4 less than the
    // places where the text is drawn, which explains each `- 4` below.
    sheet->frame = 4;
    Window* const button = windows.createWindow("DefaultWindow", "button");
    sheet->setArea({{0, 0}, {0, 0}, {0, 500}, {0, 500}});
    sheet->addChildWindow(button);
    button->setArea({{0, 0}, {0, 0}, {0, 50}, {0, 100}});

    const RenderedString text =
        parse("0[padding='l:3 t:5 r:7 b:11'][window='button'][padding='l:0 t:0 r:0 b:0']0");
    // Without a call of format() there is no width to centre in, so the middle of the line lies at
    // the x that is passed to draw().
    const CentredRenderedString lines(text);
    const float width = 2 * extent("0") + 3 + 50 + 7;
    EXPECT_EQ(lines.getHorizontalExtent(), width);
    const auto place = [&] {
        return draw([&](GeometryBuffer& b) { lines.draw(b, {7, 9}, nullptr, nullptr); });
    };
    // Drawing the text is what moves the button to its place.
    place();
    // From the centre at 7, half of the width leads back to the start of the line. Then come the
    // first digit and the left padding of 3. Downwards, the top padding of 5 is added to 9.
    EXPECT_EQ(button->getPosition(),
              UVector2({0, 7 - width / 2 + extent("0") + 3 - 4}, {0, 9 + 5 - 4}));

    windows.createWindow("DefaultWindow", "tall")->setSize({{0, 20}, {0, 200}});
    for (const auto& [alignment, top] :
         {std::pair("top", 0), {"centre", 50}, {"bottom", 100}, {"stretch", 50}}) {
        const RenderedString line =
            parse(String("[window='tall'][vert-alignment='") + alignment + "'][window='button']");
        draw([&](GeometryBuffer& b) { line.draw(0, b, {0, 0}, nullptr, nullptr, 0); });
        EXPECT_EQ(button->getPosition(), UVector2({0, 20 - 4}, {0, top - 4.f})) << alignment;
    }

    button->setWidth({0, 80});
    // The text asks the window for its size anew, so 30 more pixels count without parsing again.
    EXPECT_EQ(lines.getHorizontalExtent(), width + 30);
    windows.destroyWindow(button);
    windows.cleanDeadPool();
    // The digits are still drawn. The component of the destroyed window takes no room any more,
    // and its padding is gone too.
    EXPECT_EQ(place().size(), 2u);
    EXPECT_EQ(lines.getHorizontalExtent(), 2 * extent("0"));
}

// A line may lack one pixel of its width and six of its height, because they are blank.
TEST_F(RenderedText, ATextThatNeedsMoreRoomIsAFlaw) {
    platform::FlawWatcher flaws;
    Window* const window = WindowManager::getSingleton().createWindow("DefaultWindow", "label");
    // Offers the text its own extent plus the given difference, so a negative number is what it
    // lacks. Returns whether that was reported, and checks the report.
    const auto isReported = [&](const String& text, float width, float height) {
        window->setText(text);
        const RenderedString parsed = parse(text);
        const LeftAlignedRenderedString lines(parsed);
        reportCutText(*window, lines,
                      {lines.getHorizontalExtent() + width, lines.getVerticalExtent() + height});
        const std::vector<platform::Flaw> found = flaws.take();
        if (found.empty()) return false;
        EXPECT_EQ(found[0].text, ("a text is cut off in label: \"" + text + '"').c_str());
        EXPECT_EQ(found[0].kind, platform::Flaw::CutText);
        return true;
    };
    // Half a pixel and 5.5 pixels lie within the allowance of 1 and 6. The next two cases exceed
    // it in one direction each.
    EXPECT_FALSE(isReported("fits", -0.5f, -5.5f));
    EXPECT_TRUE(isReported("wide", -1.5f, 0));
    EXPECT_TRUE(isReported("high", 0, -6.5f));
    // An empty text has nothing that could be cut off, however small the room.
    EXPECT_FALSE(isReported("", -9, -9));

    const RenderedString text = parse("one word");
    const auto lines = makeFormattedString(HorizontalTextFormatting::WordWrapLeftAligned, text);
    // There is room for the first six characters, so the break falls inside the second word.
    lines->format({extent("one wo") + 1, 0});
    drawLines(*lines);
    EXPECT_EQ(flaws.take().at(0).text, "a text wraps inside a word: \"one wo / rd\"");
}

TEST_F(RenderedText, AWindowMayHaveAParserOfItsOwn) {
    struct Doubling : DefaultRenderedStringParser {
        // The base class is named in the call, because a plain parse() would call this function
        // again without end.
        RenderedString parse(const String& text, Font* font, const ColourRect* colours) override {
            return DefaultRenderedStringParser::parse(text + text, font, colours);
        }
    } doubling;
    Window* const window = WindowManager::getSingleton().createWindow("DefaultWindow", "window");
    window->setFont(&font);
    window->setText("ab");
    const auto width = [window] { return window->getRenderedString().getPixelSize(0).d_width; };
    EXPECT_EQ(width(), extent("ab"));
    window->setCustomRenderedStringParser(&doubling);
    // The new parser applies to the text that the window has already; setText() is not called
    // again.
    EXPECT_EQ(width(), extent("abab"));
    // Null brings back the default parser. It also makes the window let go of `doubling`, which
    // ends with this test.
    window->setCustomRenderedStringParser(nullptr);
    EXPECT_EQ(width(), extent("ab"));
}

}  // namespace
}  // namespace GUI
