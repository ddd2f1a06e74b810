#pragma once

namespace GUI {

class Window;

// The list takes the finger that is down from whoever holds it: a drag goes on with the list, but
// nothing is pressed.
void giveFingerTo(Window& list);

}  // namespace GUI
