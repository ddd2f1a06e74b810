// Editing in a rich edit box.
#include <functional>
#include <random>

#include "tests/GUI/elements/RichText.h"

namespace GUI {
namespace {

// Text is split into components by colour, so a test changes between these two to get a new piece.
const ColourRect White(0xFFFFFFFF), Red(0xFFFF0000);

// Holds a box of 200 by 100, which has room for 20 characters in a line, and shows its content as
// one string, so that a test can compare text, pieces, carat and selection at once. Input goes
// through system() to the window that has the focus.
class RichEditboxEditing : public RichText {
protected:
    // The box is a member with an initializer, so it exists before this body runs and the tap can
    // reach it. The tap makes it receive the keys. The hook reports success without setting a
    // picture, which is enough for typed numbers to become emoticons.
    RichEditboxEditing() {
        system().setMaxEmotionID(49);
        system().d_EmotionFrameFunc = [](const EventArgs&) { return true; };
        tap(Left, Top);
    }

    // The components, separated by "+", with "|" at the carat. The selected text follows in
    // parentheses.
    std::string state() const {
        std::string all;
        for (size_t i = 0; i < box->GetComponents().size(); ++i) {
            std::string piece = shown(*box->GetComponents()[i]);
            // Inside text the mark stands at the index of the carat. A link, an image or an
            // emoticon is shown with brackets or a star, so the mark goes before or after the
            // whole piece. The first character decides, so a test must not begin a text with one
            // of these signs.
            if (i == box->getCaratPos().component)
                piece.insert(box->getCaratPos().index == 0 ? 0
                             : piece[0] == '<' || piece[0] == '[' || piece[0] == '*'
                                 ? piece.size()
                                 : box->getCaratPos().index,
                             "|");
            all += (i == 0 ? "" : "+") + piece;
        }
        const std::string selected = box->GenerateSelectPureText().c_str();
        return selected.empty() ? all : all + " (" + selected + ")";
    }
    // The text comes as one input, as if pasted, while type() sends its characters one by one.
    // That matters for the events, and for when a number becomes an emoticon.
    void write(const char* text) {
        box->Clear();
        system().injectChar(text);
    }

    static constexpr float Left = 100, Top = 100;
    RichEditbox* const box = makeBox("box", Rect(Left, Top, Left + 200, Top + 100), false);
};

TEST_F(RichEditboxEditing, TextOfOneColourStaysInOnePiece) {
    type("abd");
    key(Key::ArrowLeft);
    type("c");
    EXPECT_EQ(state(), "abc|d");
    box->SetColourRect(Red);
    // The carat is inside "abcd" and the colour is new, so the text is cut in two and the red
    // character becomes a piece between them.
    type("x");
    EXPECT_EQ(state(), "abc+x|+d");
    // In this place the two characters get a piece of their own, although they have the same
    // colour as the "x" before them.
    system().injectChar("yz");
    EXPECT_EQ(state(), "abc+x+yz|+d");
    box->setCaratPos({});
    type("r");
    EXPECT_EQ(state(), "r|+abc+x+yz+d");
}

TEST_F(RichEditboxEditing, ATokenIsAWordOrADelimiter) {
    // From the middle of a word only its rest counts: 1 gives the "b" alone. The space at 2 is a
    // token by itself. At the end of the text (6) and beyond it (7) the length is 0.
    const std::pair<size_t, size_t> cases[] = {{0, 2}, {1, 1}, {2, 1}, {3, 3}, {6, 0}, {7, 0}};
    for (const auto& [start, length] : cases)
        EXPECT_EQ(RichEditbox::getNextTokenLength("ab cde", start), length) << start;
}

TEST_F(RichEditboxEditing, PastedLinesBecomeOne) {
    // The break between the words, two characters long, becomes a single space, and the one at the
    // end is dropped.
    system().injectChar("one\r\ntwo\n");
    EXPECT_EQ(state(), "one two|");
}

TEST_F(RichEditboxEditing, WhatIsWrittenMovesTheCarat) {
    log.listen(box, {"CaratMoved"});
    type("ab");
    // Each typed character moves the carat once. A link is put in as a whole, so its four
    // characters cause only one event.
    EXPECT_EQ(log.take(), "box:CaratMoved box:CaratMoved");
    box->InsertLinkTextInCarat("link", White);
    EXPECT_EQ(log.take(), "box:CaratMoved");
}

TEST_F(RichEditboxEditing, LinksAndImagesGoBetween) {
    write("ab");
    key(Key::ArrowLeft);
    box->InsertLinkTextInCarat("link", White);
    EXPECT_EQ(state(), "a+[link]|+b");
    type("c");
    EXPECT_EQ(state(), "a+[link]+c|+b");
    // This is the place directly before the link. What is typed there must not become part of the
    // link, and it gets a new piece instead of joining the "a".
    box->setCaratPos({1, 0});
    type("d");
    EXPECT_EQ(state(), "a+d|+[link]+c+b");
    box->setCaratPos({});
    box->InsertImageInCarat(&picture());
    EXPECT_EQ(state(), "*|+a+d+[link]+c+b");
}

TEST_F(RichEditboxEditing, TheGameInsertsAtTheCaratAndAppendsAtTheEnd) {
    TipsLinkInf sword;
    sword.type = sword.key = 1;
    FamilyRecruitInf wolves;
    wolves.name = "Wolves";
    box->InserEmotionInCarat(7);
    // A link without text is not inserted, and neither is a tip whose data is empty. Both would
    // otherwise show up as pieces in the result.
    box->InsertLinkTextInCarat("", Red);
    box->InsertTipsLinkInCarat("Sword", "", {}, Red);
    box->InsertTipsLinkInCarat("Sword", "", sword, Red);
    box->InsertFamilyRecruitInCarat(wolves);
    // Appending goes to the end of the text and leaves the carat behind the first "Wolves", where
    // the insertion put it.
    box->AppendFamilyRecruit(wolves);
    box->Refresh();
    EXPECT_EQ(state(), "<7>+[Sword]+[Wolves]|+[Wolves]");
    const auto& link = static_cast<const RichEditboxTextBase&>(*box->GetComponents()[1]);
    EXPECT_EQ(link.getColours().d_top_left, Red.d_top_left);
}

TEST_F(RichEditboxEditing, BackspaceErasesWhatIsBeforeTheCarat) {
    write("ab");
    box->InsertLinkTextInCarat("link", White);
    system().injectChar("cd");
    box->setCaratPos({2, 1});
    // When the "c" is gone, the carat stands at the end of the link and not at the start of "d",
    // so the next Backspace takes the link. A piece that becomes empty is removed with its last
    // character. At the start of the text the key does nothing.
    const char* const left[] = {"ab+[link]|+d", "ab|+d", "a|+d", "|d", "|d"};
    for (const char* expected : left) {
        key(Key::Backspace);
        EXPECT_EQ(state(), expected);
    }
    key(Key::Delete);
    EXPECT_EQ(state(), "");
    // The box has no components any more, so the key must not look for one at the carat.
    key(Key::Delete);

    // At the start of a component, Backspace acts on the component before it. A link is erased as a
    // whole.
    write("ab");
    box->InsertLinkTextInCarat("link", White);
    system().injectChar("cd");
    box->setCaratPos({2, 0});
    key(Key::Backspace);
    EXPECT_EQ(state(), "ab|+cd");
    box->setCaratPos({1, 0});
    key(Key::Backspace);
    EXPECT_EQ(state(), "a|+cd");
    // Erasing the first character of a piece leaves the carat at the end of the piece before it,
    // although the carat was in the second one.
    box->setCaratPos({1, 1});
    key(Key::Backspace);
    EXPECT_EQ(state(), "a|+d");
}

TEST_F(RichEditboxEditing, ASelectionIsErasedAcrossComponents) {
    // The components are "abc" (0), the link (1) and "def" (2). From {0, 2} to {2, 1} the "c", the
    // whole link and the "d" go. The ends may come in either order, as from {2, 2} to {0, 1}. An
    // empty range erases nothing and leaves the carat where the writing put it.
    const struct {
        RichEditbox::CaratPos from, to;
        const char* left;
    } cases[] = {
        {{0, 1}, {0, 2}, "a|c+[link]+def"}, {{0, 0}, {0, 2}, "|c+[link]+def"},
        {{0, 0}, {0, 3}, "|[link]+def"},    {{0, 2}, {2, 1}, "ab|+ef"},
        {{0, 3}, {2, 0}, "abc|+def"},       {{0, 0}, {2, 3}, ""},
        {{2, 2}, {0, 1}, "a|+f"},           {{2, 0}, {2, 3}, "abc+[link]|"},
        {{1, 0}, {1, 1}, "abc|+def"},       {{2, 1}, {2, 1}, "abc+[link]+def|"},
    };
    for (const auto& c : cases) {
        write("abc");
        box->InsertLinkTextInCarat("link", White);
        system().injectChar("def");
        box->setSelection(c.from, c.to);
        box->DeleteSelectText();
        EXPECT_EQ(state(), c.left) << c.from.component << c.from.index << c.to.component;
        // When nothing is left, there is no line either, not an empty one.
        EXPECT_EQ(box->GetLineCount(), *c.left ? 1u : 0u);
    }
}

TEST_F(RichEditboxEditing, KeysAndFingerSelect) {
    write("abc");
    box->setCaratPos({});
    // Shift marks the place of the carat, and the arrows then select from there. Pressed again
    // without a release, it marks a new place, and the old selection is lost.
    system().injectKeyDown(Key::LeftShift);
    for (int i = 0; i < 3; ++i) key(Key::ArrowRight);
    EXPECT_EQ(state(), "abc| (abc)");
    system().injectKeyDown(Key::LeftShift);
    EXPECT_EQ(state(), "abc|") << "a new selection begins";
    key(Key::ArrowLeft);
    EXPECT_EQ(state(), "ab|c (c)");
    system().injectKeyUp(Key::LeftShift);
    key(Key::ArrowRight);
    key(Key::ArrowRight);
    EXPECT_EQ(state(), "abc|");

    tap(Left + 8, Top + 5, RightButton);
    EXPECT_EQ(state(), "abc|");
    // The nearest gap to 8 is the one at 10, behind the "a". Sliding to 60, past the end of the
    // text, selects up to the end, while the carat stays where the finger came down.
    press(Left + 8, Top + 5);
    EXPECT_EQ(state(), "a|bc");
    slide(Left + 60, Top + 5);
    EXPECT_EQ(state(), "a|bc (bc)");
    release(Left + 60, Top + 5);
    type("x");
    EXPECT_EQ(state(), "ax|");
    // A tap below the text moves the carat to the end of the text.
    tap(Left + 5, Top + 90);
    EXPECT_EQ(state(), "ax|");
    box->InsertLinkTextInCarat("link", White);
    type("def");
    // The text before "def" is 60 wide: 20 for "ax" and 40 for the link. That leaves 18 within
    // "def", and the nearest gap is at 20, behind the "e".
    tap(Left + 78, Top + 5);
    EXPECT_EQ(state(), "ax+[link]+de|f");
}

TEST_F(RichEditboxEditing, TypedNumbersBecomeEmoticons) {
    // The highest number is 49. In "#99" the second digit would lead past it, so the code ends
    // after the first one and the rest is text. The long row of digits must end the same way,
    // without an overflow.
    const struct {
        const char *typed, *shown;
    } cases[] = {
        {"a#4", "a#4|"},  // stays text, because "#45" could follow
        {"a#45", "a+<45>|"},
        {"#5", "<5>|"},  // becomes an emoticon at once, as the highest one is 49
        {"#99", "<9>+9|"},
        {"#4b", "<4>+b|"},
        {"#", "#|"},
        {"##7", "#+<7>|"},
        {"#99999999999999999999", "<9>+9999999999999999999|"},
    };
    for (const auto& c : cases) {
        box->Clear();
        type(c.typed);
        EXPECT_EQ(state(), c.shown) << c.typed;
    }
    write("a#5b#45c#4");
    EXPECT_EQ(state(), "a+<5>+b+<45>+c#4|");
    // The Return key accepts the text. This also converts "#4", although another digit could
    // follow.
    key(Key::Return);
    EXPECT_EQ(state(), "a+<5>+b+<45>+c+<4>|");
    EXPECT_EQ(lines(*box), "a<5>b<45>c<4>");
    write("#4");
    // The digit could make the code "#45", but it is red and the code is white. So the waiting
    // "#4" is completed as it stands, and the "5" remains text.
    box->SetColourRect(Red);
    type("5");
    EXPECT_EQ(state(), "<4>+5|") << "a code has one colour";
}

TEST_F(RichEditboxEditing, TheMaximumCutsWhatComes) {
    log.listen(box, {"EditboxFullEvent"});
    box->setMaxTextLength(10);
    write("01234567");
    // Only two of the five characters fit behind the first eight. They are taken and the others
    // are dropped, with one event for the whole input.
    system().injectChar("abcde");
    EXPECT_EQ(state(), "01234567ab|");
    EXPECT_EQ(log.take(), "box:EditboxFullEvent");
    type("c");
    box->InsertImageInCarat(&picture());
    EXPECT_EQ(state(), "01234567ab|");
    EXPECT_EQ(log.take(), "box:EditboxFullEvent box:EditboxFullEvent");

    // A component that does not fit does not replace the selection.
    box->setSelection({0, 8}, {0, 10});
    box->InsertLinkTextInCarat("link", White);
    EXPECT_EQ(state(), "01234567ab| (ab)");
    box->InsertLinkTextInCarat("li", White);
    EXPECT_EQ(state(), "01234567+[li]|");
    // The one step from 0 to 1 covers the whole link. Its two characters become free, and the
    // typed one joins the text before it.
    box->setSelection({1, 0}, {1, 1});
    type("c");
    EXPECT_EQ(state(), "01234567c|");
    write("abc");
    box->InsertLinkTextInCarat("link", White);
    system().injectChar("def");
    // The text is full with 3 + 4 + 3 characters. The selection holds "bc", the link and "d",
    // which makes 7, so 7 of the 10 new characters fit.
    box->setSelection({0, 1}, {2, 1});
    system().injectChar("0123456789");
    EXPECT_EQ(state(), "a0123456|+ef") << "as much as was selected";

    // The code of an emoticon counts as one character.
    write("0123456");
    // Seven characters leave room for three codes, and the fourth is dropped as a whole. If the
    // codes were counted by their signs, only one would fit.
    system().injectChar("#45#46#47#48");
    EXPECT_EQ(box->GetEmotionNum(), 3u);
    EXPECT_EQ(box->GetCharCount(), 10u);
}

TEST_F(RichEditboxEditing, NumbersStayTextWhereEmoticonsHaveNoPictures) {
    // Without this hook a number is not converted, not even by setReadOnly(), which completes a
    // waiting code at the end of the text in other tests.
    system().d_EmotionFrameFunc = nullptr;
    write("I am #1, you are #23");
    box->setReadOnly(true);
    EXPECT_EQ(box->GetPureText(), "I am #1, you are #23");
    EXPECT_EQ(box->GetEmotionNum(), 0u);
}

TEST_F(RichEditboxEditing, TheCaratStaysWithItsCharacterWhenLinesChange) {
    write("0123456789abcdef");
    box->setCaratPos({0, 12});
    EXPECT_EQ(box->GetCaratDrawPos(), Vector2(120, 0));
    // Five characters now fit in a line, so the text is cut into pieces of five. The carat at 12
    // comes to the third piece at index 2, which is drawn at x = 20 in the third line.
    box->setSize({{0, 50}, {0, 100}});
    EXPECT_EQ(state(), "01234+56789+ab|cde+f");
    EXPECT_EQ(box->GetCaratDrawPos(), Vector2(20, 2 * SquaredPaper::Height));
    // The last piece holds only the "f". The place behind it is valid, the next one is not.
    EXPECT_TRUE(box->isPosValid({3, 1}));
    EXPECT_FALSE(box->isPosValid({3, 2}));
    // Index 5 falls exactly on the cut. There the carat stays at the end of the first line and
    // does not go to the start of the second.
    const std::pair<size_t, const char*> cases[] = {
        {3, "012|34+56789"}, {5, "01234|+56789"}, {6, "01234+5|6789"}};
    for (const auto& [index, expected] : cases) {
        // The round before has left the box narrow. It must be wide again before the text is
        // written, or the text would be cut before the carat is set.
        box->setSize({{0, 200}, {0, 100}});
        write("0123456789");
        box->setCaratPos({0, index});
        box->setSize({{0, 50}, {0, 100}});
        EXPECT_EQ(state(), expected);
    }
}

TEST_F(RichEditboxEditing, EnterAcceptsOnceUntilItIsReleased) {
    log.listen(box, {"TextAccepted"});
    system().injectKeyDown(Key::Return);
    // This is what a key that is held down sends. Only the first press accepts the text, until the
    // key is released or the box is tapped.
    system().injectKeyDown(Key::Return);
    EXPECT_EQ(log.take(), "box:TextAccepted");
    tap(Left, Top);
    system().injectKeyDown(Key::Return);
    EXPECT_EQ(log.take(), "box:TextAccepted") << "another window may have got the release";
    system().injectKeyUp(Key::Return);
    // In this mode Return accepts the text only while word wrapping is off. In EnterBreaksLine it
    // does not accept it, even though wrapping is still off.
    box->setAcceptMode(RichEditbox::EnterBreaksWrappedLine);
    key(Key::Return);
    EXPECT_EQ(log.take(), "");
    box->setWordWrapping(false);
    key(Key::Return);
    EXPECT_EQ(log.take(), "box:TextAccepted");
    box->setAcceptMode(RichEditbox::EnterBreaksLine);
    key(Key::Return);
    EXPECT_EQ(log.take(), "");
}

TEST_F(RichEditboxEditing, ThePageHearsOfTheArrowsUpAndDown) {
    log.listen(box, {"UpKeyDown", "DownKeyDown"});
    key(Key::ArrowUp);
    EXPECT_EQ(log.take(), "box:UpKeyDown");
    key(Key::ArrowDown);
    EXPECT_EQ(log.take(), "box:DownKeyDown");
    EXPECT_TRUE(key(Key::Home)) << "the key does nothing, but goes no further";
    EXPECT_FALSE(key(Key::A)) << "a letter comes as a character";
    // From here on a handler sees the key first. As it takes the key, the box no longer fires
    // DownKeyDown.
    log.listen(box, {"KeyDown"});
    key(Key::ArrowDown);
    EXPECT_EQ(log.take(), "box:KeyDown") << "a handler has taken the key";
}

TEST_F(RichEditboxEditing, AReadOnlyBoxIsNotWrittenIn) {
    write("ab#4");
    // The change completes the code at the end, as no digit can follow any more.
    box->setReadOnly(true);
    EXPECT_EQ(lines(*box), "ab<4>");
    box->InsertText("x");
    system().d_PasteFromClipboardFunc = [] { return String("x"); };
    box->HandlePasteFromClipBord();
    // The event is handed to the box directly, so it arrives whichever window has the focus. The
    // same object serves four calls, so one look at "handled" at the end covers them.
    KeyEventArgs e(box);
    e.codepoint = 'x';
    e.scancode = Key::Backspace;
    box->onCharacter(e);
    box->onKeyDown(e);
    e.scancode = Key::Delete;
    box->onKeyDown(e);
    box->onKeyUp(e);
    EXPECT_EQ(e.handled, 0u);
    EXPECT_EQ(lines(*box), "ab<4>");
    EXPECT_FALSE(box->isAcceptKeyboardInput());
}

TEST_F(RichEditboxEditing, TheMaximumHoldsAfterATimeOfReading) {
    // The box is already full when it becomes read-only and editable again. The limit set before
    // has to hold for the text that comes afterwards.
    box->setMaxTextLength(3);
    write("abc");
    box->setReadOnly(true);
    box->setReadOnly(false);
    box->InsertText("def");
    EXPECT_EQ(state(), "abc|");
}

TEST_F(RichEditboxEditing, WhatTheGamePutsIntoAnEarlyLineOfAReadOnlyBoxMovesTheOthers) {
    box->setReadOnly(true);
    box->AppendParseText(R"(<T t="a"></T><B></B><T t="b"></T><B></B><T t="c"></T>)");
    box->Refresh();
    // The carat is still at the start, so the link joins the first line. The lines after it refer
    // to their components by index and must move on by one. Unlike typed text, a link can be
    // inserted into a read-only box.
    box->InsertLinkTextInCarat("link", White);
    EXPECT_EQ(lines(*box), "[link]a~/b~/c");
}

TEST_F(RichEditboxEditing, EmoticonsKeepMovingWhenLinesChange) {
    write("0123456789#12");
    // The reference is taken before the size changes. The test therefore needs the same emoticon
    // to survive when the text is cut into new lines; a copy would leave the reference dangling.
    const auto& face = static_cast<RichEditboxEmotionComponent&>(*box->GetComponents().back());
    box->setSize({{0, 50}, {0, 100}});
    system().injectTimePulse(0.1f);
    EXPECT_FLOAT_EQ(face.GetElapsed(), 0.1f);
}

TEST_F(RichEditboxEditing, AFingerSelectsNothingInAReadOnlyBox) {
    write("abc");
    box->setWordWrapping(false);
    box->setReadOnly(true);
    // In an editable box the same movement selects "bc".
    press(Left + 8, Top + 5);
    slide(Left + 60, Top + 5);
    EXPECT_EQ(box->getSelectionLength(), 0u);
}

// Lines, carat and selection refer to components by their index. Many of these actions cut, join or
// remove components. After each action, the indices must still be valid.
TEST_F(RichEditboxEditing, NoMixOfKeysAndTouchesLeadsOutOfTheText) {
    // The generator has its default seed, so a failure can be repeated. The number of the last
    // action is printed when a check fails.
    std::mt19937 random;
    const auto below = [&](unsigned limit) { return random() % limit; };
    // The component and the index run from 0 to 4 whatever the text holds, so many of these places
    // do not exist. The box has to correct them by itself.
    const auto place = [&] { return RichEditbox::CaratPos{below(5), below(5)}; };
    const std::function<void()> actions[] = {
        [&] { type(below(2) ? "a" : "#4"); },
        [&] { system().injectChar("hello #12 world"); },
        [&] { key(Key::Backspace); },
        [&] { key(Key::Delete); },
        [&] { key(below(2) ? Key::ArrowLeft : Key::ArrowRight); },
        [&] { box->InsertLinkTextInCarat("link", White); },
        [&] { box->SetColourRect(below(2) ? White : Red); },
        [&] { box->setCaratPos(place()); },
        [&] { box->setSelection(place(), place()); },
        [&] {
            // The width runs from 0 to 149, so at times not even one character fits in a line.
            box->setSize({{0, float(below(150))}, {0, 100}});
        },
        [&] { box->setWordWrapping(below(2)); },
        [&] { tap(Left + below(150), Top + below(100)); },
        [&] { box->AppendBreak(), box->Refresh(); },
    };
    // The limits keep the text small over the 5000 steps, and they bring the cutting at the
    // maximum and the removal of old lines into the mix.
    box->setMaxTextLength(60);
    box->setMaxLineCount(8);
    for (int i = 0; i < 5000; ++i) {
        const unsigned action = below(std::size(actions));
        actions[action]();
        // These are ASSERTs, because the next action would work with indices that are already
        // wrong and hide the one that caused it.
        ASSERT_TRUE(box->isPosValid(box->getCaratPos())) << action;
        ASSERT_TRUE(box->isPosValid(box->getSelectionStartPos())) << action;
        ASSERT_TRUE(box->isPosValid(box->getSelectionEndPos())) << action;
        for (const auto& line : box->GetLines())
            ASSERT_LE(line.first + line.count, box->GetComponents().size()) << action;
    }
}

// A screen learns of the box's changes only from its events. So this checks exactly which events
// each step fires.
TEST_F(RichEditboxEditing, EachStepTellsWhatItChanges) {
    static String clipboard;
    system().d_CopyToClipboardFunc = [](const String& text) { clipboard = text; };
    system().d_PasteFromClipboardFunc = [] { return clipboard; };
    log.listen(box, {"CaratMoved", "TextSelectionChanged", "TextChanged", "EditboxFullEvent",
                     "TextAccepted", "WordWrapModeChanged", "MaximumTextLengthChanged",
                     "ReadOnlyChanged", "KeyUp", "Sized"});
    // An event of the sheet would appear with its own name in the log. Only "box:" is removed
    // below, so a key that goes past the box makes the step fail.
    log.listen(sheet, {"KeyUp"});  // hears only of keys that the box does not use
    const auto left = [] { key(Key::ArrowLeft); };
    const char* const moved = "CaratMoved TextSelectionChanged KeyUp";
    const char* const written = "CaratMoved TextSelectionChanged TextChanged";
    // The steps build on each other: each one starts from the text, carat, selection and clipboard
    // that the step before has left. A new step in the middle changes what the later ones must
    // expect.
    const struct {
        std::function<void()> go;
        const char *state, *events;
    } steps[] = {
        {[&] { type("a"); }, "a|", written},
        {[&] { box->InsertLinkTextInCarat("link", White); }, "a+[link]|", written},
        {[&] { system().injectChar("cd#4"); }, "a+[link]+cd#4|", written},
        {[&] { box->InsertGoToTextInCarat("go", White); }, "a+[link]+cd#4+[go]|", written},
        {[&] { key(Key::Return); }, "a+[link]+cd+<4>+[go]|",
         "TextSelectionChanged TextAccepted KeyUp"},
        {left, "a+[link]+cd+<4>+|[go]", moved},
        {left, "a+[link]+cd+|<4>+[go]", moved},
        {left, "a+[link]+c|d+<4>+[go]", moved},
        {left, "a+[link]+|cd+<4>+[go]", moved},
        {left, "a+|[link]+cd+<4>+[go]", moved},
        {left, "|a+[link]+cd+<4>+[go]", moved},
        {left, "|a+[link]+cd+<4>+[go]", "KeyUp"},
        {[&] {
             // Selecting from code does not move the carat, so only the change of the selection is
             // reported.
             box->setSelection({0, 0}, {2, 1});
         },
         "|a+[link]+cd+<4>+[go] (alinkc)", "TextSelectionChanged"},
        {[&] {
             // The same range with its ends exchanged is no change, so there is no event.
             box->setSelection({2, 1}, {0, 0});
         },
         "|a+[link]+cd+<4>+[go] (alinkc)", ""},
        {[&] { box->HandleCopyToClipBord(); }, "|a+[link]+cd+<4>+[go] (alinkc)", ""},
        {[&] { key(Key::Delete); }, "|d+<4>+[go]", "TextSelectionChanged TextChanged KeyUp"},
        {[&] { box->HandlePasteFromClipBord(); }, "alinkc|d+<4>+[go]", written},
        {[&] { box->setMaxTextLength(11); }, "alinkc|d+<4>+[go]", "MaximumTextLengthChanged"},
        {[&] { box->setMaxTextLength(11); }, "alinkc|d+<4>+[go]", ""},
        {[&] { system().injectChar("xyz"); }, "alinkcxy|d+<4>+[go]",
         "EditboxFullEvent CaratMoved TextSelectionChanged TextChanged"},
        {[&] { box->setWordWrapping(true); }, "alinkcxy|d+<4>+[go]", ""},
        {[&] { box->setWordWrapping(false); }, "alinkcxy|d+<4>+[go]", "WordWrapModeChanged"},
        {[&] {
             // Without word wrapping a narrow box leaves the text in one line. It is cut only by
             // the next step, which turns the wrapping on.
             box->setSize({{0, 50}, {0, 90}});
         },
         "alinkcxy|d+<4>+[go]", "Sized"},
        {[&] { box->setWordWrapping(true); }, "alink+cxy|d+<4>+[go]",
         "TextSelectionChanged WordWrapModeChanged"},
        {[&] { box->setReadOnly(true); }, "alink+cxy|d+<4>+[go]", "ReadOnlyChanged"},
        {[&] { box->setReadOnly(true); }, "alink+cxy|d+<4>+[go]", ""},
    };
    // Begins with an empty log, so that the first step is compared only with its own events.
    log.take();
    for (const auto& step : steps) {
        step.go();
        std::string events = log.take();
        for (size_t at; (at = events.find("box:")) != std::string::npos;) events.erase(at, 4);
        EXPECT_EQ(state(), step.state);
        EXPECT_EQ(events, step.events) << "after " << step.state;
    }
}

}  // namespace
}  // namespace GUI
