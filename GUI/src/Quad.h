#pragma once

#include "GUI/include/ColourRect.h"
#include "GUI/include/GeometryBuffer.h"
#include "GUI/include/Image.h"
#include "GUI/include/SafeNumbers.h"

namespace GUI {

// The colours of a quad's corners, in the format of vertices.
struct CornerColours {
    struct Channels {
        explicit Channels(const colour& c) {
            const uint32_t argb = c.getARGB();
            alpha = static_cast<uint8_t>(argb >> 24);
            red = static_cast<uint8_t>(argb >> 16);
            green = static_cast<uint8_t>(argb >> 8);
            blue = static_cast<uint8_t>(argb);
        }
        uint8_t red, green, blue, alpha;
    };

    explicit CornerColours(const ColourRect& colours)
        : topLeft(colours.d_top_left),
          topRight(colours.d_top_right),
          bottomLeft(colours.d_bottom_left),
          bottomRight(colours.d_bottom_right) {}

    Channels topLeft, topRight, bottomLeft, bottomRight;
};

// A part of a texture, and the area in which it is drawn.
struct Quad {
    static constexpr size_t VertexCount = 6;

    // Cuts off the parts outside `clip`. Returns false if nothing is left.
    bool set(const Rect& source, const Rect& destination, const Rect* clip,
             const Vector2& texelScaling);
    void write(Vertex* vertices, const CornerColours& colours,
               QuadSplitMode mode = TopLeftToBottomRight) const;

    Rect area;    // in whole pixels
    Rect texels;  // fractions of the texture, 0 to 1
};

inline bool isInside(const Rect& inner, const Rect& outer) {
    return inner.d_left >= outer.d_left && inner.d_top >= outer.d_top &&
           inner.d_right <= outer.d_right && inner.d_bottom <= outer.d_bottom;
}

inline bool Quad::set(const Rect& source, const Rect& destination, const Rect* clip,
                      const Vector2& texelScaling) {
    Rect visible = destination, part = source;
    if (clip && !isInside(destination, *clip)) {
        visible = destination.getIntersection(*clip);
        const float across = source.getWidth() / destination.getWidth();
        const float down = source.getHeight() / destination.getHeight();
        part.d_left += (visible.d_left - destination.d_left) * across;
        part.d_top += (visible.d_top - destination.d_top) * down;
        part.d_right += (visible.d_right - destination.d_right) * across;
        part.d_bottom += (visible.d_bottom - destination.d_bottom) * down;
    }
    if (visible.getWidth() == 0 || visible.getHeight() == 0) return false;
    area = {pixelAligned(visible.d_left), pixelAligned(visible.d_top),
            pixelAligned(visible.d_right), pixelAligned(visible.d_bottom)};
    texels = {part.d_left * texelScaling.d_x, part.d_top * texelScaling.d_y,
              part.d_right * texelScaling.d_x, part.d_bottom * texelScaling.d_y};
    return true;
}

inline void Quad::write(Vertex* vertices, const CornerColours& colours, QuadSplitMode mode) const {
    const auto corner = [](float x, float y, const CornerColours::Channels& c, float u, float v) {
        return Vertex{x, y, 0, c.red, c.green, c.blue, c.alpha, u, v};
    };
    vertices[0] = corner(area.d_left, area.d_top, colours.topLeft, texels.d_left, texels.d_top);
    vertices[1] =
        corner(area.d_left, area.d_bottom, colours.bottomLeft, texels.d_left, texels.d_bottom);
    vertices[3] = corner(area.d_right, area.d_top, colours.topRight, texels.d_right, texels.d_top);
    vertices[5] =
        corner(area.d_right, area.d_bottom, colours.bottomRight, texels.d_right, texels.d_bottom);
    // Vertices 2 and 4 repeat corners, because the two triangles share an edge. They have the
    // colours of the bottom right and the top left corner, even if the mode moves them to the other
    // two corners.
    vertices[2] = vertices[5];
    vertices[4] = vertices[0];
    if (mode == TopLeftToBottomRight) return;
    vertices[2].y = area.d_top, vertices[2].v = texels.d_top;
    vertices[4].y = area.d_bottom, vertices[4].v = texels.d_bottom;
}

}  // namespace GUI
