/*
 * Keeps a table of item pointers under a header and lets the user select from it. The work is
 * split: the header child holds the columns' IDs and widths and the sort column and direction,
 * while the list holds the rows, the selection mode and the nominated row and column. Column and
 * sort functions therefore mostly pass straight through getListHeader(), and the header must exist
 * before they are called. Changes in the header come back through the private handle...() methods.
 * Cells are addressed by index, and IDs are turned into an index first.
 */
#pragma once

#include <vector>

#include "GUI/include/elements/ListboxItem.h"
#include "GUI/include/elements/ListHeader.h"
#include "GUI/include/elements/RowView.h"

namespace GUI {

// The position of a cell in a multi-column list. Positions are ordered by row, then by column.
struct MCLGridRef {
    // The order of the fields matters: setItem() builds a position as {row, column}, so swapping
    // them would exchange rows and columns without a compiler error.
    size_t row = 0;
    size_t column = 0;

    bool operator==(const MCLGridRef& r) const { return row == r.row && column == r.column; }
    bool operator!=(const MCLGridRef& r) const { return !(*this == r); }
    // The column counts only within the same row: {1, 5} is less than {2, 0}, and {2, 0} is less
    // than {2, 3}. The operators below, all but derived from this one, stay consistent if the
    // order changes.
    bool operator<(const MCLGridRef& r) const {
        return row < r.row || (row == r.row && column < r.column);
    }
    bool operator>(const MCLGridRef& r) const { return r < *this; }
    // Equal positions pass, since neither is less than the other: for {1, 2} and {1, 2}, r < *this
    // is false and the result is true.
    bool operator<=(const MCLGridRef& r) const { return !(r < *this); }
    bool operator>=(const MCLGridRef& r) const { return !(*this < r); }
};

// A table with a header and rows of cells. A cell holds one item or is empty. Depending on the
// mode, the user selects cells, rows or columns, one or several at a time. Most functions throw if
// the list does not have the given position, ID or item.
class MultiColumnList : public RowView {
public:
    // The modes come in pairs, with the Single one even and the Multiple one odd.
    // SelectionModeCount is no mode: it is 10, the number of modes before it, and stays right only
    // if new modes are added ahead of it.
    enum SelectionMode {
        RowSingle,
        RowMultiple,
        CellSingle,
        CellMultiple,
        NominatedColumnSingle,
        NominatedColumnMultiple,
        ColumnSingle,
        ColumnMultiple,
        NominatedRowSingle,
        NominatedRowMultiple,
        SelectionModeCount
    };
    using SortDirection = ListHeaderSegment::SortDirection;

    static inline const String EventNamespace{"MultiColumnList"};
    static inline const String WidgetTypeName{"GUI/MultiColumnList"};
    static inline const String ListHeaderNameSuffix{"__auto_listheader__"};
    // Some texts differ from the names of their constants, as "SelectModeChanged" does here. Code
    // that subscribes with a plain string needs the text.
    static inline const String EventSelectionModeChanged{"SelectModeChanged"};
    static inline const String EventNominatedSelectColumnChanged{"NomSelColChanged"};
    static inline const String EventNominatedSelectRowChanged{"NomSelRowChanged"};
    static inline const String EventVertScrollbarModeChanged{"VertBarModeChanged"};
    static inline const String EventHorzScrollbarModeChanged{"HorzBarModeChanged"};
    static inline const String EventSelectionChanged{"SelectionChanged"};
    static inline const String EventListContentsChanged{"ContentsChanged"};
    static inline const String EventSortColumnChanged{"SortColChanged"};
    static inline const String EventSortDirectionChanged{"SortDirChanged"};
    static inline const String EventListColumnSized{"ColSized"};
    static inline const String EventListColumnMoved{"ColMoved"};
    // Fired when the pointer reaches or leaves an item, but not when it moves between two items of
    // the same row.
    static inline const String EventSelectRowChange{"SelectRowChange"};

    MultiColumnList(const String& type, const String& name);
    // Destroying the rows frees the vectors of pointers but not the items they point to, so
    // cleaning up items takes code of its own.
    ~MultiColumnList() override;

    // Returns a changeable header even from a const list. The inline functions below use the
    // result without testing it for null.
    ListHeader* getListHeader() const;
    Rect getListRenderArea() const;  // relative to the window

    // --- Columns
    size_t getColumnCount() const { return getListHeader()->getColumnCount(); }
    void addColumn(const String& text, uint32_t id, const UDim& width);
    void insertColumn(const String& text, uint32_t id, const UDim& width, size_t position);
    void removeColumn(size_t column);
    // Looks up the column's present index first. An index is good only until columns are moved or
    // removed, while the ID stays with the header segment.
    void removeColumnWithID(uint32_t id) { removeColumn(getColumnWithID(id)); }
    void moveColumn(size_t column, size_t position);
    void moveColumnWithID(uint32_t id, size_t position) {
        moveColumn(getColumnWithID(id), position);
    }
    uint32_t getColumnID(size_t column) const { return getHeaderSegmentForColumn(column)->getID(); }
    size_t getColumnWithID(uint32_t id) const { return getListHeader()->getColumnFromID(id); }
    size_t getColumnWithHeaderText(const String& text) const {
        return getListHeader()->getColumnWithText(text);
    }
    ListHeaderSegment* getHeaderSegmentForColumn(size_t column) const {
        return getListHeader()->getSegmentFromColumn(column);
    }
    UDim getColumnHeaderWidth(size_t column) const {
        return getListHeader()->getColumnWidth(column);
    }
    void setColumnHeaderWidth(size_t column, const UDim& width) {
        getListHeader()->setColumnWidth(column, width);
    }
    UDim getTotalColumnHeadersWidth() const;
    void autoSizeColumnHeader(size_t column);  // as wide as the widest item, at least 20 pixels
    float getWidestColumnItemWidth(size_t column) const;

    // --- Rows. A sorted list puts each new row in its place, and returns the row's index.
    size_t getRowCount() const { return d_rows.size(); }
    // Passes a null item, so the row starts without content and setItem() can fill its cells
    // later. The 0 in the middle stands in the place of a column ID, not of an index.
    size_t addRow(uint32_t rowID = 0) { return addRow(nullptr, 0, rowID); }
    size_t addRow(ListboxItem* item, uint32_t columnID, uint32_t rowID = 0);
    size_t insertRow(size_t position, uint32_t rowID = 0);
    // Column ID and position are both integers, so swapped arguments compile. Use the returned
    // index for later calls such as setItem(): in a sorted list, a row requested at position 0 may
    // end up elsewhere.
    size_t insertRow(ListboxItem* item, uint32_t columnID, size_t position, uint32_t rowID = 0);
    void removeRow(size_t row);
    void resetList();
    uint32_t getRowID(size_t row) const;
    void setRowID(size_t row, uint32_t id);
    // Row IDs need not be unique. Rows added without one all have ID 0, so searching for 0 cannot
    // tell them apart.
    size_t getRowWithID(uint32_t id) const;
    float getHighestRowItemHeight(size_t row) const;
    float getTotalRowsHeight() const;

    // --- Cells
    ListboxItem* getItemAtGridReference(const MCLGridRef& cell) const;  // null if the cell is empty
    void setItem(ListboxItem* item, const MCLGridRef& cell);
    // Takes the column before the row, the reverse of MCLGridRef. If the column with ID 7 is at
    // index 1, setItem(item, 7, 3) fills the cell {3, 1}.
    void setItem(ListboxItem* item, uint32_t columnID, size_t row) {
        setItem(item, {row, getColumnWithID(columnID)});
    }
    // The position holds only until rows or columns move. Keep the item rather than the position
    // across a sort, and ask again.
    MCLGridRef getItemGridReference(const ListboxItem* item) const;
    size_t getItemRowIndex(const ListboxItem* item) const;
    size_t getItemColumnIndex(const ListboxItem* item) const;
    bool isListboxItemInList(const ListboxItem* item) const;
    bool isListboxItemInColumn(const ListboxItem* item, size_t column) const;
    bool isListboxItemInRow(const ListboxItem* item, size_t row) const;
    ListboxItem* getItemAtPoint(const Vector2& point) const;  // point: relative to the window
    void handleUpdatedItemData();                             // call it after changing items

    // The next match after `start`, or the first one if `start` is null. Null if there is no match.
    ListboxItem* findColumnItemWithText(const String& text, size_t column,
                                        const ListboxItem* start) const;
    ListboxItem* findRowItemWithText(const String& text, size_t row,
                                     const ListboxItem* start) const;
    ListboxItem* findListItemWithText(const String& text, const ListboxItem* start) const;
    ListboxItem* getFirstSelectedItem() const { return getNextSelected(nullptr); }
    // To visit the whole selection, begin with getFirstSelectedItem() and pass each result back in
    // until null comes out. Test for null before the next call, since passing null starts again
    // from the first item.
    ListboxItem* getNextSelected(const ListboxItem* start) const;

    // --- Selection
    SelectionMode getSelectionMode() const { return d_selectMode; }
    void setSelectionMode(SelectionMode mode);
    size_t getNominatedSelectionColumn() const { return d_nominatedSelectColumn; }
    void setNominatedSelectionColumn(size_t column);
    // A column may itself have the ID 0, so this result alone does not prove that the column is
    // missing.
    uint32_t getNominatedSelectionColumnID() const;  // 0 if there is no such column
    // The ID serves only to find the index, and the index is what gets stored.
    void setNominatedSelectionColumnID(uint32_t id) {
        setNominatedSelectionColumn(getColumnWithID(id));
    }
    size_t getNominatedSelectionRow() const { return d_nominatedSelectRow; }
    void setNominatedSelectionRow(size_t row);
    // In a row or column mode, one selected row or column can therefore count more than once.
    size_t getSelectedCount() const;  // the number of selected cells
    bool isItemSelected(const MCLGridRef& cell) const;
    void setItemSelectState(const MCLGridRef& cell, bool state);
    void setItemSelectState(const ListboxItem* item, bool state) {
        setItemSelectState(getItemGridReference(item), state);
    }
    void clearAllSelections();

    // --- Order. "Descending" puts the rows with lower item IDs in the sort column first.
    SortDirection getSortDirection() const { return getListHeader()->getSortDirection(); }
    // The list has no field of its own for the sort column or direction. Both are read from and
    // written to the header, so the two cannot disagree.
    void setSortDirection(SortDirection direction) { getListHeader()->setSortDirection(direction); }
    size_t getSortColumn() const { return getListHeader()->getSortColumn(); }
    void setSortColumn(size_t column) { getListHeader()->setSortColumn(column); }
    uint32_t getSortColumnID() const;  // 0 if there are no columns
    void setSortColumnByID(uint32_t id) { getListHeader()->setSortColumnFromID(id); }

    bool isUserSortControlEnabled() const { return getListHeader()->isSortingEnabled(); }
    void setUserSortControlEnabled(bool setting) { getListHeader()->setSortingEnabled(setting); }
    bool isUserColumnSizingEnabled() const { return getListHeader()->isColumnSizingEnabled(); }
    void setUserColumnSizingEnabled(bool setting) {
        getListHeader()->setColumnSizingEnabled(setting);
    }
    bool isUserColumnDraggingEnabled() const { return getListHeader()->isColumnDraggingEnabled(); }
    void setUserColumnDraggingEnabled(bool setting) {
        getListHeader()->setColumnDraggingEnabled(setting);
    }

    void drop(const RowItem& item) override;
    void setLookNFeel(const String& look) override;
    void initialiseComponents() override;
    void onFontChanged(WindowEventArgs& e) override;
    void onMouseButtonDown(MouseEventArgs& e) override;

protected:
    // clang-format off
    virtual void onSelectionModeChanged(WindowEventArgs& e) { fire(EventSelectionModeChanged, e); }
    virtual void onNominatedSelectColumnChanged(WindowEventArgs& e) { fire(EventNominatedSelectColumnChanged, e); }
    virtual void onNominatedSelectRowChanged(WindowEventArgs& e) { fire(EventNominatedSelectRowChanged, e); }
    virtual void onSelectionChanged(WindowEventArgs& e) { fire(EventSelectionChanged, e); }
    virtual void onListContentsChanged(WindowEventArgs& e) { fire(EventListContentsChanged, e); }
    virtual void onSortColumnChanged(WindowEventArgs& e) { fire(EventSortColumnChanged, e); }
    virtual void onSortDirectionChanged(WindowEventArgs& e) { fire(EventSortDirectionChanged, e); }
    virtual void onListColumnSized(WindowEventArgs& e) { fire(EventListColumnSized, e); }
    virtual void onListColumnMoved(WindowEventArgs& e) { fire(EventListColumnMoved, e); }
    // clang-format on

    void onVertScrollbarModeChanged(WindowEventArgs& e) override {
        // Overrides a handler of the base class, so a call made there fires the event under this
        // list's own name. The horizontal counterpart works the same way.
        fire(EventVertScrollbarModeChanged, e);
    }
    void onHorzScrollbarModeChanged(WindowEventArgs& e) override {
        fire(EventHorzScrollbarModeChanged, e);
    }
    void layScrollbars() override;
    Rect getRowArea() const override { return getListRenderArea(); }
    // What the base class calls a row is a single cell's item here. Moving the pointer sideways
    // can thus change the "row" without leaving the table row, which onMouseOnRowChanged() has to
    // tell apart.
    RowItem* findRowAt(const Vector2& point) const override { return getItemAtPoint(point); }
    void markRow(RowItem& item, bool mouseOn) override;
    void onMouseOnRowChanged(RowItem* former, MouseEventArgs& e) override;
    void forget(const RowItem& item) override;
    bool validateWindowRenderer(const String& name) const override {
        return name == "MultiColumnList";
    }
    int writePropertiesXML(XMLSerializer& xml) const override;

private:
    // The items are in column order: items[2] belongs to the column with index 2. Any change to
    // the number or order of columns must be made in each row too, or cells end up under the wrong
    // heading.
    struct ListRow {
        std::vector<ListboxItem*> items;  // null for an empty cell
        // Has no default value, so code that declares a plain ListRow must set it before reading
        // it.
        uint32_t rowID;
    };
    // Holds a copy of the sort column and direction, so a sort uses the same order from start to
    // end. A change in the header needs a fresh one from getRowOrder().
    struct RowOrder {
        size_t column;
        SortDirection direction;

        // A standard sort needs a strict order: for two rows that rank equal, including two with
        // empty cells, the result must be false both ways round.
        bool operator()(const ListRow& a, const ListRow& b) const;
    };

    void redrawAndTell(void (MultiColumnList::*handler)(WindowEventArgs&));
    void contentsChanged();
    void checkColumn(size_t column, const char* refusal) const;
    void checkRow(size_t row, const char* refusal) const;
    // Test the result before using `cell`: a default MCLGridRef is {0, 0}, which looks like the
    // real first cell.
    bool find(const ListboxItem* item, MCLGridRef& cell) const;
    // The header gives no body for this template, so it can be used only where the source file
    // defines it.
    template <class Test> ListboxItem* findBehind(const ListboxItem* start, const Test& test) const;

    RowOrder getRowOrder() const;
    void resortList();
    // Takes the slot inside the row by reference, as release() does, so that the slot itself can
    // be changed. Such a reference becomes invalid when the row's vector grows or loses cells.
    void put(ListboxItem* item, ListboxItem*& cell);
    void release(ListboxItem*& cell);
    void releaseAll();

    bool deselectAll();  // returns whether anything was selected
    bool select(const MCLGridRef& cell, bool state);
    void selectRange(const MCLGridRef& a, const MCLGridRef& b);

    // The handlers receive the base type EventArgs and must cast it to reach anything that a
    // derived type adds.
    bool handleColumnMoved(const EventArgs& e);
    bool handleColumnSized(const EventArgs& e);
    bool handleSortColumnChanged(const EventArgs& e);
    bool handleSortDirectionChanged(const EventArgs& e);
    bool handleSplitterDoubleClicked(const EventArgs& e);
    bool handleHeaderScrolled(const EventArgs& e);
    bool handleBarScrolled(const EventArgs& e);

    // The index in this vector is the row index. Reordering moves whole rows, so each ID stays
    // with its cells, and pointers to items stay valid.
    std::vector<ListRow> d_rows;
    SelectionMode d_selectMode = RowSingle;
    // An index, which can refer to no column at all: it is 0 even while the list has no columns.
    size_t d_nominatedSelectColumn = 0;
    size_t d_nominatedSelectRow = 0;
    // A pointer survives sorting, where a stored position would come to mean another cell. It must
    // be reset before its item is destroyed, or the next range would begin at freed memory.
    ListboxItem* d_lastSelected = nullptr;  // where the selection of a range begins
};

}  // namespace GUI
