#pragma once

#include <map>
#include <memory>
#include <vector>

#include "GUI/include/Event.h"
#include "GUI/include/Rect.h"
#include "GUI/include/Size.h"
#include "GUI/include/Vector2.h"
#include "GUI/include/Vector3.h"

namespace GUI {

class GeometryBuffer;
class Renderer;
class RenderingSurface;
class RenderingWindow;
class RenderTarget;
class TextureTarget;
class Window;

// The queue in which windows are drawn. A DragContainer uses a later queue while it is dragged, so
// that it is in front.
enum RenderQueueID : int { BaseQueue = 3 };

// The surface that a window is drawn on.
struct RenderingContext {
    RenderingSurface* surface = nullptr;
    const Window* owner = nullptr;  // the window that has the surface; null for the screen
    Vector2 offset;                 // position of the surface on the screen, in logical units
    RenderQueueID queue = BaseQueue;
};

struct RenderQueueEventArgs : EventArgs {
    explicit RenderQueueEventArgs(RenderQueueID id) : queueID(id) {}

    RenderQueueID queueID;
};

struct RenderSurfaceEventArgs : EventArgs {
    explicit RenderSurfaceEventArgs(RenderingSurface* drawn) : surface(drawn) {}

    RenderingSurface* surface;
};

// Changes how a geometry buffer is drawn. The game has no such effects.
class RenderEffect {
public:
    virtual ~RenderEffect() = default;
    virtual int getPassCount() const = 0;
    virtual void performPreRenderFunctions(int pass) = 0;
    virtual void performPostRenderFunctions() = 0;
    // Can add vertices of its own to the buffer. Returns false if the buffer is not to get the
    // usual quad with the window's texture.
    virtual bool realiseGeometry(RenderingWindow& window, GeometryBuffer& buffer) = 0;
    virtual bool update(float elapsed, RenderingWindow& window) = 0;
    virtual void setScissor(float, float, float, float) {}
};

// Geometry buffers in the order in which they are drawn. The queue does not own them.
class RenderQueue {
public:
    void addGeometryBuffer(GeometryBuffer& buffer) { d_buffers.push_back(&buffer); }
    void removeGeometryBuffer(const GeometryBuffer& buffer);  // only the first occurrence
    void reset() { d_buffers.clear(); }
    const std::vector<GeometryBuffer*>& getBuffers() const { return d_buffers; }
    void draw() const;

private:
    std::vector<GeometryBuffer*> d_buffers;
};

// Windows add their geometry to the queues of a surface. The surface draws the queues on its
// target, one after the other.
class RenderingSurface : public EventSet {
public:
    static const String EventNamespace;
    static const String EventRenderQueueStarted;
    static const String EventRenderQueueEnded;
    static const String EventRenderStarted;
    static const String EventRenderEnded;

    explicit RenderingSurface(RenderTarget& target);
    ~RenderingSurface() override;

    void addGeometryBuffer(RenderQueueID queue, GeometryBuffer& buffer);
    void removeGeometryBuffer(RenderQueueID queue, const GeometryBuffer& buffer);
    void clearGeometry(RenderQueueID queue);
    void clearGeometry();

    virtual void draw();
    virtual void invalidate() { d_invalidated = true; }
    bool isInvalidated() const { return d_invalidated; }
    virtual bool isRenderingWindow() const { return false; }
    RenderTarget& getRenderTarget() { return *d_target; }
    void Reset();

    // A surface owns the rendering windows that are drawn on it.
    RenderingWindow& createRenderingWindow(TextureTarget& target);
    void destroyRenderingWindow(RenderingWindow& window);
    void transferRenderingWindow(RenderingWindow& window);

protected:
    void drawQueues();

    std::map<RenderQueueID, RenderQueue> d_queues;
    std::vector<std::unique_ptr<RenderingWindow>> d_windows;
    RenderTarget* d_target;
    bool d_invalidated = true;

private:
    std::unique_ptr<RenderingWindow> detachWindow(RenderingWindow& window);
};

// The surface of the screen.
class RenderingRoot : public RenderingSurface {
public:
    using RenderingSurface::RenderingSurface;
};

// A surface that is drawn into a texture. The texture is then drawn on another surface, the owner,
// as one quad, which can be rotated and scaled.
class RenderingWindow : public RenderingSurface {
public:
    RenderingWindow(TextureTarget& target, RenderingSurface& owner);
    ~RenderingWindow() override;

    void draw() override;
    void invalidate() override;
    bool isRenderingWindow() const override { return true; }
    void update(float elapsed);
    void realiseGeometry();
    Vector2 unprojectPoint(const Vector2& point) const;

    void setPosition(const Vector2& position);
    void setSize(const Size& size);
    void setRotation(const Vector3& rotation);
    void setScale(const Vector3& scale);
    void setPivot(const Vector3& pivot);
    void setClippingRegion(const Rect& region);
    void setRenderEffect(RenderEffect* effect);
    const Vector2& getPosition() const { return d_position; }
    const Size& getSize() const { return d_size; }
    const Vector3& getRotation() const { return d_rotation; }
    const Vector3& getScale() const { return d_scale; }
    const Vector3& getPivot() const { return d_pivot; }
    RenderEffect* getRenderEffect() const;
    TextureTarget& getTextureTarget() { return *d_textureTarget; }
    RenderingSurface& getOwner() { return *d_owner; }
    void setOwner(RenderingSurface& owner) { d_owner = &owner; }

private:
    friend class RenderingSurface;

    Vector2 ownerOffset() const;

    Renderer& d_renderer;
    TextureTarget* d_textureTarget;
    RenderingSurface* d_owner;
    GeometryBuffer* d_geometry;
    bool d_geometryValid = false;
    Vector2 d_position;
    Size d_size;
    Vector3 d_rotation;
    Vector3 d_scale{1, 1, 1};
    Vector3 d_pivot;
};

}  // namespace GUI
