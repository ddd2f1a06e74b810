#pragma once

#include "GUI/include/elements/ButtonBase.h"

namespace GUI {

// The button of a tab. It shows the text of the tab's window.
class TabButton : public ButtonBase {
public:
    static inline const String EventNamespace{"TabButton"};
    static inline const String WidgetTypeName{"GUI/TabButton"};
    static inline const String EventClicked{"Clicked"};
    static inline const String EventDragged{"Dragged"};
    static inline const String EventScrolled{"Scrolled"};

    using ButtonBase::ButtonBase;

    bool isSelected() const { return d_selected; }
    virtual void setSelected(bool setting);
    Window* getTargetWindow() const { return d_target.get(); }
    void setTargetWindow(Window* window);

    void onMouseMove(MouseEventArgs& e) override;
    void onMouseWheel(MouseEventArgs& e) override;
    void onMouseButtonDown(MouseEventArgs& e) override;
    void onMouseButtonUp(MouseEventArgs& e) override;

protected:
    void onClicked(WindowEventArgs& e) override { fireEvent(EventClicked, e, EventNamespace); }
    bool testClassName_impl(const String& className) const override {
        return className == "TabButton" || ButtonBase::testClassName_impl(className);
    }

private:
    bool d_selected = false;
    bool d_dragging = false;
    WindowRef<> d_target;
};

}  // namespace GUI
