#pragma once

#include "GUI/include/Rect.h"
#include "GUI/include/Size.h"
#include "GUI/include/Vector2.h"

namespace GUI {

class GeometryBuffer;
class RenderQueue;
class Texture;

// A surface that geometry is drawn on: the screen or a texture.
class RenderTarget {
public:
    virtual ~RenderTarget() = default;

    virtual void draw(GeometryBuffer& buffer) = 0;
    virtual void draw(const RenderQueue& queue) = 0;
    virtual void setArea(const Rect& area) = 0;
    virtual const Rect& getArea() const = 0;
    virtual bool isImageryCache() const { return false; }
    virtual void activate() = 0;
    virtual void deactivate() = 0;
    virtual void Reset() = 0;
    virtual Vector2 unprojectPoint(const GeometryBuffer& buffer, const Vector2& point) = 0;
};

// A target whose texture can be drawn on another target.
class TextureTarget : public virtual RenderTarget {
public:
    bool isImageryCache() const override { return true; }
    virtual void clear() = 0;
    virtual Texture& getTexture() const = 0;
    // Enlarges the texture if needed, never shrinks it.
    virtual void declareRenderSize(const Size& size) = 0;
    // False if no texture of the declared size can be created.
    virtual bool isThere() const { return true; }
    virtual bool isRenderingInverted() const = 0;
};

}  // namespace GUI
