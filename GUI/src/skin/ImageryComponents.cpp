/*
 * Draws the frame and image components of a skin into the window's geometry buffer. renderIn()
 * scales the component's area if the window asks for it and hands it to render_impl(), which
 * combines the colours, resolves the images and formattings, and draws. A frame places its corners
 * and edges itself, while its background and a single image go through placeImage(), which calls
 * layOut() once for each axis. An image pointer that is null is skipped, and the rest is drawn.
 */
#include "GUI/include/skin/ImageryComponents.h"

#include "GUI/include/Exceptions.h"
#include "GUI/include/ImagesetManager.h"
#include "GUI/include/PropertyHelper.h"
#include "GUI/include/skin/SkinXMLHelper.h"
#include "GUI/include/Window.h"

namespace GUI {

namespace {

// The images that lie side by side along one axis: the start of the first one, the size of each,
// and their number.
struct Run {
    float start;
    float size;
    uint32_t count = 1;
};

// The values of HorizontalFormatting and VerticalFormatting have the same order, so this function
// serves for both axes.
Run layOut(HorizontalFormatting formatting, float begin, float end, float imageSize,
           const char* caller, const char* direction) {
    const float room = end - begin;
    switch (formatting) {
        case HorizontalFormatting::LeftAligned:
            return {begin, imageSize};
        case HorizontalFormatting::CentreAligned:
            // Only the margin is aligned to pixels: room 100 and an image of 40 give a margin of
            // 30. An image larger than the room gets a negative margin and sticks out on both
            // sides.
            return {begin + pixelAligned((room - imageSize) * 0.5f), imageSize};
        case HorizontalFormatting::RightAligned:
            return {end - imageSize, imageSize};
        case HorizontalFormatting::Stretched:
            return {begin, room};
        case HorizontalFormatting::Tiled:
            // Adding imageSize - 1 makes a partly filled tile count: for room 100 and tiles of 30,
            // (100 + 29) / 30 is 4.3 and not 3.3 before it is made whole, so a fourth tile covers
            // the last 10.
            return {begin, imageSize, toWhole<uint32_t>((room + (imageSize - 1)) / imageSize)};
        default:
            throw InvalidRequestException(String(caller) + " - An unknown " + direction +
                                          "Formatting value was specified.");
    }
}

void placeImage(GeometryBuffer& buffer, const Image& image, const Rect& area,
                HorizontalFormatting horizontal, VerticalFormatting vertical,
                const ColourRect& colours, const Rect* clipper, const char* caller) {
    const Size& size = image.getSize();
    // Tiling divides by the image size, so an image without one must not reach layOut().
    if (size.d_width <= 0 || size.d_height <= 0) return;
    const Run across =
        layOut(horizontal, area.d_left, area.d_right, size.d_width, caller, "Horizontal");
    const Run down = layOut(HorizontalFormatting(vertical), area.d_top, area.d_bottom,
                            size.d_height, caller, "Vertical");

    // The last tiles are cut off at the edge of the area.
    const Rect inside = clipper ? clipper->getIntersection(area) : area;
    for (uint32_t row = 0; row < down.count; ++row)
        for (uint32_t column = 0; column < across.count; ++column) {
            // Only a tile in the last row or column of a tiled axis can reach past the area.
            // Without tiling the caller's clipper is used alone, so an aligned image larger than
            // the area is not cut off at the area's edge.
            const bool last =
                (vertical == VerticalFormatting::Tiled && row + 1 == down.count) ||
                (horizontal == HorizontalFormatting::Tiled && column + 1 == across.count);
            const Vector2 place(across.start + static_cast<float>(column) * across.size,
                                down.start + static_cast<float>(row) * down.size);
            image.draw(buffer, place, Size(across.size, down.size), last ? &inside : clipper,
                       colours);
        }
}

}  // namespace

// --- The base of all components

ColourRect ColourSource::get(const Window& window) const {
    if (property.empty()) return colours;
    const String text = window.getProperty(property);
    // A property that is declared as a single colour may still hold a rectangle of colours; the
    // "tl" in its text gives that away.
    if (propertyIsRect || text.find("tl") != String::npos)
        return PropertyHelper::stringToColourRect(text);
    return PropertyHelper::stringToColour(text);
}

ColourRect SkinComponentBase::initColoursRect(const Window& window,
                                              const ColourRect* modColours) const {
    ColourRect colours = d_colours.get(window);
    if (modColours) colours *= *modColours;
    return colours;
}

// A button can change its size when it is pressed. Each of its components is then scaled around the
// component's own centre.
void SkinComponentBase::renderIn(Rect area, Window& window, const ColourRect* modColours,
                                 const Rect* clipper) const {
    // A scale of 0 or less is ignored. For a left edge of 10, a width of 100 and a scale of 0.9,
    // the new width is 90 and the left edge 10 - (90 - 100) * 0.5 = 15, so the centre stays at 60.
    const float scale = window.GetClickAniScale();
    if (scale > 0 && scale != 1) {
        const Size size(area.getWidth() * scale, area.getHeight() * scale);
        area = Rect({area.d_left - (size.d_width - area.getWidth()) * 0.5f,
                     area.d_top - (size.d_height - area.getHeight()) * 0.5f},
                    size);
    }
    render_impl(window, area, modColours, clipper);
}

// --- Frame

void FrameComponent::setImage(FrameImageComponent part, const String& imageset,
                              const String& image) {
    d_frameImages[part] = ImagesetManager::getSingleton().findImage(imageset, image);
}

namespace {

// The size and offset of an image of the frame; 0 if the image is missing. The functions return how
// far the image reaches into the frame from each side. The neighbouring images begin there.
struct FramePart {
    explicit FramePart(const Image* image) {
        if (!image) return;
        size = image->getSize();
        offset = image->getOffsets();
    }
    // An offset shifts the drawn image, so it adds to the reach from the left and takes from the
    // reach from the right. A width of 10 with an x offset of -2 reaches 8 pixels in from the
    // left, but 12 in from the right.
    float fromLeft() const { return size.d_width + offset.d_x; }
    float fromRight() const { return size.d_width - offset.d_x; }
    float fromTop() const { return size.d_height + offset.d_y; }
    float fromBottom() const { return size.d_height - offset.d_y; }

    Size size;
    Vector2 offset;
};

}  // namespace

void FrameComponent::render_impl(Window& window, Rect& area, const ColourRect* modColours,
                                 const Rect* clipper) const {
    // The colour fractions below divide by the width and height of the area.
    if (area.getWidth() <= 0 || area.getHeight() <= 0) return;
    const ColourRect colours = initColoursRect(window, modColours);
    const bool plain = colours.isMonochromatic();
    // coloursOf() returns the colours for the part of the area that an image covers. The position
    // of that part is measured from the window's corner, not from the corner of the area.
    ColourRect part;
    // The result may refer to the one shared variable, part, so it must be used before the next
    // call. Colours that are the same everywhere need no division and are returned as they are.
    const auto coloursOf = [&](const Image& image, const Rect& rect) -> const ColourRect& {
        if (plain) return colours;
        const float left = (rect.d_left + image.getOffsets().d_x) / area.getWidth();
        const float top = (rect.d_top + image.getOffsets().d_y) / area.getHeight();
        return part = colours.getSubRectangle(left, left + rect.getWidth() / area.getWidth(), top,
                                              top + rect.getHeight() / area.getHeight());
    };

    const auto size = [this](FrameImageComponent which) { return FramePart(d_frameImages[which]); };
    const FramePart topLeft = size(FrameTopLeftCorner), topRight = size(FrameTopRightCorner);
    const FramePart bottomLeft = size(FrameBottomLeftCorner);
    const FramePart bottomRight = size(FrameBottomRightCorner);
    const FramePart top = size(FrameTopEdge), bottom = size(FrameBottomEdge);
    const FramePart left = size(FrameLeftEdge), right = size(FrameRightEdge);
    const auto [x0, y0, x1, y1] = area;
    // Corners keep their own size, and each edge fills the gap between two of them. In an area 100
    // wide with corners 10 wide and no offsets, the top edge runs from 10 to 90. A missing corner
    // has size 0, so the edge then starts at the border of the area.
    const std::pair<FrameImageComponent, Rect> frame[] = {
        {FrameTopLeftCorner, {{x0, y0}, topLeft.size}},
        {FrameTopRightCorner, {{x1 - topRight.size.d_width, y0}, topRight.size}},
        {FrameBottomLeftCorner, {{x0, y1 - bottomLeft.size.d_height}, bottomLeft.size}},
        {FrameBottomRightCorner,
         {{x1 - bottomRight.size.d_width, y1 - bottomRight.size.d_height}, bottomRight.size}},
        {FrameTopEdge,
         {x0 + topLeft.fromLeft(), y0, x1 - topRight.fromRight(), y0 + top.size.d_height}},
        {FrameBottomEdge,
         {x0 + bottomLeft.fromLeft(), y1 - bottom.size.d_height, x1 - bottomRight.fromRight(), y1}},
        {FrameLeftEdge,
         {x0, y0 + topLeft.fromTop(), x0 + left.size.d_width, y1 - bottomLeft.fromBottom()}},
        {FrameRightEdge,
         {x1 - right.size.d_width, y0 + topRight.fromTop(), x1, y1 - bottomRight.fromBottom()}},
    };
    GeometryBuffer& buffer = window.getGeometryBuffer();
    for (const auto& [which, rect] : frame)
        if (const Image* const image = d_frameImages[which]) {
            const Rect inside = rect.getIntersection(area);
            image->draw(buffer, inside, clipper, coloursOf(*image, inside));
        }

    // The background begins where the edges end, whatever the size of the corners, and is left out
    // if no room remains.
    const Rect inner(x0 + left.fromLeft(), y0 + top.fromTop(), x1 - right.fromRight(),
                     y1 - bottom.fromBottom());
    const Image* const background = d_frameImages[FrameBackground];
    if (background && inner.getWidth() > 0 && inner.getHeight() > 0)
        placeImage(buffer, *background, inner,
                   SkinXMLHelper::fromProperty(window, d_horzFormattingPropertySource,
                                               d_backgroundHorzFormatting),
                   SkinXMLHelper::fromProperty(window, d_vertFormattingPropertySource,
                                               d_backgroundVertFormatting),
                   coloursOf(*background, inner), clipper, "FrameComponent::doBackgroundRender");
}

// --- Image

void ImageryComponent::setImage(const String& imageset, const String& image) {
    d_image = ImagesetManager::getSingleton().findImage(imageset, image);
}

void ImageryComponent::render_impl(Window& window, Rect& area, const ColourRect* modColours,
                                   const Rect* clipper) const {
    // An image from a property wins over the one that setImage() stored, and the property is read
    // again at each drawing.
    const Image* const image =
        isImageFetchedFromProperty()
            ? PropertyHelper::stringToImage(window.getProperty(d_imagePropertySource))
            : d_image;
    if (image)
        placeImage(
            window.getGeometryBuffer(), *image, area,
            SkinXMLHelper::fromProperty(window, d_horzFormattingPropertySource, d_horzFormatting),
            SkinXMLHelper::fromProperty(window, d_vertFormattingPropertySource, d_vertFormatting),
            initColoursRect(window, modColours), clipper, "ImageryComponent::render");
}

}  // namespace GUI
