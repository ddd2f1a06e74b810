/*
 * Gathers quads in a fixed array and hands them to the geometry buffer in one call when the
 * texture changes, the array is full, or flush() is called, which the destructor also does. A
 * glyph whose texture is not loaded bypasses the array.
 */
#include "GUI/src/GlyphQuads.h"

#include "GUI/include/Imageset.h"
#include "GUI/include/Texture.h"

namespace GUI {

namespace {

const Vector2 AllAround[] = {{-1, -1}, {-1, 0}, {-1, 1}, {0, -1}, {0, 1}, {1, -1}, {1, 0}, {1, 1}};

}  // namespace

// The border takes its alpha from the top left corner of the text colours, so it fades together
// with the text. Glyphs added earlier keep the look they had.
void GlyphQuads::setBorder(const ColourRect& colours) {
    ColourRect asOpaqueAsTheText = colours;
    asOpaqueAsTheText.setAlpha(d_colours.d_top_left.getAlpha());
    d_borderColours = CornerColours(asOpaqueAsTheText);
    d_border = true;
}

void GlyphQuads::add(const Image& glyph, const Vector2& position) {
    Texture* const texture = glyph.getImageset()->getTexture();
    // Image::draw() requests the missing texture, and draws the glyph unless the request fails.
    if (!texture) return glyph.draw(d_buffer, position, d_clip, d_colours);
    if (texture != d_texture) {
        // The waiting quads must go out under the old texture, since a batch has only one.
        flush();
        d_texture = texture;
        d_texelScaling = texture->getTexelScaling();
    }

    const Rect& source = glyph.getSourceTextureArea();
    const Rect area(position + glyph.getOffsets(), glyph.getSize());
    // The border goes first so that the glyph is drawn over it.
    if (d_border) addBorder(source, area);
    add(source, area, d_textColours);
}

void GlyphQuads::add(const Rect& source, const Rect& area, const CornerColours& colours) {
    Quad quad;
    if (quad.set(source, area, d_clip, d_texelScaling)) quad.write(next(), colours);
}

// If even the outermost copies lie inside the clip area, clipping cannot change them, so one quad
// is computed and its vertices are shifted eight times. Otherwise each copy is clipped on its own.
void GlyphQuads::addBorder(const Rect& source, const Rect& area) {
    const Rect around(area.d_left - 1, area.d_top - 1, area.d_right + 1, area.d_bottom + 1);
    const bool whole = !d_clip || isInside(around, *d_clip);
    Quad middle;
    if (whole && !middle.set(source, area, nullptr, d_texelScaling)) return;
    Vertex pattern[Quad::VertexCount];
    if (whole) middle.write(pattern, d_borderColours);

    for (const Vector2& offset : AllAround) {
        if (!whole) {
            add(source, Rect(area).offset(offset), d_borderColours);
            continue;
        }
        Vertex* copy = next();
        for (const Vertex& vertex : pattern) {
            *copy = vertex;
            copy->x += offset.d_x;
            copy->y += offset.d_y;
            ++copy;
        }
    }
}

// Returns room for the vertices of one more quad.
Vertex* GlyphQuads::next() {
    // Capacity is a whole number of quads, so the count meets it exactly. A bordered glyph takes
    // nine quads, so the 36 hold four of them.
    if (d_count == Capacity) flush();
    d_count += Quad::VertexCount;
    return d_vertices + d_count - Quad::VertexCount;
}

void GlyphQuads::flush() {
    if (d_count == 0) return;
    d_buffer.setActiveTexture(d_texture);
    d_buffer.appendGeometry(d_vertices, d_count);
    d_count = 0;
}

}  // namespace GUI
