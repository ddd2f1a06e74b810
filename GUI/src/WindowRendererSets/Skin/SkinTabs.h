#pragma once

#include "GUI/include/elements/TabButton.h"
#include "GUI/include/elements/TabControl.h"
#include "GUI/include/elements/WidgetRenderers.h"
#include "GUI/src/WindowRendererSets/Skin/SkinButtons.h"

namespace GUI {

// The control's parts draw themselves; its look says which buttons it makes.
class SkinTabControl : public SkinRenderer<TabControl, TabControlWindowRenderer> {
public:
    explicit SkinTabControl(const String& name);

    const String& getTabButtonType() const { return d_tabButtonType; }
    void setTabButtonType(const String& type) { d_tabButtonType = type; }

    TabButton* createTabButton(const String& name) const override;

private:
    String d_tabButtonType;
};

// Looks may have pictures for each side of the control that the buttons lie on.
class SkinTabButton : public SkinRenderer<TabButton> {
public:
    explicit SkinTabButton(const String& name) : SkinRenderer(name, "TabButton") {}
    void render() override;

private:
    Caption d_caption;
    std::optional<colour> d_borderColour;  // stays as it is at first
};

}  // namespace GUI
