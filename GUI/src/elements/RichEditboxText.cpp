// Functions of the rich edit box that return its content as markup or as plain text, or examine it.
#include <algorithm>

#include "GUI/include/elements/RichEditbox.h"

namespace GUI {

namespace {

// Removes the digits and brackets of a link's text, so that "[Sword]", "[Sword1]" and "[Sword2]"
// all give "Sword".
String withoutNumber(const String& name) {
    String bare;
    for (const utf32 unit : name)
        if ((unit < '0' || unit > '9') && unit != '[' && unit != ']') bare += unit;
    return bare;
}

const RichEditboxTipsLinkComponent* asTipsLink(const RichEditbox::ComponentPtr& component) {
    return component->GetType() == RichEditboxComponent::TipsLink
               ? static_cast<const RichEditboxTipsLinkComponent*>(component.get())
               : nullptr;
}

}  // namespace

String RichEditbox::GenerateParseText(bool wrap) const {
    String markup = wrap ? "<content >" : "";
    for (const ComponentPtr& component : d_content) markup += component->GenerateParseText();
    return wrap ? markup + "</content>" : markup;
}

String RichEditbox::GetPureText() const {
    String text;
    for (const ComponentPtr& component : d_content)
        if (component->GetType() == RichEditboxComponent::Text)
            text += component->GeneratePureText(0, component->GetMaxIndex());
    return text;
}

String RichEditbox::GenerateAreaPureText(const CaratPos& start, const CaratPos& end) const {
    if (d_content.empty() || !isPosValid(start) || !isPosValid(end)) return {};
    String text;
    for (size_t i = start.component; i <= end.component; ++i)
        text += d_content[i]->GeneratePureText(
            i == start.component ? start.index : 0,
            i == end.component ? end.index : d_content[i]->GetMaxIndex());
    return text;
}

String RichEditbox::GenerateSelectPureText() const {
    return hasSelection() ? GenerateAreaPureText(d_selectionStart, d_selectionEnd) : String();
}

void RichEditbox::ParseTipsLinkInf(std::vector<TipsLinkInf>& objects) const {
    auto next = objects.begin();
    for (const ComponentPtr& component : d_content) {
        if (next == objects.end()) return;
        if (const auto* const link = asTipsLink(component)) *next++ = link->GetObject();
    }
}

size_t RichEditbox::GetTipsLinkCount() const {
    return std::count_if(d_content.begin(), d_content.end(), [](const ComponentPtr& component) {
        const auto kind = component->GetType();
        return kind == RichEditboxComponent::GoTo || kind == RichEditboxComponent::TipsLink ||
               kind == RichEditboxComponent::NameLink;
    });
}

size_t RichEditbox::GetTipsNameIndex(const String& name) const {
    return std::count_if(d_content.begin(), d_content.end(), [&](const ComponentPtr& component) {
        const auto* const link = asTipsLink(component);
        return link && withoutNumber(link->getText()) == withoutNumber(name);
    });
}

bool RichEditbox::isOnlySpace() const {
    return std::all_of(d_content.begin(), d_content.end(),
                       [](const ComponentPtr& component) { return component->isOnlySpace(); });
}

}  // namespace GUI
