#include "GUI/include/elements/Tree.h"

#include "GUI/include/CoordConverter.h"
#include "GUI/include/Font.h"
#include "GUI/src/elements/ImageBar.h"
#include "GUI/src/elements/ScrollPages.h"

namespace GUI {

// --- A row

void TreeItem::removeItem(const TreeItem* item) {
    TreeItem* const child = takeOut(item);
    if (!child) return;
    releaseRow(getList(), *child);
    contentsChanged();
}

void TreeItem::sortItems() {
    std::stable_sort(d_children.begin(), d_children.end(), lbi_greater<TreeItem>);
}

TreeItem* TreeItem::getTreeItemByUserID(int64_t id) const {
    for (TreeItem* child : d_children)
        if (child->getUserID() == id) return child;
    return nullptr;
}

void TreeItem::draw(GeometryBuffer& buffer, const Rect& target, float alpha,
                    const Rect* clipper) const {
    Rect text = target;
    if (d_icon) {
        d_icon->draw(buffer, target.getPosition(), clipper, colour(1, 1, 1, alpha));
        text.d_left += d_icon->getWidth();
    }
    const Font* const font = getFont();
    if (isSelected() || isMouseOn()) {
        Rect brush = text;
        brush.setHeight(font ? font->getFontHeight() + 4 : target.getHeight() + 1);
        const Rect clip = (clipper ? *clipper : target) + Rect(-3, -3, 1, 2);
        drawBar(buffer, SelectionBrush, brush.offset({-2, -2}), &clip, colour(1, 1, 1, alpha));
    }
    drawText(buffer, text.getPosition(), alpha, clipper);
}

// --- Rows

bool Tree::isTreeItemInList(const TreeItem* item) const {
    return std::find(d_items.begin(), d_items.end(), item) != d_items.end();
}

TreeItem* Tree::findNextItemWithText(const String& text, const TreeItem* start) const {
    return findRowAfter(d_items, true, start,
                        [&](const TreeItem& item) { return item.getText() == text; });
}

TreeItem* Tree::findNextItemWithID(uint32_t id, const TreeItem* start) const {
    return findRowAfter(d_items, true, start,
                        [&](const TreeItem& item) { return item.getID() == id; });
}

TreeItem* Tree::findFirstItemWithUserID(int64_t id) const {
    return findRow(d_items, true, [&](const TreeItem& item) { return item.getUserID() == id; });
}

// Sorts in descending order, although new rows are inserted in ascending order.
void Tree::resortList() {
    std::stable_sort(d_items.begin(), d_items.end(), lbi_greater<TreeItem>);
}

void Tree::handleUpdatedItemData() {
    configureScrollbars();
    invalidate();
}

// --- Touches

void Tree::setItemSelectState(TreeItem* item, bool state) {
    if (!findRow(d_items, false, [&](const TreeItem& other) { return &other == item; }))
        throw InvalidRequestException(
            "Tree::setItemSelectState - the specified TreeItem is not attached to this Tree or not "
            "visible.");
    select(*item, state);
}

void Tree::onMouseButtonDown(MouseEventArgs& e) {
    SelectionList::onMouseButtonDown(e);
    if (e.button != LeftButton && !d_otherButtons) return;
    const Vector2 point = CoordConverter::screenToWindow(*this, e.position);
    TreeItem* const item = getItemAtPoint(point);
    if (item && (!item->getChildren().empty() || item->getButtonLocation().isPointInRect(point)))
        return toggle(*item);

    const bool selected = item && !item->isSelected();
    const bool cleared = !(isMultiselectEnabled() && (e.sysKeys & Control)) && deselectAll();
    if (item) {
        item->setSelected(selected);
        d_lastSelected = selected ? item : nullptr;
    }
    if (item || cleared) selectionChanged(item);
}

void Tree::toggle(TreeItem& item) {
    item.setOpen(!item.isOpen());
    rowsChanged();
    TreeEventArgs e(this, &item);
    if (item.isOpen())
        onBranchOpened(e);
    else
        onBranchClosed(e);
}

void Tree::onBranchOpened(TreeEventArgs& e) {
    invalidate();
    fire(EventBranchOpened, e);
}

void Tree::onBranchClosed(TreeEventArgs& e) {
    invalidate();
    fire(EventBranchClosed, e);
}

// --- Scrolling, which is only possible by dragging

float Tree::getWidestItemWidth() const {
    float widest = 0;
    forEachRow(d_items, false, [&](const TreeItem& item) {
        float width = item.getButtonLocation().getWidth() + item.getPixelSize().d_width + 1;
        for (const TreeItem* above = item.getParentItem(); above; above = above->getParentItem())
            width += 20;
        widest = std::max(widest, width);
    });
    return widest;
}

void Tree::layScrollbars() {
    Scrollbar &vertical = *getVertScrollbar(), &horizontal = *getHorzScrollbar();
    vertical.hide();
    horizontal.hide();
    const Size page = getTreeRenderArea().getSize();
    if (page.d_width < 1 || page.d_height < 1) return;

    const float row = d_items.empty() ? 10 : getRowHeight(*d_items.front());
    layPage(vertical, pixelAligned(getTotalItemsHeight()), pixelAligned(page.d_height),
            pixelAligned(page.d_height / row));
    vertical.setScrollPosition(pixelAligned(vertical.getScrollPosition()));
    layPage(horizontal, getWidestItemWidth() + vertical.getWidth().d_offset, page.d_width,
            page.d_width / 20);
}

// --- Drawing

void Tree::populateGeometryBuffer() {
    Vector2 pen =
        getTreeRenderArea().getPosition() -
        Vector2(getHorzScrollbar()->getScrollPosition(), getVertScrollbar()->getScrollPosition());
    drawItems(d_items, pen);
}

void Tree::drawItems(const std::vector<TreeItem*>& items, Vector2& pen) {
    constexpr float Indent = 15;
    for (TreeItem* item : items) {
        const float height = getRowHeight(*item);
        drawItem(*item, pen, height);
        pen.d_y += height;
        if (!item->isOpen()) continue;
        pen.d_x += Indent;
        drawItems(item->getChildren(), pen);
        pen.d_x -= Indent;
    }
}

void Tree::drawItem(TreeItem& item, const Vector2& pen, float height) {
    const Rect& area = getTreeRenderArea();
    Rect row(pen, {area.getWidth(), height});
    row.d_right = std::min(row.d_right, area.d_right);
    const Rect visible = row.getIntersection(area);
    const bool seen = visible.getHeight() > 0;
    if (!item.getIcon()) row.d_left += item.isButtonShown() ? 18 : 14;
    if (seen) item.draw(getGeometryBuffer(), row, getEffectiveAlpha(), &visible);

    if (!item.isButtonShown()) return;
    item.setButtonLocation(Rect(pen, {15, 15}));
    if (seen)
        drawSection(item.isOpen() ? "CloseTreeButton" : "OpenTreeButton", item.getButtonLocation(),
                    visible);
}

}  // namespace GUI
