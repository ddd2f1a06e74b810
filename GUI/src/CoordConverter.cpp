/*
 * Converts points and rectangles between a window's own coordinates and pixels on the screen.
 * Everything rests on getBaseValue, the pixel-aligned screen position of the window's top left
 * corner: the way to the screen adds it, the way back subtracts it. Unified coordinates are first
 * turned into pixels, against the window's size on the way to the screen but against the display's
 * size on the way back. Nothing is stored, so each call works with the window's present size,
 * alignment and parent.
 */
#include "GUI/include/CoordConverter.h"

#include "GUI/include/Renderer.h"
#include "GUI/include/System.h"
#include "GUI/include/Window.h"

namespace GUI {

namespace {

Size displaySize() {
    return System::getSingleton().getRenderer().getDisplaySize();
}

// The area on the screen to which the window's position is relative.
Rect parentRect(const Window& window) {
    const Window* parent = window.getParent();
    // A window without a parent is placed against the whole display, which starts at the zero
    // point.
    if (!parent) return Rect(Vector2(), displaySize());
    return parent->getUnclippedRect(!window.isNonClientWindow());
}

}  // namespace

// A horizontally centred window ignores its x position, but the y position of a vertically centred
// window still moves it.
float CoordConverter::getBaseXValue(const Window& window) {
    const Rect parent = parentRect(window);
    // Negative if the window is wider than its parent. A centred window then sticks out equally on
    // both sides, apart from rounding.
    const float room = parent.getWidth() - window.getPixelSize().d_width;
    const float position = window.getXPosition().asAbsolute(parent.getWidth());
    switch (window.getHorizontalAlignment()) {
        case HorizontalAlignment::Centre:
            return pixelAligned(parent.d_left + room * 0.5f);
        case HorizontalAlignment::Right:
            // With a parent at 100 that is 800 wide, a window 200 wide and a position of -10, this
            // is 100 - 10 + 600 = 690.
            return pixelAligned(parent.d_left + position + room);
        default:
            return pixelAligned(parent.d_left + position);
    }
}

float CoordConverter::getBaseYValue(const Window& window) {
    const Rect parent = parentRect(window);
    const float room = parent.getHeight() - window.getPixelSize().d_height;
    const float position = window.getYPosition().asAbsolute(parent.getHeight());
    switch (window.getVerticalAlignment()) {
        case VerticalAlignment::Centre:
            // In a parent at 0 that is 600 high, a window 100 high with position 20 starts at 20 +
            // 250 = 270.
            return pixelAligned(parent.d_top + position + room * 0.5f);
        case VerticalAlignment::Bottom:
            return pixelAligned(parent.d_top + position + room);
        default:
            return pixelAligned(parent.d_top + position);
    }
}

Vector2 CoordConverter::getBaseValue(const Window& window) {
    return {getBaseXValue(window), getBaseYValue(window)};
}

float CoordConverter::windowToScreenX(const Window& window, float x) {
    return getBaseXValue(window) + x;
}
float CoordConverter::windowToScreenX(const Window& window, const UDim& x) {
    return windowToScreenX(window, x.asAbsolute(window.getPixelSize().d_width));
}
float CoordConverter::windowToScreenY(const Window& window, float y) {
    return getBaseYValue(window) + y;
}
float CoordConverter::windowToScreenY(const Window& window, const UDim& y) {
    return windowToScreenY(window, y.asAbsolute(window.getPixelSize().d_height));
}
Vector2 CoordConverter::windowToScreen(const Window& window, const Vector2& point) {
    return getBaseValue(window) + point;
}
Vector2 CoordConverter::windowToScreen(const Window& window, const UVector2& point) {
    return windowToScreen(window, point.asAbsolute(window.getPixelSize()));
}
Rect CoordConverter::windowToScreen(const Window& window, const Rect& rect) {
    // The offset is applied to a copy, so the caller's rectangle stays as it is.
    return Rect(rect).offset(getBaseValue(window));
}
Rect CoordConverter::windowToScreen(const Window& window, const URect& rect) {
    return windowToScreen(window, rect.asAbsolute(window.getPixelSize()));
}

float CoordConverter::screenToWindowX(const Window& window, float x) {
    return x - getBaseXValue(window);
}
float CoordConverter::screenToWindowX(const Window& window, const UDim& x) {
    // The relative part counts against the display here, not against the window, so this does not
    // undo windowToScreenX for the same UDim.
    return screenToWindowX(window, x.asAbsolute(displaySize().d_width));
}
float CoordConverter::screenToWindowY(const Window& window, float y) {
    return y - getBaseYValue(window);
}
float CoordConverter::screenToWindowY(const Window& window, const UDim& y) {
    return screenToWindowY(window, y.asAbsolute(displaySize().d_height));
}
Vector2 CoordConverter::screenToWindow(const Window& window, const Vector2& point) {
    return point - getBaseValue(window);
}
Vector2 CoordConverter::screenToWindow(const Window& window, const UVector2& point) {
    return screenToWindow(window, point.asAbsolute(displaySize()));
}
Rect CoordConverter::screenToWindow(const Window& window, const Rect& rect) {
    // Subtracting from the zero vector negates the base, which moves the rectangle without
    // changing its size.
    return Rect(rect).offset(Vector2() - getBaseValue(window));
}
Rect CoordConverter::screenToWindow(const Window& window, const URect& rect) {
    return screenToWindow(window, rect.asAbsolute(displaySize()));
}

}  // namespace GUI
