/*
 * Checks a list whose rows are windows: how they are laid out, sorted, selected and scrolled, and
 * how they come and go. The fixture shows one list, and its helpers make rows and hand them over
 * one at a time. A test then acts through methods, properties or injected input, and compares the
 * rows, the drawn rectangles and the logged events with expected text. Taking from the log empties
 * it, so a test must take at the right moments to keep the events of its steps apart.
 */
#include "GUI/include/elements/ItemListbox.h"
#include "GUI/include/elements/Scrollbar.h"
#include "tests/GUI/elements/Lists.h"

namespace GUI {
namespace {

// The rows are 30 pixels high. The list leaves a margin of 10 pixels around them.
class ItemListTest : public Lists {
protected:
    // The look of the entries must be there before a row is made. The list is 100 x 120 pixels, so
    // the margin leaves an area of 80 x 100 for the rows. Three rows fit whole, and a fourth shows
    // its upper 10 pixels.
    ItemListTest() {
        addLook("Test/ItemEntry",
                states("Enabled SelectedEnabled") +
                    "<NamedArea name='ContentSize'><Area><Dim type='Width'><AbsoluteDim "
                    "value='50'/></Dim><Dim type='Height'><AbsoluteDim value='30'/></Dim></Area>"
                    "</NamedArea>");
        list = show<ItemListbox>(
            "GUI/ItemListbox", "Skin/ItemListbox",
            states("Frame") + states("Enabled") + area("ItemRenderArea", 10) + scrollbars());
        list->setHeight({0, 120});
        log.listen(list, {"ListItemsChanged", "SelectionChanged"});
    }
    // The new row has no parent yet. It gets its renderer and look first, so that a list can
    // measure it as soon as it is added.
    ItemEntry* make(const char* text) {
        auto* const item = static_cast<ItemEntry*>(windows().createWindow("GUI/ItemEntry"));
        item->setWindowRenderer("Skin/ItemEntry");
        item->setLookNFeel("Test/ItemEntry");
        item->setText(text);
        item->setSelectable(true);
        return item;
    }
    void fill(const char* letters) {
        // The temporary string lives until the end of the whole expression, so the pointer stays
        // valid while the row is made and added.
        for (; *letters; ++letters) list->addItem(make(std::string(1, *letters).c_str()));
        // Drops the events of the filling, so that a test finds just those of its own steps.
        log.take();
    }
    std::string rows() const {
        std::vector<ItemEntry*> items;
        for (size_t i = 0; i < list->getItemCount(); ++i)
            items.push_back(list->getItemFromIndex(i));
        return texts(items);
    }
    // Row 0 begins at y = 10, so the tap lands 10 pixels below the top of the row. This holds
    // while the list is not scrolled.
    void tapRow(int row) {
        tap(50, 20 + 30 * row);
        // Two taps in a row must not fall on the same moment.
        clock.advance(1);
    }

    ItemListbox* list;
};

TEST_F(ItemListTest, RowsStandBelowEachOtherInTheirArea) {
    fill("ab");
    // The rows ask for a width of 50 but are stretched to the 80 pixels of the area, from 10 to
    // 90.
    EXPECT_EQ(drawn(), "Enabled(0 0 100 120) Enabled(10 10 90 40) Enabled(10 40 90 70)");
    list->removeItem(list->getItemFromIndex(0));
    EXPECT_EQ(drawn(), "Enabled(0 0 100 120) Enabled(10 10 90 40)");
    EXPECT_EQ(log.take(), "widget:ListItemsChanged");
    list->setProperty("AutoResizeEnabled", "True");
    // One row of 30 and two margins of 10 make 50. With three rows it is 90 + 20 = 110. The width
    // stays as it was.
    EXPECT_EQ(list->getPixelSize(), Size(100, 50));
    fill("cd");
    EXPECT_EQ(list->getPixelSize(), Size(100, 110));
}

TEST_F(ItemListTest, ThePartsOfItsLookFollowItsSize) {
    addLook("Test/Edged", area("ItemRenderArea") + scrollbars() +
                              "<Child type='DefaultWindow' nameSuffix='edge'>" + inset(5, 6, 7, 8) +
                              "</Child>");
    list->setLookNFeel("Test/Edged");
    list->setSize({{0, 200}, {0, 150}});
    // The right and bottom insets count from the far edges: 200 - 7 = 193 and 150 - 8 = 142.
    EXPECT_EQ(areaOf(*list->getChild("widgetedge")), Rect(5, 6, 193, 142));
}

TEST_F(ItemListTest, ANewLookShowsTheRowsFromTheTop) {
    fill("abcdef");
    // Six rows are 180 pixels high and 100 are visible, so 30 lies within the scroll range of 80
    // and is not cut down.
    list->getVertScrollbar()->setScrollPosition(30);
    list->setLookNFeel("Test/Look");
    system().injectTimePulse(0);
    EXPECT_EQ(list->getVertScrollbar()->getScrollPosition(), 0);
    EXPECT_EQ(areaOf(*list->getItemFromIndex(0)).getPosition(), Vector2(10, 10));
    EXPECT_EQ(rows(), "a b c d e f ");
}

TEST_F(ItemListTest, ItsPaneMayBeDestroyed) {
    fill("ab");
    // Looks the pane up by name at each call, because it is destroyed and later made anew, which
    // would leave a stored pointer dangling.
    const auto pane = [] { return windows().findWindow("widget__auto_content_pane__"); };
    windows().destroyWindow(pane());
    system().renderGUI();
    EXPECT_EQ(rows(), "");
    // Without a pane the list still takes rows, and sorting, scrolling and destroying a row must
    // not reach for the pane that is gone.
    fill("cd");
    list->sortList();
    list->getVertScrollbar()->setScrollPosition(0.5f);
    windows().destroyWindow(list->getItemFromIndex(0));
    system().renderGUI();
    EXPECT_EQ(rows(), "d ");
    list->setLookNFeel("Test/Look");
    ASSERT_TRUE(pane());
    fill("e");
    // The new look brought a new pane. It holds one child, the row added after it was made, while
    // "d" came at a time without a pane.
    EXPECT_EQ(pane()->getChildCount(), 1u);
}

TEST_F(ItemListTest, AChildIsARowUntilItLeaves) {
    ItemEntry* const a = make("a");
    list->addChildWindow(a);
    EXPECT_TRUE(list->isItemInList(a));
    // The row is in the list already, so adding it again changes nothing, and the log holds one
    // event for both calls.
    list->addItem(a);
    EXPECT_EQ(log.take(), "widget:ListItemsChanged");

    auto* const other =
        static_cast<ItemListbox*>(windows().createWindow("GUI/ItemListbox", "other"));
    other->setWindowRenderer("Skin/ItemListbox");
    other->setLookNFeel("Test/Look");
    sheet->addChildWindow(other);
    // Adding the row to another list takes it out of the first. The log listens to the first list
    // alone, so the next event tells of the loss.
    other->addItem(a);
    EXPECT_EQ(rows(), "");
    EXPECT_EQ(log.take(), "widget:ListItemsChanged");
    EXPECT_EQ(other->getItemCount(), 1u);
    windows().destroyWindow(a);
    EXPECT_EQ(other->getItemCount(), 0u);
    // A window put straight into the pane counts as a row too.
    windows().getWindow("other__auto_content_pane__")->addChildWindow(make("b"));
    EXPECT_EQ(other->getItemCount(), 1u);

    fill("xyz");
    // The parent of a row is the pane. A muted window fires no events, so emptying the list must
    // not depend on being told by the pane.
    list->getItemFromIndex(0)->getParent()->setMutedState(true);
    list->resetList();
    EXPECT_EQ(rows(), "");
}

TEST_F(ItemListTest, ALayoutIsToldOnce) {
    list->beginInitialisation();
    list->setProperty("SortEnabled", "True");
    list->addChildWindow(make("b"));
    list->addChildWindow(make("a"));
    // During initialisation the rows are taken in silently. The end of it sorts them and reports
    // them with a single event.
    EXPECT_EQ(log.take(), "");
    list->endInitialisation();
    EXPECT_EQ(log.take(), "widget:ListItemsChanged");
    EXPECT_EQ(rows(), "a b ");
}

TEST_F(ItemListTest, RowsAreSortedByText) {
    fill("cab");
    for (const char* mode : {"Descending", "Ascending"}) {
        list->setProperty("SortMode", mode);
        EXPECT_EQ(rows(), "c a b ") << "sorting is off";
    }
    list->setProperty("SortEnabled", "True");
    EXPECT_EQ(rows(), "a b c ");
    EXPECT_EQ(areaOf(*list->getItemFromIndex(0)).d_top, 10);
    ItemEntry* const second = make("b");
    // While sorting is on, the text decides the place and the null position does not put the row
    // in front. It goes behind the "b" that is there: a, b, b gives index 2.
    list->insertItem(second, nullptr);
    EXPECT_EQ(list->getItemIndex(second), 2u);
    list->setProperty("SortMode", "Descending");
    EXPECT_EQ(rows(), "c b b a ");
    EXPECT_EQ(areaOf(*list->getItemFromIndex(0)).d_top, 10);
    // A changed text does not move the row by itself. It moves when the update asks for sorting,
    // and "0" comes before the letters, so it ends up last in descending order.
    list->getItemFromIndex(0)->setText("0");
    for (const bool resort : {false, true}) {
        list->handleUpdatedItemData(resort);
        EXPECT_EQ(rows(), resort ? "b b a 0 " : "0 b b a ");
    }
    list->getItemFromIndex(3)->setText("c");
    // Without a callback the user's order is the ascending one. Setting a callback sorts the rows
    // again at once.
    list->setProperty("SortMode", "UserSort");
    EXPECT_EQ(rows(), "a b b c ");
    list->setSortCallback([](const ItemEntry* a, const ItemEntry*) { return a->getText() == "b"; });
    EXPECT_EQ(rows(), "b b a c ");
}

TEST_F(ItemListTest, RowsAreFoundByText) {
    fill("ababc");
    list->removeItem(list->getItemFromIndex(4));
    EXPECT_EQ(list->findItemWithText("c"), nullptr);
    ItemEntry* const last = list->getItemFromIndex(3);
    // The search begins behind the given row, or at the top for null. In "a b a b" it finds index
    // 1, then index 3, then nothing.
    EXPECT_EQ(list->findItemWithText("b", nullptr), list->getItemFromIndex(1));
    EXPECT_EQ(list->findItemWithText("b", list->getItemFromIndex(1)), last);
    EXPECT_EQ(list->findItemWithText("b", last), nullptr);
    ItemEntry* const stranger = make("b");
    EXPECT_THROW(list->getItemIndex(stranger), InvalidRequestException);
    // A position that is not in the list is refused, and the rows stay as they were.
    EXPECT_THROW(list->insertItem(make("c"), stranger), InvalidRequestException);
    EXPECT_EQ(rows(), "a b a b ");
}

TEST_F(ItemListTest, RowsWithTheSameTextKeepTheirOrder) {
    fill("bcab");
    ItemEntry *const first = list->getItemFromIndex(0), *const last = list->getItemFromIndex(3);
    for (const char* mode : {"Ascending", "Descending"}) {
        // Sorting is switched off while the mode changes, so the rows are sorted once, from the
        // order they have. The second round starts from "a b b c", where simply reversing the rows
        // would swap the two equal ones.
        list->setSortEnabled(false);
        list->setProperty("SortMode", mode);
        list->setSortEnabled(true);
        EXPECT_LT(list->getItemIndex(first), list->getItemIndex(last)) << mode;
    }
    EXPECT_EQ(rows(), "c b b a ");
    list->setSortEnabled(false);
    // Without sorting, a row goes in front of the given one, and null means the very top.
    list->insertItem(make("x"), list->getItemFromIndex(2));
    list->insertItem(make("y"), nullptr);
    EXPECT_EQ(rows(), "y c b x b a ");
}

TEST_F(ItemListTest, ARowThatLeavesTakesOnlyItsOwnSelection) {
    fill("abcd");
    tapRow(1);
    log.take();
    ItemEntry* const selected = list->getItemFromIndex(1);
    // Tells whether the removed row is still alive. The pointer may be dangling by then, so it
    // serves only for the lookup.
    const auto remove = [this](size_t index) {
        ItemEntry* const item = list->getItemFromIndex(index);
        list->removeItem(item);
        return windows().isAlive(item);
    };
    EXPECT_FALSE(remove(0));
    EXPECT_EQ(list->getFirstSelectedItem(), selected);
    EXPECT_EQ(list->getSelectedCount(), 1u);
    // A row that its parent may not destroy survives its removal, but it still loses its place in
    // the selection.
    selected->setDestroyedByParent(false);
    EXPECT_TRUE(remove(0));
    EXPECT_EQ(list->getFirstSelectedItem(), nullptr);
    EXPECT_EQ(list->getSelectedCount(), 0u);
    EXPECT_THROW(list->getItemFromIndex(2), InvalidRequestException);
    EXPECT_THROW(list->isItemSelected(2), InvalidRequestException);

    // Two removals give two events. No SelectionChanged comes, although the second row was the
    // selected one.
    EXPECT_EQ(log.take(), "widget:ListItemsChanged widget:ListItemsChanged");
    // The second reset finds an empty list and stays silent.
    for (int time = 0; time < 2; ++time) list->resetList();
    EXPECT_EQ(log.take(), "widget:ListItemsChanged");
    EXPECT_EQ(drawn(), "Enabled(0 0 100 120)");
    EXPECT_EQ(list->getVertScrollbar()->getDocumentSize(), 0);
}

TEST_F(ItemListTest, ATapSelectsOrDeselects) {
    fill("abc");
    list->getItemFromIndex(2)->setSelectable(false);
    tapRow(1);
    EXPECT_EQ(rows(), "a *b c ");
    tapRow(0);
    EXPECT_EQ(rows(), "*a b c ");
    EXPECT_EQ(log.take(), "widget:SelectionChanged widget:SelectionChanged");
    // This row is not selectable, so the tap leaves the selection on "a". The next tap on "a" then
    // takes it away.
    tapRow(2);
    tapRow(0);
    EXPECT_EQ(rows(), "a b c ");
    EXPECT_EQ(list->getFirstSelectedItem(), nullptr);
    EXPECT_EQ(list->getNextSelectedItem(), nullptr);
    log.take();
    list->getItemFromIndex(1)->setProperty("Selected", "True");
    list->getItemFromIndex(0)->setProperty("Selected", "True");
    EXPECT_EQ(rows(), "*a b c ");
    EXPECT_EQ(log.take(), "widget:SelectionChanged widget:SelectionChanged");
}

TEST_F(ItemListTest, ManyRowsCanBeSelected) {
    fill("abcd");
    // The fourth row is tapped at y = 110, where the area of a list 120 pixels high already ends.
    list->setHeight({0, 200});
    list->setProperty("MultiSelect", "True");
    tapRow(0);
    hold(Key::LeftControl);
    tapRow(2);
    EXPECT_EQ(rows(), "*a b *c d ");
    EXPECT_EQ(list->getSelectedCount(), 2u);
    tapRow(2);
    EXPECT_EQ(rows(), "*a b c d ");
    tapRow(2);
    letGo(Key::LeftControl);
    hold(Key::LeftShift);
    // The range starts at the row selected last, "c", and not at the first selected one. What lies
    // outside it, here "a", is deselected.
    tapRow(3);
    letGo(Key::LeftShift);
    EXPECT_EQ(rows(), "a b *c *d ");
    // Without a key held, the tapped row becomes the sole selection, even if it was one of several
    // before.
    tapRow(3);
    EXPECT_EQ(rows(), "a b c *d ");
    log.take();
    list->clearAllSelections();
    EXPECT_EQ(rows(), "a b c d ");
    EXPECT_EQ(log.take(), "widget:SelectionChanged");
    // The ends may come in either order, and 5 is cut down to the last row, 3.
    list->selectRange(5, 2);
    EXPECT_EQ(rows(), "a b *c *d ");
    EXPECT_EQ(list->getFirstSelectedItem(), list->getItemFromIndex(2));
    EXPECT_EQ(list->getNextSelectedItem(), list->getItemFromIndex(2)) << "it starts with that row";
    // The start index is part of the search, but a start row given to getNextSelectedItemAfter is
    // not.
    EXPECT_EQ(list->getFirstSelectedItem(3), list->getItemFromIndex(3));
    EXPECT_EQ(list->getNextSelectedItemAfter(list->getItemFromIndex(0)), list->getItemFromIndex(2));
    list->getItemFromIndex(0)->setSelected(true);
    EXPECT_EQ(rows(), "*a b *c *d ");

    list->selectAllItems();
    EXPECT_EQ(rows(), "*a *b *c *d ");
    list->clearAllSelections();
    EXPECT_EQ(list->getFirstSelectedItem(), nullptr);
    EventLog keys;
    keys.listen(sheet, {"KeyDown"});
    // The letter alone selects nothing, and together with Control it selects all rows. In both
    // cases the key event goes on to the sheet.
    for (const bool control : {false, true}) {
        KeyEventArgs e(list);
        e.scancode = Key::A;
        e.sysKeys = control ? uint32_t(Control) : 0;
        list->onKeyDown(e);
        EXPECT_EQ(keys.take(), "sheet:KeyDown");
        EXPECT_EQ(rows(), control ? "*a *b *c *d " : "a b c d ");
    }
    list->clearAllSelections();
    list->setMultiSelectEnabled(false);
    // Selecting all rows does nothing while one row at most may be selected.
    list->selectAllItems();
    EXPECT_EQ(rows(), "a b c d ");
}

TEST_F(ItemListTest, ItScrollsByCodeAndWheel) {
    fill("abcdefgh");
    list->ensureItemIsVisibleVert(*list->getItemFromIndex(5));
    // Row 5 ends at 6 * 30 = 180, so the list scrolls just far enough to bring that edge to the
    // bottom of the visible 100 pixels.
    EXPECT_EQ(list->getVertScrollbar()->getScrollPosition(), 180 - 100);
    EXPECT_FALSE(list->getVertScrollbar()->isVisible());
    list->setProperty("ForceVertScrollbar", "True");
    list->handleUpdatedItemData();
    EXPECT_TRUE(list->getVertScrollbar()->isVisible());
    EXPECT_FALSE(list->getHorzScrollbar()->isVisible());
    list->setProperty("ForceHorzScrollbar", "True");
    list->handleUpdatedItemData();
    EXPECT_TRUE(list->getHorzScrollbar()->isVisible());
    tapRow(0);
    EXPECT_EQ(list->getDrawList().front(), list->getItemFromIndex(0)->getParent())
        << "the bars stay in front of the rows";
    slide(50, 50);
    EventLog outside;
    outside.listen(sheet, {"MouseWheel"});
    // The pointer must be over the list for it to get the wheel. The turn takes 30 off the
    // position of 80.
    system().injectMouseWheelChange(1);
    EXPECT_EQ(list->getVertScrollbar()->getScrollPosition(), 50);
    EXPECT_EQ(outside.take(), "") << "the wheel turns only the list";
}

// The rows are 50 pixels wide, and the list has room for 30.
TEST_F(ItemListTest, WideRowsScrollSideways) {
    list->setWidth({0, 50});
    fill("ab");
    list->getHorzScrollbar()->setScrollPosition(100);
    // The rows exceed the area by 50 - 30 = 20, so 100 is cut down to 20, which moves their left
    // edge from 10 to -10.
    EXPECT_EQ(list->getHorzScrollbar()->getScrollPosition(), 20);
    EXPECT_EQ(drawn(), "Enabled(0 0 50 120) Enabled(-10 10 40 40) Enabled(-10 40 40 70)");
    // A row wider than the area cannot be shown whole, so its left edge is what comes into view.
    list->ensureItemIsVisibleHorz(*list->getItemFromIndex(0));
    EXPECT_EQ(drawn(), "Enabled(0 0 50 120) Enabled(10 10 60 40) Enabled(10 40 60 70)");
}

}  // namespace
}  // namespace GUI
