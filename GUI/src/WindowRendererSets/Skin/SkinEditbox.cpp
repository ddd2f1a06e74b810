#include "GUI/src/WindowRendererSets/Skin/SkinEditbox.h"

#include "GUI/include/CoordConverter.h"
#include "GUI/include/Font.h"

namespace GUI {

namespace {

ColourRect getColour(const Window& box, const char* name) {
    const Property* const property = box.findProperty(name);
    return property ? PropertyHelper::stringToColour(property->get(&box)) : colour(0xFF000000);
}

}  // namespace

// A masked text shows one sign for each of its own.
String SkinEditbox::getShownText() const {
    const Editbox& box = widget();
    return box.isTextMasked() ? String().assign(box.getText().length(), box.getMaskCodePoint())
                              : box.getTextVisual();
}

size_t SkinEditbox::getTextIndexFromPosition(const Vector2& screenPoint) const {
    const Editbox& box = widget();
    Font* const font = box.getFont();
    if (!font) return 0;
    const float start = getLookArea(box, {"TextArea"}).d_left + d_textOffset;
    return font->getCharAtPixel(getShownText(), 0,
                                CoordConverter::screenToWindowX(box, screenPoint.d_x) - start);
}

void SkinEditbox::render() {
    Editbox& box = widget();
    if (box.isFrameEnabled()) drawBackground();
    Font* const font = box.getFont();
    if (!font) return;

    const Rect area = getLookArea(box, {"TextArea"});
    const String text = getShownText();
    const float carat =
        font->getTextExtent(text.ptr(), std::min(box.getCaratIndex(), text.length()));
    if (box.hasInputFocus()) {
        const float room = area.getWidth() - getCaratWidth(box, area);
        d_textOffset = std::clamp(d_textOffset, -carat, std::max(room, 0.f) - carat);
    }
    const float left = area.d_left + d_textOffset;
    drawText(text, {left, area.d_top + (area.getHeight() - font->getFontHeight()) / 2}, area);
    if (box.isInputFocus() && isCaratVisible() && !box.isDisabled())
        drawCarat(box, Rect(left + carat, area.d_top, area.d_right, area.d_bottom), area);
}

// The selected part lies on a brush and has a colour of its own.
void SkinEditbox::drawText(const String& text, const Vector2& position, const Rect& area) {
    Editbox& box = widget();
    Font& font = *box.getFont();
    float x = position.d_x;
    const auto draw = [&](const String& part, ColourRect colours) {
        colours.modulateAlpha(box.getEffectiveAlpha());
        font.drawText(box.getGeometryBuffer(), part, {x, position.d_y}, &area, colours);
        x += font.getTextExtent(part);
    };
    if (box.getSelectionLength() == 0) return draw(text, box.GetNormalColourRect());

    const uint32_t start = std::min(box.getSelectionStartIndex(), text.length());
    const uint32_t end = std::min(box.getSelectionEndIndex(), text.length());
    draw(text.substr(0, start), box.GetNormalColourRect());
    const String selected = text.substr(start, end - start);
    const Rect brush(x, area.d_top, x + font.getTextExtent(selected), area.d_bottom);
    const bool active = !box.isReadOnly() && box.isActive();
    drawState(box, {active ? "ActiveSelection" : "InactiveSelection"}, brush, &area);
    draw(selected, getColour(box, "SelectedTextColour"));
    draw(text.substr(end), box.GetNormalColourRect());
}

}  // namespace GUI
