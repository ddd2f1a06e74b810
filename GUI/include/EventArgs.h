#pragma once
// The data that events pass to their subscribers.
#include "GUI/include/InputEvent.h"
#include "GUI/include/Size.h"
#include "GUI/include/String.h"
#include "GUI/include/Vector2.h"

namespace GUI {

namespace Gesture {
class GUIGestureRecognizer;
}
class Image;
class MouseCursor;
class Window;

struct EventArgs {
    virtual ~EventArgs() = default;

    // 0: not handled. Each subscriber that returns true adds 1, and a window may change the number.
    uint32_t handled = 0;
};

struct WindowEventArgs : EventArgs {
    explicit WindowEventArgs(Window* wnd) : window(wnd) {}

    Window* window;
};

struct ActivationEventArgs : WindowEventArgs {
    using WindowEventArgs::WindowEventArgs;

    // On activation: the sibling that was active before. On deactivation: the window that becomes
    // active. Null if there is none.
    Window* otherWindow = nullptr;
};

struct DragDropEventArgs : WindowEventArgs {
    using WindowEventArgs::WindowEventArgs;

    Window* dragDropItem = nullptr;  // the drag container
};

struct UpdateEventArgs : WindowEventArgs {
    UpdateEventArgs(Window* wnd, float seconds)
        : WindowEventArgs(wnd), d_timeSinceLastFrame(seconds) {}

    float d_timeSinceLastFrame;
};

struct MouseEventArgs : WindowEventArgs {
    using WindowEventArgs::WindowEventArgs;

    Vector2 position;
    Vector2 moveDelta;
    MouseButton button = NoButton;
    uint32_t sysKeys = 0;  // SystemKey bits
    // movement of the wheel; System::injectMouseDrag() puts its `value` here
    float wheelChange = 0;
    // presses in quick succession, at most 3; System::injectMouseDrag() puts its `state` here
    uint32_t clickCount = 0;
};

struct KeyEventArgs : WindowEventArgs {
    using WindowEventArgs::WindowEventArgs;

    utf32 codepoint = 0;
    Key::Scan scancode = Key::Unknown;
    uint32_t sysKeys = 0;
};

struct MouseCursorEventArgs : EventArgs {
    explicit MouseCursorEventArgs(MouseCursor* cursor) : mouseCursor(cursor) {}

    MouseCursor* mouseCursor;
    const Image* image = nullptr;
};

struct DisplayEventArgs : EventArgs {
    explicit DisplayEventArgs(const Size& displaySize) : size(displaySize) {}

    Size size;
};

struct ResourceEventArgs : EventArgs {
    ResourceEventArgs(const String& type, const String& name)
        : resourceType(type), resourceName(name) {}

    String resourceType;
    String resourceName;
};

struct GestureEventArgs : EventArgs {
    explicit GestureEventArgs(Gesture::GUIGestureRecognizer* gesture) : recognizer(gesture) {}

    Gesture::GUIGestureRecognizer* recognizer;
};

}  // namespace GUI
