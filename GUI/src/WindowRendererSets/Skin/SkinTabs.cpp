#include "GUI/src/WindowRendererSets/Skin/SkinTabs.h"

#include "GUI/include/Exceptions.h"
#include "GUI/src/CreateWindowOf.h"

namespace GUI {

namespace {

RendererProperty<&SkinTabControl::getTabButtonType, &SkinTabControl::setTabButtonType>
    tabButtonType("TabButtonType");

String getSide(const TabButton& button) {
    constexpr const char* Sides[] = {"Top", "Bottom", "Left"};
    const Window* const pane = button.getParent();
    const auto* const control = pane ? dynamic_cast<const TabControl*>(pane->getParent()) : nullptr;
    return control ? Sides[control->getTabPanePosition()] : "";
}

String getState(const TabButton& button) {
    if (button.isDisabled()) return "Disabled";
    if (button.isSelected()) return "Selected";
    if (button.isPushed()) return "Pushed";
    return button.isHovering() ? "Hover" : "Normal";
}

}  // namespace

SkinTabControl::SkinTabControl(const String& name) : SkinRenderer(name) {
    registerProperties({&tabButtonType});
}

TabButton* SkinTabControl::createTabButton(const String& name) const {
    if (d_tabButtonType.empty())
        throw InvalidRequestException(
            "SkinTabControl::createTabButton - d_tabButtonType has not been set!");
    if (auto* const button = createWindowOf<TabButton>(d_tabButtonType, name)) return button;
    throw InvalidRequestException("SkinTabControl::createTabButton - '" + d_tabButtonType +
                                  "' is no type of tab buttons.");
}

void SkinTabButton::render() {
    TabButton& button = widget();
    const String side = getSide(button), state = getState(button);
    drawState(button, {side + state, side + "Normal", state, "Normal"});

    const bool selected = button.isSelected();
    const uint32_t top = selected ? 0xFFFFFFFF : 0xFFBFF8FC;
    const uint32_t bottom = selected ? 0xFF42C8FF : 0xFF0397D5;
    if (!d_borderColour) d_borderColour = selected ? 0xFF03568B : 0xFF015387;
    d_caption.draw(button, {top, top, bottom, bottom}, *d_borderColour, 2);
}

}  // namespace GUI
