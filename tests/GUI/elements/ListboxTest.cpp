/*
 * Checks a list whose rows are plain items that the list draws itself, with their order,
 * scrolling, selection, tooltips, ownership and drawing. The fixture shows one list and adds text
 * items, which the list deletes unless they are made otherwise. Tests drive it by taps, drags,
 * properties and time pulses, then compare the row texts, events and drawn rectangles. Rows are
 * laid out late, at a time pulse or when something needs the result, so several checks depend on
 * whether a pulse has come in between.
 */
#include "GUI/include/elements/Listbox.h"

#include "GUI/include/elements/Tooltip.h"
#include "tests/GUI/elements/Lists.h"

namespace GUI {
namespace {

// Rows are 33 pixels high: 20 for the text and 13 below it.
class ListboxTest : public Lists {
protected:
    // The area starts at x = 4 and y = 3 and ends 2 pixels before the right edge. A height of 100
    // leaves 97 pixels for the rows, which the scroll positions below are computed from.
    ListboxTest() {
        list =
            show<Listbox>("GUI/Listbox", "Skin/Listbox",
                          states("Enabled") + area("ItemRenderingArea", 4, 3, 2, 0) + scrollbars());
        list->setHeight({0, 100});
    }
    // With autoDelete off, the item stays with the test, which must delete it after the list has
    // let go of it.
    ListboxItem* add(const char* text, uint32_t id = 0, bool autoDelete = true) {
        auto* const item = new ListboxTextItem(text, id, nullptr, 0xFFFFFFFF, false, autoDelete);
        list->addItem(item);
        return item;
    }
    // The text of a row starts at y = 33 * row + 3, so the tap lands 7 pixels into it while the
    // list is not scrolled.
    void tapRow(int row) { tap(50, 33 * row + 10); }
    std::string rows() const { return texts(list->getItems()); }

    Listbox* list;
};

TEST_F(ListboxTest, RowsStandInTheOrderOfTheirNumbers) {
    list->setProperty("Sort", "True");
    add("a", 5);
    add("b", 2);
    add("c", 9);
    add("d", 5);
    // Equal numbers keep the order in which the rows were added, so "a" stays before "d".
    EXPECT_EQ(rows(), "b a d c ");
    // A new number takes effect on the order with the following update: 5, 5, 7, 9.
    list->getListboxItemFromIndex(0)->setID(7);
    list->handleUpdatedItemData();
    EXPECT_EQ(rows(), "a d b c ");
    list->setSortingEnabled(false);
    // Null puts the row at the top. The next one goes before index 2, counted after "top" has
    // arrived, which is "d".
    list->insertItem(new ListboxTextItem("top"), nullptr);
    list->insertItem(new ListboxTextItem("middle", 9), list->getListboxItemFromIndex(2));
    EXPECT_EQ(rows(), "top a middle d b c ");
    EXPECT_EQ(list->findItemWithID(9), list->getListboxItemFromIndex(2));
    // The search goes on behind the given row, so the second hit for 9 is "c" at index 5.
    EXPECT_EQ(list->findItemWithID(9, list->findItemWithID(9)), list->getListboxItemFromIndex(5));
    EXPECT_EQ(list->findItemWithText("e"), nullptr);
}

TEST_F(ListboxTest, ItScrollsWithoutScrollBars) {
    for (const char* text : {"a", "b", "c", "d", "e", "f"}) add(text);
    EXPECT_FALSE(list->getVertScrollbar()->isVisible());
    const std::string secondRow = "character(4 3 14 16)";  // after it has moved up by 40 pixels
    EXPECT_EQ(drawn().find(secondRow), std::string::npos);
    press(50, 90);
    // The first move starts the drag, and the distance counts from there: 80 - 40 = 40, and not 50
    // from where the press was.
    slide(50, 80);
    slide(50, 40);
    EXPECT_EQ(list->getVertScrollbar()->getScrollPosition(), 40);
    EXPECT_NE(drawn().find(secondRow), std::string::npos);
    release(50, 40);
    // With 3 pixels above the rows and 40 scrolled away, y = 10 is 47 pixels into the rows, and
    // "b" covers 33 to 66.
    EXPECT_EQ(list->getItemAtPoint({50, 10})->getText(), "b");

    list->ensureItemIsVisible(list->findItemWithText("a"));
    EXPECT_EQ(list->getVertScrollbar()->getScrollPosition(), 0);
    // Row 3 ends at 132, so the list scrolls to 35. Row 2, from 66 to 99, is then in view already,
    // and nothing moves.
    for (const size_t row : {3, 2}) {
        list->ensureItemIsVisible(row);
        EXPECT_EQ(list->getVertScrollbar()->getScrollPosition(), 4 * 33 - 97) << row;
    }
    // An index past the last row leads to the end of the list.
    list->ensureItemIsVisible(99);
    EXPECT_EQ(list->getVertScrollbar()->getScrollPosition(), 6 * 33 - 97) << "the end";
    list->setProperty("ForceVertScrollbar", "True");
    EXPECT_TRUE(list->getVertScrollbar()->isVisible());
    EXPECT_FALSE(list->getHorzScrollbar()->isVisible());
    list->setProperty("ForceHorzScrollbar", "True");
    EXPECT_TRUE(list->getHorzScrollbar()->isVisible());
    list->setProperty("ForceHorzScrollbar", "False");
    EXPECT_FALSE(list->getHorzScrollbar()->isVisible());
    // The horizontal bar appears for a row that is too wide without being forced. The vertical one
    // stayed hidden above, although the rows were too high.
    add("wider than the list");
    EXPECT_TRUE(list->getHorzScrollbar()->isVisible());
}

TEST_F(ListboxTest, ARowIsAsHighAsItsLines) {
    ListboxItem* const first = add("a");
    add("c");
    EXPECT_EQ(list->getVertScrollbar()->getDocumentSize(), 2 * 33);
    first->setText("a\nb");
    list->handleUpdatedItemData();
    // Two lines of 20 and the 13 below them make 53. The point at y = 50 is 47 pixels into the
    // rows and hits the first one, and y = 60 is 57 pixels in and hits the next.
    EXPECT_EQ(list->getVertScrollbar()->getDocumentSize(), 53 + 33);
    EXPECT_EQ(list->getItemAtPoint({50, 50})->getText(), "a\nb");
    EXPECT_EQ(list->getItemAtPoint({50, 60})->getText(), "c");
    // The items have no font of their own, so they report the new one of the list.
    list->setFont(&addFont("other"));
    EXPECT_EQ(list->getItemAtPoint({50, 60})->getFont(), list->getFont());
}

TEST_F(ListboxTest, RowsThatComeTogetherAreLaidOutOnce) {
    EventLog bar;
    bar.listen(*list->getVertScrollbar(), "bar", {"ScrollConfigChanged"});
    for (const char* text : {"a", "b", "c", "d"}) add(text);
    // Four rows have been added, but no layout has happened yet. The pulse then does it once for
    // all four.
    EXPECT_EQ(bar.take(), "");
    system().injectTimePulse(0.01f);
    EXPECT_EQ(bar.take(), "bar:ScrollConfigChanged");
    add("e");
    // Asking for the bar brings the layout up to date, so no pulse is needed here.
    EXPECT_EQ(list->getVertScrollbar()->getDocumentSize(), 5 * 33);

    list->setShowVertScrollbar(true);
    slide(50, 50);
    list->resetList();
    EXPECT_EQ(list->getVertScrollbar()->getDocumentSize(), 0);
    for (const char* text : {"a", "b", "c", "d"}) add(text);
    // The wheel turns before any pulse, so the list must lay out the new rows first, or there
    // would be nothing to scroll. A tenth of 97 is 9.7.
    system().injectMouseWheelChange(-1);
    EXPECT_EQ(list->getVertScrollbar()->getScrollPosition(), 9.7f) << "a tenth of the page";
}

TEST_F(ListboxTest, ATapSelects) {
    add("a");
    add("b");
    add("c")->setDisabled(true);
    log.listen(list, {"ItemSelectionChanged"});
    tapRow(0);
    EXPECT_EQ(rows(), "*a b c ");
    // A second tap on the selected row keeps it selected, and the disabled row ignores its tap, so
    // one event is logged.
    tapRow(0);
    tapRow(2);
    EXPECT_EQ(log.take(), "widget:ItemSelectionChanged");
    tapRow(1);
    EXPECT_EQ(rows(), "a *b c ");
    // Code can select the disabled row, which a tap could not, and the former selection goes.
    list->setItemSelectState(2, true);
    EXPECT_EQ(rows(), "a b *c ");
    EXPECT_EQ(log.take(), "widget:ItemSelectionChanged widget:ItemSelectionChanged");
}

TEST_F(ListboxTest, ManyRowsCanBeSelected) {
    list->setProperty("MultiSelect", "True");
    // All five rows must be in view, since the last one is tapped at y = 142.
    list->setHeight({0, 200});
    for (const char* text : {"a", "b", "c", "d", "e"}) add(text);
    tapRow(4);
    tapRow(1);
    tapRow(1);
    EXPECT_EQ(rows(), "a *b c d *e ") << "the last one stays";
    EXPECT_TRUE(list->isItemSelected(1) && list->isItemSelected(4));
    hold(Key::LeftShift);
    // The range runs from "b", the row tapped last, to "d". The selection of "e" is dropped.
    tapRow(3);
    letGo(Key::LeftShift);
    EXPECT_EQ(rows(), "a *b *c *d e ");
    tapRow(2);
    EXPECT_EQ(rows(), "a *b c *d e ");
    // Of several selected rows, the first one stays selected.
    list->setMultiselectEnabled(false);
    EXPECT_EQ(rows(), "a *b c d e ");
    tapRow(3);
    EXPECT_EQ(rows(), "a b c *d e ");
}

TEST_F(ListboxTest, ARowThatLeavesIsForgotten) {
    ListboxItem* const kept = add("kept", 0, false);
    ListboxItem* const gone = add("gone");
    tapRow(1);
    slide(50, 44);
    EXPECT_TRUE(gone->isMouseOn());
    // The list deletes this row while the pointer is on it. It must forget the row under the
    // pointer too, because the next tap moves the pointer and would otherwise reach a deleted
    // item.
    list->removeItem(gone);
    tapRow(0);
    EXPECT_EQ(rows(), "*kept ");
    list->addItem(kept);
    EXPECT_EQ(list->getItemCount(), 1u) << "it is there already";
    list->resetList();
    EXPECT_EQ(kept->getOwnerWindow(), nullptr);

    list->addItem(kept);
    // The list goes while it still holds the item. The item must survive and drop its tie to the
    // list, since a new text would otherwise go to a dead owner.
    windows().destroyWindow(list);
    system().renderGUI();
    kept->setText("outlives its list");
    delete kept;
}

TEST_F(ListboxTest, RowsHaveTooltips) {
    list->setProperty("ItemTooltips", "True");
    add("a")->setTooltipText("first");
    add("b")->setTooltipText("second");
    system().setDefaultTooltip("GUI/Tooltip");
    slide(50, 5);
    slide(50, 40);
    EXPECT_EQ(list->getTooltip()->getText(), "second");
    slide(90, 45);
    // The tip is 60 x 20 pixels, 10 for each letter of "second". Its lower right corner is at the
    // pointer: 90 - 60 = 30 and 45 - 20 = 25.
    EXPECT_EQ(areaOf(*list->getTooltip()), Rect(30, 25, 90, 45))
        << "above the pointer, to the left";
    // The new row takes the index of the removed one, so comparing the index alone would keep the
    // old tip.
    list->removeItem(list->getListboxItemFromIndex(1));
    add("c")->setTooltipText("third");
    slide(50, 41);
    EXPECT_EQ(list->getTooltip()->getText(), "third");
    for (int i = 0; i < 2; ++i) system().injectTimePulse(1);
    EXPECT_TRUE(list->getTooltip()->isVisible());
    // Two rows end at y = 69, so there is no row under the pointer here, and the text is emptied.
    slide(50, 90);
    EXPECT_EQ(list->getTooltip()->getText(), "");
    system().injectTimePulse(1);
    slide(50, 41);
    EXPECT_EQ(list->getTooltip()->getText(), "third") << "also after a while without a tip";
}

TEST_F(ListboxTest, UnknownRowsAreRefused) {
    ListboxItem* const item = add("a");
    const ListboxTextItem stranger("b");
    EXPECT_THROW(list->getListboxItemFromIndex(1), InvalidRequestException);
    EXPECT_THROW(list->isItemSelected(1), InvalidRequestException);
    EXPECT_THROW(list->setItemSelectState(1, true), InvalidRequestException);
    EXPECT_THROW(list->getItemIndex(&stranger), InvalidRequestException);
    EXPECT_THROW(list->findItemWithText("a", &stranger), InvalidRequestException);
    // The insertion throws before the list takes the item over, so the test has to free it.
    const std::unique_ptr<ListboxItem> refused(new ListboxTextItem("c"));
    EXPECT_THROW(list->insertItem(refused.get(), &stranger), InvalidRequestException);
    // Removing a row of another origin does nothing. This one lives on the stack and must not be
    // deleted.
    list->removeItem(&stranger);
    EXPECT_EQ(rows(), "a ");
    EXPECT_EQ(list->getItemIndex(item), 0u);
    // Comes last, because no text item can be made once this image is gone.
    ImagesetManager::getSingleton().get("component").undefineImage("SelectionBrushLeft");
    EXPECT_THROW(ListboxTextItem("no brush"), UnknownObjectException);
}

TEST_F(ListboxTest, ARowHasTheColourThatItIsMadeWith) {
    list->addItem(new ListboxTextItem("a", 0, nullptr, 0xFF123456));
    system().renderGUI();
    // Quad 0 is the frame of the list and quad 1 is the letter.
    EXPECT_EQ(renderer.getQuads()[1].topLeftARGB, 0xFF123456u);
}

TEST_F(ListboxTest, RowsAreDrawnInTheirArea) {
    EXPECT_EQ(drawn(), "Enabled(0 0 100 100)");
    add("a");
    add("b")->setSelected(true);
    // A row without text draws nothing and takes no height: "c" starts at 3 + 2 * 33 = 69,
    // directly below "b".
    add("");
    add("c")->StartFlash();
    EXPECT_EQ(drawn(),
              "Enabled(0 0 100 100) character(4 3 14 23) SelectionBrushLeft(1 36 3 65) "
              "SelectionBrushMiddle(3 36 96 65) SelectionBrushRight(96 36 98 65) "
              "character(4 36 14 56) character(4 69 14 89)");
    // The pointer is first on "c", from 69 to 102, and then below the list, where the highlight
    // must be gone.
    for (const float y : {80, 300}) {
        slide(50, y);
        EXPECT_EQ(drawn().find("SelectionBrushLeft(1 69 3 98)") != std::string::npos, y == 80)
            << "the row under the pointer looks selected";
    }
    list->getListboxItemFromIndex(0)->setTextColours(ColourRect(0xFF00FF00));
    list->handleUpdatedItemData();
    system().renderGUI();
    EXPECT_EQ(renderer.getQuads()[1].topLeftARGB, 0xFF00FF00u);
    system().injectTimePulse(1 / 3.f);
    system().renderGUI();
    // The flashing row is drawn last. Its colour stays white and just its alpha has gone down to
    // 0.
    EXPECT_EQ(renderer.getQuads().back().topLeftARGB, 0x00FFFFFFu) << "a third of a second";
}

TEST_F(ListboxTest, ForcedBarsTakeTheirRoomAtOnce) {
    // The three areas start at different corners, so the position of the letter tells which one is
    // in use.
    addLook("Test/Narrow", states("Enabled") + area("ItemRenderingArea") +
                               area("ItemRenderingAreaVScroll", 20, 0, 0, 0) +
                               area("ItemRenderingAreaHVScroll", 20, 10, 0, 0) + scrollbars());
    list->setLookNFeel("Test/Narrow");
    add("a");
    log.listen(list, {"VertScrollModeChanged", "HorzScrollModeChanged"});
    const struct {
        const char *property, *setting, *character, *event;
    } steps[] = {
        {"ForceVertScrollbar", "False", "0 0 10 20", ""},
        {"ForceVertScrollbar", "True", "20 0 30 20", "widget:VertScrollModeChanged"},
        {"ForceHorzScrollbar", "True", "20 10 30 30", "widget:HorzScrollModeChanged"},
        {"ForceHorzScrollbar", "True", "20 10 30 30", ""},
        {"ForceHorzScrollbar", "False", "20 0 30 20", "widget:HorzScrollModeChanged"},
        {"ForceVertScrollbar", "False", "0 0 10 20", "widget:VertScrollModeChanged"},
    };
    // The steps build on each other: the horizontal bar is forced while the vertical one is on,
    // which picks the area for both. Setting a value that is already set gives no event.
    for (const auto& step : steps) {
        list->setProperty(step.property, step.setting);
        EXPECT_EQ(drawn(), "Enabled(0 0 100 100) character(" + std::string(step.character) + ")");
        EXPECT_EQ(log.take(), step.event);
    }
}

}  // namespace
}  // namespace GUI
