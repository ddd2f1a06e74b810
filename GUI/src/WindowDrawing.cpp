// The drawing of windows. A frame rebuilds the geometry of the visible windows only if a redraw was
// requested, for example by invalidate(). Otherwise it draws the same geometry again.
#include <algorithm>
#include <cctype>

#include "GUI/include/GeometryBuffer.h"
#include "GUI/include/ImagesetManager.h"
#include "GUI/include/Logger.h"
#include "GUI/include/Renderer.h"
#include "GUI/include/RenderingSurface.h"
#include "GUI/include/RenderTarget.h"
#include "GUI/include/System.h"
#include "GUI/include/Window.h"
#include "GUI/include/WindowRenderer.h"
#include "GUI/src/WindowWalk.h"
#include "platform/Guard.h"

namespace GUI {

namespace {

Renderer& renderer() {
    return System::getSingleton().getRenderer();
}

}  // namespace

// --- Rendering

void Window::render() {
    if (isVisible()) renderTree();
}

// Draws the window and its children. The children are marked with markForRedraw(), because
// invalidate() would cause the tree to be rebuilt in the next frame too.
void Window::renderTree() {
    RenderingContext context;
    getRenderingContext(context);
    const bool ownsSurface = context.owner == this;
    if (ownsSurface) context.surface->clearGeometry();

    if (!d_surface || d_surface->isInvalidated()) {
        platform::guarded("drawing a window", [&] { drawSelf(context); });
        WindowWalk walk(*this, d_drawList);
        while (Window* child = walk.next()) {
            if (!child->d_drawIt || !child->d_visible) continue;
            // isChildInView() may throw, because a handler may have destroyed a part that it needs.
            platform::guarded("drawing a window", [&] {
                if (!isChildInView(*child)) return;
                child->markForRedraw();
                child->renderTree();
            });
        }
    }
    // A handler may have removed the surface.
    if (ownsSurface && d_surface == context.surface) d_surface->draw();
    platform::guarded("drawing a window", [&] {
        WindowEventArgs e(this);
        onRenderingEnded(e);
    });
}

void Window::drawSelf(const RenderingContext& context) {
    const uint32_t released = d_releasedSurfaces;
    bufferGeometry(context);
    if (released == d_releasedSurfaces) return queueGeometry(context);
    RenderingContext current;
    getRenderingContext(current);
    queueGeometry(current);
}

void Window::bufferGeometry(const RenderingContext& context) {
    if (!d_needsRedraw) return;
    d_geometry->reset();
    WindowEventArgs e(this);
    onRenderingStarted(e);
    getRenderedString();
    DrawModalStateEffect(context.offset.d_x, context.offset.d_y);
    if (d_windowRenderer)
        d_windowRenderer->render();
    else
        populateGeometryBuffer();
    d_needsRedraw = false;
}

void Window::queueGeometry(const RenderingContext& context) {
    context.surface->addGeometryBuffer(context.queue, *d_geometry);
    d_geometry->SetRenderSurface(context.surface);
}

// Draws the backdrop, which covers the whole display behind a modal window. It fades with the
// window. But a window that slides or zooms in is transparent in its first frames, so its backdrop
// does not fade.
void Window::DrawModalStateEffect(float x, float y) {
    if (System::getSingleton().getModalTarget() != this) return;
    const Image* const backdrop =
        ImagesetManager::getSingleton().findImage("component", "CommonBack");
    if (!backdrop) return;
    const Vector2 corner = Vector2(x, y) - getUnclippedOuterRect().getPosition();
    const Rect area(corner, renderer().getDisplaySize());
    const float alpha = d_createEffectType == 0 ? getEffectiveAlpha() : 1;
    backdrop->draw(*d_geometry, area, nullptr, ColourRect(colour(1, 1, 1, alpha)));
}

void Window::onRenderingStarted(WindowEventArgs& e) {
    fire(EventRenderingStarted, e);
}
void Window::onRenderingEnded(WindowEventArgs& e) {
    fire(EventRenderingEnded, e);
}

// A hidden window is marked only when it is shown. Marking it earlier would clear the textures of
// the visible windows around it without a redraw.
void Window::invalidate(bool recursive) {
    if (!isVisible()) return;
    markForRedraw(recursive);
    invalidateRenderingSurface();
    System::getSingleton().signalRedraw();
}

void Window::markForRedraw(bool recursive) {
    d_needsRedraw = true;
    if (d_surface) d_surface->invalidate();
    if (recursive)
        for (Window* child : d_children) child->markForRedraw(true);
}

void Window::invalidateRenderingSurface() {
    if (d_surface)
        d_surface->invalidate();
    else if (d_parent)
        d_parent->invalidateRenderingSurface();
}

// --- Surfaces

void Window::getRenderingContext(RenderingContext& context) const {
    if (d_windowRenderer)
        d_windowRenderer->getRenderingContext(context);
    else
        getRenderingContext_impl(context);
}

void Window::getRenderingContext_impl(RenderingContext& context) const {
    if (d_surface)
        context = {d_surface, this, getUnclippedOuterRect().getPosition(), BaseQueue};
    else if (d_parent)
        d_parent->getRenderingContext(context);
    else
        context = {&renderer().getDefaultRenderingRoot(), nullptr, {}, BaseQueue};
}

RenderingSurface& Window::getTargetRenderingSurface() const {
    if (d_surface) return *d_surface;
    return d_parent ? d_parent->getTargetRenderingSurface() : renderer().getDefaultRenderingRoot();
}

RenderingWindow* Window::getRenderingWindow() const {
    return d_surface && d_surface->isRenderingWindow() ? static_cast<RenderingWindow*>(d_surface)
                                                       : nullptr;
}

void Window::setRenderingSurface(RenderingSurface* surface) {
    if (surface == d_surface) return;
    if (d_autoRenderingWindow) setUsingAutoRenderingSurface(false);
    d_surface = surface;
    if (!surface) return;
    transferChildSurfaces();
    notifyScreenAreaChanged(true);
}

void Window::setUsingAutoRenderingSurface(bool setting) {
    if (setting)
        allocateRenderingWindow();
    else
        releaseRenderingWindow();
    notifyScreenAreaChanged(true);
}

void Window::allocateRenderingWindow() {
    if (d_autoRenderingWindow) return;
    TextureTarget* const target = renderer().createTextureTarget();
    if (target) target->declareRenderSize(d_pixelSize);
    if (!target || !target->isThere()) {  // the window is then drawn without a texture
        renderer().destroyTextureTarget(target);
        return logLine(Errors,
                       "Window::allocateRenderingWindow - Failed to create a suitable "
                       "TextureTarget for use by Window '",
                       d_name, "'");
    }

    RenderingWindow& surface = getTargetRenderingSurface().createRenderingWindow(*target);
    d_autoRenderingWindow = true;
    d_surface = &surface;
    transferChildSurfaces();
    surface.setSize(d_pixelSize);
    surface.setPosition(getUnclippedOuterRect().getPosition());
    surface.setRotation(d_rotation);
    surface.setScale(d_scale);
    System::getSingleton().signalRedraw();
}

void Window::releaseRenderingWindow() {
    if (!d_autoRenderingWindow) return;
    RenderingWindow& surface = *getRenderingWindow();
    TextureTarget& target = surface.getTextureTarget();
    d_autoRenderingWindow = false;
    d_surface = nullptr;
    ++d_releasedSurfaces;
    transferChildSurfaces();
    surface.getOwner().destroyRenderingWindow(surface);
    renderer().destroyTextureTarget(&target);
    System::getSingleton().signalRedraw();
}

// Moves the outermost rendering windows of the descendants to the surface on which this window is
// now drawn.
void Window::transferChildSurfaces() {
    RenderingSurface& target = getTargetRenderingSurface();
    for (Window* child : d_children) {
        if (RenderingWindow* const surface = child->getRenderingWindow())
            target.transferRenderingWindow(*surface);
        else
            child->transferChildSurfaces();
    }
}

void Window::setParent(Window* parent) {
    d_parent = parent;
    if (!d_surface) return transferChildSurfaces();
    if (RenderingWindow* const surface = getRenderingWindow()) {
        RenderingSurface& target =
            parent ? parent->getTargetRenderingSurface() : renderer().getDefaultRenderingRoot();
        target.transferRenderingWindow(*surface);
    }
}

// --- Position and clipping of the geometry

void Window::updateGeometryRenderSettings() {
    RenderingContext context;
    getRenderingContext(context);
    const Vector2 position = getUnclippedOuterRect().getPosition();
    RenderingWindow* const surface = context.owner == this ? getRenderingWindow() : nullptr;
    if (surface) {
        surface->setPosition(position);
        surface->setPivot({d_pixelSize.d_width / 2, d_pixelSize.d_height / 2, 0});
        d_geometry->setTranslation({});
    } else {
        const Vector2 onSurface = position - context.offset;
        d_geometry->setTranslation({onSurface.d_x, onSurface.d_y, 0});
    }
    initialiseClippers(context);
    // The geometry of a modal window's backdrop depends on the window's position.
    if (getModalState()) invalidate();
}

void Window::initialiseClippers(const RenderingContext& context) {
    const Vector2 toSurface = Vector2() - context.offset;
    if (!context.surface->isRenderingWindow())
        return d_geometry->setClippingRegion(getParentClipper().offset(toSurface));

    auto& surface = static_cast<RenderingWindow&>(*context.surface);
    const Rect whole({}, surface.getSize());
    if (context.owner == this) {
        const bool inOtherTexture = surface.getOwner().isRenderingWindow();
        surface.setClippingRegion(d_parent && d_clippedByParent && inOtherTexture
                                      ? d_parent->getUnclippedRect(!d_nonClient)
                                      : getParentClipper());
        d_geometry->setClippingRegion(whole);
    } else if (d_parent && d_clippedByParent) {
        d_geometry->setClippingRegion(getParentClipper().offset(toSurface).getIntersection(whole));
    } else {
        d_geometry->setClippingRegion(whole);
    }
}

// --- Alpha

void Window::setAlpha(float alpha) {
    d_alpha = std::clamp(alpha, 0.0f, 1.0f);
    WindowEventArgs e(this);
    onAlphaChanged(e);
}

float Window::getEffectiveAlpha() const {
    return d_parent && d_inheritsAlpha ? d_alpha * d_parent->getEffectiveAlpha() : d_alpha;
}

void Window::setInheritsAlpha(bool setting) {
    if (setting == d_inheritsAlpha) return;
    const float former = getEffectiveAlpha();
    d_inheritsAlpha = setting;
    WindowEventArgs e(this);
    onInheritsAlphaChanged(e);
    e.handled = 0;
    if (getEffectiveAlpha() != former) onAlphaChanged(e);
}

void Window::onInheritsAlphaChanged(WindowEventArgs& e) {
    invalidate();
    fire(EventInheritsAlphaChanged, e);
}

void Window::onAlphaChanged(WindowEventArgs& e) {
    WindowWalk walk(*this, d_children);
    while (Window* child = walk.next()) {
        WindowEventArgs childArgs(child);
        if (child->d_inheritsAlpha) child->onAlphaChanged(childArgs);
    }
    invalidate();
    fire(EventAlphaChanged, e);
}

// --- Rotation and scaling, for which a window needs a surface of its own

RenderingWindow* Window::needRenderingWindow(const char* setter, const char* purpose) {
    if (!d_surface) {
        logLine(Standard, "Window::", setter, " - Activating AutoRenderingSurface on Window '",
                d_name, "' to enable ", purpose, " support.");
        setUsingAutoRenderingSurface(true);
    }
    RenderingWindow* const surface = getRenderingWindow();
    if (surface) return surface;
    String effect(purpose);
    effect[0] = std::toupper(effect[0]);
    logLine(Errors, "Window::", setter,
            d_surface ? " - Window '"
                      : " - Failed to obtain a suitable ReneringWindow surface for Window '",
            d_name,
            d_surface ? "' has a manual RenderingSurface that is not a RenderingWindow.  " : "'.  ",
            effect, " will not be available.");
    return nullptr;
}

void Window::setRotation(const Vector3& rotation) {
    if (rotation == d_rotation) return;
    d_rotation = rotation;
    WindowEventArgs e(this);
    onRotated(e);
}

void Window::onRotated(WindowEventArgs& e) {
    RenderingWindow* const surface = needRenderingWindow("setRotation", "rotation");
    if (!surface) return;
    surface->setRotation(d_rotation);
    surface->setPivot({d_pixelSize.d_width / 2, d_pixelSize.d_height / 2, 0});
    fire(EventRotated, e);
}

void Window::setScale(const Vector3& scale) {
    if (scale == d_scale) return;
    d_scale = scale;
    if (RenderingWindow* const surface = needRenderingWindow("setScale", "scaling"))
        surface->setScale(scale);
}

void Window::SetClickAniScale(float scale) {
    d_clickAniScale = scale;
    invalidate();
}

void Window::SetTextBoder(bool setting) {
    if (setting == d_borderedText) return;
    d_borderedText = setting;
    invalidate();
}

}  // namespace GUI
