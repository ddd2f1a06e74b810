#pragma once

#include "GUI/include/elements/Menus.h"
#include "GUI/include/elements/WidgetRenderers.h"
#include "GUI/src/WindowRendererSets/Skin/SkinRenderer.h"

namespace GUI {

// Draws menu bars and popup menus.
class SkinMenu : public SkinRenderer<MenuBase, ItemListBaseWindowRenderer> {
public:
    using SkinRenderer::SkinRenderer;
    Rect getItemRenderArea() const override { return getLookArea(widget(), {"ItemRenderArea"}); }
};

// An item that has a popup menu shows an arrow, except in a menu bar.
class SkinMenuItem : public SkinRenderer<MenuItem, ItemEntryWindowRenderer> {
public:
    using SkinRenderer::SkinRenderer;
    void render() override;
    Size getItemPixelSize() const override;

private:
    bool hasArrow() const;
};

}  // namespace GUI
