#pragma once

#include "GUI/include/Window.h"

namespace GUI {

// Shows the tooltip text of the window that the pointer rests on.
class Tooltip : public Window {
public:
    static const String WidgetTypeName;  // "GUI/Tooltip"

    using Window::Window;

    Window* getTargetWindow() const { return d_target.get(); }
    void setTargetWindow(Window* window);
    void resetTimer() {}

protected:
    bool testClassName_impl(const String& className) const override {
        return className == "Tooltip" || Window::testClassName_impl(className);
    }

private:
    WindowRef<> d_target;
};

}  // namespace GUI
