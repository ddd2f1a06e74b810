/*
 * Draws two kinds of progress bars from the states of their looks: first the frame if it is
 * enabled, then the filled parts, and the label last. The simple bar fills in one of four
 * directions, chosen by two properties that its constructor registers. The bar with two values
 * fills from the left for one value and from the right for the other. Progress values are limited
 * to the range 0 to 1 before they become lengths.
 */
#include "GUI/src/WindowRendererSets/Skin/SkinProgressBar.h"

namespace GUI {

namespace {

using Bar = SkinProgressBar;
RendererProperty<&Bar::isVertical, &Bar::setVertical> verticalProgress("VerticalProgress", "False");
RendererProperty<&Bar::isReversed, &Bar::setReversed> reversedProgress("ReversedProgress", "False");

// Not-a-number counts as 0.
float asFraction(float value) {
    return value > 0 ? std::min(value, 1.0f) : 0;
}

}  // namespace

SkinProgressBar::SkinProgressBar(const String& name) : SkinRenderer(name, "ProgressBar") {
    registerProperties({&verticalProgress, &reversedProgress});
}

// The image of the full bar always covers the whole area. Clipping leaves only the part that is
// done.
void SkinProgressBar::render() {
    ProgressBar& bar = widget();
    if (bar.isFrameEnabled()) drawState(bar, {"FrameBack"});

    const Rect area = getLookArea(bar, {"ProgressAreaFrameEnable"});
    const float fraction = asFraction(bar.getProgress());
    Rect done = area;
    // Without reversal a vertical bar grows upwards. If the area reaches from 10 to 110 and a
    // quarter is done, the visible part begins at 110 - 25 = 85.
    if (d_vertical && d_reversed)
        done.setHeight(area.getHeight() * fraction);
    else if (d_vertical)
        done.d_top = area.d_bottom - area.getHeight() * fraction;
    else if (d_reversed)
        done.d_left = area.d_right - area.getWidth() * fraction;
    else
        done.setWidth(area.getWidth() * fraction);
    drawState(bar, {"Enabled"}, area, &done);
    drawState(bar, {"LabelText"}, area, &area);
}

void SkinProgressBarTwoValue::render() {
    constexpr float Nothing = 0.00001f;
    ProgressBarTwoValue& bar = widget();
    const bool framed = bar.isFrameEnabled();
    if (framed) drawState(bar, {"Frame"});

    const Rect area =
        getLookArea(bar, {framed ? "ProgressAreaFrameEnable" : "ProgressAreaFrameDisable"});
    Rect forward = area;
    forward.setWidth(area.getWidth() * asFraction(bar.getProgress()));
    drawState(bar, {framed ? "EnabledRedProgress_WithFrame" : "EnabledRedProgress_NoFrame"}, area,
              &forward);

    if (const float reverse = asFraction(bar.getReverseProgress()); reverse > Nothing) {
        Rect backward = area;
        backward.d_left = area.d_right - area.getWidth() * reverse;
        // The gap between both parts has its own state. In an area from 0 to 200 with 0.3 forward
        // and 0.2 in reverse, it reaches from 60 to 160. If the values add up to 1 or more, there
        // is no gap, and the reverse part is drawn after the forward one.
        const Rect between(forward.d_right, area.d_top, backward.d_left, area.d_bottom);
        if (between.getWidth() > 0) drawState(bar, {"DisabledRedProgress"}, area, &between);
        drawState(bar, {framed ? "EnabledWhiteProgress" : "EnabledWhiteProgress_NoFrame"}, area,
                  &backward);
    }
    drawState(bar, {"LabelText"}, area, &area);
}

}  // namespace GUI
