/*
 * Draws a rich edit box: the background, the lines in sight with their components, and then the
 * carat if the box can be edited. render() settles the text area and the sideways offset before it
 * asks the box for the text's origin, from which lines, selection and carat are placed. A box that
 * is neither read-only nor word-wrapped counts as single-line, which changes the offset, the
 * search for the first line and the vertical position.
 */
#include "GUI/src/WindowRendererSets/Skin/SkinRichEditbox.h"

#include <algorithm>

#include "GUI/include/elements/Scrollbar.h"
#include "GUI/include/Font.h"
#include "GUI/include/System.h"
#include "GUI/src/elements/ImageBar.h"

namespace GUI {

namespace {

constexpr BarImages LineBar{"newcontrol10", "RoleBack_1", "RoleBack_2", "RoleBack_3"};

// The distance of a component from the top of its line. Components of the kinds LinkText and
// Picture lie in the middle of the line, and all others at its bottom.
float getShift(const RichEditbox& box, const RichEditboxComponent& component, float lineHeight) {
    // In a line of height 30, a picture of height 20 with a line space of 4 is shifted by (10 + 4)
    // / 2 = 7, and a component at the bottom that is not text by 10.
    const float spare = lineHeight - component.getPixelSize().d_height;
    switch (component.GetType()) {
        case RichEditboxComponent::LinkText:
            return box.d_textOffsetY + (lineHeight - component.getDrawPixelSize().d_height) / 2;
        case RichEditboxComponent::Picture:
            return (spare + component.GetLineSpace()) / 2;
        default:
            return spare + (component.isTextType() ? box.d_textOffsetY : 0);
    }
}

}  // namespace

Rect SkinRichEditbox::getTextRenderArea() const {
    const RichEditbox& box = widget();
    const bool vertical = box.getVertScrollbar()->isVisible(true);
    const bool horizontal = box.getHorzScrollbar()->isVisible(true);
    // These names differ from those of getScrollSuffix(). A horizontal bar alone gives
    // "TextAreaScroll", and the vertical bar decides if both are visible.
    const char* const suffix = vertical ? "VScroll" : horizontal ? "Scroll" : "";
    Rect area = getLookArea(box, {String("TextArea") + suffix, "TextArea"});
    area.d_bottom -= box.d_textAreaBottomInset;
    return area;
}

void SkinRichEditbox::render() {
    RichEditbox& box = widget();
    if (box.isBackGroundEnabled()) drawBackground();
    const Rect area = getTextRenderArea();
    // Outside single-line mode the offset goes back to 0, so no sideways shift survives a change
    // of mode.
    d_textOffset = isSingleLine() ? getOffsetForCarat(area) : 0;
    const Vector2 origin = box.GetTextOrigin();
    cacheTextLines(area, origin);
    if (!box.isReadOnly() && isCaratVisible()) cacheCaratImagery(origin, area);
}

// --- The position of the content

bool SkinRichEditbox::isSingleLine() const {
    return !widget().isReadOnly() && !widget().isWordWrapped();
}

float SkinRichEditbox::getOffsetForCarat(const Rect& area) const {
    const RichEditbox& box = widget();
    // Without the input focus the text stays where it is, unless the box wants its carat at the
    // end.
    if (!box.isInputFocus() && !box.isCaratOnEnd()) return d_textOffset;
    return keepInSight(box.GetCaratDrawPos().d_x, box.GetExtendSize().d_width,
                       area.getWidth() - getCaratWidth(box, area), d_textOffset);
}

size_t SkinRichEditbox::findFirstLineInSight(float top) const {
    const std::vector<Line>& lines = widget().GetLines();
    // This is a binary search, so the lines' bottom edges must ascend. With lines of height 20 at
    // 0, 20 and 40 and `top` at 20, the first line just ends there and the result is 1. If every
    // line lies above, the result is the number of lines and nothing is drawn.
    const auto first = std::partition_point(lines.begin(), lines.end(), [top](const Line& line) {
        return line.offset + line.size.d_height <= top;
    });
    return first - lines.begin();
}

// --- Lines

void SkinRichEditbox::cacheTextLines(const Rect& area, const Vector2& origin) {
    RichEditbox& box = widget();
    const std::vector<Line>& lines = box.GetLines();
    // The difference is the height within the content at which the area begins. With the area at
    // 10 and the origin scrolled to -40, it is 50.
    const size_t first = isSingleLine() ? 0 : findFirstLineInSight(area.d_top - origin.d_y);
    size_t next = first;
    for (; next < lines.size(); ++next) {
        const Line& line = lines[next];
        const float top = origin.d_y + line.offset;
        if (top > area.d_bottom) break;
        // Lines refer to components by index, and drawLine() does not check these. A line that
        // reaches past the end of the list must therefore be skipped here.
        if (line.first + line.count > box.GetComponents().size()) continue;
        if (box.d_lineBrushMode) drawLineBrush(line, top, area);
        drawLine(line, {origin.d_x, top}, origin.d_y + area.getHeight(), area);
    }
    // Tells a read-only box which components are now in sight, as an inclusive range. `first <
    // next` ensures that there is a last line. Counting an empty line as one component keeps the
    // end from falling before its start: with first 7 and count 0 the end is 7, with count 3 it is
    // 9.
    if (d_linesMoved && box.isReadOnly() && first < next) {
        const Line& last = lines[next - 1];
        box.RefreshUpdateCpnList(lines[first].first,
                                 last.first + std::max<size_t>(last.count, 1) - 1);
    }
    d_linesMoved = false;
}

void SkinRichEditbox::drawLineBrush(const Line& line, float top, const Rect& area) {
    constexpr float Beyond = 7;  // pixels by which a line's background begins left of the text area
    // The clip has to grow together with the bar, or the part left of the text area would be cut
    // off.
    Rect clip = area;
    clip.d_left -= Beyond;
    Rect place(clip.d_left, top + area.d_top + 2, area.d_right - 1, 0);
    place.setHeight(line.size.d_height - 2);
    ColourRect white(0xFFFFFFFF);
    white.setAlpha(getSolidAlpha(widget()));
    drawBar(widget().getGeometryBuffer(), LineBar, place, &clip, white);
}

// In a box for a single line, the line stands at the bottom of the area.
void SkinRichEditbox::drawLine(const Line& line, Vector2 position, float bottom, const Rect& area) {
    RichEditbox& box = widget();
    const float height = line.size.d_height;
    const float top = isSingleLine() ? bottom - height : position.d_y;
    ColourRect colours(0xFFFFFFFF);
    colours.modulateAlpha(box.getEffectiveAlpha());
    for (size_t i = line.first; i < line.first + line.count; ++i) {
        const RichEditboxComponent& component = *box.GetComponents()[i];
        // Each shift starts from `top` again, because position.d_y still holds the shift of the
        // component before.
        position.d_y = top + getShift(box, component, height);
        if (!box.isReadOnly()) drawSelection(i, position, colours, area);
        component.draw(box.getGeometryBuffer(), position, &colours, &area, 0, 0, box.d_textBorder);
        position.d_x += component.getPixelSize().d_width;
    }
}

// --- Selection and carat

void SkinRichEditbox::drawSelection(size_t component, const Vector2& position,
                                    const ColourRect& colours, const Rect& area) {
    RichEditbox& box = widget();
    const Image* const brush = System::getSingleton().getMouseOnFlagImage();
    size_t from, to;
    // `from` and `to` have no values until GetSelectDrawPos() succeeds, so they may be used only
    // after it returns true. Without a brush image no selection is drawn.
    if (brush && box.GetSelectDrawPos(component, from, to))
        box.GetComponents()[component]->DrawSelectFlag(box.getGeometryBuffer(), position, colours,
                                                       &area, brush, from, to);
}

void SkinRichEditbox::cacheCaratImagery(const Vector2& origin, const Rect& area) {
    RichEditbox& box = widget();
    Font* const font = box.getFont();
    // The font's line spacing is the height of the carat, so there is no carat without a font.
    if (!font || !box.isInputFocus()) return;
    ColourRect colours = box.GetColourRect();
    colours.setAlpha(box.getEffectiveAlpha());
    const Size size(getCaratWidth(box, area), font->getLineSpacing());
    Vector2 place = origin + box.GetCaratDrawPos();
    // This is the same bottom edge that cacheTextLines() hands to drawLine(), so the carat stands
    // level with the single line of text.
    if (isSingleLine()) place.d_y = origin.d_y + area.getHeight() - size.d_height;
    drawCarat(box, Rect(place, size), area, &colours);
}

}  // namespace GUI
