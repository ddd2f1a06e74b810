/*
 * Draws lists and tables by placing rows in an area that the look names, shifting them by the
 * scroll positions and clipping them to that area. Listboxes and tables draw their items here,
 * whereas rows that are windows only need the area and, for an entry, its size and state. A table
 * goes through its rows from the top down, and a flag that render() resets carries over from row
 * to row. The list header creates its segments from a window type that must be set beforehand
 * through a property.
 */
#include "GUI/src/WindowRendererSets/Skin/SkinLists.h"

#include <cmath>

#include "GUI/include/Exceptions.h"
#include "GUI/src/CreateWindowOf.h"

namespace GUI {

namespace {

// In pixels. The brush, which is the background of a table's row, has a fixed height. It begins
// above the row's items.
constexpr float BrushHeight = 36, BrushAbove = 8;

// A flashing row fades in and out, three times in two seconds.
float getAlpha(const ListboxItem& item) {
    // The absolute cosine repeats after pi, so one fade takes 1 / 1.5 = 0.67 seconds. At time 0
    // the row is opaque, and at 0.33 it has vanished.
    constexpr float Speed = 1.5f * 3.1415925f;
    return item.isFlashing() ? std::fabs(std::cos(item.getFlashTime() * Speed)) : 1;
}

RendererProperty<&SkinListHeader::getSegmentWidgetType, &SkinListHeader::setSegmentWidgetType>
    segmentWidgetType("SegmentWidgetType");

}  // namespace

Rect SkinListbox::getListRenderArea() const {
    const Listbox& list = widget();
    // Looks may use either spelling of the name. With only a vertical bar,
    // "ItemRenderingAreaVScroll" is tried first, and the names without a suffix serve looks that
    // leave no room for bars.
    const String suffix = getScrollSuffixOf(list);
    return getLookArea(list, {"ItemRenderingArea" + suffix, "ItemRenderArea" + suffix,
                              "ItemRenderingArea", "ItemRenderArea"});
}

void SkinListbox::render() {
    SkinRenderer::render();
    Listbox& list = widget();
    const Rect area = getListRenderArea();
    // All rows share one width. In an area of 200 pixels it is 199 if the widest item has 150, and
    // 320 if the widest item has 320.
    const float width = std::max(area.getWidth() - 1, list.getWidestItemWidth());
    Vector2 position = area.getPosition() - Vector2(list.getHorzScrollbar()->getScrollPosition(),
                                                    list.getVertScrollbar()->getScrollPosition());
    for (const ListboxItem* item : list.getItems()) {
        const Rect row(position, {width, item->getPixelSize().d_height});
        const Rect visible = row.getIntersection(area);
        if (visible.getWidth() > 0)
            item->draw(list.getGeometryBuffer(), row, list.getEffectiveAlpha() * getAlpha(*item),
                       &visible, true);
        // Rows that were not drawn must move the position too, or the rows after them would slide
        // up.
        position.d_y = row.d_bottom;
    }
}

// --- Lists whose rows are windows, which draw themselves

Rect SkinItemListbox::getItemRenderArea() const {
    return getLookArea(widget(),
                       {"ItemRenderArea" + getScrollSuffixOf(widget()), "ItemRenderArea"});
}

void SkinItemEntry::render() {
    const ItemEntry& item = widget();
    // An item that is flagged as selected but is not selectable looks like an unselected one. The
    // states are thus "SelectedEnabled", "Enabled" and the same two for "Disabled".
    const bool selected = item.isSelectable() && item.isSelected();
    drawState(*d_window, {(selected ? "Selected" : "") + String(getEnabledState(item))});
}

Size SkinItemEntry::getItemPixelSize() const {
    return getLookArea(widget(), {"ContentSize"}).getSize();
}

// --- Tables

SkinMultiColumnList::SkinMultiColumnList(const String& name) : SkinRenderer(name) {
    requireBar(SelectionBrush);
    requireBar(NormalBrush);
}

Rect SkinMultiColumnList::getListRenderArea() const {
    return getLookArea(widget(),
                       {"ItemRenderingArea" + getScrollSuffixOf(widget()), "ItemRenderingArea"});
}

void SkinMultiColumnList::render() {
    SkinRenderer::render();
    const MultiColumnList& list = widget();
    const Rect area = getListRenderArea();
    Vector2 position = area.getPosition() - Vector2(list.getHorzScrollbar()->getScrollPosition(),
                                                    list.getVertScrollbar()->getScrollPosition());
    // The brush begins above the items. Moving the items down by the same distance puts the first
    // brush exactly at the top of the area while the table is not scrolled.
    position.d_y += BrushAbove;
    d_selectionDrawn = false;
    for (size_t row = 0; row < list.getRowCount(); ++row) {
        const float height = list.getHighestRowItemHeight(row);
        const float top = position.d_y - BrushAbove;
        // The brush can reach below the items, so a row counts as in sight while either of them
        // is. For items 20 high at 108, the row spans 100 to max(128, 136) = 136.
        const float bottom = std::max(position.d_y + height, top + BrushHeight);
        if (bottom > area.d_top && top < area.d_bottom) drawRow(row, position, height, area);
        position.d_y += height;
    }
}

void SkinMultiColumnList::drawRow(size_t row, const Vector2& position, float height,
                                  const Rect& area) {
    MultiColumnList& list = widget();
    const size_t columns = list.getColumnCount();
    // One selected cell is enough to mark the whole row.
    bool selected = false;
    for (size_t column = 0; column < columns; ++column)
        selected |= list.isItemSelected({row, column});
    // The flag counts only rows that render() passes on. If rows 2 and 5 are selected and row 2 is
    // scrolled out of sight, row 5 gets the selection brush.
    if (!selected || !d_selectionDrawn)
        drawBrush(selected ? SelectionBrush : NormalBrush, position.d_y - BrushAbove, area);
    d_selectionDrawn |= selected;

    const float headerWidth = list.getListHeader()->getPixelSize().d_width;
    float x = position.d_x;
    for (size_t column = 0; column < columns; ++column) {
        const float width = list.getColumnHeaderWidth(column).asAbsolute(headerWidth);
        const Rect cell({x, position.d_y}, {width, height});
        const Rect visible = cell.getIntersection(area);
        const ListboxItem* const item = list.getItemAtGridReference({row, column});
        if (item && visible.getWidth() > 0)
            item->draw(list.getGeometryBuffer(), cell, list.getEffectiveAlpha(), &visible, false);
        // A cell without an item still takes up its column's width, which keeps the later items
        // under their headings.
        x += width;
    }
}

// The brush spans the area less one pixel on each side, not the columns, so it stays in place when
// the table scrolls sideways.
void SkinMultiColumnList::drawBrush(const BarImages& images, float top, const Rect& area) {
    drawBar(widget().getGeometryBuffer(), images,
            Rect(area.d_left + 1, top, area.d_right - 1, top + BrushHeight), &area,
            colour(1, 1, 1, widget().getEffectiveAlpha()));
}

SkinListHeader::SkinListHeader(const String& name) : SkinRenderer(name) {
    registerProperties({&segmentWidgetType});
}

ListHeaderSegment* SkinListHeader::createNewSegment(const String& name) const {
    // An unset type and a type that yields no ListHeaderSegment both end in an exception, so the
    // caller never receives null.
    if (d_segmentWidgetType.empty())
        throw InvalidRequestException(
            "SkinListHeader::createNewSegment - Segment widget type has not been set!");
    if (auto* const segment = createWindowOf<ListHeaderSegment>(d_segmentWidgetType, name))
        return segment;
    throw InvalidRequestException("SkinListHeader::createNewSegment - '" + d_segmentWidgetType +
                                  "' is no type of header segments.");
}

void SkinListHeader::destroyListSegment(ListHeaderSegment* segment) const {
    WindowManager::getSingleton().destroyWindow(segment);
}

}  // namespace GUI
