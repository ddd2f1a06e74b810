#include "GUI/src/GlyphQuads.h"

#include "GUI/include/Imageset.h"
#include "GUI/include/SafeNumbers.h"
#include "GUI/include/Texture.h"

namespace GUI {

GlyphQuads::Corners::Corners(const ColourRect& colours) {
    const auto channels = [](const colour& c) {
        const uint32_t argb = c.getARGB();
        return Channels{static_cast<uint8_t>(argb >> 16), static_cast<uint8_t>(argb >> 8),
                        static_cast<uint8_t>(argb), static_cast<uint8_t>(argb >> 24)};
    };
    topLeft = channels(colours.d_top_left);
    topRight = channels(colours.d_top_right);
    bottomLeft = channels(colours.d_bottom_left);
    bottomRight = channels(colours.d_bottom_right);
}

GlyphQuads::GlyphQuads(GeometryBuffer& buffer, const Rect* clip, const ColourRect& colours)
    : d_buffer(buffer),
      d_clip(clip),
      d_colours(colours),
      d_textCorners(colours),
      d_borderCorners(colours) {}

void GlyphQuads::setBorder(const ColourRect& colours) {
    d_border = true;
    d_borderCorners = Corners(colours);
    for (Channels* corner : {&d_borderCorners.topLeft, &d_borderCorners.topRight,
                             &d_borderCorners.bottomLeft, &d_borderCorners.bottomRight})
        corner->alpha = d_textCorners.topLeft.alpha;
}

void GlyphQuads::add(const Image& glyph, const Vector2& position) {
    Texture* const texture = glyph.getImageset()->getTexture();
    if (!texture) return glyph.draw(d_buffer, position, d_clip, d_colours);  // asks for it
    if (texture != d_texture) {
        flush();
        d_texture = texture;
        d_texelScaling = texture->getTexelScaling();
    }

    const Rect& source = glyph.getSourceTextureArea();
    const Rect area(position + glyph.getOffsets(), glyph.getSize());
    if (d_border)
        for (const float x : {-1.0f, 0.0f, 1.0f})
            for (const float y : {-1.0f, 0.0f, 1.0f})
                if (x != 0 || y != 0) addQuad(source, Rect(area).offset({x, y}), d_borderCorners);
    addQuad(source, area, d_textCorners);
}

void GlyphQuads::addQuad(const Rect& source, const Rect& destination, const Corners& colours) {
    const Rect visible = d_clip ? destination.getIntersection(*d_clip) : destination;
    if (visible.getWidth() <= 0 || visible.getHeight() <= 0) return;
    const float perPixelX = source.getWidth() / destination.getWidth();
    const float perPixelY = source.getHeight() / destination.getHeight();
    const auto u = [&](float texels, float pixels) {
        return (texels + pixels * perPixelX) * d_texelScaling.d_x;
    };
    const auto v = [&](float texels, float pixels) {
        return (texels + pixels * perPixelY) * d_texelScaling.d_y;
    };
    const Rect texels(u(source.d_left, visible.d_left - destination.d_left),
                      v(source.d_top, visible.d_top - destination.d_top),
                      u(source.d_right, visible.d_right - destination.d_right),
                      v(source.d_bottom, visible.d_bottom - destination.d_bottom));
    const Rect area(pixelAligned(visible.d_left), pixelAligned(visible.d_top),
                    pixelAligned(visible.d_right), pixelAligned(visible.d_bottom));

    if (d_count == Capacity) flush();
    Vertex* next = d_vertices + d_count;
    const auto corner = [&next](float x, float y, const Channels& c, float s, float t) {
        *next++ = {x, y, 0, c.red, c.green, c.blue, c.alpha, s, t};
    };
    corner(area.d_left, area.d_top, colours.topLeft, texels.d_left, texels.d_top);
    corner(area.d_left, area.d_bottom, colours.bottomLeft, texels.d_left, texels.d_bottom);
    corner(area.d_right, area.d_bottom, colours.bottomRight, texels.d_right, texels.d_bottom);
    corner(area.d_right, area.d_top, colours.topRight, texels.d_right, texels.d_top);
    corner(area.d_left, area.d_top, colours.topLeft, texels.d_left, texels.d_top);
    corner(area.d_right, area.d_bottom, colours.bottomRight, texels.d_right, texels.d_bottom);
    d_count += PerQuad;
}

void GlyphQuads::flush() {
    if (d_count == 0) return;
    d_buffer.setActiveTexture(d_texture);
    d_buffer.appendGeometry(d_vertices, d_count);
    d_count = 0;
}

}  // namespace GUI
