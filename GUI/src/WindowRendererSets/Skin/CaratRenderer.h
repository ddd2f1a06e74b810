#pragma once

#include <utility>

#include "GUI/src/WindowRendererSets/Skin/SkinRenderer.h"

namespace GUI {

// The look's section "Carat".
float getCaratWidth(const Window& box, const Rect& area);
// Behind a line that fills its room, the carat lies on the line's end.
void drawCarat(Window& box, Rect place, const Rect& clip, const ColourRect* colours = nullptr);
// Where a line of this width begins, so that its carat is in sight and no room is wasted: as near
// to the former place as can be.
float keepInSight(float carat, float width, float room, float formerStart);

// For boxes that are written in. The carat blinks while that is allowed.
template <class Box, class Base> class CaratRenderer : public SkinRenderer<Box, Base> {
public:
    CaratRenderer(const String& name, bool blinks, float timeout)
        : SkinRenderer<Box, Base>(name), d_blinks(blinks), d_timeout(timeout) {
        using This = CaratRenderer;
        static RendererProperty<&This::isCaratBlinking, &This::setCaratBlinking> blink("BlinkCaret",
                                                                                       "False");
        static RendererProperty<&This::getBlinkTimeout, &This::setBlinkTimeout> timeoutProperty(
            "BlinkCaretTimeout", "0.66");
        this->registerProperties({&blink, &timeoutProperty});
    }

    bool isCaratBlinking() const { return d_blinks; }
    void setCaratBlinking(bool setting) { this->change(d_blinks, setting); }
    float getBlinkTimeout() const { return d_timeout; }  // in seconds
    void setBlinkTimeout(float seconds) { d_timeout = seconds; }

    void update(float elapsed) override {
        Box& box = this->widget();
        const bool focused = box.isInputFocus();
        if (std::exchange(d_focused, focused) != focused) box.invalidate();
        if (!d_blinks || box.isReadOnly()) return;
        d_elapsed += elapsed;
        if (d_elapsed <= d_timeout) return;
        d_elapsed = 0;
        d_visible = !d_visible;
        // A box that is not written in shows none, and needs no new picture for it.
        if (focused || box.isActive()) box.invalidate();
    }

protected:
    bool isCaratVisible() const { return !d_blinks || d_visible; }

    // "Disabled", "ReadOnly" or "Enabled".
    void drawBackground() {
        Box& box = this->widget();
        const bool readOnly = !box.isDisabled() && box.isReadOnly();
        drawState(box, {readOnly ? "ReadOnly" : getEnabledState(box)});
    }

private:
    bool d_blinks;
    float d_timeout;
    float d_elapsed = 0;
    bool d_visible = true;
    bool d_focused = false;  // at the last update; the carat comes and goes with it
};

}  // namespace GUI
