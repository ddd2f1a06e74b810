/*
 * Keeps a table of items whose columns belong to a header widget and whose cells are held in
 * d_rows. The two must agree: every row has one cell, possibly null, for each header column and in
 * the same order. Changes made in the header, by code or by the user, come back as events, and the
 * handlers then move cells, sort rows or adjust scrolling. Adding and removing columns changes
 * header and rows together. A press finds its cell from row heights and column widths, and the
 * Modes table decides how far the selection spreads from there.
 */
#include "GUI/include/elements/MultiColumnList.h"

#include <algorithm>

#include "GUI/include/CoordConverter.h"
#include "GUI/include/elements/RowList.h"
#include "GUI/include/elements/WidgetRenderers.h"
#include "GUI/include/Logger.h"
#include "GUI/include/MemberProperty.h"
#include "GUI/include/XMLSerializer.h"
#include "GUI/src/elements/ScrollPages.h"
#include "GUI/src/elements/Tell.h"
#include "GUI/src/elements/WidgetParts.h"

namespace GUI {

namespace {

using List = MultiColumnList;

// Pixels above the first row. getItemAtPoint() and layScrollbars() both add it, so that hits and
// scroll range match.
constexpr float FirstRowOffset = 8;

// How a selection mode behaves. `multiple` lets selections add up. `row` and `column` spread the
// selection of a cell over its whole row or column. The nominated flags admit just the cells of
// the nominated row or column.
struct Mode {
    const char* name;
    bool multiple, row, column, nominatedRow, nominatedColumn;
};
// Indexed by the SelectionMode value, so the order has to follow the enumeration. The names are
// the texts of the SelectionMode property.
constexpr Mode Modes[List::SelectionModeCount] = {
    {"RowSingle", false, true, false, false, false},
    {"RowMultiple", true, true, false, false, false},
    {"CellSingle", false, false, false, false, false},
    {"CellMultiple", true, false, false, false, false},
    {"NominatedColumnSingle", false, false, false, false, true},
    {"NominatedColumnMultiple", true, false, false, false, true},
    {"ColumnSingle", false, false, true, false, false},
    {"ColumnMultiple", true, false, true, false, false},
    {"NominatedRowSingle", false, false, false, true, false},
    {"NominatedRowMultiple", true, false, false, true, false},
};

struct ModeText {
    static List::SelectionMode read(const String& text) {
        int mode = 0;
        while (mode < List::SelectionModeCount && text != Modes[mode].name) ++mode;
        // An unknown text ends the search at SelectionModeCount, which the remainder turns into 0,
        // RowSingle.
        return static_cast<List::SelectionMode>(mode % List::SelectionModeCount);
    }
    static String write(List::SelectionMode mode) { return Modes[mode].name; }
};
using SortDirectionText =
    NamedText<ListHeaderSegment::SortDirection, ListHeaderSegment::SortDirections>;

// Setting this property adds a column, such as "text:Level width:{0.33,0} id:0". Each of the three
// parts may be missing.
class ColumnHeader : public Property {
public:
    using Property::Property;

    // The columns cannot be read back as one value. writePropertiesXML() writes them one by one
    // instead.
    String get(const PropertyReceiver*) const override { return {}; }
    void set(PropertyReceiver* list, const String& value) override {
        // The width and the id are searched from the end, so a column text may itself contain
        // "id:" or "width:" when the real parts follow it.
        const String::size_type start = value.find("text:"), width = value.rfind("width:"),
                                id = value.rfind("id:");
        String text;
        // The text ends where the nearer of the other parts begins. In the example above, width is
        // at 11 and id at 26, so 11 - 0 - 5 = 6 characters are taken, "Level" and a space, which
        // the next line trims. A missing part is npos, the largest value, and does not limit the
        // text.
        if (start != String::npos) text = value.substr(start + 5, std::min(width, id) - start - 5);
        text.erase(text.find_last_not_of(" \t\r\n") + 1);
        static_cast<List*>(list)->addColumn(
            text, id == String::npos ? 0 : PropertyHelper::stringToUint(value.substr(id + 3)),
            width == String::npos ? UDim(0.33f, 0)
                                  : PropertyHelper::stringToUDim(value.substr(width + 6)));
    }
};

class RowCount : public Property {
public:
    using Property::Property;

    String get(const PropertyReceiver* list) const override {
        return std::to_string(static_cast<const List*>(list)->getRowCount());
    }
    void set(PropertyReceiver* list, const String&) override {
        // Logged instead of thrown, so an attempt to set the count does not interrupt the caller.
        logLine(Errors, "Attempt to set read only property 'RowCount' on MultiColumnListbox '",
                static_cast<List*>(list)->getName(), "'.");
    }
};

// clang-format off
MemberProperty<&List::isUserColumnSizingEnabled, &List::setUserColumnSizingEnabled> columnsSizable("ColumnsSizable", "True");
MemberProperty<&List::isUserColumnDraggingEnabled, &List::setUserColumnDraggingEnabled> columnsMovable("ColumnsMovable", "True");
MemberProperty<&List::getNominatedSelectionColumnID, &List::setNominatedSelectionColumnID> nominatedColumnID("NominatedSelectionColumnID", "0", false);
MemberProperty<&List::getNominatedSelectionRow, &List::setNominatedSelectionRow, ValueText<uint32_t>> nominatedRow("NominatedSelectionRow", "0");
MemberProperty<&List::getSelectionMode, &List::setSelectionMode, ModeText> selectionMode("SelectionMode", "RowSingle");
MemberProperty<&List::getSortColumnID, &List::setSortColumnByID> sortColumnID("SortColumnID", "0", false);
MemberProperty<&List::getSortDirection, &List::setSortDirection, SortDirectionText> sortDirection("SortDirection", "None");
MemberProperty<&List::isUserSortControlEnabled, &List::setUserSortControlEnabled> sortSetting("SortSettingEnabled", "True");
ColumnHeader columnHeader("ColumnHeader", "", false);
RowCount rowCount("RowCount", "", false);
// clang-format on

[[noreturn]] void refuse(const String& reason) {
    throw InvalidRequestException("MultiColumnList::" + reason);
}

}  // namespace

MultiColumnList::MultiColumnList(const String& type, const String& name)
    : RowView(type, name, EventNamespace) {
    addProperties({&columnsSizable, &columnsMovable, &nominatedColumnID, &nominatedRow,
                   &selectionMode, &sortColumnID, &sortDirection, &sortSetting, &columnHeader,
                   &rowCount});
    addScrollbarProperties();
    EnableDrag(true);
}

MultiColumnList::~MultiColumnList() {
    // The cells hold plain pointers, so items that the list has to delete must be released
    // explicitly.
    releaseAll();
}

ListHeader* MultiColumnList::getListHeader() const {
    return getOwnChild<ListHeader>(*this, ListHeaderNameSuffix);
}

Rect MultiColumnList::getListRenderArea() const {
    return getRenderer<MultiColumnListWindowRenderer>(*this,
                                                      "MultiColumnList::getListRenderArea - ")
        .getListRenderArea();
}

// The new look creates a new header, so the columns are added to it again. The rows belong to the
// list and stay.
void MultiColumnList::setLookNFeel(const String& look) {
    // On the first call there is no header yet whose columns could be kept.
    if (getLookNFeel().empty()) return RowView::setLookNFeel(look);
    struct Column {
        String text;
        uint32_t id;
        UDim width;
    };
    std::vector<Column> columns;
    // Texts, ids and widths are copied, because the old segments do not outlive the change of
    // look.
    for (const ListHeaderSegment* segment : getListHeader()->getSegments())
        columns.push_back({segment->getText(), segment->getID(), segment->getWidth()});
    // The sort column is kept by index, and is asked for only if there is a column.
    const size_t sortColumn = columns.empty() ? 0 : getSortColumn();
    keepValues({&columnsSizable, &columnsMovable, &sortSetting, &sortDirection}, *this, [&] {
        RowView::setLookNFeel(look);
        // The columns go straight into the header. The list's own insertColumn() would also add a
        // cell to each row, but the rows still have theirs.
        for (const auto& [text, id, width] : columns) getListHeader()->addColumn(text, id, width);
        if (!columns.empty()) setSortColumn(sortColumn);
    });
    for (ListHeaderSegment* segment : getListHeader()->getSegments()) segment->setFont(getFont());
}

void MultiColumnList::initialiseComponents() {
    RowView::initialiseComponents();
    ListHeader* const header = getListHeader();
    // Set before the handlers are connected, so it does not cause a sort or an event of the list.
    header->setSortDirection(ListHeaderSegment::None);
    const auto listen = [this](Window* part, const String& event,
                               bool (MultiColumnList::*handler)(const EventArgs&)) {
        part->subscribeEvent(event, {handler, this});
    };
    listen(header, ListHeader::EventSegmentOffsetChanged, &List::handleHeaderScrolled);
    listen(header, ListHeader::EventSegmentSequenceChanged, &List::handleColumnMoved);
    listen(header, ListHeader::EventSegmentSized, &List::handleColumnSized);
    listen(header, ListHeader::EventSortColumnChanged, &List::handleSortColumnChanged);
    listen(header, ListHeader::EventSortDirectionChanged, &List::handleSortDirectionChanged);
    listen(header, ListHeader::EventSplitterDoubleClicked, &List::handleSplitterDoubleClicked);
    listen(getHorzScrollbar(), Scrollbar::EventScrollPositionChanged, &List::handleBarScrolled);
}

// `handler` is one of the list's event methods; tell() calls it with arguments made for this list.
void MultiColumnList::redrawAndTell(void (MultiColumnList::*handler)(WindowEventArgs&)) {
    invalidate();
    tell(this, handler);
}

// Event handlers of the application may run from here, so callers bring d_rows and the header into
// agreement first.
void MultiColumnList::contentsChanged() {
    rowsChanged();
    redrawAndTell(&List::onListContentsChanged);
}

void MultiColumnList::onFontChanged(WindowEventArgs& e) {
    // Before the first look is set there is no header. The loop runs over a copy of the segment
    // list, so a change to the original does not disturb it.
    if (!getLookNFeel().empty())
        for (ListHeaderSegment* segment : std::vector(getListHeader()->getSegments()))
            segment->setFont(getFont());
    RowView::onFontChanged(e);
}

// --- Columns

void MultiColumnList::checkColumn(size_t column, const char* refusal) const {
    if (column >= getColumnCount()) refuse(refusal);
}

void MultiColumnList::addColumn(const String& text, uint32_t id, const UDim& width) {
    insertColumn(text, id, width, getColumnCount());
}

void MultiColumnList::insertColumn(const String& text, uint32_t id, const UDim& width,
                                   size_t position) {
    // A position behind the last column appends.
    position = std::min(position, getColumnCount());
    getListHeader()->insertColumn(text, id, width, position);
    // The header's insertion can run event handlers. If they have started to destroy the list, its
    // rows must be left alone.
    if (isDestructionStarted()) return;
    getHeaderSegmentForColumn(position)->setFont(getFont());
    // The new cells start empty, which keeps the number of cells equal to the number of columns.
    for (ListRow& row : d_rows) row.items.insert(row.items.begin() + position, nullptr);
    // The nominated column keeps its identity: with column 1 nominated, an insertion at 0 makes it
    // 2 and one at 2 leaves it. The very first column has nothing to shift, so the index stays 0.
    if (d_nominatedSelectColumn >= position && getColumnCount() > 1) ++d_nominatedSelectColumn;
    contentsChanged();
}

void MultiColumnList::removeColumn(size_t column) {
    checkColumn(column, "removeColumn - the specified column index is out of range.");
    // If the nominated column itself goes, column 0 takes its place. Later ones move down by one.
    if (d_nominatedSelectColumn == column)
        d_nominatedSelectColumn = 0;
    else if (d_nominatedSelectColumn > column)
        --d_nominatedSelectColumn;
    for (ListRow& row : d_rows) {
        // The items are released while the cells still exist; erasing a cell alone would lose its
        // item.
        release(row.items[column]);
        row.items.erase(row.items.begin() + column);
    }
    getListHeader()->removeColumn(column);
    contentsChanged();
}

void MultiColumnList::moveColumn(size_t column, size_t position) {
    checkColumn(column, "moveColumn - the specified source column index is out of range.");
    // The cells are not moved here. The header reports the new sequence, and handleColumnMoved()
    // does it for calls and for dragging alike.
    getListHeader()->moveColumn(column, position);
}

// When a column of the header has been moved, the cells of all rows are moved too.
bool MultiColumnList::handleColumnMoved(const EventArgs& e) {
    const auto& moved = static_cast<const HeaderSequenceEventArgs&>(e);
    const size_t from = moved.d_oldIdx, to = moved.d_newIdx;
    size_t& nominated = d_nominatedSelectColumn;
    // The nominated index follows its column. With column 2 nominated, a move from 0 to 3 makes it
    // 1, and a move from 3 to 0 makes it 3.
    if (nominated == from)
        nominated = to;
    else if (from < nominated && nominated <= to)
        --nominated;
    else if (to <= nominated && nominated < from)
        ++nominated;
    for (ListRow& row : d_rows) {
        ListboxItem* const item = row.items[from];
        // `to` is the index after the removal, so erasing comes first: A B C D moved from 0 to 3
        // becomes B C D A.
        row.items.erase(row.items.begin() + from);
        row.items.insert(row.items.begin() + to, item);
    }
    redrawAndTell(&List::onListColumnMoved);
    return true;
}

bool MultiColumnList::handleColumnSized(const EventArgs&) {
    // A new column width changes how far the list can scroll sideways.
    configureScrollbars();
    redrawAndTell(&List::onListColumnSized);
    return true;
}

bool MultiColumnList::handleSplitterDoubleClicked(const EventArgs& e) {
    Window* const segment = static_cast<const WindowEventArgs&>(e).window;
    // A double click on a splitter fits the column to its widest item.
    autoSizeColumnHeader(
        getListHeader()->getColumnFromSegment(static_cast<ListHeaderSegment*>(segment)));
    return true;
}

UDim MultiColumnList::getTotalColumnHeadersWidth() const {
    UDim width;
    for (const ListHeaderSegment* segment : getListHeader()->getSegments())
        width += segment->getWidth();
    return width;
}

float MultiColumnList::getWidestColumnItemWidth(size_t column) const {
    checkColumn(column, "getWidestColumnItemWidth - specified column is out of range.");
    // Empty cells are passed over, and a column without items has the width 0.
    float widest = 0;
    for (const ListRow& row : d_rows)
        if (const ListboxItem* const item = row.items[column])
            widest = std::max(widest, item->getPixelSize().d_width);
    return widest;
}

void MultiColumnList::autoSizeColumnHeader(size_t column) {
    // The minimum keeps an empty column wide enough to be seen and grabbed.
    setColumnHeaderWidth(column, {0, std::max(getWidestColumnItemWidth(column),
                                              ListHeader::MinimumSegmentPixelWidth)});
}

// --- Rows

void MultiColumnList::checkRow(size_t row, const char* refusal) const {
    if (row >= d_rows.size()) refuse(refusal);
}

// Adds a row with one optional item and returns the index it got. In a sorted list this is its
// place in the order, otherwise the end.
size_t MultiColumnList::addRow(ListboxItem* item, uint32_t columnID, uint32_t rowID) {
    ListRow row{std::vector<ListboxItem*>(getColumnCount()), rowID};
    const RowOrder order = getRowOrder();
    // The item must be in the row before the search below, which compares it with the other rows.
    if (item) put(item, row.items[getColumnWithID(columnID)]);
    const auto place = order.direction == ListHeaderSegment::None
                           ? d_rows.end()
                           : std::upper_bound(d_rows.begin(), d_rows.end(), row, order);
    // Taken before the insertion, which makes the iterator invalid.
    const size_t index = place - d_rows.begin();
    d_rows.insert(place, std::move(row));
    contentsChanged();
    return index;
}

size_t MultiColumnList::insertRow(size_t position, uint32_t rowID) {
    // A sorted list chooses the place itself, so the wanted position is ignored.
    if (getSortDirection() != ListHeaderSegment::None) return addRow(rowID);
    position = std::min(position, d_rows.size());
    d_rows.insert(d_rows.begin() + position, {std::vector<ListboxItem*>(getColumnCount()), rowID});
    contentsChanged();
    return position;
}

size_t MultiColumnList::insertRow(ListboxItem* item, uint32_t columnID, size_t position,
                                  uint32_t rowID) {
    if (getSortDirection() != ListHeaderSegment::None) return addRow(item, columnID, rowID);
    // The position may have been limited to the number of rows, so the returned one is used from
    // here on.
    position = insertRow(position, rowID);
    setItem(item, columnID, position);
    return position;
}

void MultiColumnList::removeRow(size_t row) {
    checkRow(row, "removeRow - The specified row index is out of range.");
    for (ListboxItem*& cell : d_rows[row].items) release(cell);
    d_rows.erase(d_rows.begin() + row);
    // Like the nominated column in removeColumn(): the index falls back to 0 if its row goes, and
    // moves up with its row if an earlier one goes.
    if (d_nominatedSelectRow == row)
        d_nominatedSelectRow = 0;
    else if (d_nominatedSelectRow > row)
        --d_nominatedSelectRow;
    contentsChanged();
}

void MultiColumnList::resetList() {
    // An empty list causes no event.
    if (d_rows.empty()) return;
    releaseAll();
    d_nominatedSelectRow = 0;
    contentsChanged();
}

// Sends no event, because the destructor uses it too; resetList() adds the event.
void MultiColumnList::releaseAll() {
    for (ListRow& row : d_rows)
        for (ListboxItem*& cell : row.items) release(cell);
    d_rows.clear();
}

// Removes the item from a cell, and deletes it if isAutoDeleted().
void MultiColumnList::release(ListboxItem*& cell) {
    if (!cell) return;
    // The highlight covers the whole row and markRow() has to find the item in it, so this must
    // happen before the cell is emptied.
    if (cell == getMouseOnRow()) markRow(*cell, false);
    // The cell is emptied before the item is handed over, so no cell points to an item that may be
    // deleted.
    releaseRow(this, *std::exchange(cell, nullptr));
}

// Unlike release(), this just clears the pointers to the item and does not hand it to
// releaseRow().
void MultiColumnList::drop(const RowItem& item) {
    for (ListRow& row : d_rows)
        for (ListboxItem*& cell : row.items)
            if (cell == &item) cell = nullptr;
    forget(item);
    rowsChanged();
}

void MultiColumnList::forget(const RowItem& item) {
    // Otherwise the next press with Shift would start its range from an item that is gone.
    if (d_lastSelected == &item) d_lastSelected = nullptr;
    RowView::forget(item);
}

void MultiColumnList::setRowID(size_t row, uint32_t id) {
    checkRow(row, "setRowID - the row index given is out of range.");
    d_rows[row].rowID = id;
}

uint32_t MultiColumnList::getRowID(size_t row) const {
    checkRow(row, "getRowID - the row index given is out of range.");
    return d_rows[row].rowID;
}

size_t MultiColumnList::getRowWithID(uint32_t id) const {
    // Row ids need not be unique; the topmost match counts.
    for (size_t row = 0; row < d_rows.size(); ++row)
        if (d_rows[row].rowID == id) return row;
    // refuse() throws, so the method needs no return value here.
    refuse("getRowWithID - no row with the requested ID is present.");
}

float MultiColumnList::getHighestRowItemHeight(size_t row) const {
    checkRow(row, "getHighestRowItemHeight - specified row is out of range.");
    // A row without items has the height 0 and takes up no space.
    float highest = 0;
    for (const ListboxItem* item : d_rows[row].items)
        if (item) highest = std::max(highest, item->getPixelSize().d_height);
    return highest;
}

float MultiColumnList::getTotalRowsHeight() const {
    float height = 0;
    for (size_t row = 0; row < d_rows.size(); ++row) height += getHighestRowItemHeight(row);
    return height;
}

// --- Order

MultiColumnList::RowOrder MultiColumnList::getRowOrder() const {
    return {getSortColumn(), getSortDirection()};
}

// An empty cell counts as less than any item.
bool MultiColumnList::RowOrder::operator()(const ListRow& a, const ListRow& b) const {
    // Descending means that values grow from the top row down: 3 stands above 7, and empty cells
    // come first. With Ascending, 7 stands above 3 and empty cells come last.
    const bool descending = direction == ListHeaderSegment::Descending;
    const auto cell = [this](const ListRow& row) {
        // While a column is being inserted or removed, the header and the rows can differ by one
        // column. A column that a row lacks counts as empty.
        return column < row.items.size() ? row.items[column] : nullptr;
    };
    const ListboxItem *const first = cell(descending ? a : b), *const second =
                                                                   cell(descending ? b : a);
    // True just if the second cell alone is filled. Two empty cells are equal, as a strict order
    // requires.
    if (!first || !second) return second;
    return descending ? *first < *second : *second > *first;
}

void MultiColumnList::resortList() {
    if (getSortDirection() == ListHeaderSegment::None || getColumnCount() == 0) return;
    // Rows with equal cells keep their former order, so sorting by one column and then by another
    // combines both.
    std::stable_sort(d_rows.begin(), d_rows.end(), getRowOrder());
}

// To be called after the text or size of items has changed, since neither the order nor the scroll
// range follows by itself.
void MultiColumnList::handleUpdatedItemData() {
    resortList();
    configureScrollbars();
    invalidate();
}

uint32_t MultiColumnList::getSortColumnID() const {
    // Without columns the header has no sort segment to ask.
    return getColumnCount() == 0 ? 0 : getListHeader()->getSortColumnID();
}

bool MultiColumnList::handleSortColumnChanged(const EventArgs&) {
    resortList();
    redrawAndTell(&List::onSortColumnChanged);
    return true;
}

bool MultiColumnList::handleSortDirectionChanged(const EventArgs&) {
    resortList();
    redrawAndTell(&List::onSortDirectionChanged);
    return true;
}

// --- Cells

void MultiColumnList::put(ListboxItem* item, ListboxItem*& cell) {
    // A null or already taken item leaves the cell as it is, so an item cannot sit in two lists.
    if (!item || item->isTaken()) return;
    item->setOwnerWindow(this, true);
    cell = item;
}

// Replaces the content of a cell, and a null item empties it. Both indices are checked before
// anything is changed.
void MultiColumnList::setItem(ListboxItem* item, const MCLGridRef& cell) {
    checkColumn(cell.column, "setItem - the specified column index is invalid.");
    checkRow(cell.row, "setItem - the specified row index is invalid.");
    ListboxItem*& place = d_rows[cell.row].items[cell.column];
    // A taken item is turned down before the release, so the cell keeps its former content.
    if (!item || !item->isTaken()) {
        release(place);
        put(item, place);
    }
    contentsChanged();
}

// Returns null for an empty cell, but throws if the column or row does not exist.
ListboxItem* MultiColumnList::getItemAtGridReference(const MCLGridRef& cell) const {
    checkColumn(cell.column,
                "getItemAtGridReference - the column given in the grid reference is out of range.");
    checkRow(cell.row,
             "getItemAtGridReference - the row given in the grid reference is out of range.");
    return d_rows[cell.row].items[cell.column];
}

// Searches row by row. Returns false if the list does not contain the item.
bool MultiColumnList::find(const ListboxItem* item, MCLGridRef& cell) const {
    // A null item is refused at once, because it would match the first empty cell. On success
    // `cell` holds the place; otherwise its content means nothing.
    for (cell.row = 0; item && cell.row < d_rows.size(); ++cell.row) {
        const std::vector<ListboxItem*>& items = d_rows[cell.row].items;
        cell.column = std::find(items.begin(), items.end(), item) - items.begin();
        if (cell.column < items.size()) return true;
    }
    return false;
}

bool MultiColumnList::isListboxItemInList(const ListboxItem* item) const {
    MCLGridRef cell;
    return find(item, cell);
}

bool MultiColumnList::isListboxItemInColumn(const ListboxItem* item, size_t column) const {
    checkColumn(column, "isListboxItemInColumn - the column index given is out of range.");
    MCLGridRef cell;
    return find(item, cell) && cell.column == column;
}

bool MultiColumnList::isListboxItemInRow(const ListboxItem* item, size_t row) const {
    checkRow(row, "isListboxItemInRow - the row index given is out of range.");
    MCLGridRef cell;
    return find(item, cell) && cell.row == row;
}

size_t MultiColumnList::getItemRowIndex(const ListboxItem* item) const {
    return getItemGridReference(item).row;
}

size_t MultiColumnList::getItemColumnIndex(const ListboxItem* item) const {
    MCLGridRef cell;
    if (!find(item, cell))
        refuse(
            "getItemColumnIndex - the given ListboxItem is not attached to this "
            "MultiColumnList.");
    return cell.column;
}

MCLGridRef MultiColumnList::getItemGridReference(const ListboxItem* item) const {
    MCLGridRef cell;
    if (!find(item, cell))
        refuse("getItemRowIndex - the given ListboxItem is not attached to this MultiColumnList.");
    return cell;
}

// Searches row by row, from the cell after `start`, or from the first cell if `start` is null.
template <class Test>
ListboxItem* MultiColumnList::findBehind(const ListboxItem* start, const Test& test) const {
    // Throws if `start` is not in this list.
    MCLGridRef cell = start ? getItemGridReference(start) : MCLGridRef();
    // The column may now lie behind the end of the row. The inner loop then does nothing and the
    // search goes on in the next row: with three columns, (1, 2) is followed by (2, 0).
    if (start) ++cell.column;
    for (; cell.row < d_rows.size(); ++cell.row, cell.column = 0)
        for (; cell.column < d_rows[cell.row].items.size(); ++cell.column) {
            ListboxItem* const item = d_rows[cell.row].items[cell.column];
            if (item && test(*item)) return item;
        }
    return nullptr;
}

ListboxItem* MultiColumnList::findListItemWithText(const String& text,
                                                   const ListboxItem* start) const {
    return findBehind(start, [&](const ListboxItem& item) { return item.getText() == text; });
}

// To visit the whole selection, begin with null and pass each result to the next call until null
// comes back.
ListboxItem* MultiColumnList::getNextSelected(const ListboxItem* start) const {
    return findBehind(start, [](const ListboxItem& item) { return item.isSelected(); });
}

ListboxItem* MultiColumnList::findColumnItemWithText(const String& text, size_t column,
                                                     const ListboxItem* start) const {
    checkColumn(column, "findColumnItemWithText - specified column index is out of range.");
    // Only the row of `start` matters, so the item may be in another column.
    for (size_t row = start ? getItemRowIndex(start) + 1 : 0; row < d_rows.size(); ++row) {
        ListboxItem* const item = d_rows[row].items[column];
        if (item && item->getText() == text) return item;
    }
    return nullptr;
}

ListboxItem* MultiColumnList::findRowItemWithText(const String& text, size_t row,
                                                  const ListboxItem* start) const {
    checkRow(row, "findRowItemWithText - specified row index is out of range.");
    const std::vector<ListboxItem*>& items = d_rows[row].items;
    const auto found =
        std::find_if(items.begin() + (start ? getItemColumnIndex(start) + 1 : 0), items.end(),
                     [&](const ListboxItem* item) { return item && item->getText() == text; });
    return found == items.end() ? nullptr : *found;
}

ListboxItem* MultiColumnList::getItemAtPoint(const Vector2& point) const {
    const Rect area = getListRenderArea();
    const std::vector<ListHeaderSegment*>& segments = getListHeader()->getSegments();
    const float width = getListHeader()->getPixelSize().d_width;
    // `bottom` becomes the lower edge of each row in turn. With the area's top at 20, no scrolling
    // and rows 16 high, the first edge is 20 + 8 + 16 = 44 and the second is 60, so y = 50 is in
    // row 1.
    float bottom = area.d_top - getVertScrollbar()->getScrollPosition() + FirstRowOffset;
    for (size_t row = 0; row < d_rows.size(); ++row) {
        bottom += getHighestRowItemHeight(row);
        if (point.d_y >= bottom) continue;
        float right = area.d_left - getHorzScrollbar()->getScrollPosition();
        for (size_t column = 0; column < segments.size(); ++column) {
            // The relative part of a column width refers to the width of the header, not to that
            // of the list.
            right += segments[column]->getWidth().asAbsolute(width);
            if (point.d_x < right) return d_rows[row].items[column];
        }
        // The row is found but the point lies to the right of the last column.
        return nullptr;
    }
    return nullptr;
}

// --- Selection

void MultiColumnList::setSelectionMode(SelectionMode mode) {
    if (mode == d_selectMode) return;
    if (mode < 0 || mode >= SelectionModeCount) {
        // An invalid mode clears the selection as well, but d_selectMode keeps its old value.
        clearAllSelections();
        refuse("setSelectionMode - invalid or unknown SelectionMode value supplied.");
    }
    d_selectMode = mode;
    // A selection made under the old mode may not be possible under the new one. Handlers of the
    // selection event already see the new mode.
    clearAllSelections();
    redrawAndTell(&List::onSelectionModeChanged);
}

void MultiColumnList::setNominatedSelectionColumn(size_t column) {
    if (column == d_nominatedSelectColumn) return;
    // Cleared first, because the selected cells lie in the column nominated so far.
    clearAllSelections();
    d_nominatedSelectColumn = column;
    redrawAndTell(&List::onNominatedSelectColumnChanged);
}

void MultiColumnList::setNominatedSelectionRow(size_t row) {
    if (row == d_nominatedSelectRow) return;
    clearAllSelections();
    d_nominatedSelectRow = row;
    redrawAndTell(&List::onNominatedSelectRowChanged);
}

uint32_t MultiColumnList::getNominatedSelectionColumnID() const {
    // The index may point to no column, for example when there are none. The id is then 0.
    return d_nominatedSelectColumn < getColumnCount() ? getColumnID(d_nominatedSelectColumn) : 0;
}

// Counts cells, not rows: one selected row with three items counts as 3.
size_t MultiColumnList::getSelectedCount() const {
    size_t count = 0;
    for (const ListRow& row : d_rows)
        count += std::count_if(row.items.begin(), row.items.end(),
                               [](const ListboxItem* item) { return item && item->isSelected(); });
    return count;
}

bool MultiColumnList::isItemSelected(const MCLGridRef& cell) const {
    const ListboxItem* const item = getItemAtGridReference(cell);
    return item && item->isSelected();
}

void MultiColumnList::setItemSelectState(const MCLGridRef& cell, bool state) {
    checkColumn(cell.column, "setItemSelectState - the specified column index is invalid.");
    checkRow(cell.row, "setItemSelectState - the specified row index is invalid.");
    // Setting a state that the item already has causes no event.
    if (select(cell, state)) redrawAndTell(&List::onSelectionChanged);
}

// Selects or deselects a cell. Depending on the selection mode, this includes the whole row or
// column. Returns false if nothing has changed.
bool MultiColumnList::select(const MCLGridRef& cell, bool state) {
    const Mode& mode = Modes[d_selectMode];
    const ListboxItem* const item = d_rows[cell.row].items[cell.column];
    // The cell that is addressed must hold an item itself. An empty cell does not select its row,
    // even if the row has other items.
    if (!item || item->isSelected() == state ||
        (mode.nominatedColumn && cell.column != d_nominatedSelectColumn) ||
        (mode.nominatedRow && cell.row != d_nominatedSelectRow))
        return false;
    // Placed behind the checks, so a refused request does not cost the present selection.
    if (state && !mode.multiple) deselectAll();
    for (size_t row = 0; row < d_rows.size(); ++row)
        for (size_t column = 0; column < d_rows[row].items.size(); ++column) {
            // For cell (2, 1), RowSingle picks every column of row 2, ColumnSingle every row of
            // column 1, and CellSingle just the cell.
            const bool chosen =
                (mode.column || row == cell.row) && (mode.row || column == cell.column);
            if (chosen && d_rows[row].items[column]) d_rows[row].items[column]->setSelected(state);
        }
    return true;
}

void MultiColumnList::selectRange(const MCLGridRef& a, const MCLGridRef& b) {
    // The corners may come in any order: (4, 0) and (2, 1) give rows 2 to 4 and columns 0 to 1.
    // The call comes from multiple modes, where select() does not clear what was selected before.
    const auto rows = std::minmax({a.row, b.row}), columns = std::minmax({a.column, b.column});
    for (size_t row = rows.first; row <= rows.second; ++row)
        for (size_t column = columns.first; column <= columns.second; ++column)
            select({row, column}, true);
}

// Sends no event but tells whether something was selected, so the caller can report one change for
// several steps.
bool MultiColumnList::deselectAll() {
    bool any = false;
    for (const ListRow& row : d_rows)
        for (ListboxItem* item : row.items)
            if (item && item->isSelected()) {
                item->setSelected(false);
                any = true;
            }
    return any;
}

void MultiColumnList::clearAllSelections() {
    if (deselectAll()) redrawAndTell(&List::onSelectionChanged);
}

// --- The pointer

void MultiColumnList::onMouseButtonDown(MouseEventArgs& e) {
    RowView::onMouseButtonDown(e);
    const bool multiple = Modes[d_selectMode].multiple;
    // Control keeps the present selection in a multiple mode. In other cases it is cleared first,
    // so pressing a selected item selects it again, and only with Control kept does a press
    // deselect.
    const bool cleared = !(multiple && (e.sysKeys & Control)) && deselectAll();
    ListboxItem* const item = getItemAtPoint(CoordConverter::screenToWindow(*this, e.position));
    if (item) {
        const MCLGridRef cell = getItemGridReference(item);
        // Shift selects the block between the last selected item and this one.
        if (d_lastSelected && multiple && (e.sysKeys & Shift))
            selectRange(cell, getItemGridReference(d_lastSelected));
        else
            select(cell, !item->isSelected());
        // The item becomes the start of the next Shift range, unless it has been deselected.
        d_lastSelected = item->isSelected() ? item : nullptr;
    }
    // One event covers both the clearing and the new selection.
    if (item || cleared) redrawAndTell(&List::onSelectionChanged);
    ++e.handled;
}

void MultiColumnList::markRow(RowItem& item, bool mouseOn) {
    MCLGridRef cell;
    // The item may be in no cell any more, and then there is no row to mark.
    if (!find(static_cast<const ListboxItem*>(&item), cell)) return;
    for (ListboxItem* other : d_rows[cell.row].items)
        if (other) other->SetMouseOn(mouseOn);
}

void MultiColumnList::onMouseOnRowChanged(RowItem* former, MouseEventArgs& e) {
    MCLGridRef from, to;
    // Moving between cells of the same row is no change of row. If the pointer comes from or goes
    // to no item, find() fails and the event is fired.
    if (find(static_cast<const ListboxItem*>(former), from) &&
        find(static_cast<const ListboxItem*>(getMouseOnRow()), to) && from.row == to.row)
        return;
    fire(EventSelectRowChange, e);
}

// --- Scrolling. The header scrolls sideways together with the cells.

void MultiColumnList::layScrollbars() {
    Scrollbar &vertical = *getVertScrollbar(), &horizontal = *getHorzScrollbar();
    // Both bars get their starting state before the page is measured and layPage() treats them one
    // after the other.
    horizontal.hide();
    vertical.setVisible(isVertScrollbarAlwaysShown());
    const Size page = getListRenderArea().getSize();
    // Ten rows of 16 pixels give 8 + 160 = 168 pixels to scroll through.
    layPage(vertical, FirstRowOffset + getTotalRowsHeight(), page.d_height);
    layPage(horizontal, getListHeader()->getTotalSegmentsPixelExtent(), page.d_width);
}

bool MultiColumnList::handleHeaderScrolled(const EventArgs&) {
    getHorzScrollbar()->setScrollPosition(getListHeader()->getSegmentOffset());
    return true;
}

// The counterpart of handleHeaderScrolled(), so a scroll that starts at either the bar or the
// header moves the other too.
bool MultiColumnList::handleBarScrolled(const EventArgs&) {
    getListHeader()->setSegmentOffset(getHorzScrollbar()->getScrollPosition());
    return true;
}

// --- As layout XML

int MultiColumnList::writePropertiesXML(XMLSerializer& xml) const {
    int written = RowView::writePropertiesXML(xml);
    for (const ListHeaderSegment* segment : getListHeader()->getSegments()) {
        // Each column becomes a ColumnHeader property of its own, in the form that
        // ColumnHeader::set() reads. Loading them in this order adds the columns from left to
        // right.
        xml.openTag("Property").attribute("Name", columnHeader.getName());
        xml.attribute("Value", "text:" + segment->getText() +
                                   " width:" + PropertyHelper::udimToString(segment->getWidth()) +
                                   " id:" + PropertyHelper::uintToString(segment->getID()));
        xml.closeTag();
        ++written;
    }
    if (getColumnCount() == 0)
        logLine(Errors,
                "MultiColumnList::writePropertiesXML - invalid sort column requested. "
                "Continuing...");
    // These two name a column by its id, so they have to follow the columns for loading to find
    // it.
    return writeBehind(written, {&sortColumnID, &nominatedColumnID}, *this, xml);
}

}  // namespace GUI
