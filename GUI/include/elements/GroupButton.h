#pragma once

#include <array>

#include "GUI/include/elements/RadioButton.h"

namespace GUI {

// A radio button that serves as a page tab or an option in the game's dialogs. Its caption has a
// text colour and an outline colour for each state, which the look can define. Only the button that
// becomes selected fires "SelectStateChanged", not the one that it deselects.
class GroupButton : public RadioButton {
public:
    static inline const String EventNamespace{"GroupButton"};
    static inline const String WidgetTypeName{"GUI/GroupButton"};

    enum enumGroupButtonState { Normal, Hover, Pushed, Disabled, Selected, StateCount };

    GroupButton(const String& type, const String& name);

    GroupButton* getSelectedButtonInGroup() const {
        return static_cast<GroupButton*>(RadioButton::getSelectedButtonInGroup());
    }

    // Without an argument, the getters return the colours of the current state. For an unknown
    // state, they return the colours of Normal.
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
