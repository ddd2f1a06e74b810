#include "platform/GlWindow.h"

#include <SDL.h>
#include <unistd.h>

#include <algorithm>
#include <utility>

#include "platform/GlContext.h"
#include "platform/Log.h"

#ifdef __SANITIZE_ADDRESS__
// GL drivers do not free all memory when they are unloaded, and the leak checker would blame this
// program. So no library is ever unloaded.
extern "C" int dlclose(void*) {
    return 0;
}
#endif

namespace platform {

namespace {

// create() centres every window, so the window of a second program would hide that of the first.
// This moves the window aside, by a distance that depends on the process id.
void moveAside(SDL_Window* window) {
    constexpr int Places = 9;
    int x = 0, y = 0;
    SDL_GetWindowPosition(window, &x, &y);
    const int step = std::min(x / Places, 60);
    SDL_SetWindowPosition(window, x + step * (getpid() % Places - Places / 2), y);
}

}  // namespace

// Without a display SDL falls back to a driver that shows nothing, so the driver's name is checked.
std::optional<GlWindow::Room> GlWindow::roomOnDisplay() {
    // The height of a window's title bar in pixels. The same height stays free at the bottom, since
    // the window is centred.
    constexpr int TitleBar = 40;
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return std::nullopt;
    const std::string driver = SDL_GetCurrentVideoDriver();
    SDL_Rect area{};
    const bool shows = driver != "offscreen" && driver != "dummy" && driver != "evdev" &&
                       SDL_GetDisplayUsableBounds(0, &area) == 0;
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    if (!shows) return std::nullopt;
    return Room{area.w, area.h - 2 * TitleBar};
}

std::unique_ptr<GlWindow> GlWindow::create(const std::string& title, int width, int height,
                                           Visibility visibility) {
    const auto failed = [](const char* what) {
        log(LogPriority::Error, "main", "%s: %s", what, SDL_GetError());
        return nullptr;
    };
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return failed("no video");
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 2);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_ALPHA_SIZE, 8);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
    const Uint32 flags =
        SDL_WINDOW_OPENGL | (visibility == Visible ? SDL_WINDOW_SHOWN : SDL_WINDOW_HIDDEN);
    SDL_Window* handle = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED,
                                          SDL_WINDOWPOS_CENTERED, width, height, flags);
    if (!handle) {
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        return failed("no window");
    }
    if (visibility == Visible) moveAside(handle);
    std::unique_ptr<GlWindow> window(new GlWindow(handle));
    return window->newContext() ? std::move(window) : nullptr;
}

GlWindow::~GlWindow() {
    if (context_) SDL_GL_DeleteContext(context_);
    SDL_DestroyWindow(window_);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

void GlWindow::swap() {
    SDL_GL_SwapWindow(window_);
}

bool GlWindow::newContext() {
    if (!replaceContext()) return false;
    contextLost();
    return true;
}

bool GlWindow::replaceContext() {
    if (context_) SDL_GL_DeleteContext(context_);
    context_ = SDL_GL_CreateContext(window_);
    if (!context_) log(LogPriority::Error, "main", "no GL ES 2: %s", SDL_GetError());
    return context_;
}

// SDL fails to resize the surfaces of some hidden windows. So this makes a new window, and destroys
// the old one.
bool GlWindow::replaceWindow(int width, int height) {
    const Uint32 flags =
        SDL_GetWindowFlags(window_) & (SDL_WINDOW_OPENGL | SDL_WINDOW_SHOWN | SDL_WINDOW_HIDDEN);
    SDL_Window* const window = SDL_CreateWindow(SDL_GetWindowTitle(window_), SDL_WINDOWPOS_CENTERED,
                                                SDL_WINDOWPOS_CENTERED, width, height, flags);
    if (!window) return false;
    SDL_DestroyWindow(std::exchange(window_, window));
    return SDL_GL_MakeCurrent(window_, context_) == 0;
}

void GlWindow::makeCurrent(bool current) {
    SDL_GL_MakeCurrent(window_, current ? context_ : nullptr);
}

}  // namespace platform
