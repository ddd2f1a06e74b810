// The area of a window: how it is set, where it lies on the screen, clipping and hit tests.
#include <cmath>

#include "GUI/include/CoordConverter.h"
#include "GUI/include/Logger.h"
#include "GUI/include/MouseCursor.h"
#include "GUI/include/Renderer.h"
#include "GUI/include/RenderingSurface.h"
#include "GUI/include/RenderTarget.h"
#include "GUI/include/SafeNumbers.h"
#include "GUI/include/System.h"
#include "GUI/include/Window.h"
#include "GUI/include/WindowRenderer.h"
#include "GUI/src/WindowWalk.h"

namespace GUI {

namespace {

const Size& displaySize() {
    return System::getSingleton().getRenderer().getDisplaySize();
}

// The whole display, starting at the origin. It is the clipping area for windows that no parent
// clips.
Rect displayArea() {
    return Rect({}, displaySize());
}

// With the limits 50 and 200, a value of 10 gives 50 and 300 gives 200. Limits in the wrong order
// still give a defined result, which std::clamp would not promise: between 50 and 40, a value of
// 30 gives 50 and 60 gives 40.
float limited(float value, float least, float most) {
    return value < least ? least : std::min(value, most);
}

// The length as a fraction of the base, or 0 if the base has no length.
float scaleOn(float base, float length) {
    return base > 0 ? length / base : 0;
}

}  // namespace

// --- Setting the area

Size Window::getParentPixelSize() const {
    // A window without a parent is measured against the display.
    return d_parent ? d_parent->d_pixelSize : displaySize();
}

// The setters of this group all end in setArea_impl(). Those that change one part pass on the
// present value of the others, so a new width keeps the height and the position.
void Window::setArea(const UDim& x, const UDim& y, const UDim& width, const UDim& height) {
    setArea_impl({x, y}, {width, height});
}
void Window::setArea(const UVector2& position, const UVector2& size) {
    setArea_impl(position, size);
}
void Window::setArea(const URect& area) {
    setArea_impl(area.d_min, area.getSize());
}
void Window::setPosition(const UVector2& position) {
    setArea_impl(position, getSize());
}
void Window::setXPosition(const UDim& x) {
    setPosition({x, getYPosition()});
}
void Window::setYPosition(const UDim& y) {
    setPosition({getXPosition(), y});
}
void Window::setSize(const UVector2& size) {
    setArea_impl(getPosition(), size);
}
void Window::setWidth(const UDim& width) {
    setSize({width, getHeight()});
}
void Window::setHeight(const UDim& height) {
    setSize({getWidth(), height});
}
void Window::setMinSize(const UVector2& size) {
    d_minSize = size;
    // The same area is set again because a new limit can change the size in pixels while d_area
    // stays equal.
    setArea(d_area);
}
void Window::setMaxSize(const UVector2& size) {
    d_maxSize = size;
    setArea(d_area);
}

// The smallest and largest size are relative to the display. They limit only the size in pixels:
// d_area keeps the size that was set.
void Window::setArea_impl(const UVector2& position, const UVector2& size, bool topLeftSizing,
                          bool fireEvents) {
    // Everything worked out from the old area is out of date from here on.
    forgetScreenArea();
    // Needed for the comparison below, and onSized() passes it on to the children.
    d_previousPixelSize = d_pixelSize;

    // An ordinary child is measured against the inner area of its parent, a non-client one against
    // the parent's full size.
    const Size base = d_parent && !d_nonClient ? d_parent->getUnclippedInnerRect().getSize()
                                               : getParentPixelSize();
    // A width with scale 0.5 and offset 10 gives 110 pixels in a parent that is 200 wide inside.
    // If the largest width is 100, the window becomes 100 wide, but d_area still says 0.5 and 10.
    // So the window can grow once the limit is raised.
    const Vector2 wanted = size.asAbsolute(base);
    const Vector2 least = d_minSize.asAbsolute(displaySize());
    const Vector2 most = d_maxSize.asAbsolute(displaySize());
    d_pixelSize = {limited(wanted.d_x, least.d_x, most.d_x),
                   limited(wanted.d_y, least.d_y, most.d_y)};
    d_area.setSize(size);

    const bool sized = d_pixelSize != d_previousPixelSize;
    // With topLeftSizing, a new position counts only if the size has changed too. Otherwise,
    // pulling the left edge of a window that already has its smallest width would push the window
    // along instead of sizing it.
    const bool moved = (sized || !topLeftSizing) && position != d_area.d_min;
    if (moved) d_area.setPosition(position);

    if (fireEvents) {
        WindowEventArgs e(this);
        if (moved) onMoved(e);
        // Both events share one argument object. Without the reset, a handled move would make the
        // sizing look handled before any handler has seen it.
        e.handled = 0;
        if (sized) onSized(e);
    }
    if (moved || sized) refreshWindowUnderMouse();
    // If the outer rectangle is still invalid, nothing has worked it out again since the start of
    // the function, so the render settings are brought up to date here.
    if (!d_outerRect.valid) updateGeometryRenderSettings();
}

void Window::onMoved(WindowEventArgs& e) {
    // The descendants lie at new places on the screen as well.
    notifyScreenAreaChanged(true);
    if (d_parent) {
        // The parent's surface still shows the window at its old place.
        d_parent->invalidateRenderingSurface();
        if (d_parent->getTargetRenderingSurface().isRenderingWindow())
            System::getSingleton().signalRedraw();
    }
    fire(EventMoved, e);
    // A window attached to a side of this one follows after the handlers have run.
    RefreshAlignWindowPos();
}

void Window::onSized(WindowEventArgs& e) {
    if (RenderingWindow* const surface = getRenderingWindow()) {
        surface->setSize(d_pixelSize);
        // If the texture is not there after the new size has been set, the window gives up its own
        // surface.
        if (!surface->getTextureTarget().isThere()) releaseRenderingWindow();
    }
    // Not recursive, because the loop below reaches the children through onParentSized().
    notifyScreenAreaChanged(false);
    performChildWindowLayout();

    // Copied, because a handler called in the loop may size this window again and so overwrite
    // d_previousPixelSize.
    const Size previousSize = d_previousPixelSize;
    WindowWalk walk(*this, d_children);
    while (Window* child = walk.next()) {
        WindowEventArgs parentArgs(this);
        child->onParentSized(parentArgs, previousSize);
    }
    invalidate();
    fire(EventSized, e);
}

void Window::onParentSized(WindowEventArgs& e, const Size&) {
    // Reads the stored rectangles without asking whether they are valid. They still hold the
    // values last worked out, which are needed for the comparisons below, so they must be read
    // before setArea_impl() runs.
    const Size innerSize = d_innerRect.area.getSize();
    const Vector2 corner = d_outerRect.area.getPosition();
    // Fires no events, because a comparison of the pixel size and the position alone does not show
    // every effect of the parent's change. What has moved or been sized is decided below.
    setArea_impl(getPosition(), getSize(), false, false);

    const auto isRelative = [](const UVector2& corner) {
        return corner.d_x.d_scale != 0 || corner.d_y.d_scale != 0;
    };
    // A position with a scale, or an alignment other than left and top, depends on the size of the
    // parent.
    const bool moved = isRelative(d_area.d_min) || d_horzAlign != HorizontalAlignment::Left ||
                       d_vertAlign != VerticalAlignment::Top;
    // A relative lower right corner counts as sized even if the pixels happen to be the same. The
    // second test finds changes from other causes, such as a limit on the size.
    const bool sized = isRelative(d_area.d_max) || getUnclippedInnerRect().getSize() != innerSize;

    WindowEventArgs own(this);
    if (moved) onMoved(own);
    own.handled = 0;
    if (sized) onSized(own);
    if (!moved && !sized) {
        // If the parent is centred or aligned to the right or bottom, its new size moves this
        // window too.
        if (getUnclippedOuterRect().getPosition() != corner)
            notifyScreenAreaChanged(true);
        else
            notifyClippingChanged();
        // onSized() would have laid out the children, but it has not run in this case.
        performChildWindowLayout();
    }
    // Comes last, when the window already has its new place and size.
    fire(EventParentSized, e);
}

void Window::setHorizontalAlignment(HorizontalAlignment alignment) {
    if (alignment == d_horzAlign) return;
    d_horzAlign = alignment;
    WindowEventArgs e(this);
    onHorizontalAlignmentChanged(e);
}

void Window::setVerticalAlignment(VerticalAlignment alignment) {
    if (alignment == d_vertAlign) return;
    d_vertAlign = alignment;
    WindowEventArgs e(this);
    onVerticalAlignmentChanged(e);
}

void Window::onHorizontalAlignmentChanged(WindowEventArgs& e) {
    // The alignment is not part of d_area. The size stays the same, but the window and its
    // descendants may now lie elsewhere.
    notifyScreenAreaChanged(true);
    fire(EventHorizontalAlignmentChanged, e);
}

void Window::onVerticalAlignmentChanged(WindowEventArgs& e) {
    notifyScreenAreaChanged(true);
    fire(EventVerticalAlignmentChanged, e);
}

void Window::setNonClientWindow(bool setting) {
    if (setting == d_nonClient) return;
    d_nonClient = setting;
    setArea(d_area);  // the area is now relative to another part of the parent
    // Needed even if setArea() finds nothing changed: equal pixel size and equal d_area can still
    // mean another place on the screen, since the base is another one.
    notifyScreenAreaChanged(true);
    WindowEventArgs e(this);
    onNonClientChanged(e);
}

void Window::onNonClientChanged(WindowEventArgs& e) {
    fire(EventNonClientChanged, e);
}

void Window::SetWidthClip(float factor) {
    d_widthClip = factor;
    invalidate();
}

// --- On the screen

void Window::forgetScreenArea() {
    // Clears only the marks. The stored areas remain, and onParentSized() still reads them as the
    // former values.
    d_outerRect.valid = d_innerRect.valid = false;
    d_outerClipper.valid = d_innerClipper.valid = d_hitTestRect.valid = false;
}

void Window::notifyScreenAreaChanged(bool recursive) {
    // The window's own rectangles are forgotten before the children are visited, since theirs are
    // worked out from them.
    forgetScreenArea();
    updateGeometryRenderSettings();
    WindowEventArgs e(this);
    fire(EventScreenAreaChange, e);
    if (!recursive) return;
    WindowWalk walk(*this, d_children);
    while (Window* child = walk.next()) child->notifyScreenAreaChanged(true);
}

void Window::setClippedByParent(bool setting) {
    if (setting == d_clippedByParent) return;
    d_clippedByParent = setting;
    WindowEventArgs e(this);
    onClippingChanged(e);
}

void Window::onClippingChanged(WindowEventArgs& e) {
    invalidate();
    notifyClippingChanged();
    fire(EventClippedByParentChanged, e);
}

void Window::notifyClippingChanged() {
    // The unclipped rectangles stay valid, because clipping does not move or size the window.
    d_outerClipper.valid = d_innerClipper.valid = d_hitTestRect.valid = false;
    updateGeometryRenderSettings();
    // A child that its parent does not clip is limited by the display instead. Nothing changes for
    // it, so its whole branch is skipped.
    for (Window* child : d_children)
        if (child->d_clippedByParent) child->notifyClippingChanged();
}

// Works the rectangle out on the first request after it was forgotten. The result refers to the
// stored field, so its contents change when the area is worked out again. Copy it if the old value
// is needed later.
const Rect& Window::cached(CachedRect& rect, Rect (Window::*workOut)() const) const {
    if (!rect.valid) {
        rect.area = (this->*workOut)();
        rect.valid = true;
    }
    return rect.area;
}

const Rect& Window::getUnclippedOuterRect() const {
    return cached(d_outerRect, &Window::getUnclippedOuterRect_impl);
}
const Rect& Window::getUnclippedInnerRect() const {
    return cached(d_innerRect, &Window::getUnclippedInnerRect_impl);
}
const Rect& Window::getOuterRectClipper() const {
    return cached(d_outerClipper, &Window::getOuterRectClipper_impl);
}
const Rect& Window::getInnerRectClipper() const {
    return cached(d_innerClipper, &Window::getInnerRectClipper_impl);
}
const Rect& Window::getHitTestRect() const {
    return cached(d_hitTestRect, &Window::getHitTestRect_impl);
}

Rect Window::getUnclippedOuterRect_impl() const {
    // The factor narrows the rectangle but not d_pixelSize. With a width of 200 and a factor of
    // 0.25 the rectangle is 50 wide, while the layout still counts with 200. The height is not
    // affected.
    const Size size(d_pixelSize.d_width * d_widthClip, d_pixelSize.d_height);
    return Rect(CoordConverter::getBaseValue(*this), size);
}

Rect Window::getUnclippedInnerRect_impl() const {
    // Without a window renderer there is no frame to subtract, so the inner area equals the outer
    // one.
    return d_windowRenderer ? d_windowRenderer->getUnclippedInnerRect() : getUnclippedOuterRect();
}

// A window that is drawn into a texture of its own is not clipped by its parent. Its texture is
// clipped instead.
Rect Window::getOuterRectClipper_impl() const {
    const Rect& area = getUnclippedOuterRect();
    return getRenderingWindow() ? area : getParentElementClipIntersection(area);
}

Rect Window::getInnerRectClipper_impl() const {
    const Rect& area = getUnclippedInnerRect();
    return getRenderingWindow() ? area : getParentElementClipIntersection(area);
}

// Makes no exception for a window with a texture of its own, unlike the two clippers above. The
// recursion also cuts the area down by the parent's hit area, and so on upwards until a window is
// not clipped by its parent. So a part that lies outside such an ancestor cannot be hit.
Rect Window::getHitTestRect_impl() const {
    const Rect area = getParentElementClipIntersection(getUnclippedOuterRect());
    return d_parent && d_clippedByParent ? area.getIntersection(d_parent->getHitTestRect()) : area;
}

Rect Window::getParentElementClipIntersection(const Rect& area) const {
    return area.getIntersection(getParentClipper());
}

Rect Window::getParentClipper() const {
    // A non-client child asks its parent for another clipping area than an ordinary one, as it may
    // lie outside the inner area.
    return d_parent && d_clippedByParent ? d_parent->getClipRect(d_nonClient) : displayArea();
}

// --- The window at a point

bool Window::isHit(const Vector2& position, bool allowDisabled) const {
    // The area used is already clipped, so a point on a part that is cut off does not hit.
    return (allowDisabled || !isDisabled()) && getHitTestRect().isPointInRect(position);
}

Window* Window::getChildAtPosition(const Vector2& position) const {
    const RenderingWindow* const surface = getRenderingWindow();
    // If this window is drawn into a texture of its own, its descendants lie in the coordinates of
    // that texture, so the point is converted first. Nested textures are handled by the recursion,
    // one at each level.
    const Vector2 point = surface ? surface->unprojectPoint(position) : position;
    for (auto next = d_drawList.rbegin(); next != d_drawList.rend(); ++next) {
        Window* const child = *next;
        if (!child->d_visible) continue;
        // The descendants are asked even if the point misses the child, because a window that is
        // not clipped by its parent can reach beyond it.
        if (Window* const below = child->getChildAtPosition(point)) return below;
        if (child->isHit(point)) return child;
    }
    return nullptr;
}

// Differs from getChildAtPosition() in three ways: it skips children that are not in view, it does
// not convert the point, and it can accept disabled windows.
Window* Window::getTargetChildAtPosition(const Vector2& position, bool allowDisabled) const {
    for (auto next = d_drawList.rbegin(); next != d_drawList.rend(); ++next) {
        Window* const child = *next;
        if (!child->d_visible || !isChildInView(*child)) continue;
        if (Window* const below = child->getTargetChildAtPosition(position, allowDisabled))
            return below;
        // A window that lets the mouse through is not a target itself, but its descendants have
        // already been searched above.
        if (!child->d_mousePassThroughEnabled && child->isHit(position, allowDisabled))
            return child;
    }
    return nullptr;
}

Vector2 Window::getUnprojectedPosition(const Vector2& position) const {
    Vector2 point = position;
    RenderingSurface* surface = &getTargetRenderingSurface();
    // Goes from the surface that this window is drawn on outwards, with one conversion for each
    // texture. It ends at the first surface that is not a rendering window.
    while (surface->isRenderingWindow()) {
        auto& window = static_cast<RenderingWindow&>(*surface);
        point = window.unprojectPoint(point);
        surface = &window.getOwner();
    }
    return point;
}

bool Window::isMouseOnThisWnd() const {
    // Compares the pointer with the area alone. Clipping, visibility and windows in front do not
    // matter here. If there is neither a parent nor a sheet, the answer is true.
    const Window* const base = d_parent ? d_parent : System::getSingleton().getGUISheet();
    return !base || CoordConverter::windowToScreen(*base, d_area)
                        .isPointInRect(MouseCursor::getSingleton().getPosition());
}

// --- Positions. These functions ignore the alignment of the window.

Vector2 Window::GetScreenPos() const {
    return d_parent ? CoordConverter::windowToScreen(*d_parent, getPosition())
                    : getPosition().asAbsolute(displaySize());
}

Vector2 Window::GetScreenPosOfCenter() const {
    return GetScreenPos() + Vector2(d_pixelSize.d_width, d_pixelSize.d_height) * 0.5f;
}

float Window::GetXOffset() const {
    // The distance from the parent's left edge in pixels, or from the display's edge if there is
    // no parent.
    return GetScreenPos().d_x - (d_parent ? d_parent->GetScreenPos().d_x : 0);
}

float Window::GetYOffset() const {
    return GetScreenPos().d_y - (d_parent ? d_parent->GetScreenPos().d_y : 0);
}

Vector2 Window::GetTopLeftPosOnParent() const {
    // Relative to the full size of the parent, not to its inner area.
    return getPosition().asAbsolute(getParentPixelSize());
}

void Window::CenterInParent() {
    const Size room = getParentPixelSize();
    // Stores a plain pixel offset: a window 200 wide in a parent 800 wide gets 300. This does not
    // adapt when the parent is sized later.
    setPosition({{0, (room.d_width - d_pixelSize.d_width) / 2},
                 {0, (room.d_height - d_pixelSize.d_height) / 2}});
}

void Window::SetWndCenterInParentXPos(float x) {
    // x is where the centre shall lie. With x at 400 and a width of 100, the left edge goes to
    // 350.
    setXPosition({0, x - d_pixelSize.d_width / 2});
}

void Window::SetWndCenterInParentYPos(float y) {
    trace("ypos:%d \n", toWhole<int>(y));
    setYPosition({0, y - d_pixelSize.d_height / 2});
}

void Window::MoveToHorzCenter() {
    const float room = getParentPixelWidth();
    // Stores a fraction instead of pixels: 300 of 800 becomes a scale of 0.375, so the position
    // changes along with the parent's width. A parent without width gives 0.
    setXPosition({scaleOn(room, (room - d_pixelSize.d_width) / 2), 0});
}

void Window::MoveToVertCenter() {
    const float room = getParentPixelHeight();
    setYPosition({scaleOn(room, (room - d_pixelSize.d_height) / 2), 0});
}

void Window::SetInParentCenter(bool setting) {
    if (setting == d_centreInParent) return;
    d_centreInParent = setting;
    // With factors of 1 the size stays as it is. The call is made for its last steps, which centre
    // the window if that is set and keep it on the display.
    FixWndSize(1, 1);
}

// Adapts a window that was laid out for a display of another size. It usually keeps its size in
// pixels, and its distance from the centre of the display.
void Window::FixWndSize(float xFactor, float yFactor) {
    const auto [width, height] = displaySize();
    // The factors and the display size are used as divisors below, so none of them may be zero.
    if (xFactor <= 0 || yFactor <= 0 || width <= 0 || height <= 0) return;

    const auto fromCentre = [](const UDim& position, float display, float factor) {
        // The factor is the present size of the display divided by the one designed for. On a
        // display 1600 wide with a factor of 2, the design was 800 wide. An offset of 300 then
        // lies 100 to the left of the centre.
        const float designed = display / factor;
        return designed * position.d_scale + position.d_offset - designed / 2;
    };
    const float x = fromCentre(getXPosition(), width, xFactor);
    const float y = fromCentre(getYPosition(), height, yFactor);
    // Adds the distance to the present centre: -100 + 800 = 700 pixels, stored as the scale
    // 0.4375. A relative width is divided by the factor, so 0.5 of 800 becomes 0.25 of 1600, which
    // is 400 pixels in both cases. Offsets of the size are kept.
    setArea({(x + width / 2) / width, 0}, {(y + height / 2) / height, 0},
            {getWidth().d_scale / xFactor, getWidth().d_offset},
            {getHeight().d_scale / yFactor, getHeight().d_offset});

    // Replaces the position set above. It has to come after setArea(), because centring uses the
    // new size in pixels.
    if (d_centreInParent && d_parent) {
        MoveToHorzCenter();
        MoveToVertCenter();
    }
    CheckWndPos();
}

// Keeps the window on the display.
void Window::CheckWndPos() {
    const auto inside = [](const UDim& position, float length, float display) -> UDim {
        const float start = display * position.d_scale + position.d_offset;
        // A window that starts at 900 and is 200 long on a display of 1000 is moved back to 800,
        // stored as the scale 0.8. A position that fits is returned unchanged and keeps its own
        // mix of scale and offset.
        if (start + length > display) return {scaleOn(display, display - length), 0};
        return start < 0 ? UDim() : position;
    };
    const UVector2 kept(inside(getXPosition(), d_pixelSize.d_width, displaySize().d_width),
                        inside(getYPosition(), d_pixelSize.d_height, displaySize().d_height));
    if (kept != getPosition()) setPosition(kept);
}

// Keeps a part of a dialog inside the root window, so that a finger can still reach the dialog.
void Window::CheckLeftTopPos() {
    constexpr float Reachable = 30;
    // Applies only to direct children of the sheet. Windows inside a dialog may lie wherever the
    // dialog puts them.
    if (!d_parent || d_parent != System::getSingleton().getGUISheet()) return;
    const auto reachable = [](float start, float length, float room) {
        // In a room of 1000, a window 200 long that starts at 990 is moved back to 970, and one
        // that starts at -300 is moved to -170. In both cases 30 pixels stay inside.
        return std::max(std::min(start, room - Reachable), Reachable - length);
    };
    const Size& room = d_parent->d_pixelSize;
    const Vector2 position = GetScreenPos();
    const Vector2 kept(reachable(position.d_x, d_pixelSize.d_width, room.d_width),
                       reachable(position.d_y, d_pixelSize.d_height, room.d_height));
    if (kept != position) setPosition({{0, kept.d_x}, {0, kept.d_y}});
}

void Window::offsetPixelPosition(const Vector2& offset) {
    // Changes the offsets only, so a relative position stays relative. If the check below has to
    // correct it, however, the position becomes a plain pixel offset.
    setPosition(getPosition() +
                UVector2({0, pixelAligned(offset.d_x)}, {0, pixelAligned(offset.d_y)}));
    CheckLeftTopPos();
}

// --- A window that is attached to a side of this one

void Window::SetAlignWindow(Window* window, WindowAlignType placement) {
    if (window == d_alignedWindow.get()) return;
    d_alignedWindow = window;
    d_alignment = placement;
    // Places the window at once. If null was passed, this returns immediately and nothing is
    // attached any more.
    RefreshAlignWindowPos();
}

void Window::RefreshAlignWindowPos() {
    if (!d_alignedWindow || d_alignment == WindowAlignType::None) return;
    // Starts from the top left corner of this window and shifts by this window's own size. With
    // this window at 100 and 200 wide, a window attached on the right starts at 300.
    Vector2 position = GetScreenPos();
    if (d_alignment == WindowAlignType::Right) position.d_x += d_pixelSize.d_width;
    if (d_alignment == WindowAlignType::Below) position.d_y += d_pixelSize.d_height;
    if (d_alignment == WindowAlignType::Left) position.d_x -= d_pixelSize.d_width;
    if (d_alignment == WindowAlignType::Above) position.d_y -= d_pixelSize.d_height;
    d_alignedWindow->setPosition({{0, position.d_x}, {0, position.d_y}});
}

// --- Changes of the display's size

void Window::onDisplaySizeChange(const Vector2& factor) {
    WindowWalk walk(*this, d_children);
    // Only children marked by addChildWindow() when they were added to the sheet are adapted.
    // Their own descendants are not visited by this loop.
    while (Window* child = walk.next())
        if (child->d_followsDisplaySize) child->onDisplaySizeChangeImpl(factor);
}

void Window::onDisplaySizeChangeImpl(const Vector2& factor) {
    // A window whose position shall not be adapted keeps its layout, and is only moved if it would
    // reach beyond the display.
    if (d_displaySizeChangePosEnabled)
        FixWndSize(factor.d_x, factor.d_y);
    else
        CheckWndPos();
}

}  // namespace GUI
