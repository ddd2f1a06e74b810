#pragma once
// Looks with two scroll bars that draw nothing. In a rich edit box, the text fills the whole
// window.
#include "GUI/include/elements/RichEditbox.h"
#include "GUI/include/elements/Scrollbar.h"
#include "GUI/include/elements/WidgetRenderers.h"
#include "GUI/include/skin/WidgetLookManager.h"
#include "GUI/include/WindowFactoryManager.h"

namespace GUI {

struct WholePage : RichEditboxWindowRenderer {
    using RichEditboxWindowRenderer::RichEditboxWindowRenderer;
    void render() override {}
    Rect getTextRenderArea() const override { return {{}, getWindow()->getPixelSize()}; }
    void FixStartDrawLineIdx() override {}
    float GetLastTestOffest() const override { return 0; }
};

struct BareScrollbar : ScrollbarWindowRenderer {
    using ScrollbarWindowRenderer::ScrollbarWindowRenderer;
    void render() override {}
    void updateThumb() override {}
    float getValueFromThumb() const override { return 0; }
    float getAdjustDirectionFromPoint(const Vector2&) const override { return 0; }
    // Called only if there is something to scroll.
    bool isThumbOnEnd() const override {
        const auto* const bar = static_cast<const Scrollbar*>(getWindow());
        return bar->getScrollPosition() > 0 &&
               bar->getScrollPosition() + bar->getPageSize() >= bar->getDocumentSize();
    }
};

// Adds a window type whose look has two scroll bars.
inline void addScrollingType(const String& type, const String& widget, const String& renderer) {
    WindowRendererManager::getSingleton().addFactory<BareScrollbar>("BareScrollbar");
    WidgetLookFeel look(type);
    for (const char* suffix : {"__auto_vscrollbar__", "__auto_hscrollbar__"})
        look.addWidgetComponent({"GUI/Scrollbar", "", suffix, "BareScrollbar"});
    WidgetLookManager::getSingleton().addWidgetLook(std::move(look));
    WindowFactoryManager::getSingleton().addSkinWindowMapping(type, widget, type, renderer);
}

inline void addRichEditboxType(const String& type) {
    WindowRendererManager::getSingleton().addFactory<WholePage>("WholePage");
    addScrollingType(type, "GUI/RichEditbox", "WholePage");
}

}  // namespace GUI
