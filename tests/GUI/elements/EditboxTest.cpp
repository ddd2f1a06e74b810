/*
 * Drives an edit box with injected keys, characters and touches, and reads text, carat and
 * selection back as one string. The fixture puts a box on the sheet and taps it, so that the keys
 * of a test reach it. A test then types, sets a text or a property, and compares state() with the
 * string it expects. Where events matter, log.listen() names them and log.take() hands over what
 * has come since the last take, so an event left unread would turn up in the next comparison.
 */
#include "GUI/include/elements/Editbox.h"

#include "GUI/include/elements/WidgetRenderers.h"
#include "GUI/include/Exceptions.h"
#include "GUI/include/WindowRenderer.h"
#include "tests/GUI/Writing.h"

namespace GUI {
namespace {

// A renderer for which the text begins at the left edge of the box.
struct Line : EditboxWindowRenderer {
    using EditboxWindowRenderer::EditboxWindowRenderer;
    void render() override {}
    size_t getTextIndexFromPosition(const Vector2& point) const override {
        const float x = point.d_x - getWindow()->GetScreenPos().d_x;
        // The conversion drops the fraction, so a column of Width pixels gives one index: the
        // tests expect 25 pixels to give 2 and 55 pixels to give 5. The minimum keeps a point to
        // the right of the text at the index behind its last character.
        return std::min<size_t>(x / SquaredPaper::Width, getWindow()->getText().length());
    }
};

class EditboxTest : public Writing {
protected:
    // The initialiser of box has run before this body, so the tap already finds the box. It lands
    // on index 0, and that is why a text set afterwards is shown with the carat in front of it.
    EditboxTest() { tap(Left, Top); }

    static Editbox* makeBox(const String& name, float left) {
        auto* const box = static_cast<Editbox*>(make(
            name, system().getGUISheet(), Rect(left, Top, left + 200, Top + 20), "GUI/Editbox"));
        // The renderer is asked for by name, so Line must be registered before the first call.
        box->setWindowRenderer("Line");
        return box;
    }
    // The text with "|" for the carat, followed by the selected text in brackets.
    std::string state() const {
        std::string text = box->getText().c_str();
        // insert() throws std::out_of_range for a position behind the end, so a carat that has
        // left the text fails the test here.
        text.insert(box->getCaratIndex(), "|");
        if (box->getSelectionLength() == 0) return text;
        return text + " [" + box->GetSelectText().c_str() + "]";
    }

    static constexpr float Left = 100, Top = 100;
    // The lambda registers the renderer first and makes the box second. It uses static members
    // alone, so it does not depend on the order in which the members of the fixture are
    // initialised.
    Editbox* const box = [] {
        WindowRendererManager::getSingleton().addFactory<Line>("Line");
        return makeBox("box", Left);
    }();
};

TEST_F(EditboxTest, TypingGoesWhereTheCaratIs) {
    type("acd");
    // Two steps left from the end of "acd" put the carat at index 1, between "a" and "c".
    key(Key::ArrowLeft);
    key(Key::ArrowLeft);
    type("b");
    EXPECT_EQ(state(), "ab|cd");
    // A whole string is injected at once here. It goes in at the carat, which ends up behind its
    // last character.
    system().injectChar("xyz");
    EXPECT_EQ(state(), "abxyz|cd");
    key(Key::Backspace);
    key(Key::Delete);
    EXPECT_EQ(state(), "abxy|d");
    key(Key::End);
    // There is nothing to delete behind the end, yet the box reports the key as handled. Backspace
    // at the start leaves the text alone in the same way.
    EXPECT_TRUE(key(Key::Delete));
    key(Key::Home);
    key(Key::Backspace);
    EXPECT_EQ(state(), "|abxyd");
    key(Key::ArrowRight);
    EXPECT_EQ(state(), "a|bxyd");
    EXPECT_FALSE(key(Key::PageUp));
    EXPECT_TRUE(key(Key::Space) && key(Key::C)) << "the box types these characters";
}

TEST_F(EditboxTest, ShiftAndFingerSelectWhatIsThenReplaced) {
    box->setText("one two three");
    key(Key::End);
    // Shift is held with injectKeyDown, so that the key() calls in between extend the selection
    // until injectKeyUp.
    system().injectKeyDown(Key::LeftShift);
    key(Key::ArrowLeft);
    EXPECT_EQ(state(), "one two thre|e [e]");
    system().injectKeyUp(Key::LeftShift);
    key(Key::Home);
    system().injectKeyDown(Key::LeftShift);
    system().injectKeyDown(Key::LeftControl);
    // With control held, the arrow jumps to the start of the next word, index 4, and selects "one
    // ". Control is then let go, and the plain step back to 3 leaves "one".
    system().injectKeyDown(Key::ArrowRight);
    system().injectKeyUp(Key::LeftControl);
    system().injectKeyDown(Key::ArrowLeft);
    EXPECT_EQ(state(), "one| two three [one]");
    system().injectKeyUp(Key::LeftShift);
    type("1");
    EXPECT_EQ(state(), "1| two three");

    // In "1 two three" the press gives index 2 and the slide index 5, so "two" is selected and the
    // carat follows the finger.
    press(Left + 25, Top);
    slide(Left + 55, Top);
    EXPECT_EQ(state(), "1 two| three [two]");
    release(Left + 55, Top);
    // The finger is up by now, so this move must not extend the selection. Delete then removes
    // just "two", and the spaces on both sides of it stay.
    slide(Left + 95, Top);
    key(Key::Delete);
    EXPECT_EQ(state(), "1 | three");

    // The text "1  three" has 8 characters. The start 9 is cut to 8 and the ends may come in
    // either order, so 4 to 8 is selected. The carat stays at 2.
    box->setSelection(9, 4);
    EXPECT_EQ(state(), "1 | three [hree]");
}

TEST_F(EditboxTest, ADoubleTapSelectsAWord) {
    box->setText("one two three");
    // The right button neither moves the carat nor counts as the first half of a double tap.
    tap(Left + 55, Top, RightButton);
    EXPECT_EQ(state(), "|one two three");
    tap(Left + 55, Top);
    EXPECT_EQ(state(), "one t|wo three");
    tap(Left + 55, Top);
    // The word is selected with the space behind it, from 4 to 8. Shift and the left arrow then
    // move the end to 7, while the start stays at 4.
    EXPECT_EQ(box->GetSelectText(), "two ");
    system().injectKeyDown(Key::LeftShift);
    key(Key::ArrowLeft);
    EXPECT_EQ(box->GetSelectText(), "two") << "the selection still begins with the word";
}

TEST_F(EditboxTest, ADoubleTapSelectsAWholePassword) {
    box->setText("one two three");
    box->setTextMasked(true);
    // In a text that is not masked, the same two taps select "two " alone.
    for (int i = 0; i < 2; ++i) tap(Left + 55, Top);
    EXPECT_EQ(box->GetSelectText(), "one two three") << "nobody sees where a hidden word ends";
}

TEST_F(EditboxTest, RefusesWhatDoesNotFit) {
    const std::vector<String> complaints{"EditboxFull", "InvalidInputAttempt"};
    log.listen(box, complaints);
    box->setMaxTextLength(7);
    // Eight characters are offered to a box for seven. The first seven go in, and EditboxFull is
    // raised once for the rest.
    system().injectChar("01234567");
    EXPECT_EQ(state(), "0123456|");
    EXPECT_EQ(log.take(), "box:EditboxFull");
    type("7");
    EXPECT_EQ(log.take(), "box:EditboxFull");
    box->SelectAll();
    // The length is counted after the selection is taken away: 7 - 7 + 7 = 7, which still fits.
    system().injectChar("1234567");
    EXPECT_EQ(log.take(), "") << "it fits in the place of the selected text";
    EXPECT_EQ(state(), "1234567|");
    box->SelectAll();
    type("7");
    EXPECT_EQ(state(), "7|");

    box->setValidationString("[a-c]*7?");
    EXPECT_EQ(log.take(), "");
    // The pattern is matched against the text that would result, not against the new character:
    // "7b" fails, while "b7" passes once the carat is at the start.
    type("b");
    EXPECT_EQ(log.take(), "box:InvalidInputAttempt");
    EXPECT_EQ(state(), "7|");
    key(Key::Home);
    type("b");
    EXPECT_EQ(state(), "b|7");

    // An invalid pattern changes neither the pattern in use nor the text.
    EXPECT_THROW(box->setProperty("ValidationString", "("), InvalidRequestException);
    EXPECT_EQ(box->getProperty("ValidationString"), "[a-c]*7?");
    type("c");
    EXPECT_EQ(state(), "bc|7");

    box->setSpaceRefused(true);
    log.listen(box, {"CharacterKey"});
    // The refused space is dropped before CharacterKey is raised, so the listener hears nothing of
    // it.
    type(" ");
    EXPECT_EQ(log.take(), "");
    type("a");
    EXPECT_EQ(log.take(), "box:CharacterKey");
    EXPECT_EQ(state(), "bc|7") << "the listener has taken the character";
    // An injected string goes in although the listener takes typed characters. Its three spaces
    // are left out.
    system().injectChar(" a b ");
    EXPECT_EQ(state(), "bcab|7");
}

TEST_F(EditboxTest, APastedTextComesOnOneLine) {
    // Line breaks at either end are cut off, and one inside becomes a space, with "\r\n" counting
    // as a single break. In "a \n b" the spaces around the break are kept, which makes three.
    const std::pair<const char*, const char*> cases[] = {
        {"12\n", "12|"}, {"\r\n1\r\n2\n\n", "1 2|"}, {"\n\n", "|"}, {"a \n b", "a   b|"}};
    for (const auto& [pasted, shown] : cases) {
        box->setText("");
        system().injectChar(String(pasted));
        EXPECT_EQ(state(), shown);
    }
    box->setText("");
    box->setValidationString("\\d*");
    // The break at the end has to go before the pattern is checked, since "\d*" would not match
    // it.
    system().injectChar("100030\n");
    EXPECT_EQ(state(), "100030|");
}

TEST_F(EditboxTest, ALowerMaximumCutsTheText) {
    box->setText("abcdef");
    log.listen(box, {"TextChanged", "TextInvalidated"});
    box->setProperty("MaxTextLength", "4");
    EXPECT_EQ(state(), "|abcd");
    EXPECT_EQ(log.take(), "box:TextChanged box:TextChanged");
    // The pattern fits "abcd" but not the "ab" that the next maximum leaves, so the cut is
    // followed by TextInvalidated. A new pattern is checked against the present text too: "a."
    // fits "ab", "b." does not.
    box->setValidationString("abcd");
    box->setMaxTextLength(2);
    EXPECT_EQ(log.take(), "box:TextChanged box:TextChanged box:TextInvalidated");
    box->setValidationString("a.");
    EXPECT_EQ(log.take(), "");
    box->setValidationString("b.");
    EXPECT_EQ(log.take(), "box:TextInvalidated");
}

// Some characters consist of two units, a surrogate pair. Half of a pair would not be valid text.
TEST_F(EditboxTest, CharactersOfTwoUnitsStayWhole) {
    const String face(L"\xD83D\xDE00");
    box->setMaxTextLength(4);
    // This makes 1 + 2 + 2 = 5 units for a maximum of 4. A cut at 4 would split the second face,
    // so 3 units stay. Arrow, Delete and Backspace likewise treat a pair as one step.
    box->InsertText("a" + face + face);
    EXPECT_EQ(box->getText(), "a" + face);
    key(Key::ArrowLeft);
    EXPECT_EQ(box->getCaratIndex(), 1u);
    key(Key::Delete);
    EXPECT_EQ(box->getText(), "a");
    box->InsertText(face);
    key(Key::Backspace);
    EXPECT_EQ(box->getText(), "a");
}

TEST_F(EditboxTest, NumbersStayBelowTheirLimit) {
    const struct {
        // A limit of -1 stands for no limit, while 0 is a real one that turns "5" into "0".
        int64_t limit;
        bool keepTypedForm;
        const char *typed, *text;
    } cases[] = {
        {99, false, "12", "12"},
        {99, false, "123", "99"},
        {99, false, "1x", "1"},
        {99, false, "007", "7"},
        {99, true, "007", "007"},
        {99, true, "0x7", "07"},
        {0, false, "5", "0"},
        {-1, false, "0012345", "12345"},
        {99, false, "123456789012345678901234567890", "99"},
    };
    for (const auto& c : cases) {
        box->SetOnlyNumberMode(true, c.limit, c.keepTypedForm);
        // The text of the case before is cleared, so that the digits do not go in behind it.
        box->setText("");
        type(c.typed);
        EXPECT_EQ(box->getText(), c.text) << c.typed;
        // The text may be rewritten while it is typed, as from "123" to "99", and the carat has to
        // end up behind the shorter one.
        EXPECT_EQ(box->getCaratIndex(), box->getText().length()) << c.typed;
    }
    box->SetOnlyNumberMode(true);
    // The digits arrive in one piece behind the "99" of the last case. The number is far too large
    // for 64 bits, yet it must end at the limit and not wrap around.
    system().injectChar("123456789012345678901234567890");
    EXPECT_EQ(box->getText(), "99");
    box->SetOnlyNumberMode(false);
    type("x");
    EXPECT_EQ(box->getText(), "99x");
}

TEST_F(EditboxTest, MarkupThatIsTypedIsTakenOut) {
    system().injectChar("a[colour='FF00FF00']b");
    EXPECT_EQ(state(), "ab|");
}

TEST_F(EditboxTest, ATextThatIsChangedSilentlyKeepsTheCaratInside) {
    type("abcd");
    box->setSelection(1, 4);
    // The new text is shorter than the old selection and carat. The selection from 1 to 4 is cut
    // to 1 to 2, and the carat moves from 4 to 2.
    box->setText("ab", 0, false);
    EXPECT_EQ(state(), "ab| [b]");
    key(Key::Backspace);
    EXPECT_EQ(state(), "a|");
    box->setText({}, 0, false);
    // Backspace in an empty box must leave the carat at 0, or the next character would have no
    // valid place.
    key(Key::Backspace);
    type("c");
    EXPECT_EQ(state(), "c|");
}

TEST_F(EditboxTest, AReadOnlyBoxTakesNothing) {
    type("abc");
    box->setReadOnly(true);
    EXPECT_FALSE(box->isAcceptKeyboardInput());
    KeyEventArgs e(box);
    e.codepoint = 'd';
    e.scancode = Key::Backspace;
    // The handlers are called directly, since the box no longer accepts keyboard input. One event
    // serves both: onCharacter gets the codepoint and onKeyDown the scancode.
    box->onCharacter(e);
    box->onKeyDown(e);
    box->InsertText("def");
    EXPECT_EQ(state(), "abc|");
}

TEST_F(EditboxTest, TheTabKeyGoesToTheNextBoxInOrder) {
    const int orders[] = {5, 1, 4, 3};
    std::vector<Editbox*> others;
    for (const int order : orders) {
        others.push_back(makeBox("box" + std::to_string(order), 400));
        others.back()->setTabOrderID(order);
        others.back()->setText("text");
    }
    // A read-only box is passed over, and so is a disabled one. From order 2 this leaves the box
    // with order 3.
    others[2]->setReadOnly(true);
    box->setProperty("TabOrderID", "2");
    EXPECT_EQ(box->FindNextInputBox(), others[0]);  // the first added box with a higher tab order
    others[0]->disable();
    EXPECT_EQ(box->FindNextInputBox(), others[3]);

    tap(Left, Top);
    key(Key::Tab);
    EXPECT_TRUE(box->isActive());
    box->setTabKeySupported(true);
    key(Key::Tab);
    EXPECT_TRUE(others[3]->isActive());
    EXPECT_EQ(others[3]->getCaratIndex(), 4u);
    // Above 3 there are just the read-only 4 and the disabled 5, so the search starts again at the
    // lowest order. It gives 1, although the box with order 2 was added earlier.
    EXPECT_EQ(others[3]->FindNextInputBox(), others[1]);
}

TEST_F(EditboxTest, PasswordsAreNotCopied) {
    // It is static so that the lambdas can use it without a capture.
    static String clipboard;
    system().d_CopyToClipboardFunc = [](const String& text) { clipboard = text; };
    system().d_PasteFromClipboardFunc = [] { return clipboard; };
    box->setText("secret");
    box->SelectAll();
    box->setTextMasked(true);
    box->HandleCopyToClipBoard();
    EXPECT_EQ(clipboard, "");
    box->setTextMasked(false);
    box->HandleCopyToClipBoard();
    // The first paste replaces the selected "secret" with itself, and the second one adds to it.
    box->HandlePasteFromClipBoard();
    box->HandlePasteFromClipBoard();
    EXPECT_EQ(state(), "secretsecret|");
    box->HandleCopyToClipBoard();
    EXPECT_EQ(clipboard, "secret") << "without a selection, nothing is copied";
}

TEST_F(EditboxTest, TellsOfItsChanges) {
    log.listen(box, {"ReadOnlyChanged", "MaskRenderChanged", "MaskCPChanged", "ValidatorChanged",
                     "MaxTextLenChanged", "TextCaratMoved", "TextSelectChanged", "TextAccepted"});
    // The cases build on each other. The Text property is not cut to the maximum of 4, and its six
    // characters give the carat and selection values room. ReadOnly comes last and is undone
    // before Return is tried.
    const struct {
        const char *property, *value, *event;
    } cases[] = {
        {"MaskText", "True", "box:MaskRenderChanged"},
        {"MaskCodepoint", "43", "box:MaskCPChanged"},
        {"ValidationString", "a*", "box:ValidatorChanged"},
        {"MaxTextLength", "4", "box:MaxTextLenChanged"},
        {"Text", "aaaaaa", ""},
        {"CaratIndex", "4", "box:TextCaratMoved"},
        {"SelectionLength", "2", "box:TextSelectChanged"},
        {"SelectionStart", "1", "box:TextSelectChanged"},
        {"ReadOnly", "True", "box:ReadOnlyChanged"},
    };
    for (const auto& c : cases) {
        box->setProperty(c.property, c.value);
        EXPECT_EQ(log.take(), c.event) << c.property;
        EXPECT_EQ(box->getProperty(c.property), c.value);
        // Setting the same value again must raise no event.
        box->setProperty(c.property, c.value);
        EXPECT_EQ(log.take(), "") << c.property;
    }
    box->setReadOnly(false);
    log.take();
    key(Key::Return);
    EXPECT_EQ(log.take(), "box:TextAccepted");
}

TEST_F(EditboxTest, HalfOfASurrogatePairIsRefused) {
    log.listen(box, {"InvalidInputAttempt"});
    box->setText("a");
    log.take();
    String half;
    half += utf32(0xD83D);
    box->InsertText(half);
    EXPECT_EQ(box->getText(), "a");
    // The search accepts more than one event, as their number is not what matters here.
    EXPECT_NE(log.take().find("InvalidInputAttempt"), std::string::npos);
}

TEST_F(EditboxTest, AModalBoxTakesTheKeysThoughAnotherLiesInFront) {
    makeBox("front", 400)->setAlwaysOnTop(true);
    EXPECT_EQ(box->GetKeyBoardTargetWnd(), nullptr)
        << "only what lies below a window is its answer";
    system().setModalTarget(box);
    // The target is worked out anew here, and the modal box comes before the order of the windows.
    system().UpdateKeyBoardTargetWnd();
    EXPECT_EQ(system().getKeyboardTargetWindow(), box);
}

TEST_F(EditboxTest, ABoxThatAppearsHasItsCaratAtTheEnd) {
    type("abc");
    key(Key::Home);
    box->hide();
    box->show();
    EXPECT_EQ(state(), "abc|");
}

TEST_F(EditboxTest, ACaratIsNeverSetBehindTheEnd) {
    box->setText("ab");
    // The index is cut to 2 when it is set. If 99 were kept, the longer text would show the carat
    // at its end.
    box->setCaratIndex(99);
    box->setText("abcd");
    EXPECT_EQ(state(), "ab|cd");
    box->setCaratIndex(4);
    box->SelectAll();
    box->setText("abc");
    EXPECT_EQ(state(), "abc|") << "nothing is selected in another text";
}

TEST_F(EditboxTest, ARefusedCharacterGoesOnToOthers) {
    box->setValidationString("\\d*");
    EXPECT_TRUE(system().injectChar('1'));
    // The result tells the caller whether the box took the character, so that a refused one can be
    // used elsewhere.
    EXPECT_FALSE(system().injectChar('x'));
    EXPECT_EQ(state(), "1|");
}

}  // namespace
}  // namespace GUI
