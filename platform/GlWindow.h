// A window, visible or hidden, with a GL ES 2 context. The desktop program draws in it, and so do
// tests and tools, which need no screen (SDL_VIDEODRIVER=offscreen). A phone does not use it.
#pragma once

#include <memory>
#include <optional>
#include <string>

struct SDL_Window;

namespace platform {

class GlWindow {
public:
    enum Visibility { Hidden, Visible };

    struct Room {
        int width;
        int height;
    };

    // The largest size, in pixels, of a window's content that fits on the display; none without a
    // display.
    static std::optional<Room> roomOnDisplay();

    // Makes a window and makes its context current. Logs an error and returns null when that fails.
    static std::unique_ptr<GlWindow> create(const std::string& title, int width, int height,
                                            Visibility visibility = Visible);
    ~GlWindow();
    GlWindow(const GlWindow&) = delete;
    GlWindow& operator=(const GlWindow&) = delete;

    SDL_Window* window() const { return window_; }
    // Shows what was drawn.
    void swap();

    // Destroys the context with everything in it, makes a new one, and calls contextLost().
    bool loseContext() { return newContext(); }
    // Replaces the context as a phone does: nothing is restored until the caller calls
    // contextLost().
    bool replaceContext();
    // Replaces the window by one of the given size, and keeps the context.
    bool replaceWindow(int width, int height);

    // True makes the context current. False leaves none current, as on a phone while another page
    // covers the application.
    void makeCurrent(bool current);

private:
    explicit GlWindow(SDL_Window* window) : window_(window) {}

    bool newContext();

    SDL_Window* window_;
    void* context_ = nullptr;
};

}  // namespace platform
