/*
 * Draws item cells, skill boxes and similar cells from back to front: background, picture, then
 * highlight and texts. SkinItemCell has its own sequence and picks its highlight by background,
 * selection and pointer. The other renderers share drawSlot, which decides between the background
 * image, the look's state and the picture; two of them add marks and texts. Greyed pictures get a
 * dark tint instead of white, and pictures and texts are faded through withAlpha.
 */
#include "GUI/src/WindowRendererSets/Skin/SkinCells.h"

#include "GUI/include/Font.h"

namespace GUI {

namespace {

constexpr uint32_t White = 0xFFFFFFFF, Black = 0xFF000000;

ColourRect withAlpha(const colour& all, float alpha) {
    ColourRect colours(all);
    colours.modulateAlpha(alpha);
    return colours;
}

bool isGrey(const PictureCell& cell) {
    return cell.isAshy() || cell.isDisabled();
}

void drawText(PictureCell& cell, const CellTextUnit& unit, const Rect& area,
              const ColourRect& colours, const colour& borderColour = Black) {
    Font* const font = cell.getFont();
    if (font && !unit.text.empty())
        font->drawText(cell.getGeometryBuffer(), unit.text, cell.GetTextUnitDrawPos(area, unit),
                       &area, colours, 0, 1, 1, false, true, ColourRect(borderColour));
}

}  // namespace

// --- Items

void SkinItemCell::render() {
    const Rect area = getItemCellRenderArea();
    if (widget().isBackGroundEnabled()) {
        drawContent(area);
        drawHighlight(area);
    } else {
        // With its background switched off, the cell gets neither a quality frame nor a highlight.
        drawState(widget(), {"BackGroundDisable"});
        renderCellImage(area);
    }
    drawTexts(area);
}

void SkinItemCell::drawContent(const Rect& area) {
    ItemCell& cell = widget();
    if (const Image* const background = cell.GetBackGroundImage())
        background->draw(cell.getGeometryBuffer(), area, &area,
                         withAlpha(White, cell.getEffectiveAlpha()));
    else
        drawState(cell, {cell.GetImage() ? "ItemInCell" : "Enabled"});
    renderCellImage(area);
    // Drawn after the picture so that the frame lies on top, with getSolidAlpha instead of the
    // effective alpha used for the rest.
    if (const Image* const quality = cell.GetEquipColorImage())
        quality->draw(cell.getGeometryBuffer(), area, &area, withAlpha(White, getSolidAlpha(cell)));
}

// The highlight of a cell under the pointer is larger than the cell.
void SkinItemCell::drawHighlight(const Rect& area) {
    ItemCell& cell = widget();
    const bool onBackground = cell.GetBackGroundImage();
    const bool selected = cell.isSelected();
    if (cell.isMouseOnThisCell()) {
        // Over a background image, the pointer alone gives no highlight; the cell must be selected
        // as well.
        if (onBackground && !selected) return;
        const bool large = cell.getType() == "GameLook/BufferCell";
        // An area from (10, 10) to (50, 50) becomes (9, 8) to (51, 50), or (7, 8) to (52, 50) for
        // this type.
        const Rect wider(area.d_left - (large ? 3 : 1), area.d_top - 2,
                         area.d_right + (large ? 2 : 1), area.d_bottom);
        drawState(cell,
                  {onBackground ? "SelectedMouseBackGround"
                   : selected   ? "SelectedMouseEnabled"
                                : "MouseOnEnabled"},
                  wider);
    } else if (selected) {
        drawState(cell, {onBackground ? "SelectedBackGround" : "SelectedEnabled"});
    }
}

void SkinItemCell::renderCellImage(const Rect& area) {
    constexpr float Margin = 10;
    ItemCell& cell = widget();
    const Image* const image = cell.GetImage();
    // Without a picture, the corner image is not drawn either.
    if (!image) return;
    // With scaling, a cell of 60 by 60 gives a picture of 40 by 40 at (10, 10); an unscaled
    // picture larger than the cell gets a negative place and is cut at the area's edges.
    const Size size = cell.isImageAutoScaled()
                          ? Size(area.getWidth() - 2 * Margin, area.getHeight() - 2 * Margin)
                          : image->getSize();
    const Vector2 place((area.getWidth() - size.d_width) / 2,
                        (area.getHeight() - size.d_height) / 2);
    const float alpha = cell.getEffectiveAlpha();
    image->draw(cell.getGeometryBuffer(), area.getPosition() + place, size, &area,
                withAlpha(isGrey(cell) ? 0xFF606060 : White, alpha));
    if (const Image* const corner = cell.GetCornerImage())
        corner->draw(cell.getGeometryBuffer(),
                     area.getPosition() + Vector2(0, size.d_height - corner->getHeight()), &area,
                     withAlpha(White, alpha));
}

void SkinItemCell::drawTexts(const Rect& area) {
    for (const CellTextUnit& unit : widget().GetTextUnits()) {
        // The top left text keeps its own colour even in a grey cell.
        const bool grey = isGrey(widget()) && unit.type != ItemCellTextTopLeft;
        drawText(widget(), unit, area,
                 withAlpha(grey ? 0xFF606060 : unit.textColour, widget().getEffectiveAlpha()));
    }
}

// --- The simpler cells

Rect SkinSlot::getSkillBoxRenderArea(bool filled) const {
    return getLookArea(widget(), {filled ? "SkillBoxRenderingArea" : "SkillBoxEmptyRenderingArea"});
}

void SkinSlot::drawSlot(const Rect& filledArea, const Rect& emptyArea, float alpha) {
    PictureCell& cell = widget();
    const Image* const image = cell.GetImage();
    const Image* const background =
        cell.isBackGroundEnabled() ? cell.GetBackGroundImage() : nullptr;
    // An empty slot with a background image shows just that image, without the look's state.
    if (background && !image)
        return background->draw(cell.getGeometryBuffer(), emptyArea, &emptyArea,
                                withAlpha(White, alpha));
    // With both images present the state is "Enabled" even for a disabled cell, whose picture is
    // then darkened below.
    if (cell.isBackGroundEnabled())
        drawState(cell, {background ? "Enabled" : getEnabledState(cell)});
    if (image)
        image->draw(cell.getGeometryBuffer(), filledArea, &filledArea,
                    withAlpha(isGrey(cell) ? 0xFF7F7F7F : White, alpha));
}

void SkinItemCellGeneral::render() {
    PictureCell& cell = widget();
    const float alpha = getSolidAlpha(cell);
    const Rect whole = getSkillBoxRenderArea(false);
    drawSlot(getSkillBoxRenderArea(true), whole, alpha);
    if (cell.isMouseOnThisCell()) drawState(cell, {"MouseOnBackGround"});
    const std::vector<CellTextUnit>& units = cell.GetTextUnits();
    for (const CellTextUnit& unit : units) {
        // The first unit is recognised by its address, so the loop must take the units by
        // reference; a copy would never match.
        const bool first = &unit == units.data();
        drawText(cell, unit, whole, withAlpha(first ? 0xFF6EE6FF : White, alpha),
                 first ? 0xFF003679 : Black);
    }
}

void SkinSkillBox::render() {
    PictureCell& cell = widget();
    const float alpha = cell.getEffectiveAlpha();
    const Rect whole = getSkillBoxRenderArea(false);
    drawSlot(getSkillBoxRenderArea(true), whole, alpha);
    // Here the state marks a selected cell, whereas SkinItemCellGeneral draws it under the
    // pointer.
    if (cell.isSelected()) drawState(cell, {"MouseOnBackGround"});
    for (const CellTextUnit& unit : cell.GetTextUnits())
        drawText(cell, unit, whole, withAlpha(0xFF488298, alpha));
}

void SkinGameBox::render() {
    const Rect area = getGameBoxRenderArea();
    drawSlot(area, area, getSolidAlpha(widget()));
}

}  // namespace GUI
