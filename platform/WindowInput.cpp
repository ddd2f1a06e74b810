#include "platform/WindowInput.h"

#include <SDL.h>

#include "platform/Application.h"
#include "platform/GlView.h"
#include "platform/InputMethod.h"

namespace platform {
namespace {

constexpr int Finger = 0;

void handleMouse(const SDL_Event& event) {
    GlView& view = *GlView::shared();
    const auto x = static_cast<float>(event.button.x);
    const auto y = static_cast<float>(event.button.y);
    if (event.button.button != SDL_BUTTON_LEFT) return;
    if (event.type == SDL_MOUSEBUTTONDOWN)
        view.touchBegan(Finger, x, y);
    else
        view.touchEnded(Finger, x, y);
}

void handleMotion(const SDL_MouseMotionEvent& motion) {
    if (motion.state & SDL_BUTTON_LMASK)
        GlView::shared()->touchMoved(Finger, static_cast<float>(motion.x),
                                     static_cast<float>(motion.y));
}

void handleKey(SDL_Keycode key) {
    if (key == SDLK_RETURN || key == SDLK_KP_ENTER) InputMethod::instance().insertText("\n");
    if (key == SDLK_BACKSPACE) InputMethod::instance().deleteBackward();
}

void handleWindow(uint8_t event) {
    Application* application = Application::current();
    if (!application) return;
    if (event == SDL_WINDOWEVENT_MINIMIZED) application->applicationDidEnterBackground();
    if (event == SDL_WINDOWEVENT_RESTORED) application->applicationWillEnterForeground();
}

}  // namespace

void setTextInput(bool on) {
    on ? SDL_StartTextInput() : SDL_StopTextInput();
}

bool handleWindowEvents() {
    for (SDL_Event event; SDL_PollEvent(&event);) {
        switch (event.type) {
            case SDL_QUIT:
                return false;
            case SDL_MOUSEBUTTONDOWN:
            case SDL_MOUSEBUTTONUP:
                handleMouse(event);
                break;
            case SDL_MOUSEMOTION:
                handleMotion(event.motion);
                break;
            case SDL_KEYDOWN:
                handleKey(event.key.keysym.sym);
                break;
            case SDL_TEXTINPUT:
                InputMethod::instance().insertText(event.text.text);
                break;
            case SDL_WINDOWEVENT:
                handleWindow(event.window.event);
                break;
        }
    }
    return true;
}

}  // namespace platform
