/*
 * Declares two renderers that build on CaratRenderer, one for Editbox widgets and one for
 * MultiLineEditbox widgets, each with its own render(). The first also turns a screen point into a
 * text index and keeps a sideways text offset between calls. The second instead supplies the area
 * in which its text lies and has separate steps for a line and for the carat in it.
 */
#pragma once

#include "GUI/include/elements/Editbox.h"
#include "GUI/include/elements/MultiLineEditbox.h"
#include "GUI/include/elements/Scrollbar.h"
#include "GUI/include/elements/WidgetRenderers.h"
#include "GUI/src/WindowRendererSets/Skin/CaratRenderer.h"

namespace GUI {

class SkinEditbox : public CaratRenderer<Editbox, EditboxWindowRenderer> {
public:
    explicit SkinEditbox(const String& name) : CaratRenderer(name, true, 0.66f) {}
    void render() override;
    size_t getTextIndexFromPosition(const Vector2& screenPoint) const override;

private:
    String getShownText() const;
    void drawText(const String& text, const Vector2& position, const Rect& area);

    float d_textOffset = 0;  // moves a long text sideways; fixed in a read-only box
};

class SkinMultiLineEditbox
    : public CaratRenderer<MultiLineEditbox, MultiLineEditboxWindowRenderer> {
public:
    explicit SkinMultiLineEditbox(const String& name) : CaratRenderer(name, false, 0.66f) {}
    void render() override;
    Rect getTextRenderArea() const override;

private:
    void drawLine(const MultiLineEditbox::LineInfo& line, Vector2 position, const Rect& clip);
    void drawCaratInLine(const Vector2& textStart, const Rect& clip);
};

}  // namespace GUI
