// Content, layout, scrolling and touches of the rich edit box.
#include "GUI/include/TextFlaws.h"
#include "platform/Flaws.h"
#include "tests/GUI/elements/RichText.h"

namespace GUI {
namespace {

// These tests feed text, links, images and emoticons to a rich edit box and compare the lines,
// sizes and scroll positions that result. Appended content waits until Refresh lays it out, so
// most checks come after a Refresh, either called directly or through appendLine. The tests of the
// lock add time pulses, because a box that is scrolled back holds new lines until it is unlocked.
// The touch tests press at screen positions, which can be worked out because a character is 10
// pixels wide and the box starts at (100, 100).
constexpr float LineHeight = SquaredPaper::Height + 1;  // includes the space below the line
const ColourRect White(0xFFFFFFFF);

class RichEditboxTest : public RichText {
protected:
    // Each call ends with a Refresh of its own, so several calls act like several messages that
    // come one after the other. The tests of locking and of the line limit need this, as both show
    // only between refreshes.
    void appendLine(const String& text) {
        chat->AppendText(text);
        chat->AppendBreak();
        chat->Refresh();
    }

    // The box is ten characters wide and three lines high.
    RichEditbox* const chat = makeBox("chat", Rect(100, 100, 200, 100 + 3 * LineHeight), true);
};

TEST_F(RichEditboxTest, WhatIsAppendedFlowsIntoLinesAtTheNextRefresh) {
    chat->AppendText("one ");
    chat->AppendText("two ");
    EXPECT_EQ(lines(*chat), "");
    chat->Refresh();
    EXPECT_EQ(lines(*chat), "one two ");
    // New content continues the last line. A text is split at the end of the line, but a link is
    // not.
    chat->AppendText("three");
    chat->AppendLinkText("four!", White);
    chat->AppendLinkText("five!!", White);
    chat->Refresh();
    // "one two " takes 8 of the 10 characters, so "three" is cut after "th". The rest "ree" and
    // the 5 characters of "four!" make 8, and "five!!" with its 6 must move to a line of its own.
    EXPECT_EQ(lines(*chat), "one two th/ree[four!]/[five!!]");
    EXPECT_EQ(chat->GetExtendSize(), Size(100, 3 * LineHeight));
    // The first link stands behind "ree", thus 3 * 10 pixels to the right of the box's edge and
    // one line down.
    EXPECT_EQ(chat->GetCpnScreenPos(chat->GetFirstLinkTextCpn()), Vector2(130, 100 + LineHeight));
}

TEST_F(RichEditboxTest, WordsThatAreDividedAndValuesThatAreMissingAreFlaws) {
    platform::FlawWatcher flaws;
    // Runs the search over the whole sheet and joins what the watcher has taken into one string,
    // so that the order of the messages is compared too.
    const auto found = [&] {
        reportFlawsOfTexts(*sheet);
        std::string texts;
        for (const platform::Flaw& flaw : flaws.take()) texts += flaw.text + "\n";
        return texts;
    };
    // The first text has 11 characters and loses its last one to the next line. The second has
    // exactly 10 and fits, so it is reported only as a parameter without a value.
    for (const char* text : {"a long text", "$parameter"}) {
        chat->AppendText(text);
        chat->AppendBreak();
    }
    chat->Refresh();
    // The editable box holds the same two kinds of flaw, a text that wraps and a parameter, yet
    // neither may be reported, since its content counts as typed.
    RichEditbox* const typed = makeBox("typed", Rect(0, 0, 100, 100), false);
    typed->AppendText("typed text");
    typed->AppendText("$parameter2");
    typed->Refresh();
    make("label", sheet, Rect(0, 0, 10, 10))->setText("$parameter1$");
    // Nothing on a hidden sheet is reported. The flaws appear only after it is shown again.
    sheet->hide();
    EXPECT_EQ(found(), "");
    sheet->show();
    EXPECT_EQ(found(),
              "nobody has filled in \"$parameter\"\n"
              "a text wraps inside a word: \"a long tex / t\"\n"
              "nobody has filled in \"$parameter1$\"\n");
}

TEST_F(RichEditboxTest, LineBreaksMakeLines) {
    for (const bool readOnly : {true, false}) {
        RichEditbox* const box =
            makeBox(readOnly ? "read" : "written", Rect(0, 0, 100, 100), readOnly);
        box->AppendBreak();
        box->AppendText("a");
        box->AppendBreak();
        box->AppendBreak();
        box->AppendText("b");
        box->Refresh();
        // Both kinds of box make four lines. They differ in the second one, where only the
        // read-only box has a break component behind the "a".
        EXPECT_EQ(lines(*box), readOnly ? "~/a~/~/b" : "~/a/~/b");
        // A line that holds only a break has no width and is 1 pixel high.
        EXPECT_EQ(box->GetLineSize(2), Size(0, 1));
        EXPECT_EQ(box->GetLineVertOffset(3), LineHeight + 2);
    }
}

TEST_F(RichEditboxTest, ABoxWithoutWidthWaitsForItsSize) {
    // With no width nothing can be laid out, so the Refresh below must keep the content for the
    // first size that has room.
    chat->setSize({{0, 0}, {0, 60}});
    chat->AppendText("abc");
    chat->AppendLinkText("link", White);
    chat->AppendImage(&picture(), 0, 0);
    chat->Refresh();
    // A line takes at least one character, even if it has no room for it. An image or a link is
    // removed when it is wider than the box.
    chat->setSize({{0, 39}, {0, 60}});
    // The link needs 40 pixels and is removed at a width of 39. The image does not fit into the 9
    // pixels beside "abc", but it fits into a line of its own.
    EXPECT_EQ(lines(*chat), "abc/*");
    chat->setSize({{0, 5}, {0, 60}});
    EXPECT_EQ(lines(*chat), "a/b/c");
}

TEST_F(RichEditboxTest, ABoxWithoutHeightKnowsHowHighItsTextIs) {
    RichEditbox* const tip = makeBox("tip", Rect(0, 0, 100, 0), true);
    tip->AppendText("0123456789abc");
    tip->Refresh();
    // Thirteen characters take two lines of at most ten. The height of the text is known although
    // the box itself has none, so a tip can be sized by its content.
    EXPECT_EQ(tip->GetExtendSize(), Size(100, 2 * LineHeight));
}

TEST_F(RichEditboxTest, WhatMakesNoSenseIsNotAppended) {
    // The Refresh must come before the count, because appended content becomes visible only there.
    const auto appended = [this] {
        chat->Refresh();
        return chat->GetComponents().size();
    };
    chat->AppendEmotion(-1);
    chat->AppendImage(nullptr, 0, 0);
    TipsLinkInf sword;
    sword.type = 1;
    // A tips link needs a text, a type and a key. This one has no key yet, the next has a key but
    // no text, and the last in this test has its type set back to 0.
    chat->AppendTipsLink("[Sword]", "", sword);
    sword.key = 7;
    chat->AppendTipsLink("", "", sword);
    EXPECT_EQ(appended(), 0u);
    chat->AppendTipsLink("[Sword]", "", sword);
    EXPECT_EQ(appended(), 1u);
    sword.type = 0;
    chat->AppendTipsLink("[Sword]", "", sword);
    EXPECT_EQ(appended(), 1u);
}

TEST_F(RichEditboxTest, ANewSizeShowsTheNewestLine) {
    for (const char* line : {"a", "b", "c", "d", "e"}) appendLine(line);
    // Scrolling to the top first makes sure that the new size moves the bar, and not the position
    // it already had.
    chat->HandleTop();
    EXPECT_EQ(chat->getVertScrollbar()->getScrollPosition(), 0);
    chat->setHeight({0, 2 * LineHeight});
    // Five lines in a box that is two lines high leave three to scroll, and the bar goes to that
    // end.
    EXPECT_EQ(chat->getVertScrollbar()->getScrollPosition(), 3 * LineHeight);
}

TEST_F(RichEditboxTest, TheOldestLinesGo) {
    chat->setMaxLineCount(3);
    for (const char* line : {"a", "b", "c", "d", "0123456789xyz"}) appendLine(line);
    // The limit counts lines as they are laid out. The last text wraps and takes two of the three,
    // so only "d" is left of the older ones.
    EXPECT_EQ(lines(*chat), "d~/0123456789/xyz~");
    // The wrapped text has become two components, which makes five together with "d" and the two
    // breaks.
    EXPECT_EQ(chat->GetComponents().size(), 5u);
    EXPECT_EQ(chat->GetExtendSize(), Size(100, 3 * LineHeight));
    appendLine("e");
    EXPECT_EQ(lines(*chat), "0123456789/xyz~/e~");
    // The offsets are counted anew from the line that is now the first, so they do not grow with
    // the lines that have gone.
    EXPECT_EQ(chat->GetLineVertOffset(2), 2 * LineHeight);
    chat->setMaxLineCount(0);
    appendLine("f");
    EXPECT_EQ(lines(*chat), "f~") << "the newest one always stays";
}

TEST_F(RichEditboxTest, AnImageThatIsMissingLeavesTheTextWhole) {
    chat->AppendText("a");
    chat->AppendImage(picture().getImagesetName(), "no such image");
    chat->AppendImage(picture().getImagesetName(), picture().getName());
    chat->AppendText("b");
    chat->AppendImage(&picture(), 7, 1);
    chat->Refresh();
    const auto& components = chat->GetComponents();
    ASSERT_EQ(components.size(), 5u);
    // An image that is not found stays as a component without size. The indices of what follows
    // are therefore the same as if it had been found.
    EXPECT_EQ(components[1]->getPixelSize(), Size());
    EXPECT_EQ(components[2]->getPixelSize().d_width, picture().getWidth());
    EXPECT_EQ(components[2]->GetUserData(), 0);
    EXPECT_EQ(components[4]->GetUserData(), 7);
}

TEST_F(RichEditboxTest, ALockEndsWhenTheBoxIsOpenedForWriting) {
    chat->SetLockState(true);
    chat->AppendText("a");
    // Opening the box for writing must end the lock. Otherwise "a" would keep waiting, and what is
    // typed would not be seen either.
    chat->setReadOnly(false);
    chat->SetCaratEnd();
    chat->InsertText("b");
    EXPECT_EQ(lines(*chat), "ab");
}

TEST_F(RichEditboxTest, AReaderWhoScrollsBackIsNotDisturbed) {
    Scrollbar* const bar = chat->getVertScrollbar();
    chat->SetSrollBarLockTime(20);
    for (const char* line : {"a", "b", "c", "d"}) appendLine(line);
    // Four lines in a box for three leave one line to scroll, and the bar has followed to the end.
    EXPECT_EQ(bar->getScrollPosition(), LineHeight);

    // Moving the bar away from the end locks the box. From here on new content waits.
    bar->setScrollPosition(5);
    EXPECT_EQ(chat->GetLineScreenPos(2), Vector2(100, 100 + 2 * LineHeight - 5));
    EXPECT_EQ(shown(*chat->GetComponentByPos({105, 100 + 2 * LineHeight - 4})), "c");
    appendLine("e");
    // While the box is locked, Clear takes away neither the lines that are shown nor the "e" that
    // waits. All five are there after the unlocking below.
    chat->Clear();
    EXPECT_EQ(chat->GetLineCount(), 4u);
    // With four lines this is the end of the document. Reaching it unlocks the box, "e" is laid
    // out, and the bar moves on to the new end.
    bar->setScrollPosition(LineHeight);
    EXPECT_EQ(lines(*chat), "a~/b~/c~/d~/e~");
    EXPECT_EQ(bar->getScrollPosition(), 2 * LineHeight);

    bar->setScrollPosition(5);
    // The lock time is over, but no line waits, so the reader is left at the position he chose.
    system().injectTimePulse(21);
    EXPECT_EQ(bar->getScrollPosition(), 5) << "nothing has come";
    appendLine("f");
    // The 21 that passed before "f" came do not count for it. A further 19 are too few, and with 2
    // more the limit of 20 is passed.
    system().injectTimePulse(19);
    EXPECT_EQ(chat->GetLineCount(), 5u);
    system().injectTimePulse(2);
    EXPECT_EQ(chat->GetLineCount(), 6u);
    EXPECT_EQ(bar->getScrollPosition(), 3 * LineHeight);

    chat->setKeepLocked(true);
    bar->setScrollPosition(5);
    appendLine("g");
    // With setKeepLocked, neither the elapsed time nor the end of the text unlocks the box. Six
    // lines are laid out, so 3 * LineHeight is that end.
    for (const float position : {5.f, 3 * LineHeight}) {
        bar->setScrollPosition(position);
        system().injectTimePulse(21);
        EXPECT_EQ(chat->GetLineCount(), 6u) << position;
    }
    // An explicit call still ends the lock, and "g" comes in.
    chat->SetLockState(false);
    EXPECT_EQ(chat->GetLineCount(), 7u);
}

// New content may move the scroll bar a little, as Thumb does here. That must not lock the box,
// because a locked box does not show what is added.
TEST_F(RichEditboxTest, WhatComesInDoesNotLock) {
    struct Thumb {
        bool onResized(const EventArgs&) {
            // Moves the bar 1 pixel off the end whenever its configuration changes, which is what
            // a reader's scrolling would look like to the box.
            bar->setScrollPosition(bar->getScrollPosition() - 1);
            return true;
        }
        Scrollbar* bar;
    } thumb{chat->getVertScrollbar()};
    thumb.bar->subscribeEvent(Scrollbar::EventScrollConfigChanged, {&Thumb::onResized, &thumb});
    chat->SetSrollBarLockTime(30);
    for (const bool keepsLocked : {false, true}) {
        chat->setKeepLocked(keepsLocked);
        for (int i = 0; i < 5; ++i) appendLine("a");
        EXPECT_FALSE(chat->isLocked());
    }
    // Two rounds of five lines are all laid out. A lock in either round would have left some of
    // them waiting.
    EXPECT_EQ(chat->GetLineCount(), 10u);
}

TEST_F(RichEditboxTest, AClearedChatDoesNotLock) {
    chat->SetSrollBarLockTime(30);
    for (const char* line : {"a", "b", "c", "d"}) appendLine(line);
    // This text has not been laid out when Clear comes, and it must go with the rest instead of
    // turning up before "e".
    chat->AppendText("not shown yet");
    // The document shrinks from four lines to none and takes the bar along. That movement must not
    // count as a reader who scrolls back, or "e" and "f" would wait.
    chat->Clear();
    for (const char* line : {"e", "f"}) appendLine(line);
    EXPECT_EQ(lines(*chat), "e~/f~");
}

TEST_F(RichEditboxTest, TheFingerScrolls) {
    for (int i = 0; i < 50; ++i) appendLine("a");
    const float end = chat->getVertScrollbar()->getScrollPosition();
    press(150, 110);
    for (int y = 120; y <= 160; y += 10) {
        // Time must pass between the moves, because the speed at the release decides whether the
        // text slides on.
        clock.advance(0.1);
        slide(150, y);
    }
    const float released = chat->getVertScrollbar()->getScrollPosition();
    EXPECT_LT(released, end);
    release(150, 160);
    wait(0.1f);
    EXPECT_LT(chat->getVertScrollbar()->getScrollPosition(), released) << "it slides on";
}

TEST_F(RichEditboxTest, EmoticonsShrinkWhenManyLinesHaveThem) {
    // Supplies the picture only during the first unit of elapsed time and then takes it away. An
    // emoticon without size therefore proves that its animation has run.
    system().d_EmotionFrameFunc = [](const EventArgs& e) {
        auto* const component = static_cast<const RichEditBoxCoponentEventArgs&>(e).component;
        auto& emotion = static_cast<RichEditboxEmotionComponent&>(*component);
        emotion.setImage(emotion.GetElapsed() > 1 ? nullptr : &picture());
        return true;
    };
    chat->setAutoEmotionScale(true);
    // In their full size, these emoticons need three lines, so they shrink. Then they need two.
    for (int i = 0; i < 7; ++i) chat->AppendEmotion(7);
    // The second Refresh brings nothing new and must give the same lines. The shrunk emoticons
    // need only two lines, and a scale chosen anew from that number would be larger.
    for (int i = 0; i < 2; ++i) {
        chat->Refresh();
        EXPECT_EQ(lines(*chat), "<7><7><7><7>/<7><7><7>");
    }
    chat->Clear();
    // Indexed by the number of lines with emoticons, so the entry at 0 is not used.
    const float scales[] = {1, 1, 0.84375f, 0.75f};
    for (size_t lines = 1; lines <= 3; ++lines) {
        // A line of text between the emoticons does not count. The box then has three lines, but
        // only two with emoticons.
        if (lines == 2) appendLine("text");
        chat->AppendEmotion(7);
        chat->AppendBreak();
        chat->Refresh();
        EXPECT_EQ(chat->GetEmotionLineNum(), lines);
        EXPECT_EQ(chat->GetLineSize(0).d_width, picture().getWidth() * scales[lines]);
    }
    // The list starts with a foreign number to show that it is replaced and not extended.
    std::vector<int> ids{1};
    chat->GetAllEmotionID(ids);
    EXPECT_EQ(ids, (std::vector<int>{7, 7, 7}));
    EXPECT_EQ(RichEditbox::GetEmotionScaleByLineNum(2, 2), Vector2(1, 1));
    EXPECT_EQ(RichEditbox::GetEmotionScaleByLineNum(4, 4), Vector2(1, 1));

    // Only the emoticons in the given range of components are animated.
    const auto& first = *chat->GetComponents()[0];
    // Component 0 lies outside this range, so it keeps its picture after 2 units of time. The
    // upper end may exceed the number of components.
    chat->RefreshUpdateCpnList(1, 100);
    system().injectTimePulse(2);
    EXPECT_NE(first.getPixelSize(), Size());
    chat->RefreshUpdateCpnList(0, 0);
    system().injectTimePulse(2);
    EXPECT_EQ(first.getPixelSize(), Size());
}

TEST_F(RichEditboxTest, ATouchMeetsWhatIsSeen) {
    RichEditbox* const box = makeBox("tip", Rect(300, 300, 400, 400), true);
    box->AppendText("ab");
    box->AppendLinkText("cd", White);
    box->Refresh();
    const auto under = [&](float x, float y) {
        const auto component = box->GetComponentByPos({300 + x, 300 + y});
        return component ? shown(*component) : "";
    };
    EXPECT_EQ(under(5, 5), "ab");
    EXPECT_EQ(under(25, 5), "[cd]");
    EXPECT_EQ(under(45, 5), "");
    EXPECT_EQ(under(25, 50), "");
    // The line is 40 pixels wide in a box of 100, so it now starts at 30. "ab" lies between 30 and
    // 50 and "cd" between 50 and 70, around the middle of the height.
    box->d_centreVertically = box->d_centreHorizontally = true;
    EXPECT_EQ(under(25, 5), "");
    EXPECT_EQ(under(55, 5), "");
    EXPECT_EQ(under(55, 50), "[cd]");
    EXPECT_EQ(under(25, 50), "");

    // In an editable box for one line, a touch below the text still hits the line.
    RichEditbox* const field = makeBox("field", Rect(500, 300, 600, 340), false);
    field->setWordWrapping(false);
    field->InsertText("abc");
    // The point is 18 pixels into the text, nearer to the end of the second character than to its
    // start, so the index is 2.
    EXPECT_EQ(field->getComponentInfFromPosition({518, 335}).index, 2u);
}

// --- Touches of components

TEST_F(RichEditboxTest, ALinkIsClickedAtTheRelease) {
    chat->AppendText("a");
    chat->AppendLinkText("bc", White);
    chat->Refresh();
    log.listen(*chat->GetFirstLinkTextCpn(), "link",
               {"MouseButtonDown", "LeftButtonClick", "MouseEnter", "MouseLeave"});
    press(115, 105);
    // The line counts as pushed from the press to the release, and the click is reported only at
    // the release.
    EXPECT_TRUE(chat->isPushedLine(0));
    EXPECT_EQ(log.take(), "link:MouseEnter link:MouseButtonDown");
    release(115, 105);
    EXPECT_FALSE(chat->isPushedLine(0));
    EXPECT_EQ(log.take(), "link:LeftButtonClick link:MouseLeave");
}

TEST_F(RichEditboxTest, ALinkThatIsDraggedIsNotClicked) {
    // Ten lines in a box for three leave room to scroll, so the movement of the finger below is a
    // drag.
    for (int i = 0; i < 10; ++i) {
        chat->AppendLinkText("link", White);
        chat->AppendBreak();
    }
    chat->Refresh();
    press(105, 105);
    log.listen(*chat->GetComponentByPos({105, 105}), "link", {"LeftButtonClick"});
    slide(105, 145);
    EXPECT_TRUE(chat->GetComponentByPos({105, 145})->isMouseOn());
    release(105, 145);
    EXPECT_EQ(log.take(), "");
}

TEST_F(RichEditboxTest, APressMayClearOrDestroyTheBox) {
    for (const bool destroys : {false, true}) {
        chat->AppendGoToText("link", White);
        chat->Refresh();
        // The handler captures nothing, so it can read this flag only because the flag is static.
        static bool destroy;
        destroy = destroys;
        // Runs in the middle of the tap on the link. The box must not use the link or its own
        // content once the handler has returned.
        system().d_GoToLinkFunc = [](const RichEditboxGoToComponent&) {
            auto* const box = static_cast<RichEditbox*>(windows().getWindow("chat"));
            box->Clear();
            if (destroy) windows().destroyWindow(box);
        };
        tap(105, 105);
        // This reads the box in the second round too, after it has been destroyed, so its memory
        // must last beyond the tap.
        EXPECT_EQ(chat->GetComponents().size(), 0u);
        system().renderGUI();
    }
    EXPECT_FALSE(windows().isWindowPresent("chat"));
}

TEST_F(RichEditboxTest, PressesThatNobodyTakesGoThrough) {
    chat->AppendText("a");
    chat->AppendLinkText("b", White);
    chat->Refresh();
    EXPECT_TRUE(press(105, 105));
    chat->setClickPassThrough(true);
    // The "a" does not react to touches, so the press is reported as not taken. The link beside it
    // still takes its own.
    EXPECT_FALSE(press(105, 105));
    EXPECT_TRUE(press(115, 105));
    // With d_lineBrushMode, a press beside the content of a line acts on the line's first link.
    EXPECT_FALSE(press(175, 105));
    chat->d_lineBrushMode = true;
    EXPECT_TRUE(press(175, 105));
}

TEST_F(RichEditboxTest, TheFirstLinkMayLeadToAPlace) {
    chat->AppendText("a");
    chat->AppendNameLink(1, "b");
    chat->Refresh();
    // A link on a name is not counted as a first link, but a link to a place is.
    EXPECT_EQ(chat->GetFirstLinkTextCpn(), nullptr);
    chat->AppendGoToText("c", White);
    chat->AppendLinkText("d", White);
    chat->Refresh();
    EXPECT_EQ(shown(*chat->GetFirstLinkTextCpn()), "[c]");
    // The name "b" is shown in brackets and takes three characters. With "a", "c" and "d" that
    // makes six, or 60 pixels.
    EXPECT_EQ(chat->GetLineSize(0), Size(60, LineHeight));
    chat->Clear();
    EXPECT_EQ(chat->GetLineSize(0), Size());
    EXPECT_EQ(chat->GetLineVertOffset(0), 0);
    EXPECT_EQ(chat->GetLineScreenPos(0), Vector2());
    EXPECT_EQ(chat->GetFirstLinkTextCpn(), nullptr);
}

}  // namespace
}  // namespace GUI
