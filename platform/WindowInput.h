// The desktop window's events, turned into what a phone would report. Main thread only.
#pragma once

namespace platform {

// The left mouse button is a finger; keys are typed text; a minimised window is in the background.
// False once the player has closed the window.
bool handleWindowEvents();

// Whether keys are typed text, in the place of a soft keyboard.
void setTextInput(bool on);

}  // namespace platform
