/*
 * Implements the parts that a RenderedString is made of: text in a font, an image, and a window
 * placed within the text. The owner measures a line through getPixelSize, then passes the line's
 * height to each draw call, and the shared helpers turn it into a top offset and a vertical scale.
 * Text alone can be split, and it caches its width because measuring is repeated often during
 * wrapping. Fonts and images are held by pointer, windows by name.
 */
#include "GUI/include/RenderedStringComponents.h"

#include <algorithm>

#include "GUI/include/Exceptions.h"
#include "GUI/include/FontManager.h"
#include "GUI/include/ImagesetManager.h"
#include "GUI/include/Logger.h"
#include "GUI/include/System.h"
#include "GUI/include/TextFlaws.h"
#include "GUI/include/TextUtils.h"
#include "GUI/include/Window.h"
#include "GUI/include/WindowManager.h"
#include "platform/Flaws.h"

namespace GUI {

float RenderedStringComponent::getTopIn(float verticalSpace, const char* className) const {
    switch (d_verticalFormatting) {
        case VerticalFormatting::TopAligned:
        case VerticalFormatting::Stretched:
            // A stretched component fills the space, so it starts at the top like an aligned one.
            // getScaleIn supplies the stretching.
            return 0;
        case VerticalFormatting::CentreAligned:
            // A height of 20 in a space of 30 gives 5.
            return (verticalSpace - getPixelSize().d_height) * 0.5f;
        case VerticalFormatting::BottomAligned:
            return verticalSpace - getPixelSize().d_height;
        default:
            throw InvalidRequestException(String(className) +
                                          "::draw: unknown VerticalFormatting option specified.");
    }
}

float RenderedStringComponent::getScaleIn(float verticalSpace) const {
    const float height = getPixelSize().d_height;
    // A height of 20 in a space of 30 gives 1.5. Without a height there is nothing to stretch, and
    // the division is avoided.
    return d_verticalFormatting == VerticalFormatting::Stretched && height > 0
               ? verticalSpace / height
               : 1;
}

// --- Text

RenderedStringTextComponent::RenderedStringTextComponent(const String& text, const String& fontName)
    : d_text(text), d_font(FontManager::getSingleton().find(fontName)) {}

void RenderedStringTextComponent::setText(const String& text) {
    d_text = text;
    // Makes the next getPixelSize measure the new text.
    d_measuredFont = nullptr;
}

size_t RenderedStringTextComponent::getNextTokenLength(const String& text, size_t start) {
    // A length of 0 tells the caller that the text has ended.
    if (start >= text.length()) return 0;
    return TextUtils::getNextWord(text, start, TextUtils::DefaultWrapDelimiters).length();
}

void RenderedStringTextComponent::setFont(const String& name) {
    // Without a name, the default font applies.
    d_font = name.empty() ? nullptr : &FontManager::getSingleton().get(name);
}

Font* RenderedStringTextComponent::effectiveFont() const {
    // Looked up on each call, so a later change of the default font takes effect. The result is
    // null if there is no default font either.
    return d_font ? d_font : System::getSingleton().getDefaultFont();
}

void RenderedStringTextComponent::SetBorderInf(bool border, const colour& borderColour) {
    d_border = border;
    d_borderColours = ColourRect(borderColour);
}

Size RenderedStringTextComponent::getPixelSize() const {
    Font* const font = effectiveFont();
    if (!font) return withPadding(Size());
    // The cached width holds for one font at one revision. The revision is common to all fonts, so
    // a change to another font also causes a new measurement.
    if (font != d_measuredFont || d_measuredRevision != Font::getRevision()) {
        d_extent = font->getTextExtent(d_text);
        d_measuredFont = font;
        d_measuredRevision = Font::getRevision();
    }
    return withPadding({d_extent, font->getFontHeight()});
}

void RenderedStringTextComponent::draw(GeometryBuffer& buffer, const Vector2& position,
                                       const ColourRect* modColours, const Rect* clip,
                                       float verticalSpace, float spaceExtra) const {
    Font* const font = effectiveFont();
    if (!font) return;
    const float top = getTopIn(verticalSpace, "RenderedStringTextComponent");
    ColourRect colours = d_colours;
    // Multiplies a copy, so the component's own colours last beyond this call.
    if (modColours) colours *= *modColours;
    font->drawText(buffer, d_text, position + Vector2(d_padding.d_left, top + d_padding.d_top),
                   clip, colours, spaceExtra, 1, getScaleIn(verticalSpace), false, d_border,
                   d_borderColours);
}

RenderedStringComponent::Ptr RenderedStringTextComponent::split(float splitPoint,
                                                                bool firstComponent) {
    Font* const font = effectiveFont();
    if (!font)
        throw InvalidRequestException(
            "RenderedStringTextComponent::split: unable to split with no font set.");
    // The number of characters from the start that fit before the split point.
    size_t index = font->getCharAtPixel(d_text, 0, splitPoint);
    // The first component of a line gives up at least one character, even if the line is too
    // narrow for it.
    if (index == 0 && firstComponent) index = 1;
    if (index == 0) return nullptr;
    // Skips the two substrings unless someone wants the report.
    if (platform::flawsAreWatched())
        reportBrokenWord(d_text.substr(0, index), d_text.substr(index));

    // The copy takes over font, colours, padding and border. setText drops its cached width, which
    // belongs to the undivided text.
    auto front = std::make_unique<RenderedStringTextComponent>(*this);
    front->setText(d_text.substr(0, index));
    d_text.erase(0, index);
    // Subtracts the width of the removed part, so that a long text is not measured again for each
    // line.
    d_extent -= font->getAdvance(front->d_text);
    return front;
}

size_t RenderedStringTextComponent::getSpaceCount() const {
    return std::count(d_text.begin(), d_text.end(), ' ');
}

// --- Image

void RenderedStringImageComponent::setImage(const String& imageset, const String& image) {
    // If either name is empty, the component has no image.
    const bool named = !imageset.empty() && !image.empty();
    d_image = named ? &ImagesetManager::getSingleton().getImage(imageset, image) : nullptr;
}

Size RenderedStringImageComponent::drawnSize() const {
    // A size of 0 means the image's own, separately for width and height. The image must be set.
    return {d_size.d_width != 0 ? d_size.d_width : d_image->getWidth(),
            d_size.d_height != 0 ? d_size.d_height : d_image->getHeight()};
}

Size RenderedStringImageComponent::getPixelSize() const {
    // Without an image, the padding doesn't count either, unlike in a text component without a
    // font.
    return d_image ? withPadding(drawnSize()) : Size();
}

void RenderedStringImageComponent::draw(GeometryBuffer& buffer, const Vector2& position,
                                        const ColourRect*, const Rect* clip, float verticalSpace,
                                        float) const {
    if (!d_image) return;
    const float top = getTopIn(verticalSpace, "RenderedStringImageComponent");
    Size size = drawnSize();
    // Stretching changes the height alone, so the proportions of the image are not kept.
    size.d_height *= getScaleIn(verticalSpace);
    d_image->draw(buffer, position + Vector2(d_padding.d_left, top + d_padding.d_top), size, clip);
}

RenderedStringComponent::Ptr RenderedStringImageComponent::split(float, bool) {
    // RenderedString::split asks canSplit before it calls this.
    throw InvalidRequestException(
        "RenderedStringImageComponent::split: this component does not support being split.");
}

// --- Window

Window* RenderedStringWidgetComponent::getWindow() const {
    // Looked up by name each time, so the component holds no pointer that could outlive the
    // window.
    return d_windowName.empty() ? nullptr : WindowManager::getSingleton().findWindow(d_windowName);
}

void RenderedStringWidgetComponent::setWindow(Window* window) {
    d_windowName = window ? window->getName() : String();
}

void RenderedStringWidgetComponent::setWindow(const String& name) {
    setWindow(WindowManager::getSingleton().getWindow(name));
}

Size RenderedStringWidgetComponent::getPixelSize() const {
    const Window* const window = getWindow();
    return window ? withPadding(window->getPixelSize()) : Size();
}

// Draws nothing into the buffer: it moves the window to its place in the text.
void RenderedStringWidgetComponent::draw(GeometryBuffer&, const Vector2& position,
                                         const ColourRect*, const Rect*, float verticalSpace,
                                         float) const {
    Window* const window = getWindow();
    if (!window) return;
    // The text's position is relative to the outer edge of the parent, but the position of a child
    // window is relative to the area inside the parent's frame.
    Vector2 frame;
    // If the parent's inner area begins 5 to the right of its outer edge, a text position of 20
    // becomes a window position of 15.
    if (const Window* const parent = window->getParent())
        frame = parent->getUnclippedInnerRect().getPosition() -
                parent->getUnclippedOuterRect().getPosition();

    float top;
    // Must be handled before getTopIn, which would place the window at the top instead of in the
    // centre.
    if (d_verticalFormatting == VerticalFormatting::Stretched) {
        logLine(Standard,
                "RenderedStringWidgetComponent::draw: VF_STRETCHED specified but is unsupported "
                "for Widget types; defaulting to VF_CENTRE_ALIGNED instead.");
        top = (verticalSpace - getPixelSize().d_height) * 0.5f;
    } else {
        top = getTopIn(verticalSpace, "RenderedStringTextComponent");
    }
    window->setPosition({UDim(0, position.d_x + d_padding.d_left - frame.d_x),
                         UDim(0, position.d_y + top + d_padding.d_top - frame.d_y)});
}

RenderedStringComponent::Ptr RenderedStringWidgetComponent::split(float, bool) {
    throw InvalidRequestException(
        "RenderedStringWidgetComponent::split: this component does not support being split.");
}

}  // namespace GUI
