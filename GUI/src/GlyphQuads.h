#pragma once

#include "GUI/src/Quad.h"

namespace GUI {

// Adds the characters of a text to a geometry buffer, many at a time. The result looks the same as
// if the image of each character had been drawn alone.
class GlyphQuads {
public:
    GlyphQuads(GeometryBuffer& buffer, const Rect* clip, const ColourRect& colours)
        : d_buffer(buffer), d_clip(clip), d_colours(colours), d_textColours(colours) {}
    ~GlyphQuads() { flush(); }
    GlyphQuads(const GlyphQuads&) = delete;
    GlyphQuads& operator=(const GlyphQuads&) = delete;

    // Gives each character a border: eight copies beneath it, each moved by one pixel.
    void setBorder(const ColourRect& colours);
    void add(const Image& glyph, const Vector2& position);
    void flush();

private:
    void add(const Rect& source, const Rect& area, const CornerColours& colours);
    void addBorder(const Rect& source, const Rect& area);
    Vertex* next();

    static constexpr size_t Capacity = 36 * Quad::VertexCount;

    GeometryBuffer& d_buffer;
    const Rect* d_clip;
    const ColourRect& d_colours;
    CornerColours d_textColours;
    CornerColours d_borderColours = d_textColours;
    bool d_border = false;
    Texture* d_texture = nullptr;
    Vector2 d_texelScaling;
    size_t d_count = 0;
    Vertex d_vertices[Capacity];
};

}  // namespace GUI
