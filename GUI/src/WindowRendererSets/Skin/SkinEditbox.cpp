/*
 * Draws edit boxes with one line or several, together with selection and carat, and finds the
 * character under a screen point. In the single-line box, render stores in d_textOffset where the
 * text begins relative to its area, and getTextIndexFromPosition uses the same value, so a point
 * is matched with the text as last drawn. The multi-line box takes its offset from its scrollbars
 * instead and draws just the lines in view. Both render methods return early without a font, and
 * the drawing helpers rely on that check when they dereference it.
 */
#include "GUI/src/WindowRendererSets/Skin/SkinEditbox.h"

#include "GUI/include/CoordConverter.h"
#include "GUI/include/Font.h"
#include "GUI/include/Image.h"
#include "GUI/include/SafeNumbers.h"

namespace GUI {

namespace {

ColourRect getColour(const Window& box, const char* name) {
    const Property* const property = box.findProperty(name);
    return property ? PropertyHelper::stringToColour(property->get(&box)) : colour(0xFF000000);
}

}  // namespace

// In a masked text, such as a password, each character is shown as the same mask character.
String SkinEditbox::getShownText() const {
    const Editbox& box = widget();
    // The mask has one character for each character of the text, so an index into the text also
    // fits the masked string.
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
    // The background comes before the font check, so a box without a font still shows its frame.
    if (box.isFrameEnabled()) drawBackground();
    Font* const font = box.getFont();
    if (!font) return;

    const Rect area = getLookArea(box, {"TextArea"});
    const String text = getShownText();
    const float carat =
        font->getTextExtent(text.ptr(), std::min(box.getCaratIndex(), text.length()));
    if (box.hasInputFocus()) {
        // Space for the carat is set aside so that it fits after the last character: with an area
        // of 100, a carat width of 2 and a text of 150, room is 98, and a carat at the end gives
        // the offset -52, so it covers 98 to 100.
        const float room = area.getWidth() - getCaratWidth(box, area);
        d_textOffset = keepInSight(carat, font->getTextExtent(text), room, d_textOffset);
    }
    const float left = area.d_left + d_textOffset;
    drawText(text, {left, area.d_top + (area.getHeight() - font->getFontHeight()) / 2}, area);
    if (box.isInputFocus() && isCaratVisible() && !box.isDisabled())
        drawCarat(box, Rect(left + carat, area.d_top, area.d_right, area.d_bottom), area);
}

// Draws the whole text. The selected part has its own colour, and lies on the look's state
// "ActiveSelection" or "InactiveSelection".
void SkinEditbox::drawText(const String& text, const Vector2& position, const Rect& area) {
    Editbox& box = widget();
    Font& font = *box.getFont();
    float x = position.d_x;
    // Each call moves x past the part it drew, so the parts must be drawn from left to right.
    const auto draw = [&](const String& part, ColourRect colours) {
        colours.modulateAlpha(box.getEffectiveAlpha());
        font.drawText(box.getGeometryBuffer(), part, {x, position.d_y}, &area, colours);
        x += font.getTextExtent(part);
    };
    if (box.getSelectionLength() == 0) return draw(text, box.GetNormalColourRect());

    // Limited to the shown text, so that substr gets a valid range: in "abcdef", a selection from
    // 2 to 4 is drawn as "ab", "cd" and "ef".
    const uint32_t start = std::min(box.getSelectionStartIndex(), text.length());
    const uint32_t end = std::min(box.getSelectionEndIndex(), text.length());
    draw(text.substr(0, start), box.GetNormalColourRect());
    const String selected = text.substr(start, end - start);
    const Rect brush(x, area.d_top, x + font.getTextExtent(selected), area.d_bottom);
    const bool active = !box.isReadOnly() && box.isActive();
    // The brush must be drawn before the selected text, which it would otherwise cover.
    drawState(box, {active ? "ActiveSelection" : "InactiveSelection"}, brush, &area);
    draw(selected, getColour(box, "SelectedTextColour"));
    draw(text.substr(end), box.GetNormalColourRect());
}

// --- The box for several lines

Rect SkinMultiLineEditbox::getTextRenderArea() const {
    return getLookArea(widget(), {"TextArea" + getScrollSuffixOf(widget()), "TextArea"});
}

void SkinMultiLineEditbox::render() {
    MultiLineEditbox& box = widget();
    if (box.isFrameEnabled()) drawBackground();
    const Font* const font = box.getFont();
    if (!font) return;

    const Rect area = getTextRenderArea();
    const float height = font->getLineSpacing(),
                scrolled = box.getVertScrollbar()->getScrollPosition();
    const Vector2 start =
        area.getPosition() - Vector2(box.getHorzScrollbar()->getScrollPosition(), scrolled);
    const std::vector<MultiLineEditbox::LineInfo>& lines = box.getFormattedLines();
    const size_t first = toWhole<size_t>(scrolled / height);
    const size_t end =
        std::min(toWhole<size_t>(std::ceil((scrolled + area.getHeight()) / height)), lines.size());
    for (size_t i = first; i < end; ++i) drawLine(lines[i], start + Vector2(0, i * height), area);
    if (box.isActive() && !box.isReadOnly() && isCaratVisible()) drawCaratInLine(start, area);
}

// The selected part is drawn on the box's selection brush, which is an image. Without a brush, the
// selection is not visible.
void SkinMultiLineEditbox::drawLine(const MultiLineEditbox::LineInfo& line, Vector2 position,
                                    const Rect& clip) {
    MultiLineEditbox& box = widget();
    Font& font = *box.getFont();
    const auto getColours = [&](const char* property) {
        ColourRect colours = getColour(box, property);
        colours.modulateAlpha(box.getEffectiveAlpha());
        return colours;
    };
    // The value of top stays at the line's upper edge for the brush, while the text is centred in
    // the line spacing.
    const float top = position.d_y, height = font.getLineSpacing();
    position.d_y += (height - font.getFontHeight()) / 2;
    String text = box.getText().substr(line.startIdx, line.length);
    if (text[text.length() - 1] == '\n') text.resize(text.length() - 1);
    const auto draw = [&](uint32_t from, uint32_t to, const char* colour) {
        const String part = text.substr(from, to - from);
        font.drawText(box.getGeometryBuffer(), part, position, &clip, getColours(colour));
        position.d_x += font.getTextExtent(part);
    };

    const Image* const brush =
        box.getSelectionLength() > 0 ? box.getSelectionBrushImage() : nullptr;
    // Turns an index into the whole text into one within this line. For a line from 10 with 5
    // characters, a selection from 12 to 30 becomes 2 to 5. Without a selection or brush, both
    // ends are 0 and the last call draws the whole line in the normal colour.
    const auto inLine = [&](uint32_t index) {
        return brush
                   ? std::clamp(index, line.startIdx, line.startIdx + text.length()) - line.startIdx
                   : 0;
    };
    const uint32_t start = inLine(box.getSelectionStartIndex());
    const uint32_t end = inLine(box.getSelectionEndIndex());
    if (start > 0) draw(0, start, "NormalTextColour");
    if (end > start) {
        const float width = font.getTextExtent(text.ptr() + start, end - start);
        const bool active = box.hasInputFocus();
        brush->draw(box.getGeometryBuffer(), Rect({position.d_x, top}, {width, height}), &clip,
                    getColours(active ? "ActiveSelectionColour" : "InactiveSelectionColour"));
        draw(start, end, "SelectedTextColour");
    }
    if (end < text.length()) draw(end, text.length(), "NormalTextColour");
}

void SkinMultiLineEditbox::drawCaratInLine(const Vector2& textStart, const Rect& clip) {
    MultiLineEditbox& box = widget();
    Font& font = *box.getFont();
    const std::vector<MultiLineEditbox::LineInfo>& lines = box.getFormattedLines();
    const size_t number = box.getLineNumberFromIndex(box.getCaratIndex());
    if (number >= lines.size()) return;
    const uint32_t start = lines[number].startIdx;
    // Measured from the line's first character; textStart already contains the scrolling.
    const float x = font.getTextExtent(box.getText().ptr() + start, box.getCaratIndex() - start);
    const float height = font.getLineSpacing();
    drawCarat(box,
              Rect(textStart + Vector2(x, number * height), {getCaratWidth(box, clip), height}),
              clip);
}

}  // namespace GUI
