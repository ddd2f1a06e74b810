/*
 * Draws geometry buffers to a render target and lets windows on a surface keep their contents in
 * textures. A surface holds its buffers in queues and fires events around drawing them. A
 * RenderingWindow is itself a surface, but its target is a texture, and its draw() puts a textured
 * quad into the base queue of its owner, so a window has to be drawn before the surface that owns
 * it. Two flags save work: one says that the contents must be drawn again, the other that the quad
 * still fits.
 */
#include "GUI/include/RenderingSurface.h"

#include <algorithm>

#include "GUI/include/GeometryBuffer.h"
#include "GUI/include/Renderer.h"
#include "GUI/include/RenderTarget.h"
#include "GUI/include/System.h"
#include "GUI/include/Texture.h"

namespace GUI {

const String RenderingSurface::EventNamespace("RenderingSurface");
const String RenderingSurface::EventRenderQueueStarted("RenderQueueStarted");
const String RenderingSurface::EventRenderQueueEnded("RenderQueueEnded");
const String RenderingSurface::EventRenderStarted("SurfaceRenderStarted");
const String RenderingSurface::EventRenderEnded("SurfaceRenderEnded");

// Takes out the first entry with this address. A buffer that the queue does not hold is ignored,
// so RenderingWindow::draw() can call this without asking first.
void RenderQueue::removeGeometryBuffer(const GeometryBuffer& buffer) {
    const auto found = std::find(d_buffers.begin(), d_buffers.end(), &buffer);
    if (found != d_buffers.end()) d_buffers.erase(found);
}

void RenderQueue::draw() const {
    for (GeometryBuffer* buffer : d_buffers) buffer->draw();
}

RenderingSurface::RenderingSurface(RenderTarget& target) : d_target(&target) {}
RenderingSurface::~RenderingSurface() = default;

void RenderingSurface::addGeometryBuffer(RenderQueueID queue, GeometryBuffer& buffer) {
    d_queues[queue].addGeometryBuffer(buffer);
}

void RenderingSurface::removeGeometryBuffer(RenderQueueID queue, const GeometryBuffer& buffer) {
    d_queues[queue].removeGeometryBuffer(buffer);
}

// Empties the queue but keeps its entry in d_queues, so drawQueues() still fires both events for
// it.
void RenderingSurface::clearGeometry(RenderQueueID queue) {
    d_queues[queue].reset();
}

void RenderingSurface::clearGeometry() {
    for (auto& [id, queue] : d_queues) queue.reset();
}

void RenderingSurface::Reset() {
    d_target->Reset();
}

void RenderingSurface::draw() {
    d_target->activate();
    RenderSurfaceEventArgs e(this);
    fireEvent(EventRenderStarted, e, EventNamespace);
    drawQueues();
    // Both events share one object, so a mark left by a handler of the first must not carry over
    // to the second.
    e.handled = 0;
    fireEvent(EventRenderEnded, e, EventNamespace);
    d_target->deactivate();
}

void RenderingSurface::drawQueues() {
    for (const auto& [id, queue] : d_queues) {
        RenderQueueEventArgs e(id);
        fireEvent(EventRenderQueueStarted, e, EventNamespace);
        d_target->draw(queue);
        e.handled = 0;
        fireEvent(EventRenderQueueEnded, e, EventNamespace);
    }
}

// The surface owns the window through a unique_ptr, so the returned reference stays valid when
// d_windows grows.
RenderingWindow& RenderingSurface::createRenderingWindow(TextureTarget& target) {
    d_windows.push_back(std::make_unique<RenderingWindow>(target, *this));
    invalidate();
    return *d_windows.back();
}

// Nobody keeps the pointer that detachWindow() returns, so the window is deleted here. A window of
// another surface is left alone.
void RenderingSurface::destroyRenderingWindow(RenderingWindow& window) {
    if (&window.getOwner() == this) detachWindow(window);
}

void RenderingSurface::transferRenderingWindow(RenderingWindow& window) {
    if (&window.getOwner() == this) return;
    // Has to come before setOwner(), because the former owner still holds the window and its quad.
    d_windows.push_back(window.getOwner().detachWindow(window));
    window.setOwner(*this);
    invalidate();
}

// The window must belong to this surface; both callers make sure of that through getOwner().
std::unique_ptr<RenderingWindow> RenderingSurface::detachWindow(RenderingWindow& window) {
    const auto found = std::find_if(d_windows.begin(), d_windows.end(),
                                    [&](const auto& owned) { return owned.get() == &window; });
    // Moved out first, because erasing the entry would otherwise delete the window, which is still
    // used below.
    std::unique_ptr<RenderingWindow> detached = std::move(*found);
    d_windows.erase(found);
    removeGeometryBuffer(BaseQueue, *window.d_geometry);
    invalidate();
    return detached;
}

// The initialiser of d_geometry uses d_renderer, so the class has to declare d_renderer first.
RenderingWindow::RenderingWindow(TextureTarget& target, RenderingSurface& owner)
    : RenderingSurface(target),
      d_renderer(System::getSingleton().getRenderer()),
      d_textureTarget(&target),
      d_owner(&owner),
      d_geometry(&d_renderer.createGeometryBuffer()) {}

RenderingWindow::~RenderingWindow() {
    d_renderer.destroyGeometryBuffer(*d_geometry);
}

Vector2 RenderingWindow::ownerOffset() const {
    if (!d_owner->isRenderingWindow()) return {};
    return static_cast<const RenderingWindow*>(d_owner)->d_position;
}

// With an owner window at (100, 50), a position of (120, 80) gives a translation of (20, 30),
// because the quad is drawn into the owner's texture. On a plain surface the offset is zero.
void RenderingWindow::setPosition(const Vector2& position) {
    d_position = position;
    const Vector2 onOwner = position - ownerOffset();
    d_geometry->setTranslation({onOwner.d_x, onOwner.d_y, 0});
}

// The corners of the quad depend on the size, so the next draw() builds it again. Position,
// rotation and scale only change how the buffer is placed and leave the quad valid.
void RenderingWindow::setSize(const Size& size) {
    d_size = size;
    d_geometryValid = false;
    d_textureTarget->declareRenderSize(size);
}

void RenderingWindow::setRotation(const Vector3& rotation) {
    d_rotation = rotation;
    d_geometry->setRotation(rotation);
}

void RenderingWindow::setScale(const Vector3& scale) {
    d_scale = scale;
    d_geometry->setScale(scale);
}

void RenderingWindow::setPivot(const Vector3& pivot) {
    d_pivot = pivot;
    d_geometry->setPivot(pivot);
}

void RenderingWindow::setClippingRegion(const Rect& region) {
    d_geometry->setClippingRegion(Rect(region).offset(Vector2() - ownerOffset()));
}

void RenderingWindow::setRenderEffect(RenderEffect* effect) {
    d_geometry->setRenderEffect(effect);
}

RenderEffect* RenderingWindow::getRenderEffect() const {
    return d_geometry->getRenderEffect();
}

void RenderingWindow::update(float elapsed) {
    RenderEffect* const effect = getRenderEffect();
    // When update() of the effect returns false, the geometry is built again at the next draw().
    if (effect && !effect->update(elapsed, *this)) d_geometryValid = false;
}

void RenderingWindow::realiseGeometry() {
    if (d_geometryValid) return;
    d_geometryValid = true;
    d_geometry->reset();
    RenderEffect* const effect = getRenderEffect();
    // When the effect returns false, the buffer keeps just what the effect put there, without the
    // plain quad.
    if (effect && !effect->realiseGeometry(*this, *d_geometry)) return;

    Texture& texture = d_textureTarget->getTexture();
    // The part of the texture that the window covers: a width of 128 with a texel scaling of 1/256
    // gives u = 0.5.
    const float u = d_size.d_width * texture.getTexelScaling().d_x;
    const float v = d_size.d_height * texture.getTexelScaling().d_y;
    const bool inverted = d_textureTarget->isRenderingInverted();
    // Both arguments are 0 or 1. In an inverted texture the top corners get v and the bottom ones
    // 0.
    const auto corner = [&](int right, int bottom) {
        return Vertex{right * d_size.d_width,
                      bottom * d_size.d_height,
                      0,
                      255,
                      255,
                      255,
                      255,
                      right * u,
                      (inverted ? 1 - bottom : bottom) * v};
    };
    const Vertex quad[] = {corner(0, 0), corner(0, 1), corner(1, 1),
                           corner(1, 1), corner(1, 0), corner(0, 0)};
    d_geometry->setActiveTexture(&texture);
    d_geometry->appendGeometry(quad, std::size(quad));
}

// The texture is cleared once until the next draw(), but the owner is told at each call, since its
// own picture contains this quad.
void RenderingWindow::invalidate() {
    if (!d_invalidated) {
        d_invalidated = true;
        d_textureTarget->clear();
    }
    d_owner->invalidate();
}

void RenderingWindow::draw() {
    realiseGeometry();
    if (d_invalidated) {
        RenderingSurface::draw();
        // Falls only after drawing, so that an invalidate() in the meantime does not clear the
        // texture that is being filled.
        d_invalidated = false;
    }
    // Removes the buffer first, so that the queue does not hold it twice.
    d_owner->removeGeometryBuffer(BaseQueue, *d_geometry);
    d_owner->addGeometryBuffer(BaseQueue, *d_geometry);
    d_geometry->SetRenderSurface(d_owner);
}

// The point stays the same if the window is not rotated, even if the window is scaled.
Vector2 RenderingWindow::unprojectPoint(const Vector2& point) const {
    if (d_rotation == Vector3()) return point;
    // The buffer is placed in the owner's coordinates, so the point is moved there first; adding
    // d_position leads back from the window's own coordinates.
    return d_owner->getRenderTarget().unprojectPoint(*d_geometry, point - ownerOffset()) +
           d_position;
}

}  // namespace GUI
