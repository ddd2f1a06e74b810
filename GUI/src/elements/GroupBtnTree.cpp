/*
 * Shows a tree of buttons whose rows open, close and get selected by touch. A press goes through
 * tap(), which picks the action, and the handlers then fire the events. Three pointers hold the
 * state between touches: the selected leaf, the open branch, and the closed branch that stands in
 * for a selected leaf it hides. forget() clears them when a row leaves. Drawing walks the rows
 * with one shared pen that moves down as it goes.
 */
#include "GUI/include/elements/GroupBtnTree.h"

#include "GUI/include/CoordConverter.h"
#include "GUI/include/FormattedRenderedString.h"
#include "GUI/include/ImagesetManager.h"
#include "GUI/include/SafeNumbers.h"
#include "GUI/src/elements/ClickSound.h"
#include "GUI/src/elements/ScrollPages.h"

namespace GUI {

namespace {

const Image* findButton(const char* name) {
    return ImagesetManager::getSingleton().findImage("MainControl3", name);
}

// The manager returns a reference here, so this pointer is never null, whereas drawing allows for
// a null from findButton().
const Image* getImage(const String& imageset, const String& image) {
    return &ImagesetManager::getSingleton().getImage(imageset, image);
}

}  // namespace

// --- The button of a row

GroupBtnItem::GroupBtnItem(const String& text, uint32_t itemId, void* itemData,
                           const colour& outlineColour)
    : BranchItem(text, itemId, itemData),
      d_outlineColour(outlineColour),
      d_normalImage(findButton("TrackNormal")),
      d_hoverImage(findButton("TrackPushed")),
      d_selectionImage(findButton("TrackLittleNormal")),
      d_openImage(findButton("TrackLittlePushed")) {
    setSelectionColours(colour(DefaultTextColour));
}

// clang-format off
void GroupBtnItem::seNormalImage(const String& imageset, const String& image) { d_normalImage = getImage(imageset, image); }
void GroupBtnItem::setHoverImage(const String& imageset, const String& image) { d_hoverImage = getImage(imageset, image); }
void GroupBtnItem::setSelectionImage(const String& imageset, const String& image) { d_selectionImage = getImage(imageset, image); }
void GroupBtnItem::setOpenImage(const String& imageset, const String& image) { d_openImage = getImage(imageset, image); }
// clang-format on

void GroupBtnItem::removeItem(const GroupBtnItem* item) {
    // A null from takeOut() means that there is no such child to remove, and then nothing changes.
    GroupBtnItem* const child = takeOut(item);
    if (!child) return;
    detachRow(getList(), *child);
    contentsChanged();
}

Size GroupBtnItem::getItemSize() const {
    return d_normalImage ? d_normalImage->getSize() : Size();
}

void GroupBtnItem::draw(GeometryBuffer& buffer, const Rect& row, float alpha,
                        const Rect& clipper) const {
    // The first state that holds and has an image wins, so selected beats hovered and hovered
    // beats open. The last one always holds.
    const struct {
        bool holds;
        const Image* image;
        const ColourRect& colours;
    } states[] = {{isSelected(), d_selectionImage, getSelectionColours()},
                  {isMouseOn(), d_hoverImage, d_hoveringColours},
                  {isOpen(), d_openImage, getSelectionColours()},
                  {true, d_normalImage, getTextColours()}};
    for (const auto& state : states) {
        if (!state.holds || !state.image) continue;
        const ColourRect colours = getModulateAlphaColourRect(state.colours, alpha);
        const float left = row.d_left + (row.getWidth() - state.image->getWidth()) / 2;
        state.image->draw(buffer, Vector2(left, row.d_top), &clipper, colours);
        break;
    }
    if (getFont()) drawCaption(buffer, clipper, alpha);
}

// The place is the visible part of the row, and serves for both centring and clipping.
void GroupBtnItem::drawCaption(GeometryBuffer& buffer, const Rect& place, float alpha) const {
    CentredRenderedString caption(getRenderedText());
    // The caption's height depends on the formatting, so this comes first. A place of 40 and a
    // caption of 16 leave 12 above.
    caption.format(place.getSize());
    caption.SetBorderInf(d_outlineColour != colour(0), d_outlineColour);
    const float above = pixelAligned((place.getHeight() - caption.getVerticalExtent()) / 2);
    const ColourRect colours(colour(1, 1, 1, alpha));
    caption.draw(buffer, place.getPosition() + Vector2(0, above), &colours, &place);
}

// --- The tree

GroupBtnTree::GroupBtnTree(const String& type, const String& name)
    : RowList(type, name, EventNamespace) {
    EnableDrag(true);
}

void GroupBtnTree::initialiseComponents() {
    // Though hidden, the scroll bar still holds the scroll position that populateGeometryBuffer()
    // reads.
    getVertScrollbar()->hide();
    RowList::initialiseComponents();
}

bool GroupBtnTree::isTreeItemInList(const GroupBtnItem* item) const {
    // The top rows are searched, not the children of branches.
    return std::find(d_items.begin(), d_items.end(), item) != d_items.end();
}

GroupBtnItem* GroupBtnTree::findNextItemWithID(uint32_t id, const GroupBtnItem* start) const {
    return findRowAfter(d_items, true, start,
                        [&](const GroupBtnItem& item) { return item.getID() == id; });
}

void GroupBtnTree::forget(const RowItem& row) {
    RowList::forget(row);
    // One row can be both the open and the remembered branch, so each pointer is tested.
    for (GroupBtnItem** kept : {&d_selected, &d_lastOpened, &d_remembered})
        if (*kept == &row) *kept = nullptr;
}

// --- Selection. At most one leaf is selected.

void GroupBtnTree::SetLastSelectItem(GroupBtnItem* item) {
    // Deselecting first keeps the result right if the same item is passed again. Null clears the
    // selection. No selection event is fired here; select() does that.
    if (d_selected) d_selected->setSelected(false);
    d_selected = item;
    if (item) item->setSelected(true);
    invalidate();
}

void GroupBtnTree::select(GroupBtnItem& item) {
    if (&item == d_selected) return;
    // A closed branch that is marked in place of its leaf loses the mark as soon as another leaf
    // is chosen.
    if (d_remembered) d_remembered->setSelected(false);
    d_remembered = nullptr;
    SetLastSelectItem(&item);
    GroupBtnTreeEventArgs e(this, &item);
    onSelectionChanged(e);
}

void GroupBtnTree::setItemSelectState(GroupBtnItem* item, bool) {
    // Null matches no row, so it throws as well, and the dereference below has a real item. The
    // second parameter has no effect: the item is selected either way.
    if (!findRow(d_items, false, [&](const GroupBtnItem& other) { return &other == item; }))
        throw InvalidRequestException(
            "GroupBtnTree::setItemSelectState - the specified TreeItem is not attached to this "
            "GroupBtnTree or not visible.");
    select(*item);
}

void GroupBtnTree::onSelectionChanged(GroupBtnTreeEventArgs& e) {
    invalidate();
    fire(EventSelectionChanged, e);
}

// --- Opening. At most one branch is open.

void GroupBtnTree::SetLastOpenItem(GroupBtnItem* branch, size_t childIndex) {
    if (branch) open(*branch, childIndex);
}

void GroupBtnTree::open(GroupBtnItem& branch, size_t childIndex) {
    if (d_lastOpened) d_lastOpened->setOpen(false);
    d_lastOpened = &branch;
    branch.setOpen(true);
    rowsChanged();
    GroupBtnItem* const child = branch.getTreeItemFromIndex(childIndex);
    // The remembered branch still holds the selected leaf, so opening it again brings that leaf
    // back instead of selecting the one at childIndex.
    if (child && &branch != d_remembered) select(*child);
}

void GroupBtnTree::close(GroupBtnItem& branch) {
    branch.setOpen(false);
    if (&branch == d_lastOpened) d_lastOpened = nullptr;
    // The selected leaf vanishes with its branch, so the branch is marked in its place, while
    // d_selected keeps pointing to the leaf.
    if (d_selected && d_selected->getParentItem() == &branch) {
        branch.setSelected(true);
        d_remembered = &branch;
    }
    rowsChanged();
    GroupBtnTreeEventArgs e(this, &branch);
    onBranchClosed(e);
}

void GroupBtnTree::onBranchOpened(GroupBtnTreeEventArgs& e) {
    invalidate();
    fire(EventBranchOpened, e);
}

void GroupBtnTree::onBranchClosed(GroupBtnTreeEventArgs& e) {
    invalidate();
    fire(EventBranchClosed, e);
}

// --- Touches

void GroupBtnTree::onMouseButtonDown(MouseEventArgs& e) {
    RowList::onMouseButtonDown(e);
    if (e.button != LeftButton && !d_otherButtons) return;
    GroupBtnItem* const item = getItemAtPoint(CoordConverter::screenToWindow(*this, e.position));
    if (item && !item->isDisabled()) tap(*item);
}

void GroupBtnTree::tap(GroupBtnItem& item) {
    playClickSound(*this);
    if (item.getChildren().empty()) {
        if (&item == d_selected) return;
        // A leaf at the top level lies outside the open branch, so choosing it closes that branch.
        if (!item.getParentItem() && d_lastOpened) {
            d_lastOpened->setOpen(false);
            d_lastOpened = nullptr;
        }
        select(item);
    } else if (item.isOpen()) {
        close(item);
    } else {
        open(item, 0);
        if (d_lastOpened != &item) return;  // a handler has closed or removed the branch
        GroupBtnTreeEventArgs e(this, &item);
        onBranchOpened(e);
    }
}

// --- Drawing

void GroupBtnTree::layScrollbars() {
    const auto [width, height] = getTreeRenderArea().getSize();
    if (width < 1 || height < 1) return;
    // An empty tree has no row to measure, so 10 stands in for the division below. A height of 300
    // with rows of 30 gives 10 rows to a page.
    const float row = d_items.empty() ? 10 : getRowHeight(*d_items.front());
    layPage(*getVertScrollbar(), getTotalItemsHeight(), height, height / row);
}

void GroupBtnTree::populateGeometryBuffer() {
    Vector2 pen =
        getTreeRenderArea().getPosition() - Vector2(0, getVertScrollbar()->getScrollPosition());
    drawItems(d_items, pen);
}

// The pen is passed by reference, so the row after an open branch starts below that branch's last
// child.
void GroupBtnTree::drawItems(const std::vector<GroupBtnItem*>& items, Vector2& pen) {
    constexpr float Indent = 2;
    const Rect& area = getTreeRenderArea();
    pen.d_y += 1;
    for (const GroupBtnItem* item : items) {
        const Rect row(pen, {area.getWidth(), getRowHeight(*item)});
        const Rect visible = row.getIntersection(area);
        // Rows out of view are not drawn, yet the pen still passes them, so the rows after them
        // keep their place.
        if (visible.getHeight() > 0)
            item->draw(getGeometryBuffer(), row, getEffectiveAlpha(), visible);
        pen.d_y = row.d_bottom;
        if (!item->isOpen() || item->getChildren().empty()) continue;
        pen.d_x += Indent;
        drawItems(item->getChildren(), pen);
        pen.d_x -= Indent;
    }
}

}  // namespace GUI
