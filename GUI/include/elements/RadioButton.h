#pragma once

#include "GUI/include/elements/ButtonBase.h"

namespace GUI {

// A button that is selected by a tap. This deselects the other buttons of its group, which are the
// siblings of the same kind with the same group ID.
class RadioButton : public ButtonBase {
public:
    static inline const String EventNamespace{"RadioButton"};
    static inline const String WidgetTypeName{"GUI/RadioButton"};
    static inline const String EventSelectStateChanged{"SelectStateChanged"};

    RadioButton(const String& type, const String& name);

    bool isSelected() const { return d_selected; }
    void setSelected(bool setting);
    uint32_t getGroupID() const { return d_groupID; }
    void setGroupID(uint32_t ID);
    RadioButton* getSelectedButtonInGroup() const;  // null when there is none
    void deselectOtherButtonsInGroup();

protected:
    virtual void onSelectStateChanged(WindowEventArgs& e) {
        fireEvent(EventSelectStateChanged, e, EventNamespace);
    }
    virtual bool isOfSameKind(const RadioButton& sibling) const {
        return sibling.getType() == getType();
    }
    void onClicked(WindowEventArgs&) override { setSelected(true); }
    bool testClassName_impl(const String& className) const override {
        return className == "RadioButton" || ButtonBase::testClassName_impl(className);
    }

private:
    RadioButton* asSelectedOfGroup(Window* sibling) const;

    bool d_selected = false;
    uint32_t d_groupID = 0;
};

}  // namespace GUI
