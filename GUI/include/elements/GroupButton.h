#pragma once

#include <array>

#include "GUI/include/elements/RadioButton.h"

namespace GUI {

// The page tabs and options of the game's dialogs. These are radio buttons whose caption has a
// colour and an outline for each state, which come from properties of the look. Only the button
// that becomes selected fires an event.
class GroupButton : public RadioButton {
public:
    static inline const String EventNamespace{"GroupButton"};
    static inline const String WidgetTypeName{"GUI/GroupButton"};

    enum enumGroupButtonState { Normal, Hover, Pushed, Disabled, Selected, StateCount };

    GroupButton(const String& type, const String& name);

    GroupButton* getSelectedButtonInGroup() const {
        return static_cast<GroupButton*>(RadioButton::getSelectedButtonInGroup());
    }

    // Without an argument, these return the colours of the current state. An unknown state has the
    // colours of Normal.
    const ColourRect& GetStateColour() const { return GetStateColour(getState()); }
    const ColourRect& GetStateColour(int state) const { return styleOf(state).text; }
    const colour& GetStateBorderColour() const { return GetStateBorderColour(getState()); }
    const colour& GetStateBorderColour(int state) const { return styleOf(state).border; }
    void setStateTextColour(int state, const ColourRect& colours);
    void setStateBordcerColour(int state, const colour& borderColour);

    void initialiseComponents() override;

protected:
    void onSelectStateChanged(WindowEventArgs& e) override {
        if (isSelected()) fireEvent(EventSelectStateChanged, e, EventNamespace);
    }
    bool isOfSameKind(const RadioButton& sibling) const override;

private:
    struct Style {
        ColourRect text{0xFFFFFFFF};
        colour border{0xFF000000};
    };

    enumGroupButtonState getState() const;
    const Style& styleOf(int state) const;

    std::array<Style, StateCount> d_styles;
};

}  // namespace GUI
