#pragma once
// Lists, whose looks say where their rows lie.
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

}  // namespace GUI
