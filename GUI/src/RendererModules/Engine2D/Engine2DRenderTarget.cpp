/*
 * Draws geometry buffers into the display area that the adapter reports, or into a texture. Draw
 * lists do the drawing, while the target supplies the matrices and scissor boxes. For a texture,
 * activate() and deactivate() must enclose the drawing, because they open and close the render
 * texture. The lists of one target share d_pictures, which endFrame() empties.
 */
#include "GUI/src/RendererModules/Engine2D/Engine2DRenderTarget.h"

#include <algorithm>
#include <cmath>

#include "GUI/include/IAdapter.h"
#include "GUI/include/RenderingSurface.h"
#include "GUI/include/SafeNumbers.h"
#include "GUI/include/System.h"
#include "GUI/src/RendererModules/Engine2D/Engine2DTexture.h"

namespace GUI {

namespace {

IAdapter& adapter() {
    return *System::getSingleton().getAdapter();
}

Rect displayArea() {
    return Rect(Vector2(float(adapter().GetDisplayOffsetX()), float(adapter().GetDisplayOffsetY())),
                Size(float(adapter().GetDisplayWidth()), float(adapter().GetDisplayHeight())));
}

// The inside of a window that is smaller than its frame has a negative size. GL refuses such a box,
// and would go on with the former one.
platform::gl::Rect wholePixels(const Rect& area) {
    return {toWhole<int>(area.d_left), toWhole<int>(area.d_top),
            std::max(toWhole<int>(area.getWidth()), 0),
            std::max(toWhole<int>(area.getHeight()), 0)};
}

}  // namespace

// Uses a temporary list for the single buffer, so that d_drawList keeps what it holds of the last
// queue.
void Engine2DRenderTarget::draw(GeometryBuffer& buffer) {
    GeometryBuffer* const only = &buffer;
    DrawList(d_renderer, d_pictures).draw(*this, {&only, &only + 1});
}

void Engine2DRenderTarget::draw(const RenderQueue& queue) {
    const std::vector<GeometryBuffer*>& buffers = queue.getBuffers();
    d_drawList.draw(*this, {buffers.data(), buffers.data() + buffers.size()});
}

// Stretches the area over the whole display, with (0, 0) at the top left and y growing downwards.
// An area of 800 x 600 on a display of 1600 x 1200 gives two pixels per unit.
void Engine2DViewportTarget::activate() {
    platform::gl::setViewport(wholePixels(displayArea()));
    platform::projection().load(
        platform::Matrix::orthographic(0, d_area.getWidth(), d_area.getHeight(), 0));
    platform::modelView().loadIdentity();
}

void Engine2DViewportTarget::draw(const RenderQueue& queue) {
    const std::vector<GeometryBuffer*>& buffers = queue.getBuffers();
    GeometryBuffer* const* const first = buffers.data();
    GeometryBuffer* const* const last = first + buffers.size();
    size_t unchanged = d_drawList.countUnchanged({first, last});
    // The second list begins where the first one ends, so comparing it makes sense only if the
    // first is wholly unchanged. Example with 10 buffers, 4 of them resting: if buffer 2 changed,
    // the count is 2 and two buffers rest from now on. If buffer 7 changed, it is 4 + 3, and seven
    // rest.
    if (unchanged == d_restingCount)
        unchanged += d_movingList.countUnchanged({first + unchanged, last});
    // In a frame without a change, the buffers stay in their lists, because moving them would mean
    // building both lists again.
    d_restingCount = unchanged < buffers.size() ? unchanged : std::min(d_restingCount, unchanged);
    d_drawList.draw(*this, {first, first + d_restingCount});
    d_movingList.draw(*this, {first + d_restingCount, last});
}

platform::gl::Rect Engine2DViewportTarget::getScissorBox(const Rect& clip) const {
    const Rect display = displayArea();
    Rect seen = display.getIntersection(adapter().LogicToScreen(clip));
    // GL counts y from the bottom, so the box is mirrored within the display. If the display
    // reaches from 50 to 650 and the visible part ends at 250, y becomes 50 + 650 - 250 = 450.
    seen.setPosition({seen.d_left, display.d_top + display.d_bottom - seen.d_bottom});
    return wholePixels(seen);
}

Engine2DTextureTarget::Engine2DTextureTarget(Engine2DRenderer& renderer)
    : Engine2DRenderTarget(renderer),
      d_texture(std::make_shared<Engine2DTexture>(Engine2DTexture::File)) {
    d_texture->content = &d_drawList;
    declareRenderSize(Size(128, 128));
}

// Geometry may still hold the texture, so it must lose its pointer to d_drawList, which ends with
// this target.
Engine2DTextureTarget::~Engine2DTextureTarget() {
    d_texture->cleanupEngine2DTexture();
    d_texture->content = nullptr;
}

// Sends drawing into the texture until deactivate(). One unit is one pixel, and (0, 0) is the top
// left corner.
void Engine2DTextureTarget::activate() {
    if (d_renderTexture) d_renderTexture->begin();
}

void Engine2DTextureTarget::deactivate() {
    if (d_renderTexture) d_renderTexture->end();
}

platform::gl::Rect Engine2DTextureTarget::getScissorBox(const Rect& clip) const {
    return wholePixels(clip);
}

void Engine2DTextureTarget::clear() {
    if (!d_renderTexture) return;
    d_renderTexture->begin(0, 0, 0, 0);
    d_renderTexture->end();
}

Texture& Engine2DTextureTarget::getTexture() const {
    return *d_texture;
}

// The size only grows, and fractions are rounded up: if 200.5 x 100 is asked for at 128 x 128, the
// result is 201 x 128. If create() returns null, the texture has no image and isThere() returns
// false.
void Engine2DTextureTarget::declareRenderSize(const Size& size) {
    const Size larger(std::ceil(std::max(size.d_width, d_area.getWidth())),
                      std::ceil(std::max(size.d_height, d_area.getHeight())));
    if (larger == d_area.getSize()) return;
    d_area.setSize(larger);
    d_renderTexture = platform::RenderTexture::create(toWhole<int>(larger.d_width),
                                                      toWhole<int>(larger.d_height));
    d_texture->setEngine2DTexture(d_renderTexture ? d_renderTexture->texture() : nullptr);
}

}  // namespace GUI
