/*
 * Hands a press that is under way to a list by replaying the button press to its gesture
 * recognisers.
 */
#include "GUI/src/FingerOnList.h"

#include "GUI/include/GestureRecognizers.h"
#include "GUI/include/MouseCursor.h"
#include "GUI/include/Window.h"

namespace GUI {

void giveFingerTo(Window& list) {
    Window* const former = Window::getCaptureWindow();
    // Has to be read before captureInput, which makes the list the capturing window.
    const bool isDrawn = former && !former->getGestureRecognizerManager().CanReleaseCapture();
    if (!list.isActive()) list.activate();
    list.captureInput();
    MouseEventArgs e(&list);
    e.position = list.getUnprojectedPosition(MouseCursor::getSingleton().getPosition());
    list.getGestureRecognizerManager().onMouseButtonDown(e);
    if (isDrawn) list.getGestureRecognizerManager().goOnWithPan();
}

}  // namespace GUI
