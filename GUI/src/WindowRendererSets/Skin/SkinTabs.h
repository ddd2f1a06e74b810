#pragma once

#include "GUI/include/elements/TabButton.h"
#include "GUI/include/elements/TabControl.h"
#include "GUI/include/elements/WidgetRenderers.h"
#include "GUI/src/WindowRendererSets/Skin/SkinButtons.h"

namespace GUI {

// The parts of the control draw themselves. The look defines the type of the tab buttons.
class SkinTabControl : public SkinRenderer<TabControl, TabControlWindowRenderer> {
public:
    explicit SkinTabControl(const String& name);

    const String& getTabButtonType() const { return d_tabButtonType; }
    void setTabButtonType(const String& type) { d_tabButtonType = type; }

    TabButton* createTabButton(const String& name) const override;

private:
    String d_tabButtonType;
};

// The tab buttons can lie at the top, at the bottom or at the left of the control. A look may have
// images for each of these sides.
class SkinTabButton : public SkinRenderer<TabButton> {
public:
    explicit SkinTabButton(const String& name) : SkinRenderer(name, "TabButton") {}
    void render() override;

private:
    Caption d_caption;
    std::optional<colour> d_borderColour;  // set at the first drawing and never changed
};

}  // namespace GUI
