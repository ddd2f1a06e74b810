/*
 * Lets tests lay out rich text without drawing it. The constructor registers two window renderers
 * whose render() does nothing, adds a look with two scrollbars, and maps both to the window type
 * "Test/RichEditbox". makeBox() creates a box of that type, and lines() turns its laid-out
 * components into one string that a test can compare.
 */
#pragma once
// Rich edit boxes whose text fills the whole window, on squared paper.
#include "GUI/include/elements/RichEditbox.h"
#include "GUI/include/elements/Scrollbar.h"
#include "GUI/include/elements/WidgetRenderers.h"
#include "GUI/include/skin/WidgetLookManager.h"
#include "GUI/include/WindowFactoryManager.h"
#include "tests/GUI/Writing.h"

namespace GUI {

class RichText : public Writing {
protected:
    RichText() {
        WindowRendererManager& renderers = WindowRendererManager::getSingleton();
        renderers.addFactory<Page>("Page");
        renderers.addFactory<Bar>("Bar");
        WidgetLookFeel look("Test/RichEditbox");
        for (const String& suffix :
             {RichEditbox::VertScrollbarNameSuffix, RichEditbox::HorzScrollbarNameSuffix})
            look.addWidgetComponent({"GUI/Scrollbar", "", suffix, "Bar"});
        // The look is moved into the manager, so it must be complete by now and is not to be used
        // afterwards.
        WidgetLookManager::getSingleton().addWidgetLook(std::move(look));
        // Type and look share the name "Test/RichEditbox". "GUI/RichEditbox" is the widget that is
        // really created, which is what makes the cast in makeBox() valid.
        WindowFactoryManager::getSingleton().addSkinWindowMapping(
            {"Test/RichEditbox", "Test/RichEditbox", "GUI/RichEditbox", "Page"});
    }

    static RichEditbox* makeBox(const String& name, const Rect& area, bool readOnly) {
        auto* const box =
            static_cast<RichEditbox*>(make(name, system().getGUISheet(), area, "Test/RichEditbox"));
        box->setReadOnly(readOnly);
        return box;
    }
    // The texts of the components: [link], <5> for an emoticon, * for an image. A line break is
    // seen only where it belongs to a line.
    static std::string shown(const RichEditboxComponent& component) {
        const std::string text = component.GeneratePureText(0, component.GetMaxIndex()).c_str();
        switch (component.GetType()) {
            case RichEditboxComponent::Text:
                return text;
            case RichEditboxComponent::Emotion:
                return "<" +
                       std::to_string(static_cast<const RichEditboxEmotionComponent&>(component)
                                          .GetAnimateID()) +
                       ">";
            case RichEditboxComponent::Picture:
                return "*";
            case RichEditboxComponent::BreakLine:
                return "~";
            // Links end up here, as does any type without a case of its own, so nothing is left
            // out of the string.
            default:
                return "[" + text + "]";
        }
    }
    static std::string lines(const RichEditbox& box) {
        std::string all;
        for (const auto& line : box.GetLines()) {
            if (!all.empty()) all += "/";
            // A line is a range of components: first = 2 and count = 3 cover the indices 2, 3 and
            // 4.
            for (size_t i = line.first; i < line.first + line.count; ++i)
                all += shown(*box.GetComponents()[i]);
        }
        return all;
    }

private:
    struct Page : RichEditboxWindowRenderer {
        using RichEditboxWindowRenderer::RichEditboxWindowRenderer;
        void render() override {}
        // The area starts at the window's own origin and has no margins, so line breaks depend
        // only on the size given to makeBox().
        Rect getTextRenderArea() const override { return {{}, getWindow()->getPixelSize()}; }
        void FixStartDrawLineIdx() override {}
        float GetLastTestOffest() const override { return 0; }
    };
    struct Bar : ScrollbarWindowRenderer {
        using ScrollbarWindowRenderer::ScrollbarWindowRenderer;
        void render() override {}
        void updateThumb() override {}
        float getValueFromThumb() const override { return 0; }
        float getAdjustDirectionFromPoint(const Vector2&) const override { return 0; }
        // This is the one answer that is computed. With a page of 40 in a document of 100, the end
        // is reached at position 60. A document shorter than the page is at its end from the
        // start.
        bool isThumbOnEnd() const override {
            const auto* const bar = static_cast<const Scrollbar*>(getWindow());
            return bar->getScrollPosition() + bar->getPageSize() >= bar->getDocumentSize();
        }
    };
};

}  // namespace GUI
