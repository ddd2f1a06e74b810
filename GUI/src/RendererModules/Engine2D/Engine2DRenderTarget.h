#pragma once

#include <memory>

#include "GUI/include/RenderTarget.h"
#include "GUI/src/RendererModules/Engine2D/DrawList.h"
#include "platform/GlState.h"
#include "platform/Matrix.h"
#include "platform/RenderTexture.h"

namespace GUI {

class Engine2DTexture;

// Base class of both targets, the screen and a texture.
class Engine2DRenderTarget : public virtual RenderTarget {
public:
    explicit Engine2DRenderTarget(Engine2DRenderer& renderer)
        : d_renderer(renderer), d_drawList(renderer, d_pictures) {}

    void draw(GeometryBuffer& buffer) override;
    void draw(const RenderQueue& queue) override;
    void setArea(const Rect& area) override { d_area = area; }
    const Rect& getArea() const override { return d_area; }
    void deactivate() override {}
    void Reset() override { deactivate(), activate(); }
    Vector2 unprojectPoint(const GeometryBuffer&, const Vector2& point) override { return point; }

    void endFrame() { d_pictures.clear(); }
    // The clipping area as GL's scissor box, in pixels.
    virtual platform::gl::Rect getScissorBox(const Rect& clip) const = 0;

protected:
    Engine2DRenderer& d_renderer;
    Rect d_area;
    std::vector<DrawList::Picture> d_pictures;  // of this frame, from the first missing one on
    DrawList d_drawList;
};

// The part of the screen that the game's resolution adapter assigns to the user interface. The
// buffers that come before the first changed one have a draw list of their own, so that they are
// not uploaded again in each frame.
class Engine2DViewportTarget : public Engine2DRenderTarget {
public:
    using Engine2DRenderTarget::Engine2DRenderTarget;

    void activate() override;
    using Engine2DRenderTarget::draw;
    void draw(const RenderQueue& queue) override;
    platform::gl::Rect getScissorBox(const Rect& clip) const override;

private:
    size_t d_restingCount = 0;  // d_drawList draws the buffers before this index
    DrawList d_movingList{d_renderer, d_pictures};  // draws all later buffers
};

class Engine2DTextureTarget : public Engine2DRenderTarget, public TextureTarget {
public:
    explicit Engine2DTextureTarget(Engine2DRenderer& renderer);
    ~Engine2DTextureTarget() override;

    void activate() override;
    void deactivate() override;
    platform::gl::Rect getScissorBox(const Rect& clip) const override;

    void clear() override;
    Texture& getTexture() const override;
    void declareRenderSize(const Size& size) override;
    bool isThere() const override { return d_renderTexture != nullptr; }
    bool isRenderingInverted() const override { return false; }

private:
    std::unique_ptr<platform::RenderTexture> d_renderTexture;
    std::shared_ptr<Engine2DTexture> d_texture;
};

}  // namespace GUI
