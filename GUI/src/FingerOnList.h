#pragma once

namespace GUI {

class Window;

// Lets the list capture the finger that is down, whichever window had captured it. If the finger
// was dragging, the drag goes on with the list. No press event is fired.
void giveFingerTo(Window& list);

}  // namespace GUI
