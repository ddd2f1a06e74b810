#include "GUI/include/elements/ItemListbox.h"

#include <algorithm>

#include "GUI/include/Exceptions.h"
#include "GUI/include/MemberProperty.h"
#include "GUI/include/System.h"
#include "GUI/src/elements/Tell.h"

namespace GUI {

namespace {

MemberProperty<&ItemListbox::isMultiSelectEnabled, &ItemListbox::setMultiSelectEnabled> multiSelect(
    "MultiSelect", "False");

}  // namespace

ItemListbox::ItemListbox(const String& type, const String& name)
    : ScrolledItemListBase(type, name) {
    addProperty(&multiSelect);
}

// --- Layout

void ItemListbox::layoutItemWidgets() {
    Size content;
    for (ItemEntry* item : getSnapshot()) {
        const Size size = item->getItemPixelSize();
        const float top = content.d_height;
        content.d_width = std::max(content.d_width, size.d_width);
        content.d_height += size.d_height;
        item->setArea(URect({0, 0}, {0, top}, {1, 0}, {0, content.d_height}));
    }
    configureScrollbars(content);
}

Size ItemListbox::getContentSize() const {
    float height = 0;
    for (const ItemEntry* item : d_listItems) height += item->getItemPixelSize().d_height;
    return {getItemRenderArea().getWidth(), height};
}

// --- Selection

void ItemListbox::setMultiSelectEnabled(bool setting) {
    if (setting == d_multiSelect) return;
    d_multiSelect = setting;
    tell(this, &ItemListbox::onMultiSelectModeChanged);
}

size_t ItemListbox::getSelectedCount() const {
    if (!d_multiSelect) return d_lastSelected ? 1 : 0;
    return std::count_if(d_listItems.begin(), d_listItems.end(),
                         [](const ItemEntry* item) { return item->isSelected(); });
}

ItemEntry* ItemListbox::getFirstSelectedItem(size_t startIndex) const {
    if (!d_multiSelect) return d_lastSelected;
    for (size_t i = startIndex; i < d_listItems.size(); ++i) {
        if (!d_listItems[i]->isSelected()) continue;
        d_searchIndex = i;
        return d_listItems[i];
    }
    return nullptr;
}

ItemEntry* ItemListbox::getNextSelectedItem() const {
    return d_multiSelect ? getFirstSelectedItem(d_searchIndex) : nullptr;
}

ItemEntry* ItemListbox::getNextSelectedItemAfter(const ItemEntry* item) const {
    return item && d_multiSelect ? getFirstSelectedItem(getItemIndex(item)) : nullptr;
}

bool ItemListbox::isItemSelected(size_t index) const {
    if (index < d_listItems.size()) return d_listItems[index]->isSelected();
    throw InvalidRequestException(
        "ItemListbox::isItemSelected - The index given is out of range for this ItemListbox");
}

void ItemListbox::select(ItemEntry& item, bool state) {
    item.setSelected_impl(state, false);
    if (state)
        d_lastSelected = &item;
    else if (d_lastSelected == &item)
        d_lastSelected = nullptr;
}

void ItemListbox::deselectAllBut(const ItemEntry* kept) {
    for (ItemEntry* item : getSnapshot())
        if (item != kept) select(*item, false);
}

void ItemListbox::selectRows(size_t first, size_t last) {
    for (size_t i = first; i <= last && i < d_listItems.size(); ++i) select(*d_listItems[i], true);
}

void ItemListbox::clearAllSelections() {
    deselectAllBut(nullptr);
    selectionChanged();
}

void ItemListbox::selectRange(size_t a, size_t b) {
    if (d_listItems.empty()) return;
    const size_t end = d_listItems.size() - 1;
    selectRows(std::min({a, b, end}), std::min(std::max(a, b), end));
    selectionChanged();
}

void ItemListbox::selectAllItems() {
    if (d_multiSelect) selectRange(0, d_listItems.size());
}

void ItemListbox::notifyItemClicked(ItemEntry* item) {
    const uint32_t keys = System::getSingleton().getSystemKeys();
    const ItemEntry* const last = d_lastSelected;
    const bool alone = !d_multiSelect || !(keys & Control);
    const bool state = !item->isSelected() || (d_multiSelect && alone);
    if (alone) deselectAllBut(item);
    if (last && d_multiSelect && (keys & Shift)) {
        const auto [first, end] = std::minmax({getItemIndex(last), getItemIndex(item)});
        selectRows(first, end);
    } else {
        select(*item, state);
    }
    selectionChanged();
}

// Called when the selection of a row was changed directly, not through the list.
void ItemListbox::notifyItemSelectState(ItemEntry* item, bool state) {
    if (state && !d_multiSelect) deselectAllBut(item);
    select(*item, state);
    selectionChanged();
}

void ItemListbox::onItemLeft(ItemEntry& item) {
    if (d_lastSelected == &item) d_lastSelected = nullptr;
}

void ItemListbox::selectionChanged() {
    tell(this, &ItemListbox::onSelectionChanged);
}

void ItemListbox::onKeyDown(KeyEventArgs& e) {
    ScrolledItemListBase::onKeyDown(e);
    if (!d_multiSelect || e.scancode != Key::A || !(e.sysKeys & Control)) return;
    selectAllItems();
    ++e.handled;
}

}  // namespace GUI
