// Passes the events of the desktop window to the program. Main thread only.
#pragma once

#include <string>

namespace platform {

enum class Finger { Down, Moved, Up, Cancelled };  // Cancelled: the system took the touch away

// Receives the window's events. The left mouse button acts as the finger, the keyboard types text,
// and a minimised window counts as being in the background. Coordinates are in the window's points.
class WindowListener {
public:
    virtual void touchWindow(Finger finger, float x, float y) = 0;
    virtual void turnWheel(float notches, float x, float y) = 0;  // above 0: away from the player
    virtual void type(const std::string& text) = 0;
    virtual void deleteBackward() = 0;
    virtual void enterBackground() = 0;
    virtual void enterForeground() = 0;

protected:
    ~WindowListener() = default;
};

// Reports the events since the last call. Returns false when the player has closed the window.
bool handleWindowEvents(WindowListener& listener);

// Starts or ends text input, as showing or hiding the soft keyboard does on a phone.
void setTextInput(bool on);

}  // namespace platform
