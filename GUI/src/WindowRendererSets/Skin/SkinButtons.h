#pragma once

#include <optional>

#include "GUI/include/elements/AnimationButton.h"
#include "GUI/include/elements/IrregularButton.h"
#include "GUI/include/elements/IrregularFigure.h"
#include "GUI/include/elements/Switch.h"
#include "GUI/include/FormattedRenderedString.h"
#include "GUI/src/WindowRendererSets/Skin/SkinRenderer.h"

namespace GUI {

// The text of a button. It is centred in the look's "TextRenderArea", and its characters have a
// border.
class Caption {
public:
    // `shift` moves the text down by this many pixels.
    void draw(Window& button, ColourRect colours, const colour& borderColour, float shift = 0);

private:
    std::optional<CentredRenderedString> d_lines;
};

class SkinButton : public SkinRenderer<ButtonBase> {
public:
    using SkinRenderer::SkinRenderer;
    void render() override;
};

// Draws the buttons of a title bar, such as the close button.
class SkinSystemButton : public SkinButton {
public:
    using SkinButton::SkinButton;
};

// Draws check boxes, radio buttons, and group buttons with their captions.
class SkinToggleButton : public SkinRenderer<ButtonBase> {
public:
    using SkinRenderer::SkinRenderer;
    void render() override;

private:
    Caption d_caption;
};

class SkinSwitch : public SkinRenderer<Switch> {
public:
    using SkinRenderer::SkinRenderer;
    void render() override;
};

class SkinAnimationButton : public SkinRenderer<AnimationButton> {
public:
    using SkinRenderer::SkinRenderer;
    void render() override;
};

class SkinIrregularButton : public SkinRenderer<IrregularButton> {
public:
    using SkinRenderer::SkinRenderer;
    void render() override;
};

class SkinIrregularFigure : public SkinRenderer<IrregularFigure> {
public:
    using SkinRenderer::SkinRenderer;
    void render() override;
};

}  // namespace GUI
