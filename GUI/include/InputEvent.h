#pragma once
// The mouse buttons and keys in the input events of the user interface.
#include <cstdint>

namespace GUI {

enum MouseButton {
    LeftButton,
    RightButton,
    MiddleButton,
    X1Button,
    X2Button,
    MouseButtonCount,
    NoButton
};

// The bits of an event's sysKeys.
enum SystemKey : uint32_t {
    LeftMouse = 0x01,
    RightMouse = 0x02,
    Shift = 0x04,
    Control = 0x08,
    MiddleMouse = 0x10,
    X1Mouse = 0x20,
    X2Mouse = 0x40,
    Alt = 0x80
};

struct Key {
    enum Scan : uint32_t {
        Unknown = 0,
        Backspace = 14,
        Tab = 15,
        Return = 28,
        LeftControl = 29,
        A = 30,
        LeftShift = 42,
        C = 46,
        V = 47,
        RightShift = 54,
        LeftAlt = 56,
        Space = 57,
        NumpadEnter = 156,
        RightControl = 157,
        RightAlt = 184,
        Home = 199,
        ArrowUp = 200,
        PageUp = 201,
        ArrowLeft = 203,
        ArrowRight = 205,
        End = 207,
        ArrowDown = 208,
        PageDown = 209,
        Delete = 211
    };
};

}  // namespace GUI
