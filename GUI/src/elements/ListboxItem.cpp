#include "GUI/include/elements/ListboxItem.h"

#include "GUI/include/Font.h"
#include "GUI/include/SafeNumbers.h"
#include "GUI/src/elements/ImageBar.h"

namespace GUI {

ListboxTextItem::ListboxTextItem(const String& text, uint32_t itemId, void* itemData,
                                 const colour& textColour, bool disabled, bool autoDelete)
    : ListboxItem(text, itemId, itemData, disabled, autoDelete) {
    requireBar(SelectionBrush);
    setTextColours(textColour);
}

Size ListboxTextItem::getPixelSize() const {
    constexpr float Spacing = 13;
    Size size = getTextSize();
    if (size.d_height > 0.5f) size.d_height += Spacing;
    return size;
}

void ListboxTextItem::draw(GeometryBuffer& buffer, const Rect& target, float alpha,
                           const Rect* clipper, bool drawSelection) const {
    constexpr float BrushHeight = 29;
    if (drawSelection && (isSelected() || isMouseOn())) {
        const Rect brush(target.d_left - 3, target.d_top, target.d_right + 1,
                         target.d_top + BrushHeight);
        const Rect clip = clipper ? *clipper + Rect(-3, 0, 1, 1) : target;
        drawBar(buffer, SelectionBrush, brush, &clip, colour(1, 1, 1, alpha));
    }
    const Font* const font = getFont();
    if (!font) return;
    const float room = isCentred() ? target.getWidth() - getTextSize().d_width : 0;
    const float above = pixelAligned((font->getLineSpacing() - font->getFontHeight()) / 2);
    drawText(buffer, {target.d_left + room / 2, target.d_top + above}, alpha, clipper);
}

}  // namespace GUI
