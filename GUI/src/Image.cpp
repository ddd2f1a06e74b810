/*
 * Describes one named area of an imageset's texture. It keeps the original area and offset beside
 * pixel-aligned scaled versions, and leaves the drawing to the owning imageset, which must
 * therefore outlive it.
 */
#include "GUI/include/Image.h"

#include "GUI/include/Exceptions.h"
#include "GUI/include/Imageset.h"
#include "GUI/include/PropertyHelper.h"
#include "GUI/include/SafeNumbers.h"
#include "GUI/include/XMLSerializer.h"

namespace GUI {

Image::Image(const Imageset* owner, const String& name, const Rect& area, const Vector2& offset,
             float horzScaling, float vertScaling)
    : d_owner(owner), d_area(area), d_offset(offset), d_name(name) {
    if (!owner)
        throw NullObjectException(
            "Image::Image - Imageset pointer passed to Image constructor must be valid.");
    // These two calls fill in the scaled size and offset, which have no other source.
    setHorzScaling(horzScaling);
    setVertScaling(vertScaling);
}

const String& Image::getImagesetName() const {
    return d_owner->getName();
}

// Scales from the original values, not from the last result, so repeated display changes do not
// pile up rounding errors.
void Image::setHorzScaling(float factor) {
    d_scaledSize.d_width = pixelAligned(d_area.getWidth() * factor);
    d_scaledOffset.d_x = pixelAligned(d_offset.d_x * factor);
}

void Image::setVertScaling(float factor) {
    d_scaledSize.d_height = pixelAligned(d_area.getHeight() * factor);
    d_scaledOffset.d_y = pixelAligned(d_offset.d_y * factor);
}

// Only the offset is applied here. The size comes from the destination, so the image is stretched
// to fill it.
void Image::draw(GeometryBuffer& buffer, const Rect& destination, const Rect* clip,
                 const ColourRect& colours, QuadSplitMode mode) const {
    d_owner->draw(buffer, d_area, Rect(destination).offset(d_scaledOffset), clip, colours, mode);
}

// Writes the unscaled values, so the output does not depend on the current display size.
void Image::writeXMLToStream(XMLSerializer& xml) const {
    xml.openTag("Image").attribute("Name", d_name);
    const auto write = [&xml](const char* name, float value) {
        xml.attribute(name, PropertyHelper::intToString(toWhole<int>(value)));
    };
    write("XPos", d_area.d_left);
    write("YPos", d_area.d_top);
    write("Width", d_area.getWidth());
    write("Height", d_area.getHeight());
    if (d_offset.d_x != 0) write("XOffset", d_offset.d_x);
    if (d_offset.d_y != 0) write("YOffset", d_offset.d_y);
    xml.closeTag();
}

}  // namespace GUI
