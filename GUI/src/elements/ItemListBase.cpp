#include "GUI/include/elements/ItemListBase.h"

#include <algorithm>

#include "GUI/include/elements/WidgetRenderers.h"
#include "GUI/include/MemberProperty.h"
#include "GUI/include/WindowManager.h"
#include "GUI/src/elements/Tell.h"
#include "GUI/src/elements/WidgetParts.h"

namespace GUI {

namespace {

constexpr const char* SortModes[] = {"Ascending", "Descending", "UserSort"};
using SortModeText = NamedText<ItemListBase::SortMode, SortModes>;

// clang-format off
MemberProperty<&ItemListBase::isAutoResizeEnabled, &ItemListBase::setAutoResizeEnabled> autoResize("AutoResizeEnabled", "False");
MemberProperty<&ItemListBase::isSortEnabled, &ItemListBase::setSortEnabled> sortEnabled("SortEnabled", "False");
MemberProperty<&ItemListBase::getSortMode, &ItemListBase::setSortMode, SortModeText> sortMode("SortMode", "Ascending");
// clang-format on

bool hasEarlierText(const ItemEntry* a, const ItemEntry* b) {
    return a->getText() < b->getText();
}
bool hasLaterText(const ItemEntry* a, const ItemEntry* b) {
    return a->getText() > b->getText();
}

}  // namespace

ItemListBase::ItemListBase(const String& type, const String& name) : Window(type, name) {
    addProperties({&autoResize, &sortEnabled, &sortMode});
}

void ItemListBase::initialiseComponents() {
    if (!d_pane) d_pane = this;
    d_childAdded = d_pane->subscribeEvent(EventChildAdded, {&ItemListBase::handleChildAdded, this});
    d_childRemoved =
        d_pane->subscribeEvent(EventChildRemoved, {&ItemListBase::handleChildRemoved, this});
}

void ItemListBase::endInitialisation() {
    Window::endInitialisation();
    handleUpdatedItemData(true);
}

Rect ItemListBase::getItemRenderArea() const {
    return getRenderer<ItemListBaseWindowRenderer>(*this, "ItemListBase::getItemRenderArea - ")
        .getItemRenderArea();
}

// --- Rows

ItemEntry* ItemListBase::getItemFromIndex(size_t index) const {
    if (index < d_listItems.size()) return d_listItems[index];
    throw InvalidRequestException(
        "ItemListBase::getItemFromIndex - the specified index is out of range for this "
        "ItemListBase.");
}

size_t ItemListBase::getItemIndex(const ItemEntry* item) const {
    const auto found = std::find(d_listItems.begin(), d_listItems.end(), item);
    if (found != d_listItems.end()) return found - d_listItems.begin();
    throw InvalidRequestException(
        "ItemListBase::getItemIndex - the specified ItemEntry is not attached to this "
        "ItemListBase.");
}

ItemEntry* ItemListBase::findItemWithText(const String& text, const ItemEntry* startAfter) const {
    const auto found = std::find_if(
        d_listItems.begin() + (startAfter ? getItemIndex(startAfter) + 1 : 0), d_listItems.end(),
        [&](const ItemEntry* item) { return item->getText() == text; });
    return found == d_listItems.end() ? nullptr : *found;
}

void ItemListBase::insertItem(ItemEntry* item, const ItemEntry* position) {
    if (d_sortEnabled) return addItem(item);
    if (position && !isItemInList(position))
        throw InvalidRequestException(
            "ItemListBase::insertItem - the specified ItemEntry for parameter 'position' is not "
            "attached to this ItemListBase.");
    insert(item, position ? getItemIndex(position) : 0);
}

void ItemListBase::insert(ItemEntry* item, size_t index) {
    if (!item || isItemInList(item)) return;
    enter(*item, index);
    addChildWindow(item);
    // A handler may have destroyed the row, or added it to another window.
    if (isItemInList(item) && !isRow(*item)) drop(*item);
    handleUpdatedItemData();
}

// Makes the window a row of this list. A sorted list puts it after the rows that are equal to it.
void ItemListBase::enter(ItemEntry& item, size_t index) {
    if (ItemListBase* const former = item.d_ownerList) {
        former->drop(item);
        former->handleUpdatedItemData();
    }
    const auto place = d_sortEnabled ? std::upper_bound(d_listItems.begin(), d_listItems.end(),
                                                        &item, getRealSortCallback())
                                     : d_listItems.begin() + index;
    d_listItems.insert(place, &item);
    item.d_ownerList = this;
}

void ItemListBase::addChild_impl(Window* window) {
    auto* const item = dynamic_cast<ItemEntry*>(window);
    if (item && d_pane && d_pane.get() != this)
        d_pane->addChildWindow(item);
    else
        Window::addChild_impl(window);
    adopt(item);
}

// Writes the rows first, in the order of the list, and then the other children.
int ItemListBase::writeChildWindowsXML(XMLSerializer& xml) const {
    std::vector<ItemEntry*> rows;
    for (ItemEntry* item : d_listItems)
        if (item->isWritingXMLAllowed()) rows.push_back(item);
    for (const ItemEntry* row : rows) row->writeXMLToStream(xml);
    for (ItemEntry* row : rows) row->setWritingXMLAllowed(false);
    const int others = Window::writeChildWindowsXML(xml);
    for (ItemEntry* row : rows) row->setWritingXMLAllowed(true);
    return others + static_cast<int>(rows.size());
}

bool ItemListBase::isRow(const ItemEntry& item) const {
    return item.getParent() && (item.getParent() == d_pane.get() || item.getParent() == this);
}

void ItemListBase::adopt(ItemEntry* item) {
    if (!item || isItemInList(item) || !isRow(*item)) return;
    enter(*item, d_listItems.size());
    handleUpdatedItemData();
}

// Makes an ItemEntry a row if it was added directly to the content pane, as a layout may do.
bool ItemListBase::handleChildAdded(const EventArgs& e) {
    adopt(dynamic_cast<ItemEntry*>(static_cast<const WindowEventArgs&>(e).window));
    return true;
}

void ItemListBase::drop(ItemEntry& item) {
    d_listItems.erase(std::find(d_listItems.begin(), d_listItems.end(), &item));
    item.d_ownerList = nullptr;
    onItemLeft(item);
}

void ItemListBase::discard(ItemEntry& item) {
    drop(item);
    if (Window* const parent = item.getParent()) parent->removeChildWindow(&item);
    if (item.isDestroyedByParent()) WindowManager::getSingleton().destroyWindow(&item);
}

// In a list without a content pane, the rows are children of the list itself. So their removal is
// noticed here.
void ItemListBase::onChildRemoved(WindowEventArgs& e) {
    handleChildRemoved(e);
    Window::onChildRemoved(e);
}

// Forgets a row that was removed directly from its parent window, not through the list.
bool ItemListBase::handleChildRemoved(const EventArgs& e) {
    auto* const item = dynamic_cast<ItemEntry*>(static_cast<const WindowEventArgs&>(e).window);
    if (!isItemInList(item)) return false;
    drop(*item);
    handleUpdatedItemData();
    return true;
}

void ItemListBase::removeItem(ItemEntry* item) {
    if (!isItemInList(item)) return;
    discard(*item);
    handleUpdatedItemData();
}

void ItemListBase::resetList() {
    if (d_listItems.empty()) return;
    while (!d_listItems.empty()) discard(*d_listItems.back());
    handleUpdatedItemData();
}

void ItemListBase::handleUpdatedItemData(bool resort) {
    if (isDestructionStarted()) return;
    d_resort |= resort;
    tell(this, &ItemListBase::onListContentsChanged);
}

void ItemListBase::onListContentsChanged(WindowEventArgs& e) {
    if (!isReady()) return;
    invalidate();
    if (d_autoResize) sizeToContent();
    if (d_resort && d_sortEnabled) sortList(false);
    d_resort = false;
    layoutItemWidgets();
    fireEvent(EventListContentsChanged, e, EventNamespace);
}

// --- Order

ItemListBase::SortCallback ItemListBase::getRealSortCallback() const {
    if (d_sortMode == UserSort && d_sortCallback) return d_sortCallback;
    return d_sortMode == Descending ? hasLaterText : hasEarlierText;
}

void ItemListBase::sortList(bool relayout) {
    std::stable_sort(d_listItems.begin(), d_listItems.end(), getRealSortCallback());
    if (relayout) layoutItemWidgets();
}

void ItemListBase::setSortEnabled(bool setting) {
    if (setting == d_sortEnabled) return;
    d_sortEnabled = setting;
    if (setting && isReady()) sortList();
    tell(this, &ItemListBase::onSortEnabledChanged);
}

void ItemListBase::setSortMode(SortMode mode) {
    if (mode == d_sortMode) return;
    d_sortMode = mode;
    if (d_sortEnabled && isReady()) sortList();
    tell(this, &ItemListBase::onSortModeChanged);
}

void ItemListBase::setSortCallback(SortCallback callback) {
    if (callback == d_sortCallback) return;
    d_sortCallback = callback;
    handleUpdatedItemData(true);
}

// --- Size

void ItemListBase::setAutoResizeEnabled(bool setting) {
    const bool starts = setting && !d_autoResize;
    d_autoResize = setting;
    if (starts && isReady()) sizeToContent();
}

// Fits the window to its rows. The margin around the rows keeps its size.
void ItemListBase::sizeToContent() {
    const Size window = getArea().asAbsolute(getParentPixelSize()).getSize();
    const Size rows = getItemRenderArea().getSize(), content = getContentSize();
    setSize({{0, window.d_width - rows.d_width + content.d_width},
             {0, window.d_height - rows.d_height + content.d_height}});
}

void ItemListBase::onParentSized(WindowEventArgs& e, const Size& previousParentSize) {
    Window::onParentSized(e, previousParentSize);
    if (d_autoResize && isReady()) sizeToContent();
}

void ItemListBase::performChildWindowLayout() {
    Window::performChildWindowLayout();
    if (isReady()) layoutItemWidgets();
}

}  // namespace GUI
