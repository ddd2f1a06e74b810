#pragma once
// The renderers of dialogs, title bars and tooltips.
#include "GUI/include/elements/CompnentTip.h"
#include "GUI/include/elements/FrameWindow.h"
#include "GUI/include/elements/Titlebar.h"
#include "GUI/include/elements/Tooltip.h"
#include "GUI/include/elements/WidgetRenderers.h"
#include "GUI/src/WindowRendererSets/Skin/SkinRenderer.h"

namespace GUI {

class SkinFrameWindow : public ContentRenderer<FrameWindow> {
public:
    using ContentRenderer::ContentRenderer;
    void render() override;
    Rect getUnclippedInnerRect() const override;

protected:
    Rect getContentArea() const override;

private:
    String getParts() const;
};

class SkinTitlebar : public SkinRenderer<Titlebar> {
public:
    explicit SkinTitlebar(const String& name) : SkinRenderer(name, "Titlebar") {}
    void render() override;
};

// A tooltip is as large as its text, plus the margins that the look leaves around the text's area.
template <class Tip, class Base> class TipRenderer : public SkinRenderer<Tip, Base> {
public:
    using SkinRenderer<Tip, Base>::SkinRenderer;

    Size getTextSize() const override {
        const Tip& tip = this->widget();
        const Size text = tip.getTextSize_impl(), window = tip.getPixelSize();
        const Rect area = getLookArea(tip, {"TextArea"});
        return {text.d_width + window.d_width - area.getWidth(),
                text.d_height + window.d_height - area.getHeight()};
    }
};

using SkinTooltip = TipRenderer<Tooltip, TooltipWindowRenderer>;
using SkinCompnenttip = TipRenderer<CompnentTip, CompnentTipWindowRenderer>;

}  // namespace GUI
