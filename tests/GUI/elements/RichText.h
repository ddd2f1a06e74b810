#pragma once
// Rich edit boxes with a font whose characters all have the same size.
#include "tests/GUI/elements/RichEditboxLook.h"
#include "tests/GUI/elements/Widgets.h"

namespace GUI {

class RichText : public Widgets {
protected:
    RichText() { addRichEditboxType("Test/RichEditbox"); }

    static RichEditbox* makeBox(const String& name, const Rect& area, bool readOnly) {
        auto* const box =
            static_cast<RichEditbox*>(make(name, system().getGUISheet(), area, "Test/RichEditbox"));
        box->setReadOnly(readOnly);
        return box;
    }
    // The text of a component: "[link]" for a link, "<5>" for an emoticon, "*" for an image and "~"
    // for a line break.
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
            default:
                return "[" + text + "]";
        }
    }
    static std::string lines(const RichEditbox& box) {
        std::string all;
        for (const auto& line : box.GetLines()) {
            if (!all.empty()) all += "/";
            for (size_t i = line.first; i < line.first + line.count; ++i)
                all += shown(*box.GetComponents()[i]);
        }
        return all;
    }
};

}  // namespace GUI
