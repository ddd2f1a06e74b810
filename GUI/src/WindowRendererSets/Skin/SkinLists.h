#pragma once
// Lists, whose looks say where their rows lie.
#include "GUI/include/elements/ItemListbox.h"
#include "GUI/include/elements/Listbox.h"
#include "GUI/include/elements/WidgetRenderers.h"
#include "GUI/src/WindowRendererSets/Skin/SkinRenderer.h"

namespace GUI {

class SkinListbox : public SkinRenderer<Listbox, ListboxWindowRenderer> {
public:
    using SkinRenderer::SkinRenderer;
    void render() override;
    Rect getListRenderArea() const override;
};

class SkinItemListbox : public ContentRenderer<ItemListbox, ItemListBaseWindowRenderer> {
public:
    using ContentRenderer::ContentRenderer;
    Rect getItemRenderArea() const override;

protected:
    Rect getContentArea() const override { return getItemRenderArea(); }
};

class SkinItemEntry : public SkinRenderer<ItemEntry, ItemEntryWindowRenderer> {
public:
    using SkinRenderer::SkinRenderer;
    void render() override;
    Size getItemPixelSize() const override;
};

}  // namespace GUI
