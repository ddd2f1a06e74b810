#pragma once

#include "GUI/include/elements/ItemCell.h"
#include "GUI/src/WindowRendererSets/Skin/SkinRenderer.h"

namespace GUI {

// Draws the cell's picture, with the frame that shows an item's quality, the image in its corner
// and its highlights.
class SkinItemCell : public SkinRenderer<ItemCell> {
public:
    using SkinRenderer::SkinRenderer;
    void render() override;
    Rect getItemCellRenderArea() const { return getLookArea(widget(), {"ItemCellRenderingArea"}); }
    void renderCellImage(const Rect& area);

private:
    void drawContent(const Rect& area);
    void drawHighlight(const Rect& area);
    void drawTexts(const Rect& area);
};

// Base class of the renderers of simpler cells, which show an image on a background. The background
// of an empty cell may have an area of its own.
class SkinSlot : public SkinRenderer<PictureCell> {
public:
    using SkinRenderer::SkinRenderer;

protected:
    Rect getSkillBoxRenderArea(bool filled) const;
    void drawSlot(const Rect& filledArea, const Rect& emptyArea, float alpha);
};

class SkinItemCellGeneral : public SkinSlot {
public:
    using SkinSlot::SkinSlot;
    void render() override;
};

class SkinSkillBox : public SkinSlot {
public:
    using SkinSlot::SkinSlot;
    void render() override;
};

class SkinGameBox : public SkinSlot {
public:
    using SkinSlot::SkinSlot;
    void render() override;
    Rect getGameBoxRenderArea() const { return getLookArea(widget(), {"GameBoxRenderingArea"}); }
};

}  // namespace GUI
