#include "GUI/include/elements/GroupButton.h"

#include "GUI/include/PropertyHelper.h"

namespace GUI {

GroupButton::GroupButton(const String& type, const String& name) : RadioButton(type, name) {
    d_styles[Disabled].text = ColourRect(0xFF7F7F7F);
    setWantsMultiClickEvents(true);
}

bool GroupButton::isOfSameKind(const RadioButton& sibling) const {
    const auto isGroupButton = [](const Window& window) {
        return window.getType().find("GroupButton") != String::npos;
    };
    return isGroupButton(*this) && isGroupButton(sibling);
}

// Takes the colours from properties of the look, if the look defines them.
void GroupButton::initialiseComponents() {
    constexpr const char* States[] = {"Normal", "Hover", "Pushed", "Disabled", "Selected"};
    for (int state = 0; state < StateCount; ++state) {
        const String text = String(States[state]) + "TextColour";
        const String border = String(States[state]) + "BorderColour";
        if (isPropertyPresent(text))
            d_styles[state].text = PropertyHelper::stringToColourRect(getProperty(text));
        if (isPropertyPresent(border))
            d_styles[state].border = PropertyHelper::stringToColour(getProperty(border));
    }
}

GroupButton::enumGroupButtonState GroupButton::getState() const {
    if (isDisabled()) return Disabled;
    if (isHovering()) return Hover;
    if (isPushed()) return Pushed;
    return isSelected() ? Selected : Normal;
}

const GroupButton::Style& GroupButton::styleOf(int state) const {
    return d_styles[state >= 0 && state < StateCount ? state : Normal];
}

void GroupButton::setStateTextColour(int state, const ColourRect& colours) {
    if (state >= 0 && state < StateCount) d_styles[state].text = colours;
}

void GroupButton::setStateBordcerColour(int state, const colour& borderColour) {
    if (state >= 0 && state < StateCount) d_styles[state].border = borderColour;
}

}  // namespace GUI
