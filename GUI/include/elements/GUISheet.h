#pragma once

#include "GUI/include/Window.h"

namespace GUI {

// The class of the root window, and of simple windows such as labels, pictures and panels. If the
// root window lets the pointer pass through, the game gets the touches that no other window has
// handled.
class GUISheet : public Window {
public:
    static inline const String WidgetTypeName{"DefaultWindow"};

    GUISheet(const String& type, const String& name);

    void setDragMovingEnabled(bool setting) { d_dragMovingEnabled = setting; }

    void onDragMove(const Vector2& offset) override;
    void onMouseMove(MouseEventArgs& e) override;
    void onMouseWheel(MouseEventArgs& e) override;
    void onMouseButtonDown(MouseEventArgs& e) override;
    void onMouseButtonUp(MouseEventArgs& e) override;
    void onMouseClicked(MouseEventArgs& e) override;
    void onMouseDoubleClicked(MouseEventArgs& e) override;
    void onMouseTripleClicked(MouseEventArgs& e) override;

protected:
    bool moveToFront_impl(bool wasClicked) override;
    bool testClassName_impl(const String& className) const override {
        return className == "DefaultWindow" || className == "GUISheet" ||
               Window::testClassName_impl(className);
    }

private:
    bool letsInputPass() const { return !getParent() && isMousePassThroughEnabled(); }
    void updateMouseEventHandled(MouseEventArgs& e) const;

    // A drag does not move this window, but its parent if the parent's type is "DefaultWindow".
    bool d_dragMovingEnabled = false;
};

}  // namespace GUI
