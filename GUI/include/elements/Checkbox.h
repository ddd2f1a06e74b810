#pragma once

#include "GUI/include/elements/ButtonBase.h"

namespace GUI {

// A button that is switched on or off by each tap.
class Checkbox : public ButtonBase {
public:
    static inline const String EventNamespace{"Checkbox"};
    static inline const String WidgetTypeName{"GUI/Checkbox"};
    static inline const String EventCheckStateChanged{"CheckStateChanged"};

    Checkbox(const String& type, const String& name);

    bool isSelected() const { return d_selected; }
    void setSelected(bool setting);

    void onMouseButtonUp(MouseEventArgs& e) override;

protected:
    virtual void onSelectStateChange(WindowEventArgs& e) {
        fireEvent(EventCheckStateChanged, e, EventNamespace);
    }
    bool testClassName_impl(const String& className) const override {
        return className == "Checkbox" || ButtonBase::testClassName_impl(className);
    }

private:
    bool d_selected = false;
};

}  // namespace GUI
