#include "GUI/src/GlyphQuads.h"

#include "GUI/include/Imageset.h"
#include "GUI/include/SafeNumbers.h"
#include "GUI/include/Texture.h"

namespace GUI {

namespace {

bool isInside(const Rect& inner, const Rect& outer) {
    return inner.d_left >= outer.d_left && inner.d_top >= outer.d_top &&
           inner.d_right <= outer.d_right && inner.d_bottom <= outer.d_bottom;
}

}  // namespace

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
    if (d_border) addBorder(source, area);
    Quad quad;
    if (makeQuad(source, area, quad)) put(quad, 0, 0, d_textCorners);
}

void GlyphQuads::addBorder(const Rect& source, const Rect& area) {
    const Rect around(area.d_left - 1, area.d_top - 1, area.d_right + 1, area.d_bottom + 1);
    const bool whole = !d_clip || isInside(around, *d_clip);
    Quad quad;
    if (whole && !makeQuad(source, area, quad)) return;
    for (const float x : {-1.0f, 0.0f, 1.0f})
        for (const float y : {-1.0f, 0.0f, 1.0f}) {
            if (x == 0 && y == 0) continue;
            if (whole)
                put(quad, x, y, d_borderCorners);
            else if (makeQuad(source, Rect(area).offset({x, y}), quad))
                put(quad, 0, 0, d_borderCorners);
        }
}

// False when nothing of it is visible.
bool GlyphQuads::makeQuad(const Rect& source, const Rect& destination, Quad& quad) const {
    Rect visible = destination, texels = source;
    if (d_clip && !isInside(destination, *d_clip)) {
        visible = destination.getIntersection(*d_clip);
        const float across = source.getWidth() / destination.getWidth();
        const float down = source.getHeight() / destination.getHeight();
        texels.d_left += (visible.d_left - destination.d_left) * across;
        texels.d_top += (visible.d_top - destination.d_top) * down;
        texels.d_right += (visible.d_right - destination.d_right) * across;
        texels.d_bottom += (visible.d_bottom - destination.d_bottom) * down;
    }
    if (visible.getWidth() <= 0 || visible.getHeight() <= 0) return false;
    quad.area = {pixelAligned(visible.d_left), pixelAligned(visible.d_top),
                 pixelAligned(visible.d_right), pixelAligned(visible.d_bottom)};
    quad.texels = {texels.d_left * d_texelScaling.d_x, texels.d_top * d_texelScaling.d_y,
                   texels.d_right * d_texelScaling.d_x, texels.d_bottom * d_texelScaling.d_y};
    return true;
}

void GlyphQuads::put(const Quad& quad, float x, float y, const Corners& colours) {
    if (d_count == Capacity) flush();
    const float left = quad.area.d_left + x, right = quad.area.d_right + x;
    const float top = quad.area.d_top + y, bottom = quad.area.d_bottom + y;
    const auto corner = [](float px, float py, const Channels& c, float u, float v) {
        return Vertex{px, py, 0, c.red, c.green, c.blue, c.alpha, u, v};
    };
    const Rect& uv = quad.texels;
    const Vertex topLeft = corner(left, top, colours.topLeft, uv.d_left, uv.d_top);
    const Vertex bottomRight = corner(right, bottom, colours.bottomRight, uv.d_right, uv.d_bottom);
    Vertex* const vertices = d_vertices + d_count;
    vertices[0] = vertices[4] = topLeft;
    vertices[1] = corner(left, bottom, colours.bottomLeft, uv.d_left, uv.d_bottom);
    vertices[2] = vertices[5] = bottomRight;
    vertices[3] = corner(right, top, colours.topRight, uv.d_right, uv.d_top);
    d_count += PerQuad;
}

void GlyphQuads::flush() {
    if (d_count == 0) return;
    d_buffer.setActiveTexture(d_texture);
    d_buffer.appendGeometry(d_vertices, d_count);
    d_count = 0;
}

}  // namespace GUI
