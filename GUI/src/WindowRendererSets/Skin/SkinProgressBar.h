/*
 * Declares the renderers of both progress bars. The simple one keeps its direction in two flags,
 * whose setters use change() so that a new value redraws the window, while the other has no
 * settings and replaces only render().
 */
#pragma once

#include "GUI/include/elements/ProgressBarTwoValue.h"
#include "GUI/src/WindowRendererSets/Skin/SkinRenderer.h"

namespace GUI {

class SkinProgressBar : public SkinRenderer<ProgressBar> {
public:
    explicit SkinProgressBar(const String& name);

    bool isVertical() const { return d_vertical; }
    void setVertical(bool setting) { change(d_vertical, setting); }
    bool isReversed() const { return d_reversed; }  // grows from the right or the top
    void setReversed(bool setting) { change(d_reversed, setting); }

    void render() override;

private:
    bool d_vertical = false;
    bool d_reversed = false;
};

class SkinProgressBarTwoValue : public SkinRenderer<ProgressBarTwoValue> {
public:
    using SkinRenderer::SkinRenderer;
    void render() override;
};

}  // namespace GUI
