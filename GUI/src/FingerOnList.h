#pragma once

namespace GUI {

class Window;

// Gives the capture of the pressed finger to the list, whichever window had it. If the finger was
// dragging, the drag goes on with the list. No window gets a press event.
void giveFingerTo(Window& list);

}  // namespace GUI
