/*
 * Checks a scrolling list that loads its rows page by page and puts a button for more below them.
 * Rows are added one at a time or all at once with Fill, and each gets its index in front of its
 * window names, so row 13 of "row.layout" is found as "13row". Filling again keeps the pages and
 * the scroll position, whereas ClearPane starts over. The later tests cover a change or loss of
 * the pane, rows that fail to load and rows that clear the list from their own handler.
 */
#include "game/shell/ui/ItemUnitPane.h"

#include "GUI/include/elements/PushButton.h"
#include "GUI/include/elements/ScrollablePane.h"
#include "GUI/include/elements/Scrollbar.h"
#include "tests/game/GameUi.h"

namespace {

class ItemUnitPaneTest : public GameUi {
protected:
    // Each row is 20 high, so positions are multiples of 20. The window with the button for more
    // uses index 0, hence "0more" and "0Button".
    ItemUnitPaneTest() {
        write("row.layout", R"(<Window Type="DefaultWindow" Name="row">
            <Property Name="UnifiedAreaRect" Value="{{0,0},{0,0},{0,100},{0,20}}"/></Window>)");
        write("showmore.layout", R"(<Window Type="DefaultWindow" Name="more">
            <Property Name="UnifiedAreaRect" Value="{{0,0},{0,0},{0,100},{0,20}}"/>
            <Window Type="GameLook/Button" Name="Button"/></Window>)");
        list.SetPane(add("DefaultWindow", "pane", {0, 0, 600, 900}));
    }

    void addRows(int from, int to) {
        for (int i = from; i <= to; ++i)
            list.AddItemUnit(std::make_unique<PaneItemUnit>(i, "row.layout"));
    }
    static float topOf(const GUI::String& name) { return find(name)->getYPosition().d_offset; }

    ItemUnitPane list;
};

TEST_F(ItemUnitPaneTest, ShowsPageByPage) {
    addRows(1, 20);
    EXPECT_TRUE(find("13row"));
    EXPECT_FALSE(find("14row"));
    EXPECT_TRUE(find("0more")->isVisible());
    // The first page holds 13 rows, which end at 260, and the button follows directly. After the
    // click, row 20 begins at 380 and nothing is left to load.
    EXPECT_EQ(topOf("0more"), 13 * 20);

    GUI::WindowEventArgs e(find("0Button"));
    e.window->fireEvent(GUI::PushButton::EventClicked, e);
    EXPECT_EQ(topOf("20row"), 19 * 20);
    EXPECT_FALSE(find("0more")->isVisible());

    list.ClearPane();
    EXPECT_FALSE(find("1row"));
    addRows(1, 14);
    EXPECT_EQ(topOf("1row"), 0);
    EXPECT_FALSE(find("14row")) << "begins with the first page again";
}

TEST_F(ItemUnitPaneTest, FillingItAgainKeepsItsPagesAndPlace) {
    GUI::Window* const pane = add("GameLook/List", "scroll", {0, 0, 600, 100});
    GUI::Scrollbar& bar = *static_cast<GUI::ScrollablePane*>(pane)->getVertScrollbar();
    list.SetPane(pane);
    std::vector<GUI::String> layouts(20, "row.layout");
    list.Fill<PaneItemUnit>(layouts);
    list.ShowNextPage();
    // Twenty rows of 20 in a pane of 100 can scroll as far as 300. With one row fewer the limit is
    // 280, so 200 remains a valid place.
    bar.setScrollPosition(200);

    layouts.pop_back();
    list.Fill<PaneItemUnit>(layouts);
    // Fill counts from 0: the last of 19 rows is "18row". It is on the second page, so finding it
    // shows that both pages are still open.
    EXPECT_TRUE(find("18row"));
    EXPECT_FALSE(find("19row"));
    EXPECT_EQ(bar.getScrollPosition(), 200);

    list.ClearPane();
    list.Fill<PaneItemUnit>(layouts);
    EXPECT_FALSE(find("13row"));
    EXPECT_EQ(bar.getScrollPosition(), 0);
}

TEST_F(ItemUnitPaneTest, GoesOnInANewPaneWhenTheOldOneHasGone) {
    addRows(1, 20);
    GUI::Window* const next = add("DefaultWindow", "next", {0, 0, 600, 900});
    EXPECT_EQ(find("0more")->getParent(), find("pane"));
    list.SetPane(next);
    EXPECT_EQ(find("0more")->getParent(), next);
    list.ClearPane();
    addRows(1, 2);
    // The new rows belong to the second pane, so the end of the first must not take them along.
    find("pane")->destroy();
    EXPECT_TRUE(find("1row"));
}

TEST_F(ItemUnitPaneTest, SaysThatThereIsNothingOnlyWhenItWasFilled) {
    // The list finds this note by the pane's name followed by "/empty". Fill with no rows shows
    // it, while ClearPane hides it although the list is empty then too.
    const GUI::Window* const note = add("DefaultWindow", "pane/empty", {0, 0, 600, 50});
    for (const size_t rows : {0, 1, 0}) {
        list.Fill<PaneItemUnit>(std::vector<GUI::String>(rows, "row.layout"));
        EXPECT_EQ(note->isVisible(), rows == 0);
    }
    list.ClearPane();
    EXPECT_FALSE(note->isVisible());
}

TEST_F(ItemUnitPaneTest, ScrollsToTheTopOfARowOnWhicheverPage) {
    GUI::Window* const pane = add("GameLook/List", "scroll", {0, 0, 600, 100});
    list.SetPane(pane);
    addRows(1, 40);
    const GUI::Scrollbar& bar = *static_cast<GUI::ScrollablePane*>(pane)->getVertScrollbar();
    // The argument counts from 0 while these rows are named from 1: 12 means "13row", the last of
    // the first page, so no further page is loaded. 15 means "16row" at 300, and 40 is one past
    // the end and changes nothing.
    list.ScrollTo(12);
    EXPECT_FALSE(find("14row")) << "the first page has it";
    list.ScrollTo(15);
    EXPECT_TRUE(find("0more")->isVisible());
    EXPECT_EQ(bar.getScrollPosition(), topOf("16row"));
    list.ScrollTo(40);
    EXPECT_EQ(bar.getScrollPosition(), topOf("16row")) << "there is no such row";
}

TEST_F(ItemUnitPaneTest, ABrokenRowLeavesNoGap) {
    list.m_fSpace = 2;
    list.AddItemUnit(std::make_unique<PaneItemUnit>(1, "missing.layout"));
    addRows(2, 2);
    list.AddItemUnit(std::make_unique<PaneItemUnit>(3, "missing.layout"));
    addRows(4, 5);
    EXPECT_EQ(topOf("2row"), 0);
    // The space is taken off the height, so the rows overlap: 20 - 2 puts each 18 below the last.
    // The two that can't be loaded take up neither height nor space.
    EXPECT_EQ(topOf("4row"), 18);
    EXPECT_EQ(topOf("5row"), 36);
}

TEST_F(ItemUnitPaneTest, RowsThatWereLoadedAtOnceAreShownAndGoWithThePane) {
    list.m_iFirstPageCount = 2;
    for (int i = 1; i <= 3; ++i)
        list.AddItemUnit(std::make_unique<PaneItemUnit>(i, "row.layout", true));
    EXPECT_EQ(topOf("2row"), 20);
    ASSERT_TRUE(find("3row"));
    // The third row has a window but no parent yet. The pane's end can't destroy it as a child, so
    // the list has to do that itself.
    EXPECT_FALSE(find("3row")->getParent()) << "beyond the page";
    find("pane")->destroy();
    EXPECT_FALSE(find("3row")) << "its name is free for the dialog that opens next";
}

// A row that fills its list anew when it is clicked.
struct RefillingRow : PaneItemUnit {
    RefillingRow(int index, ItemUnitPane& owner) : PaneItemUnit(index, "row.layout"), list(owner) {}
    // The base goes first, because the subscription needs the window.
    void InitSelf() override {
        PaneItemUnit::InitSelf();
        On(GetWindow(), GUI::Window::EventMouseClick, &RefillingRow::OnClick);
    }
    // ClearPane drops this very row while its handler runs, and new rows take over its window
    // names. The object must nevertheless outlive the call, since list and note are read
    // afterwards.
    bool OnClick(const GUI::EventArgs&) {
        list.ClearPane();
        for (int i = 1; i <= 2; ++i) list.AddItemUnit(std::make_unique<RefillingRow>(i, list));
        return note == "kept until the end of the frame";
    }
    ItemUnitPane& list;
    std::string note = "kept until the end of the frame";
};

TEST_F(ItemUnitPaneTest, ARowsHandlerMayClearTheList) {
    list.AddItemUnit(std::make_unique<RefillingRow>(1, list));
    // The second tap hits a row that the first one created, so new rows must listen as well. A
    // size of 2 shows that the old rows have gone.
    for (int taps = 0; taps < 2; ++taps) {
        tap(5, 5);
        frame(1);
        EXPECT_EQ(list.GetUnits().size(), 2u);
        EXPECT_TRUE(find("1row"));
        EXPECT_TRUE(find("2row"));
    }
}

}  // namespace
