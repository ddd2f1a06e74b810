#pragma once

#include "GUI/include/Window.h"

namespace GUI {

// The invisible window that contains the rows of a scrolled item list. If a clipper window is set,
// the rows are drawn only inside getClipArea(), which is relative to that window.
class ClippedContainer : public Window {
public:
    static inline const String EventNamespace{"ClippedContainer"};
    static inline const String WidgetTypeName{"ClippedContainer"};

    using Window::Window;

    const Rect& getClipArea() const { return d_clipArea; }
    void setClipArea(const Rect& area);
    Window* getClipperWindow() const { return d_clipperWindow.get(); }
    void setClipperWindow(Window* window);

protected:
    void drawSelf(const RenderingContext&) override {}
    Rect getUnclippedInnerRect_impl() const override { return getUnclippedOuterRect(); }
    Rect getInnerRectClipper_impl() const override;
    bool testClassName_impl(const String& className) const override {
        return className == "ClippedContainer" || Window::testClassName_impl(className);
    }

private:
    Rect d_clipArea;
    WindowRef<> d_clipperWindow;
};

}  // namespace GUI
