#pragma once

#include "GUI/include/Window.h"

namespace GUI {

// A text that slides into the window from one side. It stops at the other side, or slides on until
// it has left the window.
class AutoScrollStaticText : public Window {
public:
    static inline const String EventNamespace{"AutoScrollStaticText"};
    static inline const String WidgetTypeName{"GUI/AutoScrollStaticText"};

    using Window::Window;

    void setText(const String& text, uint32_t colour = 0, bool fireEvent = true) override;
    void Reset();
    // How far the text is shifted to the right, in pixels. Negative: to the left.
    float getLeftOffset() const { return d_leftOffset; }
    bool isStopped() const { return d_stopped; }

    int getScrollVelocity() const { return d_velocity; }  // pixels a second
    void setScrollVelocity(int velocity) { d_velocity = velocity; }
    void setScrollFromLeft() { d_fromLeft = true; }
    void setScrollFromRight() { d_fromLeft = false; }
    void SetStopAtEdge(bool setting) { d_stopAtEdge = setting; }

protected:
    void updateSelf(float elapsed) override;
    bool testClassName_impl(const String& className) const override {
        return className == "AutoScrollStaticText" || Window::testClassName_impl(className);
    }

private:
    bool d_fromLeft = false;
    bool d_stopAtEdge = true;
    bool d_stopped = false;
    int d_velocity = 32;
    float d_elapsed = 0;
    float d_leftOffset = 0;
};

}  // namespace GUI
