/*
 * Checks a multi-column list from the side of its user and of its caller: the tests tap, drag and
 * call methods, then compare short strings. cells() prints the grid with its selection and
 * headings() the columns with their pixel ranges, while the shared log gathers the events of the
 * list until take() hands them over and empties it. The fixture builds the list on an inline look
 * and keeps pointers to the list and to its header. The header comes from the look, so a test that
 * changes the look has to fetch it again.
 */
#include "GUI/include/elements/MultiColumnList.h"

#include <gmock/gmock.h>

#include <functional>
#include <sstream>

#include "GUI/include/elements/Scrollbar.h"
#include "tests/GUI/elements/Lists.h"

namespace GUI {
namespace {

// The header is 300 x 20 pixels. The rows below it begin at y = 28 and are 33 pixels high.
class TableTest : public Lists {
protected:
    TableTest() {
        addLook("Test/ListHeader",
                "<Property name='SegmentWidgetType' value='GUI/ListHeaderSegment'/>" +
                    states("Enabled"));
        // The look asks for an ascending sort, but the list has to stay unsorted, as
        // ItsLookDoesNotSortIt checks. The header is a child 20 pixels high across the whole
        // width, and the items get the area below it.
        list = show<MultiColumnList>(
            "GUI/MultiColumnList", "Skin/MultiColumnList",
            "<Property name='SortDirection' value='Ascending'/>" + states("Enabled") +
                area("ItemRenderingArea", 0, 20, 0, 0) + scrollbars() +
                "<Child type='GUI/ListHeader' renderer='Skin/ListHeader' look='Test/ListHeader' "
                "nameSuffix='__auto_listheader__'><Area><Dim type='Width'><UnifiedDim scale='1' "
                "type='Width'/></Dim><Dim type='Height'><AbsoluteDim value='20'/></Dim></Area>"
                "</Child>");
        list->setSize({{0, 300}, {0, 200}});
        header = list->getListHeader();
        // Listening begins after the list has its look and size, so setting it up leaves nothing
        // in the log. ContentsChanged is not among these events; tests that want it listen for it
        // themselves.
        log.listen(list, {"SelectionChanged", "SelectRowChange", "SortColChanged", "SortDirChanged",
                          "ColMoved", "ColSized"});
    }
    // Adds columns of 100 pixels with the IDs 1, 2 and so on.
    void addColumns(const char* letters) {
        for (int id = 1; *letters; ++letters, ++id)
            list->addColumn(std::string(1, *letters), id, {0, 100});
        // The first column of a table also becomes its sort column, which sends SortColChanged.
        // Emptying the log keeps that out of the results of the tests.
        log.take();
    }
    // Adds a row, with one letter to a cell. A space leaves its cell empty. All items of the row
    // get the same ID.
    void addRow(const char* letters, uint32_t id = 0) {
        // The first item is placed by the column ID 1 and the others by their position, so the two
        // agree only while column 1 stands first. The text must hold at least one character,
        // because the loop below starts at the second.
        ListboxItem* const first = *letters == ' ' ? nullptr : makeItem(*letters, id);
        // A sorted table chooses the place of the row itself, so the remaining cells are filled at
        // the index it returns.
        const size_t row = list->addRow(first, 1);
        for (size_t column = 1; letters[column]; ++column)
            if (letters[column] != ' ') list->setItem(makeItem(letters[column], id), {row, column});
    }
    static ListboxItem* makeItem(char letter, uint32_t id) {
        return new ListboxTextItem(std::string(1, letter), id);
    }
    // The cells, with "/" after each row. An empty cell is "-", and a selected one begins with a
    // star.
    std::string cells() const {
        std::string all;
        for (size_t row = 0; row < list->getRowCount(); ++row, all += "/")
            for (size_t column = 0; column < list->getColumnCount(); ++column) {
                const ListboxItem* const item = list->getItemAtGridReference({row, column});
                all += !item
                           ? "-"
                           : (item->isSelected() ? "*" : "") + std::string(item->getText().c_str());
            }
        return all;
    }
    // Lists the columns from left to right, each as "a 0-100 ". The left edge is the offset of the
    // segment, which turns negative when the header is scrolled, as in "a -16-84 ".
    std::string headings() const {
        std::ostringstream all;
        for (const ListHeaderSegment* segment : header->getSegments()) {
            const float left = segment->getXPosition().d_offset;
            all << segment->getText() << " " << left << "-"
                << left + segment->getPixelSize().d_width << " ";
        }
        return all.str();
    }
    // Aims inside the cell: row 1, column 0 gives (50, 73), and that row spans y = 61 to 94. This
    // holds for columns of 100 pixels, rows of one line and a list that is not scrolled.
    void tapCell(size_t row, size_t column) { tap(100 * column + 50, 33 * row + 40); }
    void drag(float from, float to) {
        press(from, 10);
        // A drag begins only after the pointer has moved some way, so it passes through the middle
        // first. From 98 to 148 the stops are 123 and 148.
        slide((from + to) / 2, 10);
        slide(to, 10);
        release(to, 10);
    }

    MultiColumnList* list;
    ListHeader* header;
};

TEST_F(TableTest, ItsLookDoesNotSortIt) {
    EXPECT_EQ(list->getSortDirection(), ListHeaderSegment::None);
    EXPECT_EQ(list->getSortColumnID(), 0u);
    EXPECT_THROW(header->getSortSegment(), InvalidRequestException) << "there are no columns";
}

TEST_F(TableTest, ANewLookLeavesTheTableAsItIs) {
    addColumns("ab");
    addRow("xy", 1);
    addRow("vw", 2);
    list->setSortColumnByID(2);
    list->setSortDirection(ListHeaderSegment::Ascending);
    const std::string before = headings() + cells();
    list->setLookNFeel("Test/Look");
    // The header is a child made by the look, so it is fetched again before headings() uses it.
    header = list->getListHeader();
    system().injectTimePulse(0);
    EXPECT_EQ(headings() + cells(), before);
    EXPECT_EQ(list->getSortColumnID(), 2u);
    EXPECT_EQ(list->getSortDirection(), ListHeaderSegment::Ascending);
    list->moveColumn(0, 1);
    // The higher ID comes first in ascending order, so "vw" already stood above "xy" before the
    // move swapped the cells in each row.
    EXPECT_EQ(cells(), "wv/yx/");
}

TEST_F(TableTest, AFullHeaderPinsItsLastColumns) {
    for (const char* text : {"a", "b", "c"}) list->addColumn(text, 0, {0.4f, 0});
    // Three columns of 0.4 x 300 = 120 pixels would end at 360. The last one is cut to 58 pixels
    // instead, which keeps its right border inside the header at 298.
    EXPECT_EQ(headings(), "a 0-120 b 120-240 c 240-298 ");
}

TEST_F(TableTest, ATapOnAHeadingSorts) {
    addColumns("ab");
    addRow("x", 7);
    addRow("y", 3);
    addRow("z", 5);
    list->addRow();
    const auto tapHeading = [this](int column) {
        tap(100 * column + 50, 10);
        return cells();
    };
    tap(50, 10, RightButton);
    EXPECT_EQ(cells(), "x-/y-/z-/--/");
    // Sorting goes by item ID and not by text: y has 3, z has 5 and x has 7. The row without an
    // item comes before them all.
    EXPECT_EQ(tapHeading(0), "--/y-/z-/x-/") << "descending: the lowest number first";
    EXPECT_EQ(tapHeading(0), "x-/z-/y-/--/");
    tap(98, 10);  // on the border between two headings, which does not sort
    // In ascending order, ID 6 goes between x with 7 and z with 5.
    addRow("w", 6);
    EXPECT_EQ(cells(), "x-/w-/z-/y-/--/");
    EXPECT_EQ(log.take(), "widget:SortDirChanged widget:SortDirChanged");
    // handleUpdatedItemData() sorts again after the ID has changed, and x with ID 1 sinks below y
    // with 3.
    list->getItemAtGridReference({0, 0})->setID(1);
    list->handleUpdatedItemData();
    EXPECT_EQ(cells(), "w-/z-/y-/x-/--/");
    tapHeading(1);
    EXPECT_EQ(header->getSegments()[0]->getSortDirection(), ListHeaderSegment::None);
    // The new sort column starts at Descending although the first one stood at Ascending, and
    // SortColChanged is the only event sent for it.
    EXPECT_EQ(header->getSegments()[1]->getSortDirection(), ListHeaderSegment::Descending);
    EXPECT_EQ(log.take(), "widget:SortColChanged");
    // Losing the sort column makes column 0 the sort column and switches sorting off.
    list->removeColumn(1);
    EXPECT_EQ(list->getSortColumn(), 0u);
    EXPECT_EQ(header->getSortDirection(), ListHeaderSegment::None);
    // Rows outlive the last column: all five remain, and each has an empty cell in the new column.
    list->removeColumn(0);
    list->addColumn("new", 1, {0, 100});
    EXPECT_EQ(cells(), "-/-/-/-/-/");
    list->resetList();
    EXPECT_EQ(list->getRowCount(), 0u);
}

TEST_F(TableTest, HeadingsAreDragged) {
    addColumns("abc");
    addRow("xyz");
    // 8 pixels are too few for a drag, so this counts as a tap on a and sorts by it.
    drag(50, 58);
    EXPECT_EQ(headings(), "a 0-100 b 100-200 c 200-300 ") << "a tap that trembles";
    // Grabbed 2 pixels before its border at 100, the column grows by the 50 pixels that the
    // pointer moves.
    drag(98, 148);
    EXPECT_EQ(headings(), "a 0-150 b 150-250 c 250-350 ");
    // The pointer asks for 150 - 143 = 7 pixels, but 20 is the least width.
    drag(148, 5);
    EXPECT_EQ(headings(), "a 0-20 b 20-120 c 120-220 ");
    // Grabbed away from its border, the column is moved instead of sized. 230 lies past the last
    // heading, so a goes to the end.
    drag(10, 230);
    EXPECT_EQ(headings(), "b 0-100 c 100-200 a 200-220 ");
    EXPECT_EQ(cells(), "yzx/");
    drag(150, 50);
    EXPECT_EQ(cells(), "zyx/");
    press(150, 10);
    slide(50, 10);
    // The header ends at y = 20, so a release at 100 gives up the move.
    release(50, 100);
    EXPECT_EQ(cells(), "zyx/") << "it was dropped below the headings";
    EXPECT_EQ(list->getSortColumnID(), 1u) << "only the tap has sorted";
    list->setProperty("ColumnsMovable", "False");
    drag(150, 50);
    EXPECT_EQ(cells(), "zyx/");
}

TEST_F(TableTest, AColumnStaysWithinItsLimits) {
    addColumns("a");
    // The drag to 250 asks for 252 pixels and is held at 130. The drag back asks for 130 - 123 = 7
    // and is held at 20.
    header->getSegments()[0]->setMaxSize({{0, 130}, {1, 0}});
    drag(98, 250);
    EXPECT_EQ(headings(), "a 0-130 ");
    drag(128, 5);
    EXPECT_EQ(headings(), "a 0-20 ");
}

TEST_F(TableTest, ItsHeaderTellsOfItsColumns) {
    // A separate log is needed, as addColumns() empties the shared one.
    EventLog events;
    events.listen(*header, "header", {"SegmentAdded", "SegmentRemoved", "SegmentClicked"});
    addColumns("ab");
    EXPECT_EQ(events.take(), "header:SegmentAdded header:SegmentAdded");
    tap(50, 10);
    EXPECT_EQ(events.take(), "header:SegmentClicked");
    list->removeColumn(1);
    EXPECT_EQ(events.take(), "header:SegmentRemoved");
}

TEST_F(TableTest, ItsRowsFollowTheFinger) {
    addColumns("a");
    for (int row = 0; row < 20; ++row) addRow("x");
    system().renderGUI();
    press(50, 190);
    // The first 10 pixels only start the drag. From 180 to 150 the rows then scroll by 30.
    slide(50, 180);
    slide(50, 150);
    EXPECT_EQ(list->getVertScrollbar()->getScrollPosition(), 30);
    list->getVertScrollbar()->setDragScrollEnabled(false);
    slide(50, 120);
    EXPECT_EQ(list->getVertScrollbar()->getScrollPosition(), 30);
}

TEST_F(TableTest, WhatTheUserMayDoHoldsForNewColumnsToo) {
    list->setProperty("ColumnsSizable", "False");
    addColumns("abc");
    // With sizing off, a drag that starts at the border moves the heading instead, so a and b
    // change places.
    drag(98, 148);
    EXPECT_EQ(headings(), "b 0-100 a 100-200 c 200-300 ");
    list->setProperty("ColumnsSizable", "True");
    drag(98, 148);
    EXPECT_EQ(headings(), "b 0-150 a 150-250 c 250-350 ");
    list->setProperty("SortSettingEnabled", "False");
    EXPECT_FALSE(header->getSegments()[0]->isClickable());
    tap(50, 10);
    EXPECT_EQ(list->getSortDirection(), ListHeaderSegment::None);
    list->setProperty("ColumnsMovable", "False");
    // The new column takes over what was forbidden before it was added.
    list->addColumn("d", 4, {0, 50});
    EXPECT_FALSE(header->getSegments()[3]->isDragMovingEnabled());
    EXPECT_FALSE(header->getSegments()[3]->isClickable());
}

TEST_F(TableTest, HeadingsAreFound) {
    addColumns("abc");
    list->setColumnHeaderWidth(1, {0, 50});
    EXPECT_EQ(log.take(), "widget:ColSized");
    // A position past the end, here 9 with three columns in place, appends the column.
    header->insertColumn("d", 4, {0, 70}, 9);
    EXPECT_EQ(headings(), "a 0-100 b 100-150 c 150-250 d 250-320 ");
    EXPECT_EQ(header->getTotalSegmentsPixelExtent(), 320);
    EXPECT_EQ(list->getTotalColumnHeadersWidth(), UDim(0, 320));
    const ListHeaderSegment* const third = header->getSegments()[2];
    EXPECT_EQ(header->getSegmentFromID(3), third);
    EXPECT_EQ(header->getColumnFromID(3), 2u);
    EXPECT_EQ(header->getColumnWithText("c"), 2u);
    EXPECT_EQ(header->getColumnFromSegment(third), 2u);
    EXPECT_EQ(header->getPixelOffsetToSegment(third), 150);
    EXPECT_THROW(header->getColumnFromID(5), InvalidRequestException);
    EXPECT_THROW(header->getColumnWithText("e"), InvalidRequestException);
    EXPECT_THROW(header->getColumnFromSegment(nullptr), InvalidRequestException);
    EXPECT_THROW(header->getPixelOffsetToColumn(4), InvalidRequestException);
}

TEST_F(TableTest, ADoubleTapOnASplitterFitsTheColumnToItsItems) {
    addColumns("abc");
    // A row of empty cells, which the measuring of the widths has to pass over.
    addRow("   ");
    list->addRow(new ListboxTextItem("6 wide"), 2);
    log.listen(*header->getSegments()[1], "b", {"MouseDoubleClick"});
    // 198 is on the border between b and c, and the double tap fits the column to its left. The
    // text has 6 characters of 10 pixels each, so b becomes 60 wide.
    tap(198, 10);
    tap(198, 10);
    EXPECT_THAT(log.take(), testing::HasSubstr("b:MouseDoubleClick"));
    EXPECT_EQ(headings(), "a 0-100 b 100-160 c 160-260 ");
    list->autoSizeColumnHeader(2);
    EXPECT_EQ(headings(), "a 0-100 b 100-160 c 160-180 ") << "the least width of a column";
}

TEST_F(TableTest, ItsFontIsThatOfItsHeadings) {
    addColumns("ab");
    list->setFont(&addFont("other"));
    list->insertColumn("c", 3, {0, 100}, 0);
    // The first round checks the headings after the font change, with a column added since. The
    // second checks the headings under the new look.
    for (int look = 0; look < 2; ++look) {
        for (const ListHeaderSegment* segment : list->getListHeader()->getSegments())
            EXPECT_EQ(segment->getFont(), list->getFont()) << segment->getText();
        list->setLookNFeel("Test/Look");
    }
}

TEST_F(TableTest, ADragBeyondTheEndScrollsTheHeadings) {
    addColumns("abcd");
    press(50, 10);
    slide(100, 10);
    // The columns take 400 pixels and the header shows 300. Each move past its end scrolls by 8,
    // so 305 and 306 together give 16.
    slide(305, 10);
    slide(306, 10);
    EXPECT_EQ(header->getSegmentOffset(), 16);
    EXPECT_EQ(list->getHorzScrollbar()->getScrollPosition(), 16);
    EXPECT_EQ(headings(), "a -16-84 b 84-184 c 184-284 d 284-384 ");
    const auto offsetAt = [this](float x) {
        slide(x, 10);
        return header->getSegmentOffset();
    };
    // Inside the header a move scrolls nothing. Past the left edge each move goes back by 8, and
    // the offset stops at 0.
    EXPECT_EQ(offsetAt(150), 16);
    EXPECT_EQ(offsetAt(-1), 8);
    EXPECT_EQ(offsetAt(-2), 0);
    EXPECT_EQ(offsetAt(-3), 0);
}

TEST_F(TableTest, ThePointerShowsWhatADragDoes) {
    addColumns("ab");
    ListHeaderSegment* const first = header->getSegments()[0];
    first->setSizingCursorImage("paper", "picture");
    first->setMovingCursorImage("paper", "star");
    const auto cursorAt = [](float x, float y) -> std::string {
        slide(x, y);
        const Image* const image = MouseCursor::getSingleton().getImage();
        return image ? image->getName().c_str() : "";
    };
    EXPECT_EQ(cursorAt(50, 10), "");
    // The last 7 pixels of this heading, from 93 on, are for sizing.
    EXPECT_EQ(cursorAt(92, 10), "");
    EXPECT_EQ(cursorAt(93, 10), "picture");
    EXPECT_EQ(cursorAt(98, 100), "") << "below the heading";
    press(50, 10);
    // 12 pixels from the press are still a tap, and 13 are a drag.
    EXPECT_EQ(cursorAt(62, 10), "");
    EXPECT_EQ(cursorAt(63, 10), "star");
    slide(80, 12);
    // The offset counts from the press at (50, 10), not from the point where the drag took hold.
    EXPECT_EQ(first->getDragMoveOffset(), Vector2(30, 2));
    release(80, 12);
    EXPECT_EQ(cursorAt(50, 10), "");

    press(98, 10);
    slide(110, 10);
    EXPECT_EQ(headings(), "a 0-112 b 112-212 ");
    // Forbidding it stops even a sizing that is already under way.
    list->setProperty("ColumnsSizable", "False");
    slide(150, 10);
    EXPECT_EQ(headings(), "a 0-112 b 112-212 ") << "it has been forbidden meanwhile";
}

TEST_F(TableTest, WhatATapSelects) {
    addColumns("abc");
    addRow("abc");
    addRow("de ");
    const struct {
        const char* mode;
        const char* afterOne;
        // The cells after a tap on another cell, with the control key held. Not compared for the
        // modes "Nominated...Single", in which that tap clears the selection.
        const char* afterTwo;
    } cases[] = {
        {"RowSingle", "*a*b*c/de-/", "abc/*d*e-/"},
        {"RowMultiple", "*a*b*c/de-/", "*a*b*c/*d*e-/"},
        {"CellSingle", "a*bc/de-/", "abc/*de-/"},
        {"CellMultiple", "a*bc/de-/", "a*bc/*de-/"},
        {"NominatedColumnSingle", "a*bc/de-/", "a*bc/de-/"},
        {"NominatedColumnMultiple", "a*bc/de-/", "a*bc/de-/"},
        {"ColumnSingle", "a*bc/d*e-/", "*abc/*de-/"},
        {"ColumnMultiple", "a*bc/d*e-/", "*a*bc/*d*e-/"},
        {"NominatedRowSingle", "a*bc/de-/", "a*bc/de-/"},
        {"NominatedRowMultiple", "a*bc/de-/", "a*bc/de-/"},
    };
    // Cell (0, 1) lies in the nominated column 1 and also in row 0, the nominated row as long as
    // no other is set. Cell (1, 0) lies in neither, so in the nominated modes the second tap
    // selects nothing new.
    list->setNominatedSelectionColumn(1);
    for (const auto& c : cases) {
        SCOPED_TRACE(c.mode);
        list->setProperty("SelectionMode", c.mode);
        EXPECT_EQ(list->getProperty("SelectionMode"), c.mode);
        tapCell(0, 1);
        EXPECT_EQ(cells(), c.afterOne);
        hold(Key::LeftControl);
        tapCell(1, 0);
        letGo(Key::LeftControl);
        if (std::string(c.mode).find("Nominated") == std::string::npos ||
            std::string(c.mode).find("Multiple") != std::string::npos)
            EXPECT_EQ(cells(), c.afterTwo);
        else
            EXPECT_EQ(cells(), "abc/de-/");
        list->clearAllSelections();
    }
}

TEST_F(TableTest, ARangeNeverReachesToACellThatHasGone) {
    addColumns("ab");
    for (const char* row : {"ab", "cd", "ef"}) addRow(row);
    list->setProperty("SelectionMode", "CellMultiple");
    hold(Key::LeftShift);
    tapCell(0, 0);
    tapCell(1, 1);
    EXPECT_EQ(cells(), "*a*b/*c*d/ef/");
    // The removed row held d, the last cell tapped. Shift is still down, but the next tap has no
    // item to reach from and selects f alone.
    list->removeRow(1);
    tapCell(1, 1);
    EXPECT_EQ(cells(), "ab/e*f/");
    list->setNominatedSelectionRow(1);
    list->removeRow(0);
    EXPECT_EQ(list->getNominatedSelectionRow(), 0u);

    auto* const item = new ListboxTextItem("i", 0, nullptr, 0xFFFFFFFF, false, false);
    list->setItem(item, {0, 0});
    // f was the last cell tapped, so with shift held the range reaches from it to the new item.
    tapCell(0, 0);
    EXPECT_EQ(cells(), "*i*f/");
    // The last constructor argument leaves the item in the hands of the test, which deletes it
    // here. Its cell becomes empty, and no range can start from it any more.
    delete item;
    tapCell(0, 1);
    EXPECT_EQ(cells(), "-*f/");
}

TEST_F(TableTest, TheNominatedColumnAndRowStayTheSame) {
    addColumns("abcd");
    for (const char* row : {"abcd", "efgh", "ijkl", "mnop"}) addRow(row);
    // Nominating another column or row clears the selection, so a cell is selected first to have
    // something to clear.
    list->setItemSelectState({0, 0}, true);
    list->setNominatedSelectionColumn(2);
    EXPECT_EQ(list->getSelectedCount(), 0u);
    // Each change works on the columns that the one before has left. From a b c d the two
    // insertions give a b n c m d, with c at 3, and the last move leaves c b d n.
    const struct {
        const char* change;
        std::function<void()> make;
        size_t column;
    } cases[] = {
        {"inserted before it",
         [this] {
             list->insertColumn("n", 9, {0, 50}, 2);
         },
         3},
        {"inserted after it",
         [this] {
             list->insertColumn("m", 8, {0, 50}, 4);
         },
         3},
        {"removed before it", [this] { list->removeColumn(0); }, 2},
        {"removed after it", [this] { list->removeColumn(3); }, 2},
        {"moved over it", [this] { list->moveColumn(0, 2); }, 1},
        {"moved back", [this] { list->moveColumn(3, 1); }, 2},
        {"moved before it", [this] { list->moveColumn(0, 1); }, 2},
        {"moved itself", [this] { list->moveColumn(2, 0); }, 0},
        {"moved behind it", [this] { list->moveColumn(3, 1); }, 0},
    };
    for (const auto& c : cases) {
        c.make();
        EXPECT_EQ(list->getNominatedSelectionColumnID(), 3u) << c.change;
        EXPECT_EQ(list->getNominatedSelectionColumn(), c.column) << c.change;
    }
    EXPECT_EQ(cells(), "cbd-/gfh-/kjl-/onp-/");
    list->moveColumn(0, 1);
    // This time the nominated column itself goes, and the index falls back to 0.
    list->removeColumn(1);
    EXPECT_EQ(list->getNominatedSelectionColumn(), 0u);

    list->setItemSelectState({0, 0}, true);
    list->setNominatedSelectionRow(2);
    EXPECT_EQ(list->getSelectedCount(), 0u);
    list->removeRow(3);
    EXPECT_EQ(list->getNominatedSelectionRow(), 2u);
    // Removing a row above the nominated one lowers its index from 2 to 1. Removing the nominated
    // row itself sets the index to 0.
    list->removeRow(0);
    EXPECT_EQ(list->getNominatedSelectionRow(), 1u);
    list->removeRow(1);
    EXPECT_EQ(list->getNominatedSelectionRow(), 0u);
    list->setNominatedSelectionRow(1);
    list->resetList();
    EXPECT_EQ(list->getNominatedSelectionRow(), 0u);
}

TEST_F(TableTest, RowsComeAndGo) {
    addColumns("ab");
    EventLog contents;
    contents.listen(list, {"ContentsChanged"});
    // The document includes 8 pixels of space above the first row, which are taken off here.
    const auto heightOfRows = [this] { return list->getVertScrollbar()->getDocumentSize() - 8; };
    const auto told = [&] { return contents.take() == "widget:ContentsChanged"; };
    EXPECT_EQ(list->addRow(makeItem('m', 5), 2, 50), 0u);
    EXPECT_TRUE(told());
    EXPECT_EQ(list->insertRow(0, 10), 0u);
    EXPECT_TRUE(told());
    EXPECT_EQ(heightOfRows(), 33) << "an empty row has no height";
    EXPECT_EQ(list->insertRow(makeItem('k', 7), 1, 1, 70), 1u);
    // 99 is past the end, so the row is appended and gets the index 3.
    EXPECT_EQ(list->insertRow(99, 20), 3u);
    EXPECT_EQ(cells(), "--/k-/-m/--/");
    EXPECT_EQ(list->getRowWithID(70), 1u);
    EXPECT_EQ(list->getRowWithID(50), 2u);
    list->setRowID(2, 51);
    EXPECT_THROW(list->getRowWithID(50), InvalidRequestException);
    EXPECT_EQ(list->getRowID(2), 51u);
    EXPECT_EQ(heightOfRows(), 66);
    contents.take();
    list->removeRow(1);
    EXPECT_TRUE(told());
    EXPECT_EQ(heightOfRows(), 33);
    // A second line adds 20 pixels, so after the update the row is 53 high instead of 33.
    list->getItemAtGridReference({1, 1})->setText("m\nn");
    list->handleUpdatedItemData();
    EXPECT_EQ(heightOfRows(), 53);
    // No update is asked for this time, because the setItem() below measures the rows anew: 33 for
    // m and 33 for z.
    list->getItemAtGridReference({1, 1})->setText("m");

    auto* const kept = new ListboxTextItem("z", 0, nullptr, 0xFFFFFFFF, false, false);
    list->setItem(kept, {0, 1});
    EXPECT_EQ(heightOfRows(), 66);
    // In this drawing m stands at y = 61, below the row of z. Once z is deleted, its row has no
    // height, so the next drawing must no longer show m there.
    drawn();
    delete kept;
    EXPECT_EQ(cells(), "--/-m/--/");
    EXPECT_EQ(heightOfRows(), 33);
    EXPECT_THAT(drawn(), testing::Not(testing::HasSubstr("character(145 61")));
}

TEST_F(TableTest, ASortedTableChoosesThePlaceOfARow) {
    addColumns("ab");
    // Each number is both the text and the ID of its item, so the printed digits show what the
    // rows are sorted by.
    for (const auto& [first, second] : {std::pair(3, 1), {1, 2}, {2, 3}}) {
        const size_t row = list->addRow(makeItem('0' + first, first), 1, first);
        list->setItem(makeItem('0' + second, second), {row, 1});
    }
    list->setSortDirection(ListHeaderSegment::Descending);
    EXPECT_EQ(cells(), "12/23/31/");
    list->setSortColumnByID(2);
    EXPECT_EQ(cells(), "31/12/23/");
    // The requested position 0 gives way to the sort order: the new 2 goes behind the equal 2 of
    // the row "12".
    EXPECT_EQ(list->insertRow(makeItem('2', 2), 2, 0, 4), 2u);
    EXPECT_EQ(cells(), "31/12/-2/23/");
    EXPECT_EQ(list->insertRow(3, 5), 0u) << "an empty cell is less than any other";
    EXPECT_EQ(cells(), "--/31/12/-2/23/");
    EXPECT_EQ(list->getRowID(0), 5u);
    // The sort column is known by its ID, so it stays the same when the column before it goes and
    // its index falls from 1 to 0.
    list->removeColumn(0);
    EXPECT_EQ(list->getSortColumnID(), 2u);
    EXPECT_EQ(list->getSortDirection(), ListHeaderSegment::Descending);
    EXPECT_EQ(cells(), "-/1/2/2/3/");
}

TEST_F(TableTest, ItsRowsAreDrawnInTheirNewOrder) {
    addColumns("a");
    addRow("*", 1);
    addRow("x", 2);
    // The asterisk is drawn with the image "star" and x with "character", so the order of these
    // names in the drawing gives the order of the rows.
    const auto isStarFirst = [this] {
        const std::string images = drawn();
        return images.find("star") < images.find("character");
    };
    EXPECT_TRUE(isStarFirst());
    list->setSortDirection(ListHeaderSegment::Ascending);
    EXPECT_FALSE(isStarFirst());
    // The asterisk is at row 1 by now. ID 3 puts it ahead of x with 2 again, and the drawing has
    // to follow.
    list->getItemAtGridReference({1, 0})->setID(3);
    list->handleUpdatedItemData();
    EXPECT_TRUE(isStarFirst());
}

TEST_F(TableTest, ATapBelowTheRowsDeselects) {
    addColumns("a");
    addRow("x");
    tapCell(0, 0);
    EXPECT_EQ(log.take(), "widget:SelectionChanged");
    // 190 is below the only row, which ends at 61, but still inside the list. The second such tap
    // finds nothing selected and sends no event.
    tap(50, 190);
    EXPECT_EQ(cells(), "x/");
    EXPECT_EQ(log.take(), "widget:SelectionChanged");
    tap(50, 190);
    EXPECT_EQ(log.take(), "");
}

TEST_F(TableTest, ThePointerMarksItsRow) {
    addColumns("ab");
    addRow("ab");
    addRow("cd");
    const auto at = [this](float x, float y) {
        slide(x, y);
        const RowItem* const item = list->getItemAtPoint({x, y});
        return log.take() + (item ? " " + std::string(item->getText().c_str()) : "");
    };
    // The two rows meet at y = 61. Moving along one row sends no event, and the mark covers the
    // whole row, not just the cell under the pointer.
    EXPECT_EQ(at(50, 60), "widget:SelectRowChange a");
    EXPECT_EQ(at(150, 60), " b");
    EXPECT_EQ(at(150, 61), "widget:SelectRowChange d");
    EXPECT_TRUE(list->getItemAtGridReference({1, 0})->isMouseOn());
    // The columns end at x = 200, so here the pointer is level with the row but on no item.
    EXPECT_EQ(at(250, 61), "widget:SelectRowChange");
    EXPECT_FALSE(list->getItemAtGridReference({1, 0})->isMouseOn());
    addRow(" e");
    EXPECT_EQ(at(150, 100), "widget:SelectRowChange e");
    EXPECT_EQ(at(50, 100), "widget:SelectRowChange") << "the cell is empty";
}

TEST_F(TableTest, SearchesGoRowByRow) {
    addColumns("ab");
    addRow("xy");
    addRow("yx");
    const auto cell = [this](size_t row, size_t column) {
        return list->getItemAtGridReference({row, column});
    };
    EXPECT_EQ(list->findListItemWithText("x", nullptr), cell(0, 0));
    // A search begins after the given item, or at the first cell for nullptr, and does not wrap
    // around at the end.
    EXPECT_EQ(list->findListItemWithText("x", cell(0, 0)), cell(1, 1));
    EXPECT_EQ(list->findListItemWithText("x", cell(1, 1)), nullptr);
    EXPECT_EQ(list->findColumnItemWithText("x", 1, nullptr), cell(1, 1));
    EXPECT_EQ(list->findColumnItemWithText("x", 0, cell(0, 0)), nullptr);
    EXPECT_EQ(list->findRowItemWithText("x", 0, nullptr), cell(0, 0));
    EXPECT_EQ(list->findRowItemWithText("x", 0, cell(0, 0)), nullptr);
    EXPECT_TRUE(list->isListboxItemInList(cell(1, 1)));
    EXPECT_TRUE(list->isListboxItemInRow(cell(1, 0), 1));
    EXPECT_FALSE(list->isListboxItemInRow(cell(1, 0), 0));
    list->setSelectionMode(MultiColumnList::CellMultiple);
    for (const size_t row : {0, 1}) list->setItemSelectState({row, 1}, true);
    EXPECT_EQ(list->getFirstSelectedItem(), cell(0, 1));
    EXPECT_EQ(list->getNextSelected(cell(0, 1)), cell(1, 1));
    EXPECT_EQ(list->getNextSelected(cell(1, 1)), nullptr);
    const ListboxTextItem stranger("x");
    EXPECT_FALSE(list->isListboxItemInList(&stranger));
    // The starting item has to belong to the list. A stranger is refused even though its text
    // would match.
    EXPECT_THROW(list->findListItemWithText("x", &stranger), InvalidRequestException);
    EXPECT_THROW(list->getItemColumnIndex(&stranger), InvalidRequestException);
    EXPECT_THROW(list->setSelectionMode(MultiColumnList::SelectionModeCount),
                 InvalidRequestException);
}

TEST_F(TableTest, RefusesRowsAndColumnsThatItDoesNotHave) {
    addColumns("ab");
    addRow("xy");
    const std::function<void()> calls[] = {
        [this] { list->removeRow(1); },
        [this] { list->setRowID(1, 5); },
        [this] { list->getRowID(1); },
        [this] { list->getHighestRowItemHeight(1); },
        [this] { list->isListboxItemInRow(nullptr, 1); },
        [this] { list->findRowItemWithText("x", 1, nullptr); },
        [this] { list->removeColumn(2); },
        [this] { list->moveColumn(2, 0); },
        [this] { list->getWidestColumnItemWidth(2); },
        [this] { list->isListboxItemInColumn(nullptr, 2); },
        [this] { list->findColumnItemWithText("x", 2, nullptr); },
    };
    // The number shown on a failure is the index of the call in the array.
    for (const auto& call : calls) EXPECT_THROW(call(), InvalidRequestException) << &call - calls;
    // The first cell is past the last row, the second past the last column.
    for (const MCLGridRef& cell : {MCLGridRef{1, 0}, MCLGridRef{0, 2}}) {
        EXPECT_THROW(list->setItem(nullptr, cell), InvalidRequestException);
        EXPECT_THROW(list->getItemAtGridReference(cell), InvalidRequestException);
        EXPECT_THROW(list->setItemSelectState(cell, true), InvalidRequestException);
    }
    EXPECT_EQ(cells(), "xy/");
}

TEST_F(TableTest, LayoutsHoldTheColumns) {
    list->setProperty("ColumnHeader", "text:Name width:{0.5,0} id:3");
    // Level gives neither a width nor an ID and comes out 99 pixels wide, which is 0.33 of 300.
    list->setProperty("ColumnHeader", "text:Level");
    list->setProperty("RowCount", "5");
    EXPECT_EQ(headings(), "Name 0-150 Level 150-249 ");
    list->addColumn("Age", 7, {0, 50});
    list->removeColumn(1);
    list->moveColumn(1, 0);
    list->setSortColumnByID(3);
    list->setNominatedSelectionColumnID(3);
    const std::string xml = layoutOf(*list);
    // The columns are written in their present order, ahead of the properties that refer to them
    // by ID. The rows, the removed column and the windows of the headings must not appear.
    EXPECT_THAT(xml, testing::HasSubstr(R"(
        <Property Name="ColumnHeader" Value="text:Age width:{0,50} id:7" />
        <Property Name="ColumnHeader" Value="text:Name width:{0.5,0} id:3" />
        <Property Name="SortColumnID" Value="3" />
        <Property Name="NominatedSelectionColumnID" Value="3" />
        <AutoWindow )"));
    for (const char* name : {"RowCount", "Level", "__auto_seg_"})
        EXPECT_EQ(xml.find(name), std::string::npos) << name;
}

TEST_F(TableTest, RowsLieOnBrushes) {
    addColumns("ab");
    addRow("ab");
    addRow("c ");
    list->setProperty("SelectionMode", "CellSingle");
    list->setItemSelectState({0, 1}, true);
    // The second round draws again after invalidate() and has to give the same. A brush begins 8
    // pixels above the text of its row and spans the list, not just its columns. One selected cell
    // is enough to give the whole row the selection brush. The header is drawn last, after the
    // rows.
    for (int time = 0; time < 2; ++time) {
        EXPECT_EQ(
            drawn(),
            "Enabled(0 0 300 200) SelectionBrushLeft(1 20 3 56) SelectionBrushMiddle(3 20 297 56) "
            "SelectionBrushRight(297 20 299 56) character(45 28 55 48) character(145 28 155 48) "
            "NormalBrushLeft(1 53 3 89) NormalBrushMinddle(3 53 296 89) "
            "NormalBrushRight(296 53 299 89) character(45 61 55 81) Enabled(0 0 300 20)");
        list->invalidate();
    }
    list->clearAllSelections();
    EXPECT_THAT(drawn(), testing::Not(testing::HasSubstr("SelectionBrush")));
    // The brush images are looked up when the renderer is attached, so a missing one is reported
    // there and not at the first drawing.
    ImagesetManager::getSingleton().get("component").undefineImage("NormalBrushLeft");
    EXPECT_THROW(make("other", sheet, Rect(), "GUI/MultiColumnList")
                     ->setWindowRenderer("Skin/MultiColumnList"),
                 UnknownObjectException);
}

TEST_F(TableTest, ARowIsDrawnUntilItsLastLineIsOutOfSight) {
    addColumns("a");
    list->addRow(new ListboxTextItem("1\n2\n3"), 1);
    for (int row = 0; row < 10; ++row) addRow("x");
    // Scrolled by 50, the three lines begin at -22, -2 and 18. The last one is cut at 20, the
    // lower edge of the header, and has to be drawn although the row itself begins far above.
    list->getVertScrollbar()->setScrollPosition(50);
    EXPECT_THAT(drawn(), testing::HasSubstr("character(45 20 55 38)"));
}

TEST_F(TableTest, ItsHeadingsScrollWithItsCells) {
    addColumns("abcd");
    for (int row = 0; row < 10; ++row) addRow("x  y");
    list->setProperty("ForceVertScrollbar", "True");
    EXPECT_TRUE(list->getVertScrollbar()->isVisible());
    EXPECT_FALSE(list->getHorzScrollbar()->isVisible());
    // The position can be set while the scrollbar is hidden. At 47 the text of a moves from 45 to
    // -2 and is cut at 0, and that of d moves from 345 to 298 and is cut at 300.
    list->getHorzScrollbar()->setScrollPosition(47);
    list->getVertScrollbar()->setScrollPosition(33);
    EXPECT_EQ(headings(), "a -47-53 b 53-153 c 153-253 d 253-353 ");
    EXPECT_THAT(drawn(), testing::HasSubstr("character(0 28 8 48) character(298 28 300 48)"));
    // The scroll positions are added to the point: 260 + 47 = 307 is in column 3, and 30 + 33 = 63
    // is in row 1.
    EXPECT_EQ(list->getItemAtPoint({260, 30}), list->getItemAtGridReference({1, 3}));
    EXPECT_TRUE(list->isListboxItemInColumn(list->getItemAtGridReference({1, 3}), 3));
    EXPECT_FALSE(list->isListboxItemInColumn(list->getItemAtGridReference({1, 3}), 0));
    header->setColumnWidth(3, {0, 40});
    EXPECT_EQ(list->getHorzScrollbar()->getDocumentSize(), 340);
    EventLog contents;
    contents.listen(list, {"ContentsChanged"});
    list->resetList();
    EXPECT_EQ(contents.take(), "widget:ContentsChanged");
    EXPECT_EQ(list->getVertScrollbar()->getDocumentSize(), 8);
}

TEST_F(TableTest, ARowLosesItsMarkWithTheItemUnderThePointer) {
    addColumns("ab");
    addRow("ab");
    slide(50, 40);
    // This replaces the item under the pointer. When the pointer then leaves, the mark on b has to
    // go although the item it came from is no longer there.
    list->setItem(makeItem('c', 0), {0, 0});
    slide(50, 150);
    EXPECT_FALSE(list->getItemAtGridReference({0, 1})->isMouseOn());
}

TEST_F(TableTest, ItsItemsMayOutliveIt) {
    // The item lies on the stack, so its last argument tells the list not to delete it. After the
    // list has gone, the item must not point to it any more.
    ListboxTextItem kept("a", 0, nullptr, 0xFFFFFFFF, false, false);
    addColumns("a");
    list->addRow(&kept, 1);
    windows().destroyWindow(list);
    system().renderGUI();
    EXPECT_EQ(kept.getOwnerWindow(), nullptr);
}

TEST_F(TableTest, AnItemThatIsTakenPushesNoOtherOut) {
    addColumns("ab");
    addRow("ab");
    ListboxItem* const taken = list->getItemAtGridReference({0, 0});
    // An item that the table already holds is not placed a second time: b keeps its cell, and
    // addRow() adds its row without an item.
    list->setItem(taken, {0, 1});
    list->addRow(taken, 1);
    EXPECT_EQ(cells(), "ab/--/");
    list->setItem(nullptr, {0, 1});
    EXPECT_EQ(cells(), "a-/--/");
}

TEST_F(TableTest, TheLastRowCanBeSeenWhole) {
    addColumns("a");
    for (int row = 0; row < 10; ++row) addRow("x");
    // The position is cut to the furthest possible: 8 + 10 x 33 = 338 pixels less the 180 visible
    // ones gives 158. The last row then begins at 28 + 297 - 158 = 167 and ends with the list at
    // 200.
    list->getVertScrollbar()->setScrollPosition(1000);
    const ListboxItem* const last = list->getItemAtGridReference({9, 0});
    EXPECT_NE(list->getItemAtPoint({50, 166}), last);
    EXPECT_EQ(list->getItemAtPoint({50, 168}), last);
}

TEST_F(TableTest, TellsOfEachChangeOnce) {
    // These come on top of the events that the fixture already listens for.
    log.listen(list, {"SelectModeChanged", "NomSelColChanged", "NomSelRowChanged",
                      "VertBarModeChanged", "HorzBarModeChanged", "ContentsChanged"});
    using List = MultiColumnList;
    // The steps build on one another, so their order matters. Each gives the exact events in their
    // order and the cells that it leaves. No events are expected where a step sets what is already
    // set or changes nothing.
    const struct {
        std::function<void()> change;
        const char *events, *cells;
    } steps[] = {
        {[this] {
             list->addColumn("a", 1, {0, 100});
         },
         "SortColChanged ContentsChanged", ""},
        {[this] {
             list->insertColumn("b", 5, {0, 60}, 0);
         },
         "ContentsChanged", ""},
        {[this] { list->addRow(makeItem('x', 3), 1, 7); }, "ContentsChanged", "-x/"},
        {[this] { list->insertRow(makeItem('z', 2), 5, 0, 8); }, "ContentsChanged ContentsChanged",
         "z-/-x/"},
        {[this] { list->insertRow(1, 9); }, "ContentsChanged", "z-/--/-x/"},
        {[this] {
             list->setItemSelectState({2, 1}, true);
         },
         "SelectionChanged", "z-/--/-*x/"},
        {[this] {
             list->setItemSelectState({2, 1}, true);
         },
         "", "z-/--/-*x/"},
        {[this] {
             list->setItemSelectState({2, 1}, false);
         },
         "SelectionChanged", "z-/--/-x/"},
        {[this] {
             list->setItemSelectState({2, 1}, true);
         },
         "SelectionChanged", "z-/--/-*x/"},
        {[this] { list->setNominatedSelectionRow(2); }, "SelectionChanged NomSelRowChanged",
         "z-/--/-x/"},
        {[this] { list->setNominatedSelectionRow(2); }, "", "z-/--/-x/"},
        {[this] {
             list->setItemSelectState({0, 0}, true);
         },
         "SelectionChanged", "*z-/--/-x/"},
        {[this] { list->setSelectionMode(List::NominatedRowSingle); },
         "SelectionChanged SelectModeChanged", "z-/--/-x/"},
        {[this] { list->setSelectionMode(List::NominatedRowSingle); }, "", "z-/--/-x/"},
        {[this] {
             // Row 0 is not the nominated row, which is 2, so in this mode its cell cannot be
             // selected.
             list->setItemSelectState({0, 0}, true);
         },
         "", "z-/--/-x/"},
        {[this] {
             list->setItemSelectState({2, 1}, true);
         },
         "SelectionChanged", "z-/--/-*x/"},
        {[this] { list->setNominatedSelectionColumn(0); }, "SelectionChanged NomSelColChanged",
         "z-/--/-x/"},
        {[this] { list->setShowVertScrollbar(true); }, "VertBarModeChanged", "z-/--/-x/"},
        {[this] { list->setShowHorzScrollbar(true); }, "HorzBarModeChanged", "z-/--/-x/"},
        {[this] { list->setSortColumnByID(5); }, "SortColChanged", "z-/--/-x/"},
        {[this] { list->setSortDirection(ListHeaderSegment::Ascending); }, "SortDirChanged",
         "z-/--/-x/"},
        {[this] { list->autoSizeColumnHeader(1); }, "ColSized", "z-/--/-x/"},
        {[this] { list->moveColumn(0, 1); }, "ColMoved", "-z/--/x-/"},
        {[this] { list->removeRow(1); }, "ContentsChanged", "-z/x-/"},
        {[this] { list->removeColumn(0); }, "ContentsChanged", "z/-/"},
        {[this] { list->resetList(); }, "ContentsChanged", ""},
        {[this] { list->resetList(); }, "", ""},
    };
    for (const auto& step : steps) {
        step.change();
        std::string events = log.take();
        // Each event carries its source in front. Cutting the 7 characters of "widget:" leaves the
        // bare names.
        for (size_t at; (at = events.find("widget:")) != std::string::npos;) events.erase(at, 7);
        EXPECT_EQ(events, step.events) << &step - steps;
        EXPECT_EQ(cells(), step.cells) << &step - steps;
    }
    // resetList() has removed the rows only, and column b keeps its width.
    EXPECT_EQ(headings(), "b 0-60 ");
}

TEST_F(TableTest, RowsAreFoundByTheirNumbers) {
    addColumns("ab");
    for (const uint32_t id : {7, 9, 8}) list->addRow(id);
    list->setNominatedSelectionRow(2);
    EXPECT_EQ(list->getRowWithID(8), 2u);
    // The nominated row is the one with ID 8. Both lookups have to follow it from index 2 to 1.
    list->removeRow(0);
    EXPECT_EQ(list->getNominatedSelectionRow(), 1u);
    EXPECT_EQ(list->getRowWithID(8), 1u);
    // The new ID takes the place of 9, which is then no longer found.
    list->setRowID(0, 5);
    EXPECT_EQ(list->getRowID(0), 5u);
    EXPECT_THROW(list->getRowWithID(9), InvalidRequestException);
}

}  // namespace
}  // namespace GUI
