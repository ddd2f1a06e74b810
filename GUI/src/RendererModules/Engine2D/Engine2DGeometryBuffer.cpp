/*
 * Collects vertices in runs of equal texture, along with the bounds, transformation and clipping
 * area that a DrawList needs to place them. A change that affects the drawing gives the buffer a
 * new version, while setting an equal value does not, so an unchanged buffer causes no new build.
 */
#include "GUI/src/RendererModules/Engine2D/Engine2DGeometryBuffer.h"

#include <algorithm>

#include "GUI/include/Engine2DRenderer.h"
#include "GUI/include/RenderTarget.h"
#include "GUI/src/RendererModules/Engine2D/Engine2DTexture.h"

namespace GUI {

namespace {

// Starts from the first vertex, so the count must not be 0.
Rect boundsOf(const Vertex* vertices, size_t count) {
    Rect bounds(vertices->x, vertices->y, vertices->x, vertices->y);
    for (const Vertex* vertex = vertices; vertex != vertices + count; ++vertex) {
        bounds.d_left = std::min(bounds.d_left, vertex->x);
        bounds.d_top = std::min(bounds.d_top, vertex->y);
        bounds.d_right = std::max(bounds.d_right, vertex->x);
        bounds.d_bottom = std::max(bounds.d_bottom, vertex->y);
    }
    return bounds;
}

Rect unite(const Rect& a, const Rect& b) {
    return {std::min(a.d_left, b.d_left), std::min(a.d_top, b.d_top),
            std::max(a.d_right, b.d_right), std::max(a.d_bottom, b.d_bottom)};
}

}  // namespace

void Engine2DGeometryBuffer::draw() {
    d_renderer.getDefaultRenderingRoot().getRenderTarget().draw(*this);
}

void Engine2DGeometryBuffer::setClippingRegion(const Rect& region) {
    const Rect clip = region.getIntersection(Rect({}, d_renderer.getDisplaySize()));
    if (clip == d_clip) return;
    d_clip = clip;
    changed();
}

void Engine2DGeometryBuffer::appendGeometry(const Vertex* vertices, size_t count) {
    if (count == 0) return;
    const Rect bounds = boundsOf(vertices, count);
    auto* const texture = static_cast<Engine2DTexture*>(d_activeTexture);
    // Only the last batch can grow. The textures A, B, A give three batches, which keeps the
    // drawing order.
    if (d_batches.empty() || d_batches.back().texture.get() != texture)
        d_batches.push_back({texture ? texture->shared_from_this() : nullptr, 0, bounds});
    Batch& batch = d_batches.back();
    batch.vertexCount += count;
    batch.bounds = unite(batch.bounds, bounds);
    d_vertices.insert(d_vertices.end(), vertices, vertices + count);
    changed();
}

// The transformation, the clipping area and the effect remain.
void Engine2DGeometryBuffer::reset() {
    d_batches.clear();
    d_vertices.clear();
    d_activeTexture = nullptr;
    changed();
}

void Engine2DGeometryBuffer::setRenderEffect(RenderEffect* effect) {
    // Needed for more than speed: resetting the owning pointer to the same object would delete the
    // effect and keep a dangling pointer.
    if (effect == d_effect.get()) return;
    d_effect.reset(effect);
    changed();
}

void Engine2DGeometryBuffer::place(Vector3& member, const Vector3& value) {
    if (value == member) return;
    member = value;
    d_matrixValid = false;
    changed();
}

void Engine2DGeometryBuffer::changed() {
    // Shared by all buffers. With separate counters, another buffer in the same place of the queue
    // could pass for the old one.
    static uint64_t changes = 0;
    d_version = ++changes;
}

const platform::Matrix& Engine2DGeometryBuffer::getMatrix() const {
    using platform::Matrix;
    if (d_matrixValid) return d_matrix;
    const auto& [x, y, z] = d_pivot;
    // Works from right to left: scale, move the pivot to the origin, rotate about x, y and z, then
    // move back and translate. With scale 2, pivot 10, translation 5 and no rotation, x = 10
    // becomes 20, 10, then 25.
    d_matrix =
        Matrix::translation(d_translation.d_x + x, d_translation.d_y + y, d_translation.d_z + z) *
        Matrix::rotation(d_rotation.d_z, 0, 0, 1) * Matrix::rotation(d_rotation.d_y, 0, 1, 0) *
        Matrix::rotation(d_rotation.d_x, 1, 0, 0) * Matrix::translation(-x, -y, -z) *
        Matrix::scaling(d_scale.d_x, d_scale.d_y, d_scale.d_z);
    d_matrixValid = true;
    return d_matrix;
}

}  // namespace GUI
