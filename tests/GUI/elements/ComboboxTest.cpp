/*
 * Drives a combobox by touch, by keys and by direct calls, and compares its rows, its text and its
 * events. Each test starts with a closed box of three rows, whose edit box, list and button are
 * built from looks registered in the fixture. While the list is open, the marked row follows the
 * finger, but the choice is provisional: a tap on a row accepts it, and closing the list in
 * another way brings the former one back. The rows are compared as one string in which a star
 * stands before a selected row.
 */
#include "GUI/include/elements/Combobox.h"

#include "GUI/include/elements/Thumb.h"
#include "tests/GUI/elements/Lists.h"

namespace GUI {
namespace {

// The button lies to the right of the edit box. The list opens below them. Its rows are 33 pixels
// high.
class ComboboxTest : public Lists {
protected:
    // The type names both the window type and the look, so a look called Test/ plus that type must
    // exist. For example, "PushButton" with renderer "Button" and suffix "button" gives
    // GUI/PushButton, Skin/Button, Test/PushButton and __auto_button__.
    static std::string child(const std::string& type, const std::string& renderer,
                             const std::string& suffix, const std::string& place) {
        return "<Child type='GUI/" + type + "' renderer='Skin/" + renderer + "' look='Test/" +
               type + "' nameSuffix='__auto_" + suffix + "__'>" + place + "</Child>";
    }

    ComboboxTest() {
        // These looks come before the box is shown, because its children refer to them by name.
        addLook("Test/Editbox", states("Enabled Disabled") + area("TextArea"));
        addLook("Test/ComboDropList", states("Enabled") + area("ItemRenderingArea") + scrollbars());
        addLook("Test/PushButton", states("Normal"));
        box = show<Combobox>("GUI/Combobox", "Skin/Default",
                             states("Enabled") +
                                 child("Editbox", "Editbox", "editbox", inset(0, 0, 20, 100)) +
                                 child("ComboDropList", "Listbox", "droplist", inset(0, 40, 0, 0)) +
                                 child("PushButton", "Button", "button", inset(80, 0, 0, 100)));
        // The insets are taken from this height: 140 less 100 leaves 40 pixels for the edit box
        // and the button, and the list gets the 100 from y 40 to 140. Three rows take 99, so they
        // just fit.
        box->setHeight({0, 140});
        for (const char* text : {"low", "middle", "high"}) box->addItem(new ListboxTextItem(text));
        log.listen(box, {"DropListDisplayed", "DropListRemoved", "ListSelectionAccepted"});
    }
    // The time pulse lets anything that waits for time to pass happen before the test looks at the
    // box.
    void tapAndWait(float x, float y) {
        tap(x, y);
        system().injectTimePulse(0.5f);
    }
    void tapButton() { tapAndWait(90, 10); }
    // Row n covers y from 40 + 33n to 73 + 33n while the list is not scrolled, so the tap lands 10
    // pixels below its upper edge: row 1 is tapped at 83.
    void tapRow(int row) { tapAndWait(50, 50 + 33 * row); }
    std::string rows() const { return texts(box->getDropList()->getItems()); }

    Combobox* box;
};

TEST_F(ComboboxTest, ARowIsChosenByTouch) {
    tapButton();
    EXPECT_TRUE(box->isDropDownListVisible());
    EXPECT_EQ(log.take(), "widget:DropListDisplayed");
    tapRow(1);
    EXPECT_EQ(log.take(), "widget:DropListRemoved widget:ListSelectionAccepted");
    EXPECT_FALSE(box->isDropDownListVisible());
    EXPECT_EQ(box->getText(), "middle");
    EXPECT_EQ(box->getEditbox()->getText(), "middle");

    tapButton();
    // Closing the list by the button must leave the chosen row as it was.
    tapButton();
    EXPECT_FALSE(box->isDropDownListVisible());
    EXPECT_EQ(rows(), "low *middle high ");
    // The read-only state and the font are set before the look changes, so the checks below show
    // that they outlast it, as do the rows.
    box->setReadOnly(true);
    box->setFont(&addFont("other"));
    box->setLookNFeel("Test/Look");
    EXPECT_EQ(box->getEditbox()->getText(), "middle") << "in a new look too";
    EXPECT_EQ(box->getEditbox()->getFont(), box->getFont());
    EXPECT_EQ(box->getDropList()->getFont(), box->getFont());
    system().injectTimePulse(0);
    EXPECT_EQ(rows(), "low *middle high ");
    EXPECT_TRUE(box->isReadOnly());
}

TEST_F(ComboboxTest, APressOutsideKeepsTheFormerChoice) {
    tapButton();
    tapRow(2);
    tapButton();
    // With no button down, the pointer over the first row already moves the mark there, away from
    // the accepted "high".
    slide(50, 51);
    EXPECT_EQ(rows(), "*low middle high ");
    tapAndWait(500, 500);
    EXPECT_FALSE(box->isDropDownListVisible());
    EXPECT_EQ(rows(), "low middle *high ");
    EXPECT_EQ(box->getText(), "high");
}

TEST_F(ComboboxTest, AFingerThatLeavesTheListChoosesNothing) {
    tapButton();
    tapRow(2);
    tapButton();
    press(50, 51);
    EXPECT_EQ(rows(), "*low middle high ");
    // Once the finger is off the list no row is marked, so letting go has nothing to accept. The
    // list stays open, and a further tap outside closes it and restores "high".
    slide(500, 500);
    EXPECT_EQ(rows(), "low middle high ");
    release(500, 500);
    system().injectTimePulse(0.02f);
    EXPECT_TRUE(box->isDropDownListVisible());
    tapAndWait(500, 500);
    EXPECT_EQ(rows(), "low middle *high ");
    EXPECT_EQ(box->getText(), "high");
}

TEST_F(ComboboxTest, ATapBelowTheRowsChoosesNothing) {
    // Two rows end at y 106, so the tap for row 2, at 116, is inside the list but below them. It
    // closes the list without ListSelectionAccepted.
    box->removeItem(box->getDropList()->getListboxItemFromIndex(2));
    tapButton();
    tapRow(0);
    tapButton();
    // The events of choosing the first row are dropped, so that the log holds the last tap alone.
    log.take();
    log.listen(*box->getDropList(), "list", {"MouseButtonUp"});
    tapRow(2);
    EXPECT_EQ(log.take(), "list:MouseButtonUp widget:DropListRemoved");
    EXPECT_EQ(rows(), "*low middle ");
}

TEST_F(ComboboxTest, OneTouchIsEnoughInSingleClickMode) {
    box->setProperty("SingleClickMode", "True");
    press(90, 10);
    slide(90, 12);
    release(90, 12);
    EXPECT_TRUE(box->isDropDownListVisible()) << "a touch that stays on the button chooses nothing";
    box->hideDropList();
    // The edit box must be enabled for the typing at the end of this test.
    box->getEditbox()->enable();

    // Here one touch does it all: it opens the list at the button, moves to the first row and
    // accepts that row on release.
    press(90, 10);
    slide(50, 51);
    release(50, 51);
    EXPECT_EQ(box->getText(), "low");
    EXPECT_FALSE(box->isDropDownListVisible());
    type("er");
    EXPECT_EQ(box->getText(), "lower") << "typed text follows the chosen one";
}

TEST_F(ComboboxTest, ADragInTheOpenListChoosesNothing) {
    // Thirteen rows are 429 pixels high in a list of 100, so there is something to scroll.
    for (int i = 0; i < 10; ++i) box->addItem(new ListboxTextItem("more"));
    tapButton();
    log.take();
    press(50, 130);
    slide(50, 90);
    slide(50, 60);
    // The finger rests before it lets go, so the list is not thrown and stays where the drag left
    // it: 130 - 60 = 70.
    clock.advance(1);
    release(50, 60);
    system().injectTimePulse(0.5f);
    EXPECT_TRUE(box->isDropDownListVisible());
    EXPECT_EQ(box->getDropList()->getVertScrollbar()->getScrollPosition(), 70);
    EXPECT_EQ(log.take(), "");
    // The tap is 10 pixels into the list, which is scrolled by 70. That makes 80, within row 2 at
    // 66 to 99, so "high" is chosen and not "low".
    tapRow(0);
    EXPECT_EQ(box->getText(), "high");
}

TEST_F(ComboboxTest, TheTouchThatStopsTheOpenListChoosesNothing) {
    for (int i = 0; i < 30; ++i) box->addItem(new ListboxTextItem("more"));
    const Scrollbar& bar = *box->getDropList()->getVertScrollbar();
    // Unlike the drag above, this one moves in quick steps and ends without a rest, so the list
    // slides on after the release. The assertion leaves just this lambda when it fails; the test
    // itself goes on.
    const auto throwList = [&] {
        tapButton();
        log.take();
        press(50, 130);
        for (float y = 120; y >= 60; y -= 10) {
            clock.advance(0.01);
            slide(50, y);
        }
        release(50, 60);
        system().injectTimePulse(0.02f);
        ASSERT_TRUE(bar.isSliding());
    };
    throwList();
    // The first tap is spent on stopping the list. The same tap again then chooses a row, which is
    // one of the added ones because the list has moved by more than the first three rows allow.
    tapRow(1);
    EXPECT_FALSE(bar.isSliding());
    EXPECT_TRUE(box->isDropDownListVisible());
    EXPECT_EQ(log.take(), "");
    tapRow(1);
    EXPECT_EQ(box->getText(), "more");

    throwList();
    tapAndWait(500, 500);
    EXPECT_FALSE(box->isDropDownListVisible()) << "a touch beside it closes it all the same";
}

TEST_F(ComboboxTest, TheListStaysOpenWhileItsScrollBarIsHeld) {
    ComboDropList& list = *box->getDropList();
    // Three rows need no scroll bar, so it is forced to show.
    list.setShowVertScrollbar(true);
    tapButton();
    Thumb* const thumb = list.getVertScrollbar()->getThumb();
    thumb->moveToFront();
    // The list loses the pointer to its own thumb here. That must not count as a touch outside,
    // and the list must hold the pointer again once the thumb lets go.
    EXPECT_TRUE(thumb->captureInput());
    EXPECT_TRUE(box->isDropDownListVisible());
    thumb->releaseInput();
    EXPECT_EQ(Window::getCaptureWindow(), &list);
}

TEST_F(ComboboxTest, AListThatIsHiddenWithItsDialogTakesNoTap) {
    make("page", sheet, Rect(0, 0, 1000, 768));
    log.listen(windows().getWindow("page"), {"MouseClick"});
    box->moveToFront();
    tapButton();
    box->hide();
    system().injectTimePulse(0.02f);
    log.take();
    // If the hidden list still held the pointer, it would swallow this tap and the page would hear
    // nothing.
    tap(500, 500);
    EXPECT_EQ(log.take(), "page:MouseClick");
}

TEST_F(ComboboxTest, TheArrowKeysGoToTheNeighbours) {
    // The key goes straight to the list's handler, without opening the list. Each call also checks
    // that the key counts as handled, even where the selection cannot move.
    const auto choose = [this](Key::Scan scan) {
        KeyEventArgs e(box->getDropList());
        e.scancode = scan;
        box->getDropList()->onKeyDown(e);
        EXPECT_EQ(e.handled, 1u);
        return rows();
    };
    // With nothing selected, up does nothing while down takes the first row. At the last row down
    // stays put instead of wrapping round.
    EXPECT_EQ(choose(Key::ArrowUp), "low middle high ");
    EXPECT_EQ(choose(Key::ArrowDown), "*low middle high ");
    EXPECT_EQ(choose(Key::ArrowDown), "low *middle high ");
    EXPECT_EQ(choose(Key::ArrowDown), "low middle *high ");
    EXPECT_EQ(choose(Key::ArrowDown), "low middle *high ");
    EXPECT_EQ(choose(Key::ArrowUp), "low *middle high ");
    EXPECT_EQ(choose(Key::NumpadEnter), "low *middle high ");
    KeyEventArgs other(box->getDropList());
    other.scancode = Key::A;
    box->getDropList()->onKeyDown(other);
    EXPECT_EQ(other.handled, 0u);

    ComboDropList& list = *box->getDropList();
    // Index 0 is removed twice because the rows move up. The selected "middle" goes with them, so
    // down starts again at the first row left.
    for (int i = 0; i < 2; ++i) box->removeItem(list.getListboxItemFromIndex(0));
    EXPECT_EQ(choose(Key::ArrowDown), "*high ");
    log.listen(list, "list", {"KeyDown"});
    choose(Key::ArrowDown);
    EXPECT_EQ(log.take(), "list:KeyDown");
}

TEST_F(ComboboxTest, TheTextFollowsWhatTheCodeSelects) {
    log.listen(box, {"ListSelectionChanged"});
    box->setItemSelectState(1, true);
    EXPECT_EQ(log.take(), "widget:ListSelectionChanged");
    EXPECT_EQ(rows(), "low *middle high ");
    EXPECT_EQ(box->getText(), "middle");
    // The cast is needed because a plain 0 could also be read as a null pointer; 1 has no such
    // double meaning. Row 0 is not selected, so the text stays.
    box->setItemSelectState(size_t(0), false);
    EXPECT_EQ(box->getText(), "middle");
    box->setItemSelectState(1, false);
    EXPECT_EQ(box->getText(), "");
    // Valid indexes are 0 to 2, so 3 is the first one past the end.
    EXPECT_THROW(box->setItemSelectState(3, true), InvalidRequestException);
    box->setItemSelectState(2, true);
    box->clearAllSelections();
    EXPECT_EQ(rows(), "low middle high ");

    log.take();
    log.listen(box, {"TextChanged", "MaximumTextLengthChanged"});
    box->setText("typed");
    EXPECT_EQ(box->getEditbox()->getText(), "typed");
    // The limit cuts the text that is already there. Together, setting and cutting it log
    // TextChanged just once.
    box->setProperty("MaxEditTextLength", "3");
    EXPECT_EQ(box->getText(), "typ");
    EXPECT_EQ(log.take(), "widget:TextChanged widget:MaximumTextLengthChanged");
}

TEST_F(ComboboxTest, OnlyAReadOnlyBoxLosesItsTextWithItsRows) {
    for (const bool isReadOnly : {false, true}) {
        // The row is added anew in each round, since resetList has emptied the list in the round
        // before.
        box->addItem(new ListboxTextItem("middle"));
        box->setText("middle");
        box->setReadOnly(isReadOnly);
        box->resetList();
        EXPECT_EQ(rows(), "");
        EXPECT_EQ(box->getText(), isReadOnly ? "" : "middle");
    }
}

TEST_F(ComboboxTest, DeselectingARowTakesItsTextAway) {
    box->setText("middle");
    box->setItemSelectState(size_t(0), false);
    EXPECT_EQ(box->getText(), "middle");
    // No call has selected this row; its text merely equals that of the box. That is enough for
    // deselecting it to empty the box.
    box->setItemSelectState(1, false);
    EXPECT_EQ(box->getText(), "");
    EXPECT_THROW(box->setItemSelectState(3, true), InvalidRequestException);
}

TEST_F(ComboboxTest, ClosedByTheCodeItKeepsTheFormerChoice) {
    tapButton();
    tapRow(2);
    tapButton();
    slide(50, 51);
    // Closing by code must undo the mark that the pointer left on the first row, just as a tap
    // outside does.
    box->hideDropList();
    EXPECT_EQ(rows(), "low middle *high ");
}

TEST_F(ComboboxTest, ItsListOpensAtTheChosenRow) {
    for (int i = 0; i < 20; ++i) box->addItem(new ListboxTextItem(std::to_string(i)));
    box->setText("12");
    tapButton();
    const ComboDropList& list = *box->getDropList();
    box->setFont(&addFont("other"));
    EXPECT_EQ(list.getFont(), box->getFont());
    EXPECT_EQ(box->getEditbox()->getFont(), box->getFont());
    // The rows "0" to "19" follow the three of the fixture, so "12" has index 3 + 12 = 15.
    EXPECT_EQ(list.getFirstSelectedItem(), list.getListboxItemFromIndex(15));
    // The list scrolls just far enough to show the whole row: row 15 ends at 16 * 33 = 528, and
    // less the 100 visible pixels that is 428.
    EXPECT_EQ(list.getVertScrollbar()->getScrollPosition(), 16 * 33 - 100);
    box->hideDropList();

    box->getEditbox()->enable();
    tapAndWait(10, 10);
    EXPECT_FALSE(box->isDropDownListVisible()) << "the text can be edited";
    box->setReadOnly(true);
    tapAndWait(10, 10);
    EXPECT_TRUE(box->isDropDownListVisible());
    box->hideDropList();
    make("other", sheet, Rect())->activate();
    // Activating the box hands the focus on to its edit box.
    box->activate();
    EXPECT_TRUE(box->getEditbox()->isActive());
}

}  // namespace
}  // namespace GUI
