#pragma once
// What an event tells its subscribers.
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

    uint32_t handled = 0;  // how many subscribers answered true
};

struct WindowEventArgs : EventArgs {
    explicit WindowEventArgs(Window* wnd) : window(wnd) {}

    Window* window;
};

struct ActivationEventArgs : WindowEventArgs {
    using WindowEventArgs::WindowEventArgs;

    Window* otherWindow = nullptr;  // the one that loses or gains what the window gains or loses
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
    uint32_t sysKeys = 0;     // SystemKey bits
    float wheelChange = 0;    // for a drag or slide, the value that came with it
    uint32_t clickCount = 0;  // for a drag or slide, its state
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
