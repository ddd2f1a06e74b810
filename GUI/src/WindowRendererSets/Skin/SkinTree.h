#pragma once

#include "GUI/include/elements/RowView.h"
#include "GUI/src/skin/ChildWidget.h"
#include "GUI/src/WindowRendererSets/Skin/SkinRenderer.h"

namespace GUI {

// Draws all trees, and the panel box: they draw their rows themselves, in the area that the look
// gives them.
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
        // Most of them scroll only up and down, whatever bars their look has.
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
