#pragma once

#include "GUI/include/ColourRect.h"
#include "GUI/include/Rect.h"
#include "GUI/include/Size.h"
#include "GUI/include/String.h"
#include "GUI/include/Vector2.h"

namespace GUI {

class GeometryBuffer;
class Imageset;
class XMLSerializer;

// The diagonal that splits a quad into two triangles.
enum QuadSplitMode { TopLeftToBottomRight = 0, BottomLeftToTopRight = 1 };

// A named rectangle of an imageset's texture.
class Image {
public:
    Image(const Imageset* owner, const String& name, const Rect& area, const Vector2& offset,
          float horzScaling = 1, float vertScaling = 1);

    const String& getName() const { return d_name; }
    const String& getImagesetName() const;
    const Imageset* getImageset() const { return d_owner; }
    const Rect& getSourceTextureArea() const { return d_area; }

    // getSize() is the size at which the image is drawn if no other size is given. getOffsets() is
    // added to the position. Both adapt to the display if the imageset is auto-scaled.
    float getWidth() const { return d_scaledSize.d_width; }
    float getHeight() const { return d_scaledSize.d_height; }
    const Size& getSize() const { return d_scaledSize; }
    const Vector2& getOffsets() const { return d_scaledOffset; }
    void setHorzScaling(float factor);
    void setVertScaling(float factor);

    // A null clip draws the whole image.
    void draw(GeometryBuffer& buffer, const Rect& destination, const Rect* clip,
              const ColourRect& colours, QuadSplitMode mode = TopLeftToBottomRight) const;
    void draw(GeometryBuffer& buffer, const Vector2& position, const Rect* clip,
              const ColourRect& colours = ColourRect(0xFFFFFFFF),
              QuadSplitMode mode = TopLeftToBottomRight) const {
        draw(buffer, position, d_scaledSize, clip, colours, mode);
    }
    void draw(GeometryBuffer& buffer, const Vector2& position, const Size& size, const Rect* clip,
              const ColourRect& colours = ColourRect(0xFFFFFFFF),
              QuadSplitMode mode = TopLeftToBottomRight) const {
        draw(buffer, Rect(position, size), clip, colours, mode);
    }
    void draw(GeometryBuffer& buffer, const Vector2& position, const Rect* clip,
              const colour& topLeft, const colour& topRight, const colour& bottomLeft,
              const colour& bottomRight, QuadSplitMode mode = TopLeftToBottomRight) const {
        draw(buffer, position, clip, {topLeft, topRight, bottomLeft, bottomRight}, mode);
    }
    void draw(GeometryBuffer& buffer, const Vector2& position, const Size& size, const Rect* clip,
              const colour& topLeft, const colour& topRight, const colour& bottomLeft,
              const colour& bottomRight, QuadSplitMode mode = TopLeftToBottomRight) const {
        draw(buffer, position, size, clip, {topLeft, topRight, bottomLeft, bottomRight}, mode);
    }

    void writeXMLToStream(XMLSerializer& xml) const;

private:
    const Imageset* d_owner;
    Rect d_area;
    Vector2 d_offset;
    Size d_scaledSize;
    Vector2 d_scaledOffset;
    String d_name;
};

}  // namespace GUI
