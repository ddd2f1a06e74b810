/*
 * Keeps the rows of list and tree widgets as pointers, and tells the window base class and the
 * event handlers when they change. Adding goes through insert(), which lets findPlace() choose the
 * position. Removal goes through releaseRow(), which first makes the list forget a row and then
 * deletes it if it is auto-deleted. The free functions walk the rows depth first, and hit testing,
 * height sums and selection searches build on that walk. SelectionList leaves the selected state
 * in the rows themselves and remembers one row besides, which forget() has to clear.
 */
#pragma once

#include <algorithm>
#include <utility>
#include <vector>

#include "GUI/include/elements/RowView.h"
#include "GUI/include/elements/Scrollbar.h"
#include "GUI/include/Exceptions.h"
#include "GUI/include/MemberProperty.h"

namespace GUI {

// Event arguments with the row that the event is about.
template <class Item> struct RowEventArgs : WindowEventArgs {
    RowEventArgs(Window* list, Item* row) : WindowEventArgs(list), item(row) {}

    Item* item;  // can be null, for example after clearAllSelections()
};

// Compares the rows themselves. The lists store pointers, so a plain comparison would order them
// by address.
template <class Item> bool lbi_less(const Item* a, const Item* b) {
    return *a < *b;
}
template <class Item> bool lbi_greater(const Item* a, const Item* b) {
    return *a > *b;
}

// Returns the first row, from top to bottom, for which the test is true; null if there is none. The
// children of a closed row are searched only if `all` is true.
template <class Item, class Test>
Item* findRow(const std::vector<Item*>& rows, bool all, const Test& test) {
    for (Item* row : rows) {
        if (test(*row)) return row;
        // Decided at compile time, so a row class without children needs neither isOpen() nor
        // getChildren().
        if constexpr (Item::HasChildren)
            if (all || row->isOpen())
                if (Item* const found = findRow(row->getChildren(), all, test)) return found;
    }
    return nullptr;
}

// Visits a parent before its children. The function must not delete the row or change the vectors
// being walked, because findRow() reads the row's children after the function has returned.
template <class Item, class Function>
void forEachRow(const std::vector<Item*>& rows, bool all, const Function& function) {
    findRow(rows, all, [&](Item& row) {
        function(row);
        // A match would end the search, so false keeps the walk going to the last row.
        return false;
    });
}

// Like findRow(), but the search begins after the row `start`. If `start` is null, it begins at the
// top.
template <class Item, class Test>
Item* findRowAfter(const std::vector<Item*>& rows, bool all, const Item* start, const Test& test) {
    // Without a start row, the very first row is already a candidate.
    bool passed = !start;
    return findRow(rows, all, [&](Item& row) {
        if (passed && test(row)) return true;
        // Updated after the test, so `start` itself is never returned. For rows A, B, C and start
        // A, the first row tested is B. If the walk does not reach `start`, for example because it
        // lies in a closed row and `all` is false, the result is null.
        passed |= &row == start;
        return false;
    });
}

// Makes the list forget the row and, in a tree, also the row's descendants. The list may be null.
template <class Item> void detachRow(RowView* list, Item& row) {
    // Passes `all` as true, because the list may also hold pointers to rows inside closed
    // branches.
    if (list)
        forEachRow(std::vector<Item*>{&row}, true, [list](const Item& one) { list->forget(one); });
    row.setOwnerWindow(nullptr);
}

// The reference may dangle afterwards. A row that is not auto-deleted survives without an owner
// window, and the caller has to look after it.
template <class Item> void releaseRow(RowView* list, Item& row) {
    detachRow(list, row);
    if (row.isAutoDeleted()) delete &row;
}

template <class Item> class BranchItem;

// A list of rows of one class. addItem() and removeItem() ignore null.
template <class Item> class RowList : public RowView {
public:
    static inline const String EventListContentsChanged{"ListItemsChanged"};
    static inline const String EventSelectionChanged{"ItemSelectionChanged"};

    // Fires no contents event. Virtual calls made from here, such as forget(), no longer reach
    // overrides in derived classes, whose parts are already destroyed.
    ~RowList() override { releaseAll(); }

    size_t getItemCount() const { return d_items.size(); }
    const std::vector<Item*>& getItems() const { return d_items; }
    void addItem(Item* item) { insert(item, d_items.end()); }
    // Inserts a row before `position`, or at the top if that is null. Some lists choose the place
    // themselves.
    void insertItem(Item* item, const Item* position);
    void removeItem(const Item* item);
    void resetList();
    void moveItemsTo(RowList& other);
    Item* getItemAtPoint(const Vector2& point) const;  // point: relative to the window
    float getTotalItemsHeight() const;
    void drop(const RowItem& row) override;

protected:
    using Place = typename std::vector<Item*>::iterator;

    using RowView::RowView;

    virtual float getRowHeight(const Item& item) const = 0;
    // getItemAtPoint() expects the first row this many pixels below the top of the row area.
    virtual float getFirstRowOffset() const { return 0; }
    // Returns where in the given rows the new row goes. The result must be an iterator of that
    // same vector, since insert() uses it directly.
    virtual Place findPlace(std::vector<Item*>&, const Item&, Place wanted) { return wanted; }
    virtual void onListContentsChanged(WindowEventArgs& e);
    RowItem* findRowAt(const Vector2& point) const override { return getItemAtPoint(point); }

    Place find(const Item* item) { return std::find(d_items.begin(), d_items.end(), item); }

    // The top level only, from top to bottom. In a tree, deeper rows are reached through
    // getChildren() of their parents.
    std::vector<Item*> d_items;

private:
    friend class BranchItem<Item>;

    void insert(Item* item, Place place);
    void contentsChanged();
    void releaseAll();
};

template <class Item> void RowList<Item>::insert(Item* item, Place place) {
    // A row that is already taken is skipped silently, without an event.
    if (!item || item->isTaken()) return;
    d_items.insert(findPlace(d_items, *item, place), item);
    item->setOwnerWindow(this);
    contentsChanged();
}

template <class Item> void RowList<Item>::insertItem(Item* item, const Item* position) {
    const Place place = position ? find(position) : d_items.begin();
    // Only the top level is searched, so a row nested in a tree branch also counts as not
    // attached.
    if (position && place == d_items.end())
        throw InvalidRequestException(
            d_className + "::insertItem - the specified " + Item::TypeName +
            " for parameter 'position' is not attached to this " + d_className + ".");
    insert(item, place);
}

template <class Item> void RowList<Item>::removeItem(const Item* item) {
    const Place place = find(item);
    // Null, an unknown row and a nested row all end here, with no event.
    if (place == d_items.end()) return;
    // The reference is taken before erase(), which invalidates the iterator but not the row it
    // pointed to.
    Item& removed = **place;
    d_items.erase(place);
    releaseRow(this, removed);
    contentsChanged();
}

// The row is already being destroyed, so it is only taken out and forgotten, not released or
// deleted. No contents event is fired.
template <class Item> void RowList<Item>::drop(const RowItem& row) {
    d_items.erase(std::remove(d_items.begin(), d_items.end(), &row), d_items.end());
    forget(row);
    rowsChanged();
}

template <class Item> void RowList<Item>::resetList() {
    if (d_items.empty()) return;
    releaseAll();
    contentsChanged();
}

template <class Item> void RowList<Item>::moveItemsTo(RowList& other) {
    // d_items is emptied before the loop starts, so the loop runs over a separate vector. Each row
    // is detached before it is offered to the other list, because insert() there turns away taken
    // rows. The other list reports a change for each row that it inserts.
    for (Item* item : std::exchange(d_items, {})) {
        detachRow(this, *item);
        other.addItem(item);
    }
}

template <class Item> void RowList<Item>::releaseAll() {
    // The loop below runs over a local vector, so changes to d_items during the release cannot
    // disturb it.
    const std::vector<Item*> items = std::move(d_items);
    d_items.clear();
    for (Item* item : items) releaseRow(this, *item);
}

template <class Item> void RowList<Item>::contentsChanged() {
    WindowEventArgs e(this);
    onListContentsChanged(e);
}

template <class Item> void RowList<Item>::onListContentsChanged(WindowEventArgs& e) {
    // Comes before the event, so that a handler asking for a scroll bar gets one adapted to the
    // new rows.
    rowsChanged();
    fire(EventListContentsChanged, e);
}

// Adds up row heights until the bottom edge of a row lies below the point. With the area's top at
// 0, no offset, a scroll position of 30 and rows 20 high, y starts at -30 and becomes -10, 10, 30.
// A point at height 15 therefore hits the third row.
template <class Item> Item* RowList<Item>::getItemAtPoint(const Vector2& point) const {
    const Rect area = getRowArea();
    float y = area.d_top - getVertScrollbar()->getScrollPosition() + getFirstRowOffset();
    // Without the second check, a point in the gap above the first row would count as a hit on
    // that row.
    if (!area.isPointInRect(point) || point.d_y < y) return nullptr;
    return findRow(d_items, false, [&](const Item& row) {
        y += getRowHeight(row);
        return point.d_y < y;
    });
}

template <class Item> float RowList<Item>::getTotalItemsHeight() const {
    float height = 0;
    // Children of closed rows are left out, as in getItemAtPoint(), so both agree on the layout.
    forEachRow(d_items, false, [&](const Item& row) { height += getRowHeight(row); });
    return height;
}

// A list whose rows can be selected, one or several at a time.
template <class Item> class SelectionList : public RowList<Item> {
public:
    static inline const String EventSortModeChanged{"SortModeChanged"};
    static inline const String EventMultiselectModeChanged{"MuliselectModeChanged"};

    bool isSortEnabled() const { return d_sorted; }
    void setSortingEnabled(bool setting);
    bool isMultiselectEnabled() const { return d_multiselect; }
    // When this is switched off, at most one row of the top level stays selected.
    void setMultiselectEnabled(bool setting);

    size_t getSelectedCount() const;  // counts the rows of the top level only
    Item* getFirstSelectedItem() const { return getNextSelected(nullptr); }
    Item* getNextSelected(const Item* start) const;  // null when there is none
    void setItemSelectState(size_t index, bool state);
    void clearAllSelections();
    void selectRange(size_t start, size_t end);          // including both ends; fires no event
    // Hides the base function instead of overriding it. A call through a RowList reference still
    // checks `position` and throws if it is not attached, even when the list is sorted.
    void insertItem(Item* item, const Item* position) {  // a sorted list ignores `position`
        d_sorted ? this->addItem(item) : RowList<Item>::insertItem(item, position);
    }

protected:
    using Args = RowEventArgs<Item>;
    using Base = RowList<Item>;
    using Base::d_className, Base::d_items, Base::fire, Base::invalidate;

    SelectionList(const String& type, const String& name, const String& className);

    virtual void resortList() = 0;
    virtual void onSelectionChanged(Args& e);
    virtual void onSortModeChanged(WindowEventArgs& e);
    virtual void onMultiselectModeChanged(Args& e) { fire(EventMultiselectModeChanged, e); }
    using Place = typename Base::Place;
    Place findPlace(std::vector<Item*>& rows, const Item& item, Place wanted) override;
    void forget(const RowItem& row) override;

    void select(Item& item, bool state);
    bool deselectAll();  // returns whether a row was selected
    void selectionChanged(Item* item);

    // The row last selected in single selection mode, or the one kept when multiselection was
    // switched off. Not owned; null after deselectAll() or once the row is forgotten.
    Item* d_lastSelected = nullptr;

private:
    bool d_sorted = false;
    bool d_multiselect = false;
};

template <class Item>
SelectionList<Item>::SelectionList(const String& type, const String& name, const String& className)
    : Base(type, name, className) {
    using This = SelectionList;
    // Static, so all objects of this instantiation share one set of properties.
    static MemberProperty<&This::isSortEnabled, &This::setSortingEnabled> sort("Sort", "False");
    static MemberProperty<&This::isMultiselectEnabled, &This::setMultiselectEnabled> multiselect(
        "MultiSelect", "False");
    static MemberProperty<&This::isItemTooltipsEnabled, &This::setItemTooltipsEnabled> tooltips(
        "ItemTooltips", "False");
    this->addProperties({&sort, &multiselect, &tooltips});
    this->addScrollbarProperties();
    this->EnableDrag(true);
}

template <class Item> void SelectionList<Item>::setSortingEnabled(bool setting) {
    if (setting == d_sorted) return;
    d_sorted = setting;
    // Needed because findPlace() relies on rows that are already in order. Switching sorting off
    // leaves the order as it is.
    if (setting) resortList();
    WindowEventArgs e(this);
    onSortModeChanged(e);
}

template <class Item> void SelectionList<Item>::onSortModeChanged(WindowEventArgs& e) {
    invalidate();
    fire(EventSortModeChanged, e);
}

// In a list that is sorted in ascending order, a new row is placed behind the rows that are equal
// to it.
template <class Item>
typename SelectionList<Item>::Place SelectionList<Item>::findPlace(std::vector<Item*>& rows,
                                                                   const Item& item, Place wanted) {
    // With rows 1, 2, 2, 3, a new 2 goes to index 3. The binary search needs rows that are already
    // in ascending order.
    return d_sorted ? std::upper_bound(rows.begin(), rows.end(), &item, lbi_less<Item>) : wanted;
}

template <class Item> void SelectionList<Item>::setMultiselectEnabled(bool setting) {
    if (setting == d_multiselect) return;
    d_multiselect = setting;
    if (!setting && getSelectedCount() > 1) {
        // The first selected row is kept. Each pass of the loop deselects the next one found after
        // it, until none is left. With A, C and D selected, A stays, and a single event with a
        // null row reports the change.
        d_lastSelected = getFirstSelectedItem();
        while (Item* const next = getNextSelected(d_lastSelected)) next->setSelected(false);
        selectionChanged(nullptr);
    }
    Args e(this, nullptr);
    onMultiselectModeChanged(e);
}

template <class Item> size_t SelectionList<Item>::getSelectedCount() const {
    return std::count_if(d_items.begin(), d_items.end(),
                         [](const Item* row) { return row->isSelected(); });
}

template <class Item> Item* SelectionList<Item>::getNextSelected(const Item* start) const {
    return findRowAfter(d_items, false, start, [](const Item& row) { return row.isSelected(); });
}

template <class Item> void SelectionList<Item>::setItemSelectState(size_t index, bool state) {
    if (index >= d_items.size())
        throw InvalidRequestException(d_className +
                                      "::setItemSelectState - the value passed in the 'item_index' "
                                      "parameter is out of range for this " +
                                      d_className + ".");
    // Setting the state that a row already has fires no event.
    if (d_items[index]->isSelected() != state) select(*d_items[index], state);
}

template <class Item> void SelectionList<Item>::select(Item& item, bool state) {
    if (state && !d_multiselect) {
        // Has to come before the assignment, because deselectAll() resets d_lastSelected to null.
        deselectAll();
        d_lastSelected = &item;
    }
    item.setSelected(state);
    selectionChanged(&item);
}

// Also reaches rows in closed branches. It fires no event; the callers report the change.
template <class Item> bool SelectionList<Item>::deselectAll() {
    bool any = false;
    forEachRow(d_items, true, [&](Item& row) {
        // The old state must be read before it is cleared.
        any |= row.isSelected();
        row.setSelected(false);
    });
    d_lastSelected = nullptr;
    return any;
}

template <class Item> void SelectionList<Item>::clearAllSelections() {
    if (deselectAll()) selectionChanged(nullptr);
}

template <class Item> void SelectionList<Item>::selectRange(size_t start, size_t end) {
    // Also keeps size() - 1 below from wrapping around.
    if (d_items.empty()) return;
    if (start >= d_items.size()) start = 0;
    // The ends may come in either order. With 5 rows, (4, 1) selects rows 1 to 4, and (7, 2)
    // selects 0 to 2, because a start beyond the end becomes 0. The braces matter: this form of
    // std::minmax returns copies, not references to temporaries.
    const auto [first, last] = std::minmax({start, std::min(end, d_items.size() - 1)});
    for (size_t i = first; i <= last; ++i) d_items[i]->setSelected(true);
}

template <class Item> void SelectionList<Item>::forget(const RowItem& row) {
    Base::forget(row);
    // Prevents a dangling pointer, since the row may be deleted right after this call.
    if (d_lastSelected == &row) d_lastSelected = nullptr;
}

// `item` is null when the change does not concern one particular row.
template <class Item> void SelectionList<Item>::selectionChanged(Item* item) {
    Args e(this, item);
    onSelectionChanged(e);
}

template <class Item> void SelectionList<Item>::onSelectionChanged(Args& e) {
    invalidate();
    fire(Base::EventSelectionChanged, e);
}

}  // namespace GUI
