#pragma once

#include "GUI/include/elements/ButtonBase.h"

namespace GUI {

enum SwitchStatus { SwitchOn, SwitchOff };

// The switch for a setting. A drag to the left switches it on, and a drag to the right switches it
// off. A release on the switch toggles it, even after a drag.
class Switch : public ButtonBase {
public:
    static inline const String EventNamespace{"Switch"};
    static inline const String WidgetTypeName{"GUI/Switch"};
    static inline const String EventStatusChanged{"StatusChanged"};

    Switch(const String& type, const String& name);

    SwitchStatus getStatus() const { return d_status; }
    void setStatus(SwitchStatus status);
    String getStatusString() const { return d_status == SwitchOff ? "OFF" : "ON"; }
    void setStatus(const String& status);  // ignores all texts but "ON" and "OFF"

    void onMouseButtonDown(MouseEventArgs& e) override;
    void onMouseButtonUp(MouseEventArgs& e) override;
    bool onMouseDrag(Gesture::GUIGestureRecognizer* recognizer) override;

protected:
    virtual void onStatusChange(WindowEventArgs& e) {
        fireEvent(EventStatusChanged, e, EventNamespace);
    }
    bool testClassName_impl(const String& className) const override {
        return className == "Switch" || Window::testClassName_impl(className);
    }

private:
    SwitchStatus d_status = SwitchOn;
    Vector2 d_pressPosition;
};

}  // namespace GUI
