#pragma once
#include "GUI/include/UDim.h"

namespace GUI {

class Window;

// Converts between the pixels of a window and those of the screen. In windowToScreen(), the
// fractions in a UDim, UVector2 or URect refer to the window's size. In screenToWindow(), they
// refer to the display's size.
class CoordConverter {
public:
    static float windowToScreenX(const Window& window, float x);
    static float windowToScreenX(const Window& window, const UDim& x);
    static float windowToScreenY(const Window& window, float y);
    static float windowToScreenY(const Window& window, const UDim& y);
    static Vector2 windowToScreen(const Window& window, const Vector2& point);
    static Vector2 windowToScreen(const Window& window, const UVector2& point);
    static Rect windowToScreen(const Window& window, const Rect& rect);
    static Rect windowToScreen(const Window& window, const URect& rect);

    static float screenToWindowX(const Window& window, float x);
    static float screenToWindowX(const Window& window, const UDim& x);
    static float screenToWindowY(const Window& window, float y);
    static float screenToWindowY(const Window& window, const UDim& y);
    static Vector2 screenToWindow(const Window& window, const Vector2& point);
    static Vector2 screenToWindow(const Window& window, const UVector2& point);
    static Rect screenToWindow(const Window& window, const Rect& rect);
    static Rect screenToWindow(const Window& window, const URect& rect);

    // The position of the window's top left corner on the screen.
    static Vector2 getBaseValue(const Window& window);
    static float getBaseXValue(const Window& window);
    static float getBaseYValue(const Window& window);
};

}  // namespace GUI
