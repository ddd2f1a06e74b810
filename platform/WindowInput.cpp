/*
 * Empties SDL's event queue and turns the events it handles into calls on the listener, ignoring
 * the others. The calls are made directly from the polling loop, in the order of the queue.
 */
#include "platform/WindowInput.h"

#include <SDL.h>

namespace platform {
namespace {

void handleButton(const SDL_MouseButtonEvent& event, WindowListener& listener) {
    if (event.button != SDL_BUTTON_LEFT) return;
    const Finger finger = event.type == SDL_MOUSEBUTTONDOWN ? Finger::Down : Finger::Up;
    listener.touchWindow(finger, float(event.x), float(event.y));
}

void handleMotion(const SDL_MouseMotionEvent& event, WindowListener& listener) {
    // `state` holds the buttons that are down during the motion. Without this test, a mouse that
    // merely hovers would look like a moving finger.
    if (event.state & SDL_BUTTON_LMASK)
        listener.touchWindow(Finger::Moved, float(event.x), float(event.y));
}

void handleWheel(const SDL_MouseWheelEvent& event, WindowListener& listener) {
    listener.turnWheel(event.preciseY, float(event.mouseX), float(event.mouseY));
}

void handleKey(SDL_Keycode key, WindowListener& listener) {
    // SDL reports these keys as key presses, not as text input, so they are handled here. Holding
    // a key down repeats the event, so a held backspace keeps deleting.
    if (key == SDLK_RETURN || key == SDLK_KP_ENTER) listener.type("\n");
    if (key == SDLK_BACKSPACE) listener.deleteBackward();
}

void handleWindow(uint8_t event, WindowListener& listener) {
    if (event == SDL_WINDOWEVENT_MINIMIZED) listener.enterBackground();
    if (event == SDL_WINDOWEVENT_RESTORED) listener.enterForeground();
}

}  // namespace

void setTextInput(bool on) {
    on ? SDL_StartTextInput() : SDL_StopTextInput();
}

bool handleWindowEvents(WindowListener& listener) {
    for (SDL_Event event; SDL_PollEvent(&event);) {
        switch (event.type) {
            case SDL_QUIT:
                // Returns at once, leaving any later events in the queue.
                return false;
            case SDL_MOUSEBUTTONDOWN:
            case SDL_MOUSEBUTTONUP:
                handleButton(event.button, listener);
                break;
            case SDL_MOUSEMOTION:
                handleMotion(event.motion, listener);
                break;
            case SDL_MOUSEWHEEL:
                handleWheel(event.wheel, listener);
                break;
            case SDL_KEYDOWN:
                handleKey(event.key.keysym.sym, listener);
                break;
            case SDL_TEXTINPUT:
                // SDL gives the text as UTF-8, so one character may take several bytes.
                listener.type(event.text.text);
                break;
            case SDL_WINDOWEVENT:
                handleWindow(event.window.event, listener);
                break;
        }
    }
    return true;
}

}  // namespace platform
