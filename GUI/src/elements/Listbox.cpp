#include "GUI/include/elements/Listbox.h"

#include "GUI/include/CoordConverter.h"
#include "GUI/include/elements/WidgetRenderers.h"
#include "GUI/src/elements/ScrollPages.h"
#include "GUI/src/elements/WidgetParts.h"

namespace GUI {

namespace {

[[noreturn]] void refuse(const char* operation, const char* reason) {
    throw InvalidRequestException(String("Listbox::") + operation + " - the specified " + reason +
                                  " this Listbox.");
}

}  // namespace

// --- Rows

size_t Listbox::indexOf(const ListboxItem* item) const {
    return std::find(d_items.begin(), d_items.end(), item) - d_items.begin();
}

size_t Listbox::getItemIndex(const ListboxItem* item) const {
    const size_t index = indexOf(item);
    if (index == d_items.size()) refuse("getItemIndex", "ListboxItem is not attached to");
    return index;
}

ListboxItem* Listbox::getListboxItemFromIndex(size_t index) const {
    if (index >= d_items.size()) refuse("getListboxItemFromIndex", "index is out of range for");
    return d_items[index];
}

bool Listbox::isItemSelected(size_t index) const {
    if (index >= d_items.size()) refuse("isItemSelected", "index is out of range for");
    return d_items[index]->isSelected();
}

ListboxItem* Listbox::findItemWithText(const String& text, const ListboxItem* start) const {
    if (start) getItemIndex(start);
    return findRowAfter(d_items, false, start,
                        [&](const ListboxItem& item) { return item.getText() == text; });
}

ListboxItem* Listbox::findItemWithID(uint32_t id, const ListboxItem* start) const {
    if (start) getItemIndex(start);
    return findRowAfter(d_items, false, start,
                        [&](const ListboxItem& item) { return item.getID() == id; });
}

void Listbox::resortList() {
    std::stable_sort(d_items.begin(), d_items.end(), lbi_less<ListboxItem>);
}

void Listbox::handleUpdatedItemData() {
    if (isSortEnabled()) resortList();
    configureScrollbars();
    invalidate();
}

void Listbox::updateSelf(float elapsed) {
    SelectionList::updateSelf(elapsed);
    bool flashing = false;
    for (ListboxItem* item : d_items) flashing |= item->Updata(elapsed);
    if (flashing) invalidate();
}

// --- Selection

void Listbox::setItemSelectState(ListboxItem* item, bool state) {
    const size_t index = indexOf(item);
    if (index == d_items.size()) refuse("setItemSelectState", "ListboxItem is not attached to");
    setItemSelectState(index, state);
}

void Listbox::onMouseButtonDown(MouseEventArgs& e) {
    ListboxItem* const item = getItemAtPoint(CoordConverter::screenToWindow(*this, e.position));
    const bool changed = item && !item->isDisabled() && tap(*item, e.sysKeys);
    Window::onMouseButtonDown(e);
    if (changed) selectionChanged(d_lastSelected);
    ++e.handled;
}

// The row that was tapped last stays selected when it is tapped again.
bool Listbox::tap(ListboxItem& item, uint32_t sysKeys) {
    ListboxItem* const last = d_lastSelected;
    const bool range = last && isMultiselectEnabled() && (sysKeys & Shift);
    const bool changed = range || &item != last;
    if (range) {
        deselectAll();
        selectRange(indexOf(&item), indexOf(last));
    } else if (changed) {
        if (last && !isMultiselectEnabled()) last->setSelected(false);
        item.setSelected(!isMultiselectEnabled() || !item.isSelected());
    }
    d_lastSelected = item.isSelected() ? &item : nullptr;
    return changed;
}

// --- Scrolling

Rect Listbox::getListRenderArea() const {
    return getRenderer<ListboxWindowRenderer>(*this, "Listbox::getListRenderArea - ")
        .getListRenderArea();
}

float Listbox::getWidestItemWidth() const {
    float widest = 0;
    for (const ListboxItem* item : d_items) widest = std::max(widest, item->getPixelSize().d_width);
    return widest;
}

void Listbox::layScrollbars() {
    Scrollbar &vertical = *getVertScrollbar(), &horizontal = *getHorzScrollbar();
    const float widest = getWidestItemWidth();
    vertical.setVisible(isVertScrollbarAlwaysShown());
    horizontal.setVisible(
        isVertScrollbarAlwaysShown() &&
        (isHorzScrollbarAlwaysShown() || widest > getListRenderArea().getWidth()));
    const Size page = getListRenderArea().getSize();
    layPage(vertical, getTotalItemsHeight(), page.d_height);
    layPage(horizontal, widest, page.d_width);
}

void Listbox::ensureItemIsVisible(size_t index) {
    Scrollbar& bar = *getVertScrollbar();
    if (index >= d_items.size())
        return bar.setScrollPosition(bar.getDocumentSize() - bar.getPageSize());
    float top = 0;
    for (size_t i = 0; i < index; ++i) top += getRowHeight(*d_items[i]);
    const float height = getRowHeight(*d_items[index]), page = getListRenderArea().getHeight();
    const float position = bar.getScrollPosition();
    if (top < position || height > page)
        bar.setScrollPosition(top);
    else if (top + height >= position + page)
        bar.setScrollPosition(top + height - page);
}

}  // namespace GUI
