#pragma once

#include "GUI/include/ColourRect.h"
#include "GUI/include/GeometryBuffer.h"
#include "GUI/include/Image.h"

namespace GUI {

// Puts the characters of one text into a geometry buffer, many at a time. They look as if each
// image had been drawn by itself.
class GlyphQuads {
public:
    GlyphQuads(GeometryBuffer& buffer, const Rect* clip, const ColourRect& colours);
    ~GlyphQuads() { flush(); }
    GlyphQuads(const GlyphQuads&) = delete;
    GlyphQuads& operator=(const GlyphQuads&) = delete;

    // Draws each character eight times more, one pixel off, beneath itself.
    void setBorder(const ColourRect& colours);
    void add(const Image& glyph, const Vector2& position);
    void flush();

private:
    struct Channels {
        uint8_t red, green, blue, alpha;
    };
    struct Corners {
        explicit Corners(const ColourRect& colours);
        Channels topLeft, topRight, bottomLeft, bottomRight;
    };

    struct Quad {
        Rect area;
        Rect texels;
    };

    void addBorder(const Rect& source, const Rect& area);
    bool makeQuad(const Rect& source, const Rect& destination, Quad& quad) const;
    void put(const Quad& quad, float x, float y, const Corners& colours);

    static constexpr size_t PerQuad = 6;
    static constexpr size_t Capacity = 36 * PerQuad;

    GeometryBuffer& d_buffer;
    const Rect* d_clip;
    const ColourRect& d_colours;
    Corners d_textCorners;
    Corners d_borderCorners;
    bool d_border = false;
    Texture* d_texture = nullptr;
    Vector2 d_texelScaling;
    size_t d_count = 0;
    Vertex d_vertices[Capacity];
};

}  // namespace GUI
