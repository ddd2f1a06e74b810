#pragma once

#include "GUI/include/elements/RichEditbox.h"
#include "GUI/include/elements/WidgetRenderers.h"
#include "GUI/src/WindowRendererSets/Skin/CaratRenderer.h"

namespace GUI {

// Draws only the lines that are visible, because a box may have thousands.
class SkinRichEditbox : public CaratRenderer<RichEditbox, RichEditboxWindowRenderer> {
public:
    explicit SkinRichEditbox(const String& name) : CaratRenderer(name, true, 0.5f) {}

    void render() override;
    Rect getTextRenderArea() const override;
    void FixStartDrawLineIdx() override { d_linesMoved = true; }
    float GetLastTestOffest() const override { return d_textOffset; }

private:
    using Line = RichEditbox::LineInfo;

    // Whether this is an editable box for a single line. Such a box scrolls sideways to keep the
    // carat visible.
    bool isSingleLine() const;
    float getOffsetForCarat(const Rect& area) const;
    size_t findFirstLineInSight(float top) const;

    void cacheTextLines(const Rect& area, const Vector2& origin);
    void drawLineBrush(const Line& line, float top, const Rect& area);
    void drawLine(const Line& line, Vector2 position, float bottom, const Rect& area);
    void drawSelection(size_t component, const Vector2& position, const ColourRect& colours,
                       const Rect& area);
    void cacheCaratImagery(const Vector2& origin, const Rect& area);

    float d_textOffset = 0;
    bool d_linesMoved = true;
};

}  // namespace GUI
