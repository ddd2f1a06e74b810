/*
 * Shows a scrolled list of entries, where an open entry has a line of components below its
 * heading. Entries get their components from markup before they are added, and the list is either
 * sorted or has the newest entry in front. Drawing walks down the entries and stores where each
 * heading lies; the mouse handlers later compare the pointer with these stored positions. A press
 * on a heading reaches the opening or the info button, while a press on the line below goes to the
 * component there. One component at a time is hovered, and hover() is where it changes.
 */
#include "GUI/include/elements/SpecialTree.h"

#include "GUI/include/CoordConverter.h"
#include "GUI/include/elements/RichEditboxComponent.h"
#include "GUI/include/Image.h"
#include "GUI/include/RichEditbox_xmlHandler.h"
#include "GUI/include/SafeNumbers.h"

namespace GUI {

namespace {

constexpr float InfoWidth = 19;

bool isGoTo(const SpecialTreeItem::Component& component) {
    return component->GetType() == RichEditboxComponent::GoTo;
}

}  // namespace

// --- An entry

SpecialTreeItem::SpecialTreeItem(const String& text, uint32_t itemId, int64_t time, Font* font,
                                 void* itemData)
    : RowItem(text, itemId, itemData), d_time(time) {
    setFont(font);
}

void SpecialTreeItem::setInfoOpen(bool setting) {
    d_infoOpen = setting;
    // An entry can change before it belongs to a tree, and then there is nothing to redraw.
    if (Window* const tree = getOwnerWindow()) tree->invalidate();
}

void SpecialTreeItem::addChildCompent(const Component& component) {
    if (component) d_components.push_back(component);
}

void SpecialTreeItem::ParseChildrenCompentText(const String& markup) {
    // The former components go first, so empty markup leaves the entry without components and
    // parsing twice does not double them.
    d_components.clear();
    if (markup.empty()) return;
    // XML allows a single root element, but the markup may hold several elements side by side,
    // hence the wrapping in one.
    SpecialTreeItem_xmlHandler("<content>" + markup + " </content>", *this);
}

float SpecialTreeItem::getCompentsWidth() const {
    float width = 0;
    for (const Component& component : d_components) width += component->getPixelSize().d_width;
    return width;
}

void SpecialTreeItem::draw(GeometryBuffer& buffer, const Rect& target, float alpha,
                           const Rect* clipper) const {
    Vector2 text = target.getPosition();
    if (d_image) {
        // The image is drawn as a square as high as the target: with a height of 20 it takes 20 by
        // 20 pixels, and the text starts 20 pixels further right.
        const float side = target.getHeight();
        d_image->draw(buffer, text, Size(side, side), clipper, colour(1, 1, 1, alpha));
        text.d_x += side;
    }
    drawText(buffer, text, alpha, clipper);
}

// --- Entries

SpecialTree::SpecialTree(const String& type, const String& name)
    : RowList(type, name, EventNamespace) {
    EnableDrag(true);
}

void SpecialTree::addItem(SpecialTreeItem* item) {
    // Entries without components are ignored, just as null is. So the components have to be parsed
    // or added before the entry is.
    if (item && !item->getCompents().empty()) RowList::addItem(item);
}

SpecialTree::Place SpecialTree::findPlace(std::vector<SpecialTreeItem*>& rows,
                                          const SpecialTreeItem& item, Place) {
    // In a sorted list the new entry goes behind those that compare equal, so equal entries keep
    // their order of arrival. In an unsorted list it goes to the front. The place suggested by the
    // caller is not used.
    return d_sorted
               ? std::upper_bound(rows.begin(), rows.end(), &item, lbi_greater<SpecialTreeItem>)
               : rows.begin();
}

void SpecialTree::reSort() {
    // A stable sort keeps equal entries in their present order, which agrees with how findPlace()
    // inserts them.
    std::stable_sort(d_items.begin(), d_items.end(), lbi_greater<SpecialTreeItem>);
    invalidate();
}

void SpecialTree::setSortingEnabled(bool setting) {
    // Entries added while sorting was off are in no useful order, and the binary search in
    // findPlace() needs a sorted list. So they are sorted once when the setting turns on.
    if (setting && !d_sorted) reSort();
    d_sorted = setting;
}

SpecialTreeItem* SpecialTree::findItemWithIDFromList(uint32_t id) const {
    return findRow(d_items, false, [&](const SpecialTreeItem& item) { return item.getID() == id; });
}

bool SpecialTree::isTreeItemInList(const SpecialTreeItem* item) const {
    // Compares IDs instead of addresses, so a different entry with the same ID also counts as
    // being in the list.
    return item && findItemWithIDFromList(item->getID());
}

void SpecialTree::forget(const RowItem& row) {
    // The hovered component may belong to the row that is leaving, so it is released first.
    hover(nullptr);
    RowList::forget(row);
}

SpecialTreeItem::Component SpecialTree::getFirstGoToCompent() const {
    for (const SpecialTreeItem* item : d_items)
        for (const SpecialTreeItem::Component& component : item->getCompents())
            if (item->isOpen() && isGoTo(component)) return component;
    return nullptr;
}

// Looks at the front entry alone and ignores scrolling. If its components are 30 and 50 wide and
// the second is the GoTo, the result spans from 30 to 80 behind the left offset, in the second
// strip of CompentHeight. A closed front entry or one without a GoTo gives a default rectangle.
Rect SpecialTree::getFirstGoToCompentPos() const {
    if (d_items.empty() || !d_items.front()->isOpen()) return {};
    float x = getTreeRenderArea().d_left + LeftOffect;
    for (const SpecialTreeItem::Component& component : d_items.front()->getCompents()) {
        const float width = component->getPixelSize().d_width;
        if (isGoTo(component)) return {x, CompentHeight, x + width, 2 * CompentHeight};
        x += width;
    }
    return {};
}

// --- Touches

SpecialTreeItem* SpecialTree::getItemAtPoint(const Vector2& point, size_t& row) const {
    // A point on a heading returns that entry. A point on the open line below returns null but
    // stores the entry's index in row; otherwise row stays untouched. With a heading of 20 and a
    // line of 16, an open first entry is returned for offsets 0 to 19, and offsets 20 to 35 set
    // row to 0.
    const Rect& area = getTreeRenderArea();
    if (!area.isPointInRect(point)) return nullptr;
    float top = area.d_top - getVertScrollbar()->getScrollPosition();
    for (size_t i = 0; i < d_items.size(); ++i) {
        if (point.d_y < top + getHeadingHeight(*d_items[i])) return d_items[i];
        top += getRowHeight(*d_items[i]);
        if (point.d_y >= top) continue;
        row = i;
        break;
    }
    return nullptr;
}

void SpecialTree::tell(const String& event, SpecialTreeEventArgs& e) {
    invalidate();
    fire(event, e);
}

void SpecialTree::onMouseButtonDown(MouseEventArgs& e) {
    RowList::onMouseButtonDown(e);  // a drag can begin with this press
    CheckGuideEnd(e.button);
    if (e.button != LeftButton) return;

    const Vector2 point = CoordConverter::screenToWindow(*this, e.position);
    SpecialTreeItem* const item = getItemAtPoint(point);
    if (!item) return;
    // The heading's position comes from the last drawing. Below the heading lies the line of
    // components, so the height alone decides which of the two was hit.
    if (point.d_y < item->getHeadingPosition().d_y + getHeadingHeight(*item))
        tapHeading(*item, point);
    else if (const SpecialTreeItem::Component component = getCompentAtPoint(*item, point.d_x))
        component->onMouseButtonDown(e);
}

void SpecialTree::tapHeading(SpecialTreeItem& item, const Vector2& point) {
    const Rect& area = getTreeRenderArea();
    const Vector2& heading = item.getHeadingPosition();
    // The buttons fill just the top buttonWH pixels of the heading, and a heading can be taller
    // than that.
    if (point.d_y >= heading.d_y + buttonWH) return;
    SpecialTreeEventArgs e(this, &item);
    // The info button sticks to the right edge of the area: with the edge at 200 it begins at 181.
    // It is tested first, so it wins if a narrow area makes both buttons overlap. A press between
    // the buttons does nothing.
    if (point.d_x >= area.d_right - InfoWidth) {
        item.isInfoOpen() ? onCloseItemInfo(e) : onOpenItemInfo(e);
    } else if (point.d_x < heading.d_x + buttonWH) {
        // The entry is switched and the rows are updated before the event is fired, so handlers
        // see the new state.
        item.setOpen(!item.isOpen());
        rowsChanged();
        item.isOpen() ? onBranchOpened(e) : onBranchClosed(e);
    }
}

SpecialTreeItem::Component SpecialTree::getCompentAtPoint(const SpecialTreeItem& item,
                                                          float x) const {
    // Walks along the line and adds up the widths. With widths of 30 and 50, an offset of 29 gives
    // the first component, 30 gives the second, and 80 gives none.
    float left = getTreeRenderArea().d_left + LeftOffect;
    if (x <= left) return nullptr;
    for (const SpecialTreeItem::Component& component : item.getCompents()) {
        left += component->getPixelSize().d_width;
        if (x < left) return component;
    }
    return nullptr;
}

void SpecialTree::onMouseMove(MouseEventArgs& e) {
    const Vector2 point = CoordConverter::screenToWindow(*this, e.position);
    const SpecialTreeItem* const item = getItemAtPoint(point);
    SpecialTreeItem::Component component;
    if (item && point.d_y >= item->getHeadingPosition().d_y + getHeadingHeight(*item))
        component = getCompentAtPoint(*item, point.d_x);
    const bool reacts =
        component && (isGoTo(component) || component->GetType() == RichEditboxComponent::Picture);
    // Other kinds of components, headings and empty space pass null, which also ends an earlier
    // hover.
    hover(reacts ? component : nullptr);
    Window::onMouseMove(e);
}

void SpecialTree::onMouseLeaves(MouseEventArgs& e) {
    hover(nullptr);
    Window::onMouseLeaves(e);
}

void SpecialTree::hover(const SpecialTreeItem::Component& component) {
    if (component == d_hovered) return;
    const SpecialTreeItem::Component former = d_hovered;
    // The new component is stored before the two notices go out, so a call back into hover() from
    // one of them compares with the new state.
    d_hovered = component;
    if (former) former->onMouseLeave();
    if (component) component->onMouseEnter();
    invalidate();
}

// --- Drawing

float SpecialTree::getRowHeight(const SpecialTreeItem& item) const {
    return getHeadingHeight(item) + (item.isOpen() ? CompentHeight : 0);
}

void SpecialTree::layScrollbars() {
    constexpr float BelowClosedOnes = 7;
    const bool anyClosed =
        findRow(d_items, false, [](const SpecialTreeItem& item) { return !item.isOpen(); });
    // Any closed entry adds 7 pixels to the scrolled height, once and not per entry: 100 becomes
    // 107. An area 260 high gives 20 as the second value.
    layHiddenBar(pixelAligned(getTotalItemsHeight() + (anyClosed ? BelowClosedOnes : 0)),
                 pixelAligned(getTreeRenderArea().getHeight() / 13));
}

void SpecialTree::populateGeometryBuffer() {
    const Rect& area = getTreeRenderArea();
    // The rows share one width, that of the area or of the widest open line, whichever is larger.
    float width = area.getWidth();
    for (const SpecialTreeItem* item : d_items)
        if (item->isOpen()) width = std::max(width, LeftOffect + item->getCompentsWidth());
    // Scrolling moves the starting point upwards, so entries above the area get positions above
    // its top.
    Vector2 pen = area.getPosition() + Vector2(0, 1 - getVertScrollbar()->getScrollPosition());
    for (SpecialTreeItem* item : d_items) {
        drawItem(*item, pen, width);
        pen.d_y += getRowHeight(*item);
    }
}

void SpecialTree::drawItem(SpecialTreeItem& item, const Vector2& pen, float width) {
    constexpr float Indent = 18;
    const Rect& area = getTreeRenderArea();
    GeometryBuffer& buffer = getGeometryBuffer();
    const float alpha = getEffectiveAlpha(), height = getHeadingHeight(item);
    // Stored before the test for visibility, because mouse handling needs a current position for
    // entries that are scrolled out, too.
    item.setHeadingPosition(pen);
    // Rows that lie fully outside are skipped, while partly visible ones are drawn and clipped.
    // With the top at 0, a row 40 high is skipped at -40 and drawn at -39.
    if (pen.d_y >= area.d_bottom || pen.d_y + getRowHeight(item) <= area.d_top) return;
    item.draw(buffer, Rect(pen.d_x + Indent, pen.d_y, pen.d_x + width, pen.d_y + height), alpha,
              &area);
    drawSection(item.isOpen() ? "CloseTreeButton" : "OpenTreeButton",
                Rect(pen, {buttonWH, buttonWH}), area);
    drawSection(item.isInfoOpen() ? "CloseInfoButton" : "OpenInfoButton",
                Rect(area.d_right - InfoWidth, pen.d_y, area.d_right, pen.d_y + buttonWH), area);
    if (!item.isOpen()) return;
    const ColourRect colours(colour(1, 1, 1, alpha));
    Vector2 place(pen.d_x + Indent, pen.d_y + height);
    for (const SpecialTreeItem::Component& component : item.getCompents()) {
        component->draw(buffer, place, &colours, &area, 0, 0, false);
        place.d_x += component->getPixelSize().d_width;
    }
}

}  // namespace GUI
