#pragma once

#include <utility>

#include "GUI/src/WindowRendererSets/Skin/SkinRenderer.h"

namespace GUI {

// The look's section "Carat" gives the width and the image of the carat, which is the text cursor.
float getCaratWidth(const Window& box, const Rect& area);
// A carat that begins inside `clip`, but would stick out on the right, is moved to the left.
void drawCarat(Window& box, Rect place, const Rect& clip, const ColourRect* colours = nullptr);
// Returns the position at which a line begins in its box, so that its carat is visible and a long
// line leaves no room unused. The result is as close to formerStart as possible. `carat` is the
// carat's distance from the start of the line, and `width` is the width of the line.
float keepInSight(float carat, float width, float room, float formerStart);

// Base class of the renderers of edit boxes, which makes the carat blink if that is enabled.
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
        // A box that is neither focused nor active shows no carat, so it need not be drawn again.
        if (focused || box.isActive()) box.invalidate();
    }

protected:
    bool isCaratVisible() const { return !d_blinks || d_visible; }

    // Draws the look's state "Disabled", "ReadOnly" or "Enabled".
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
    bool d_focused = false;  // whether the box had the input focus at the last update
};

}  // namespace GUI
