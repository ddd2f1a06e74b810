// A window, or none to be seen, with a GL ES 2 context: what the desktop program draws in, and
// tests and tools without a screen (SDL_VIDEODRIVER=offscreen). On a phone the system has its own.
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

    // In pixels, what the display leaves for the inside of a window. None without a display.
    static std::optional<Room> roomOnDisplay();

    // Its context is current. Null, with a line in the log, when the machine has no GL ES 2.
    static std::unique_ptr<GlWindow> create(const std::string& title, int width, int height,
                                            Visibility visibility = Visible);
    ~GlWindow();
    GlWindow(const GlWindow&) = delete;
    GlWindow& operator=(const GlWindow&) = delete;

    SDL_Window* window() const { return window_; }
    // Shows what was drawn.
    void swap();

    // Takes the context away with all that was in it, and brings everything back in a new one.
    bool loseContext() { return newContext(); }
    // Only takes it away, as a phone does: contextLost() is still to be called.
    bool replaceContext();
    // Puts another window of that size in the place of this one. The context stays.
    bool replaceWindow(int width, int height);

    // A phone has no current context while another page covers the application.
    void makeCurrent(bool current);

private:
    explicit GlWindow(SDL_Window* window) : window_(window) {}

    bool newContext();

    SDL_Window* window_;
    void* context_ = nullptr;
};

}  // namespace platform
