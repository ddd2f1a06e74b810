// The desktop window's events, turned into what a phone would report. Main thread only.
#pragma once

#include <string>

namespace platform {

enum class Finger { Down, Moved, Up, Cancelled };  // by the system

// The left mouse button is a finger; keys are typed text; a minimised window is in the background.
// Places are in the window's points.
class WindowListener {
public:
    virtual void touchWindow(Finger finger, float x, float y) = 0;
    virtual void turnWheel(float notches, float x, float y) = 0;  // up, away from the player
    virtual void type(const std::string& text) = 0;
    virtual void deleteBackward() = 0;
    virtual void enterBackground() = 0;
    virtual void enterForeground() = 0;

protected:
    ~WindowListener() = default;
};

// Tells what has happened since the last call. False once the player has closed the window.
bool handleWindowEvents(WindowListener& listener);

// Whether keys are typed text, in the place of a soft keyboard.
void setTextInput(bool on);

}  // namespace platform
