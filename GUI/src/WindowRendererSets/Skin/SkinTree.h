#pragma once

#include "GUI/include/elements/RowView.h"
#include "GUI/src/skin/ChildWidget.h"
#include "GUI/src/WindowRendererSets/Skin/SkinRenderer.h"

namespace GUI {

// The renderer of all trees and of the panel box. They draw their rows themselves, in an area that
// the look defines.
class SkinTree : public SkinRenderer<RowView> {
public:
    using SkinRenderer::SkinRenderer;

    void render() override {
        SkinRenderer::render();
        widget().drawRows(getTreeRenderArea());
    }
    Rect getTreeRenderArea() const {
        const String area("ItemRenderingArea");
        const bool horizontal = isSeen(HorzScrollbarNameSuffix);
        const bool vertical = isSeen(VertScrollbarNameSuffix);
        // Most trees scroll only up and down, so a look may lack an area for a horizontal scroll
        // bar.
        return getLookArea(widget(), {area + getScrollSuffix(horizontal, vertical),
                                      area + getScrollSuffix(false, vertical), area});
    }

private:
    bool isSeen(const String& scrollbar) const {
        const Window* const bar = findChildWidget(widget(), scrollbar);
        return bar && bar->isVisible(true);
    }
};

}  // namespace GUI
