/*
 * Drives a multi-line edit box with injected keys, characters, taps and wheel turns, and checks
 * its text, carat, selection, scroll bars and events. The fixture registers a renderer that draws
 * nothing, makes a box of 100 by 100 pixels with it and taps the box, so that later keys go there.
 * Many tests then compare state(), which puts lines, carat and selection into one string. The
 * expected numbers rest on characters ten pixels wide and lines twenty high. Events named in
 * listen() gather in the log until take() hands them over and empties it.
 */
#include "GUI/include/elements/MultiLineEditbox.h"

#include "tests/GUI/elements/RichEditboxLook.h"
#include "tests/GUI/elements/Widgets.h"

namespace GUI {
namespace {

// A visible scroll bar takes ten pixels of the text's width or height.
class MultiLineEditboxTest : public Widgets {
protected:
    // Draws nothing, but tells the box how much room its text has. Line breaks and scroll
    // positions in the tests follow from this area.
    struct Page : MultiLineEditboxWindowRenderer {
        using MultiLineEditboxWindowRenderer::MultiLineEditboxWindowRenderer;
        void render() override {}
        Rect getTextRenderArea() const override {
            // The area begins at the box's own corner, so a tap at 115 lies 15 pixels into the
            // text. A vertical bar narrows 100 pixels to 90, enough for nine characters, and a
            // horizontal bar leaves 90 of the height, enough for four whole lines.
            const auto* const box = static_cast<const MultiLineEditbox*>(getWindow());
            const Size size = box->getPixelSize();
            return {0, 0, size.d_width - (box->getVertScrollbar()->isVisible(true) ? 10 : 0),
                    size.d_height - (box->getHorzScrollbar()->isVisible(true) ? 10 : 0)};
        }
    };

    MultiLineEditboxTest() {
        // The order matters: the type names the renderer, and the box is made from the type.
        WindowRendererManager::getSingleton().addFactory<Page>("Page");
        addScrollingType("Test/Text", "GUI/MultiLineEditbox", "Page");
        box = add<MultiLineEditbox>("box", Rect(100, 100, 200, 200), "Test/Text");
        log.listen(box, {"EditboxFullEvent"});
        tap(105, 105);
    }

    // The lines, separated by "/", with "|" at the carat. The selected text follows in parentheses.
    std::string state() const {
        // The mark goes into a copy of the text, which is then cut up by the line lengths. The
        // line with the carat is one character longer for it: "ab\n" with the carat at 2 becomes
        // "ab|\n", so four characters are taken instead of three.
        std::string text = box->getText().c_str(), all;
        text.insert(box->getCaratIndex(), "|");
        for (const auto& line : box->getFormattedLines()) {
            const bool holdsCarat = &line - box->getFormattedLines().data() ==
                                    ptrdiff_t(box->getLineNumberFromIndex(box->getCaratIndex()));
            all += (all.empty() ? "" : "/") + text.substr(0, line.length + holdsCarat);
            text.erase(0, line.length + holdsCarat);
        }
        // The line breaks go last. Until then an empty first line still leaves a character in the
        // string, so the "/" after it is not lost. Those in the selected text stay.
        all.erase(std::remove(all.begin(), all.end(), '\n'), all.end());
        const String selected =
            box->getText().substr(box->getSelectionStartIndex(), box->getSelectionLength());
        return selected.empty() ? all : all + " (" + selected.c_str() + ")";
    }

    MultiLineEditbox* box = nullptr;
};

TEST_F(MultiLineEditboxTest, TheTextEndsWithALineBreak) {
    EXPECT_EQ(box->getText(), "\n");
    EXPECT_TRUE(box->isEmpty());
    box->setText("ab");
    EXPECT_EQ(box->getText(), "ab\n");
    EXPECT_FALSE(box->isEmpty());
    // An index past the end is brought back to 2, before the closing line break. Delete finds
    // nothing to remove there, as that break has to stay.
    box->setCaratIndex(99);
    EXPECT_EQ(box->getCaratIndex(), 2u);
    key(Key::Delete);
    EXPECT_EQ(state(), "ab|");
    // The colour tag does not get into the text: just "c" and "d" are added.
    system().injectChar("c[colour='FF00FF00']d");
    EXPECT_EQ(state(), "abcd|");

    // A box without a look is completely empty: it lacks even the line break that usually ends the
    // text. So its carat stays at 0.
    auto* const bare = add<MultiLineEditbox>("bare", Rect(0, 0, 10, 10));
    bare->setProperty("CaratIndex", "7");
    EXPECT_EQ(bare->getCaratIndex(), 0u);
}

TEST_F(MultiLineEditboxTest, LinesBreakBetweenWords) {
    // A space stays at the end of its line: "one two " takes eight of ten places and "three" goes
    // below. A word is split if it is too long for a whole line. A width of 5 is less than one
    // character, yet each line still takes one. At width 0 nothing is wrapped.
    const struct {
        const char *text, *lines;
        float width;
    } cases[] = {
        {"one two three", "|one two /three", 100},
        {"0123456789abcde f", "|0123456789/abcde f", 100},
        {"0123456789\nabc", "|0123456789/abc", 100},
        {"abc d", "|a/b/c/ /d", 5},
        {"one two", "|one two", 0},
    };
    for (const auto& c : cases) {
        // The height of 200 has room for ten lines, so no vertical bar takes width from these
        // texts.
        box->setSize({{0, c.width}, {0, 200}});
        box->setText(c.text);
        EXPECT_EQ(state(), c.lines);
    }
    box->setSize({{0, 100}, {0, 200}});
    box->setText("one two three");
    box->setWordWrapping(false);
    EXPECT_EQ(state(), "|one two three");
    EXPECT_TRUE(box->getHorzScrollbar()->isVisible());
    box->setWordWrapping(true);
    EXPECT_EQ(state(), "|one two /three");
    // Five characters fit into 55 pixels, so "one two " no longer does, while "three" just fits.
    box->setWidth({0, 55});
    EXPECT_EQ(state(), "|one /two /three");
}

// The box has room for ten characters in a line, and for five lines.
TEST_F(MultiLineEditboxTest, ABarMayMakeTheOtherOneNecessary) {
    // Eleven characters need a horizontal bar, which leaves 90 pixels of height: four lines take
    // 80 and fit, five take 100 and need the vertical bar too. The same holds the other way round:
    // beside a vertical bar nine characters fit, but ten do not.
    const struct {
        const char* text;
        bool horizontal, vertical;
    } cases[] = {
        {"0123456789\nb\nc\nd\ne", false, false},  {"0123456789a\nb\nc\nd", true, false},
        {"0123456789a\nb\nc\nd\ne", true, true},   {"012345678\nb\nc\nd\ne\nf", false, true},
        {"0123456789\nb\nc\nd\ne\nf", true, true},
    };
    box->setWordWrapping(false);
    for (const auto& c : cases) {
        // The empty text takes away the bars of the case before, so that each case starts without
        // them.
        box->setText("");
        box->setText(c.text);
        EXPECT_EQ(box->getHorzScrollbar()->isVisible(), c.horizontal) << c.text;
        EXPECT_EQ(box->getVertScrollbar()->isVisible(), c.vertical) << c.text;
    }
}

TEST_F(MultiLineEditboxTest, TheMaximumRefusesWhatDoesNotFit) {
    box->setMaxTextLength(3);
    // An injected string is taken or refused as a whole: "abc" leaves no trace, "ab" fits, and
    // "cd" after it is refused although one more character would go in.
    system().injectChar("abc");
    EXPECT_EQ(log.take(), "box:EditboxFullEvent");
    system().injectChar("ab");
    system().injectChar("cd");
    EXPECT_EQ(log.take(), "box:EditboxFullEvent");
    EXPECT_EQ(state(), "ab|");
    // Typing goes character by character, so "c" gets in and just "d" raises the event. The text
    // is full then, and Return adds no line.
    type("cd");
    EXPECT_EQ(log.take(), "box:EditboxFullEvent");
    EXPECT_EQ(state(), "abc|");
    key(Key::Return);
    EXPECT_EQ(box->getFormattedLines().size(), 1u);
    box->setSelection(1, 3);
    system().injectChar("xy");
    EXPECT_EQ(state(), "axy|") << "the selection makes room for it";
    box->setSelection(1, 3);
    key(Key::Return);
    EXPECT_EQ(state(), "a/|");

    // Lines have a limit of their own. The text has about a thousand characters, far fewer than
    // the 2000 allowed, yet the box stops at 999 lines.
    box->setMaxTextLength(2000);
    box->setText(String(std::string(998, '\n')));
    key(Key::Return);
    key(Key::Return);
    EXPECT_EQ(box->getFormattedLines().size(), 999u);
}

TEST_F(MultiLineEditboxTest, KeysMoveTheCaratThroughTheLines) {
    box->setText("first\nab\nthird one");
    box->setCaratIndex(4);
    // Each step starts where the last one ended, so their order matters. Down from column 4 ends
    // behind "ab", and the next Down starts from column 2: the earlier column is not remembered. A
    // page down goes to the end of its line, a page up to the start. Keys that cannot move the
    // carat still count as handled.
    const struct {
        Key::Scan scan;
        const char* state;
    } steps[] = {
        {Key::ArrowDown, "first/ab|/third one"}, {Key::ArrowDown, "first/ab/th|ird one"},
        {Key::End, "first/ab/third one|"},       {Key::ArrowDown, "first/ab/third one|"},
        {Key::ArrowUp, "first/ab|/third one"},   {Key::Return, "first/ab/|/third one"},
        {Key::Backspace, "first/ab|/third one"}, {Key::Home, "first/|ab/third one"},
        {Key::ArrowLeft, "first|/ab/third one"}, {Key::PageDown, "first/ab/third one|"},
        {Key::PageUp, "|first/ab/third one"},    {Key::ArrowUp, "|first/ab/third one"},
    };
    for (const auto& step : steps) {
        EXPECT_TRUE(key(step.scan));
        EXPECT_EQ(state(), step.state) << step.scan;
    }
    // With Shift held, the selection runs from where the carat stood at the first key, here index
    // 0, and the second key extends it.
    system().injectKeyDown(Key::LeftShift);
    key(Key::ArrowDown);
    EXPECT_EQ(state(), "first/|ab/third one (first\n)");
    key(Key::PageDown);
    EXPECT_EQ(state(), "first/ab/third one| (first\nab\nthird one)");
    system().injectKeyUp(Key::LeftShift);
    // This selection grows backwards, from index 7 to 0. The arrow after it drops the selection
    // and goes one step on from the carat at 0, not from the far end at 7.
    box->setCaratIndex(7);
    box->clearSelection();
    system().injectKeyDown(Key::LeftShift);
    key(Key::PageUp);
    EXPECT_EQ(state(), "|first/ab/third one (first\na)");
    system().injectKeyUp(Key::LeftShift);
    key(Key::ArrowRight);
    EXPECT_EQ(state(), "f|irst/ab/third one");
    // With Control, End and Home go to the ends of the whole text rather than of the line.
    system().injectKeyDown(Key::LeftControl);
    key(Key::End);
    EXPECT_EQ(state(), "first/ab/third one|");
    key(Key::Home);
    EXPECT_EQ(state(), "|first/ab/third one");
}

TEST_F(MultiLineEditboxTest, TheTextFollowsTheCarat) {
    box->setText("a\nb\nc\nd\ne\nf\ng\nh");
    EXPECT_TRUE(box->getVertScrollbar()->isVisible());
    EXPECT_FALSE(box->getHorzScrollbar()->isVisible());
    // Eight lines are 160 pixels high and 100 are seen, so 60 is the furthest position.
    box->setCaratIndex(99);
    EXPECT_EQ(box->getVertScrollbar()->getScrollPosition(), 60);
    // The tap is 5 pixels below the top, at 65 in the scrolled text, which is the fourth line.
    // Behind the last character the carat goes to the end of the line.
    tap(150, 105);
    EXPECT_EQ(state(), "a/b/c/d|/e/f/g/h");
    // A wheel step is ten pixels. The text may scroll away from the carat until the carat is set
    // again.
    system().injectMouseWheelChange(3);
    EXPECT_EQ(box->getVertScrollbar()->getScrollPosition(), 30);
    box->setCaratIndex(0);
    EXPECT_EQ(box->getVertScrollbar()->getScrollPosition(), 0);
    box->setCaratIndex(99);
    key(Key::Return);
    EXPECT_EQ(box->getVertScrollbar()->getScrollPosition(), 80) << "a new last line is seen";

    box->setWordWrapping(false);
    box->setText("0123456789 123456789 123456789");
    // A carat out of sight is brought to the middle: index 20 stands at 200, so the position is
    // 200 - 50 = 150. Index 16, at 160, is in sight already and nothing moves. Index 10, at 100,
    // is not, which gives 50.
    const std::pair<uint32_t, float> places[] = {{0, 0}, {20, 150}, {16, 150}, {10, 50}};
    for (const auto& [index, position] : places) {
        box->setCaratIndex(index);
        EXPECT_EQ(box->getHorzScrollbar()->getScrollPosition(), position) << index;
    }
    box->setWidth({0, 99});
    // Index 0 scrolls back to the left edge first, so that index 10 is reached from there.
    for (const uint32_t index : {0, 10}) box->setCaratIndex(index);
    EXPECT_EQ(box->getHorzScrollbar()->getScrollPosition(), 51) << "the carat was one pixel away";
    box->setWidth({0, 100});
    EXPECT_TRUE(box->getHorzScrollbar()->isVisible());
    box->setText("a\n\n\n\n\n\n");
    EXPECT_TRUE(box->getVertScrollbar()->isVisible());
    EXPECT_FALSE(box->getHorzScrollbar()->isVisible());
}

TEST_F(MultiLineEditboxTest, TheSelectionIsErased) {
    box->setText("abcd");
    // False goes first, as it leaves the text whole for the second round. Both drop the selection
    // and put the carat at its start.
    for (const bool modify : {false, true}) {
        box->setSelection(1, 3);
        box->eraseSelectedText(modify);
        EXPECT_EQ(box->getText(), modify ? "ad\n" : "abcd\n");
        EXPECT_EQ(box->getCaratIndex(), 1u);
        EXPECT_EQ(box->getSelectionLength(), 0u);
    }
    log.listen(box, {"TextChanged"});
    box->setSelection(0, 1);
    box->eraseSelectedText();
    EXPECT_EQ(box->getText(), "d\n");
    EXPECT_EQ(log.take(), "box:TextChanged");
    box->eraseSelectedText();
    EXPECT_EQ(log.take(), "") << "nothing was selected";
    for (const bool tells : {false, true}) {
        box->setText("abcd");
        box->setSelection(0, 2);
        box->setText("efgh", 0, tells);
        EXPECT_EQ(box->getSelectionLength(), 0u) << "a new text begins without a selection";
        // The carat goes from 4 to 2 with "ab" and stays there when "efgh" makes the text longer
        // again.
        box->setCaratIndex(4);
        for (const char* text : {"ab", "efgh"}) box->setText(text, 0, tells);
        EXPECT_EQ(box->getCaratIndex(), 2u) << "it went back to the end of the shorter text";
    }
    box->setReadOnly(true);
    box->InsertText("x");
    EXPECT_EQ(box->getText(), "efgh\n");
}

TEST_F(MultiLineEditboxTest, AForcedBarTakesItsRoomFromTheLines) {
    // Ten characters just fill the width. The bar leaves room for nine, so the second word moves
    // down and no line is too wide.
    box->setText("01234 6789");
    EXPECT_EQ(state(), "|01234 6789");
    box->setShowVertScrollbar(true);
    EXPECT_EQ(state(), "|01234 /6789");
    EXPECT_FALSE(box->getHorzScrollbar()->isVisible());
}

TEST_F(MultiLineEditboxTest, TapsAndDragsSelect) {
    box->setText("one two three four\nfive");
    log.listen(box, {"CaratMoved", "TextSelectionChanged", "MouseTripleClick"});
    const auto stateAfter = [&](const std::string& events) {
        EXPECT_EQ(log.take(), events);
        return state();
    };
    // Puts time between the tap in the constructor and the next one, which has to count as a
    // single click. The second tap at the same place then makes a double click and selects the
    // word with the space behind it.
    clock.advance(1);
    tap(115, 125);
    EXPECT_EQ(stateAfter("box:CaratMoved"), "one two /t|hree four/five");
    tap(115, 125);
    EXPECT_EQ(stateAfter("box:CaratMoved box:TextSelectionChanged"),
              "one two /three |four/five (three )");
    // This selects all up to the line break, across the wrapped lines, but not the break itself.
    system().injectMouseButtonTripleClick(LeftButton);
    EXPECT_EQ(stateAfter("box:MouseTripleClick box:CaratMoved box:TextSelectionChanged"),
              "one two /three four|/five (one two three four)");
    // The press drops the old selection and sets the carat to 2, the drag moves it to 12: hence
    // two events of each kind, in mirrored order. Once the button is released, moving the pointer
    // changes nothing.
    press(125, 105);
    slide(145, 125);
    EXPECT_EQ(
        stateAfter(
            "box:TextSelectionChanged box:CaratMoved box:CaratMoved box:TextSelectionChanged"),
        "one two /thre|e four/five (e two thre)");
    release(145, 125);
    slide(105, 105);
    EXPECT_EQ(stateAfter(""), "one two /thre|e four/five (e two thre)");
}

TEST_F(MultiLineEditboxTest, APageIsAsManyLinesAsAreSeen) {
    box->setText("a\nb\nc\nd\ne\nf\ng\nh\ni\nj\nk\nl\nm");
    box->setCaratIndex(4);
    // Five lines are seen, so a page leads from "c" to "h". A page up puts the carat's line at the
    // top: "c" begins at 40. A page down leaves one more line in sight below: "h" ends at 160 and
    // the view from 80 ends at 180. The last line stops at 160, as 260 pixels of text less 100
    // allow no more.
    const struct {
        Key::Scan scan;
        const char* state;
        float position;
    } steps[] = {
        {Key::PageDown, "a/b/c/d/e/f/g/h|/i/j/k/l/m", 80},
        {Key::PageUp, "a/b/|c/d/e/f/g/h/i/j/k/l/m", 40},
        {Key::PageUp, "|a/b/c/d/e/f/g/h/i/j/k/l/m", 0},
        {Key::PageDown, "a/b/c/d/e/f|/g/h/i/j/k/l/m", 40},
        {Key::PageDown, "a/b/c/d/e/f/g/h/i/j/k|/l/m", 140},
        {Key::PageDown, "a/b/c/d/e/f/g/h/i/j/k/l/m|", 160},
        {Key::PageUp, "a/b/c/d/e/f/g/|h/i/j/k/l/m", 140},
    };
    for (const auto& step : steps) {
        key(step.scan);
        EXPECT_EQ(state(), step.state);
        EXPECT_EQ(box->getVertScrollbar()->getScrollPosition(), step.position) << step.state;
    }
    log.listen(box, {"MouseWheel"});
    system().injectMouseWheelChange(1);
    EXPECT_EQ(log.take(), "box:MouseWheel");
    EXPECT_EQ(box->getVertScrollbar()->getScrollPosition(), 130);
    // Setting a selection leaves the carat in line "h", and so the page up leads to "c". From
    // index 5 it would have led to "a".
    box->setSelection(2, 5);
    key(Key::PageUp);
    EXPECT_EQ(state(), "a/b/|c/d/e/f/g/h/i/j/k/l/m") << "nothing is selected any more";
}

}  // namespace
}  // namespace GUI
