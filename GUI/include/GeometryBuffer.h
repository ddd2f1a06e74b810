#pragma once

#include <cstddef>
#include <cstdint>

#include "GUI/include/Colour.h"
#include "GUI/include/Rect.h"
#include "GUI/include/Vector2.h"
#include "GUI/include/Vector3.h"

namespace GUI {

class RenderEffect;
class RenderingSurface;
class Texture;

// One corner of a triangle, as the graphics processor reads it.
struct Vertex {
    float x, y, z;
    uint8_t red, green, blue, alpha;
    float u, v;
};

// Quads that are placed and clipped together, usually those of one window. A batch is a run of
// quads with the same texture. The quads stay in the buffer until reset(). The renderer creates and
// destroys the buffer.
class GeometryBuffer {
public:
    virtual ~GeometryBuffer() = default;

    virtual void draw() = 0;

    // These move, turn, scale and clip the whole buffer. A rotation is in degrees, around the
    // pivot.
    virtual void setTranslation(const Vector3& translation) = 0;
    virtual void setRotation(const Vector3& rotation) = 0;
    virtual void setScale(const Vector3& scale) = 0;
    virtual void setPivot(const Vector3& pivot) = 0;
    virtual void setClippingRegion(const Rect& region) = 0;

    // Vertices are drawn with the texture that is active when they are added. Vertices that are
    // added while it is null are not drawn.
    virtual void setActiveTexture(Texture* texture) = 0;
    virtual Texture* getActiveTexture() const = 0;
    virtual void appendGeometry(const Vertex* vertices, size_t count) = 0;
    void appendVertex(const Vertex& vertex) { appendGeometry(&vertex, 1); }
    virtual void reset() = 0;  // removes vertices and texture, but keeps position and clipping
    virtual size_t getVertexCount() const = 0;
    virtual size_t getBatchCount() const = 0;

    virtual void setRenderEffect(RenderEffect* effect) = 0;  // the buffer takes ownership
    virtual RenderEffect* getRenderEffect() const = 0;

    // The surface on which this buffer is drawn.
    virtual void SetRenderSurface(RenderingSurface* surface) = 0;
    virtual RenderingSurface* getTargetSurface() const = 0;
};

}  // namespace GUI
