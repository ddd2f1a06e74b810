#pragma once

#include "GUI/include/Window.h"

namespace GUI {

// The caption of a frame window. It cannot be dragged: the setting for that is only stored.
class Titlebar : public Window {
public:
    static inline const String EventNamespace{"Titlebar"};
    static inline const String WidgetTypeName{"GUI/Titlebar"};

    Titlebar(const String& type, const String& name);

    bool isDraggingEnabled() const { return d_draggingEnabled; }
    void setDraggingEnabled(bool setting) { d_draggingEnabled = setting; }

    void onMouseDoubleClicked(MouseEventArgs& e) override;
    void onFontChanged(WindowEventArgs& e) override;

protected:
    bool testClassName_impl(const String& className) const override {
        return className == "Titlebar" || Window::testClassName_impl(className);
    }

private:
    bool d_draggingEnabled = true;
};

}  // namespace GUI
