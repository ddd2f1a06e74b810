/*
 * Draws buttons, switches and image widgets in their current state. Each render method derives a
 * state name or an image from the widget; for the states, disabled comes before pushed, and pushed
 * before normal. The look supplies the imagery and the areas, and later names in a list given to
 * drawState serve as fallbacks. Only group buttons add a caption, whose formatted text is kept
 * between frames.
 */
#include "GUI/src/WindowRendererSets/Skin/SkinButtons.h"

#include "GUI/include/elements/GroupButton.h"
#include "GUI/include/ImagesetManager.h"
#include "GUI/include/skin/WidgetLookFeel.h"

namespace GUI {

namespace {

// While a push button or a switch flashes, its state "Normal" is not drawn.
bool isHiddenByFlash(const ButtonBase& button, const String& state) {
    return state == "Normal" && button.isFlashing();
}

String getPressState(const ButtonBase& button) {
    if (button.isDisabled()) return "Disabled";
    return button.isPushed() ? "Pushed" : "Normal";
}

// Draws the look's state whose name is `prefix` and `state`, such as "SelectedPushed". If the look
// lacks "SelectedPushed" or "Pushed", this draws "SelectedNormal".
void drawPrefixedState(ButtonBase& button, const String& prefix, const String& state) {
    const WidgetLookFeel* const look = button.findLook();
    const bool shown = look && look->isStateImageryPresent(state);
    drawState(button, {prefix + (shown ? state : "Normal"), prefix + "Normal"});
}

}  // namespace

void Caption::draw(Window& button, ColourRect colours, const colour& borderColour, float shift) {
    const Rect area = getLookArea(button, {"TextRenderArea"});
    // The formatter is created at the first draw and afterwards given the current string, so a
    // changed text shows at the next draw.
    if (d_lines)
        d_lines->setRenderedString(button.getRenderedString());
    else
        d_lines.emplace(button.getRenderedString());
    d_lines->format(area.getSize());
    d_lines->SetBorderInf(true, borderColour);
    colours.modulateAlpha(button.getEffectiveAlpha());
    // Text 20 pixels high in an area of 30 starts 5 below its top, plus the shift; taller text
    // gets a negative offset and starts above the area.
    const float top = pixelAligned((area.getHeight() - d_lines->getVerticalExtent()) / 2) + shift;
    d_lines->draw(button.getGeometryBuffer(), area.getPosition() + Vector2(0, top), &colours,
                  &area);
}

void SkinButton::render() {
    const String state = getPressState(widget());
    if (!isHiddenByFlash(widget(), state)) drawState(widget(), {state, "Normal"});
}

void SkinToggleButton::render() {
    ButtonBase& button = widget();
    const Property* const selected = button.findProperty("Selected");
    // A button without the property "Selected" counts as not selected.
    const bool isSelected = selected && PropertyHelper::stringToBool(selected->get(&button));
    drawPrefixedState(button, isSelected ? "Selected" : "", getPressState(button));
    const auto* const group = dynamic_cast<const GroupButton*>(&button);
    // The cast alone is not enough: the type name must contain "GroupButton" too, or no caption is
    // drawn.
    if (group && group->getType().find("GroupButton") != String::npos)
        d_caption.draw(button, group->GetStateColour(), group->GetStateBorderColour());
}

void SkinSwitch::render() {
    Switch& button = widget();
    String state = getPressState(button);
    // Hover replaces Normal before the flash test, so a flashing switch is still drawn while the
    // pointer is on it.
    if (state == "Normal" && button.isHovering()) state = "Hover";
    if (!isHiddenByFlash(button, state)) drawPrefixedState(button, button.getStatusString(), state);
}

// --- Widgets that consist of images

void SkinAnimationButton::render() {
    AnimationButton& button = widget();
    // The current frame's image is named by the image name and the frame number, so "Run" and 3
    // give "Run3"; under the pointer the first frame is shown instead.
    const Image* const image =
        button.isHovering()
            ? button.GetFirstFrame()
            : ImagesetManager::getSingleton().findImage(
                  button.GetImageSetName(),
                  button.GetImageName() + PropertyHelper::intToString(button.GetCurFrame()));
    if (image)
        image->draw(button.getGeometryBuffer(),
                    getLookArea(button, {"AniBtnRenderingArea"}).getPosition(), nullptr);
}

void SkinIrregularButton::render() {
    const Rect area = getLookArea(widget(), {"IrregularButtonRenderingArea"});
    for (const Image* image : widget().GetCurrentImages())
        if (image) image->draw(widget().getGeometryBuffer(), area.getPosition(), &area);
}

void SkinIrregularFigure::render() {
    const Rect area = getLookArea(widget(), {"IrregularFigureRenderingArea"});
    if (const Image* const image = widget().GetBackImage())
        image->draw(widget().getGeometryBuffer(), area.getPosition(), nullptr);
}

}  // namespace GUI
