#include "GUI/src/WindowRendererSets/Skin/SkinLists.h"

#include <cmath>

namespace GUI {

namespace {

// A flashing row fades in and out, three times in two seconds.
float getAlpha(const ListboxItem& item) {
    constexpr float Speed = 1.5f * 3.1415925f;
    return item.isFlashing() ? std::fabs(std::cos(item.getFlashTime() * Speed)) : 1;
}

}  // namespace

Rect SkinListbox::getListRenderArea() const {
    const Listbox& list = widget();
    const String suffix = getScrollSuffixOf(list);
    return getLookArea(list, {"ItemRenderingArea" + suffix, "ItemRenderArea" + suffix,
                              "ItemRenderingArea", "ItemRenderArea"});
}

void SkinListbox::render() {
    SkinRenderer::render();
    Listbox& list = widget();
    const Rect area = getListRenderArea();
    const float width = std::max(area.getWidth() - 1, list.getWidestItemWidth());
    Vector2 position = area.getPosition() - Vector2(list.getHorzScrollbar()->getScrollPosition(),
                                                    list.getVertScrollbar()->getScrollPosition());
    for (const ListboxItem* item : list.getItems()) {
        const Rect row(position, {width, item->getPixelSize().d_height});
        const Rect visible = row.getIntersection(area);
        if (visible.getWidth() > 0)
            item->draw(list.getGeometryBuffer(), row, list.getEffectiveAlpha() * getAlpha(*item),
                       &visible, true);
        position.d_y = row.d_bottom;
    }
}

// --- Rows that are windows draw themselves

Rect SkinItemListbox::getItemRenderArea() const {
    return getLookArea(widget(),
                       {"ItemRenderArea" + getScrollSuffixOf(widget()), "ItemRenderArea"});
}

void SkinItemEntry::render() {
    const ItemEntry& item = widget();
    const bool selected = item.isSelectable() && item.isSelected();
    drawState(*d_window, {(selected ? "Selected" : "") + String(getEnabledState(item))});
}

Size SkinItemEntry::getItemPixelSize() const {
    return getLookArea(widget(), {"ContentSize"}).getSize();
}

}  // namespace GUI
