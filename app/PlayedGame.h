#pragma once

#include <optional>
#include <string>
#include <vector>

#include "platform/WindowInput.h"

namespace app {

// The game as a play script sees it. Points are in logic coordinates, which are 640 x 960 on every
// screen.
class PlayedGame {
public:
    struct Window {
        std::string name;
        std::string type;
        std::string text;  // as the player reads it, without markup
        float x = 0;
        float y = 0;
        float width = 0;
        float height = 0;
        int depth = 0;  // level in the tree of windows
    };
    using Finger = platform::Finger;

    virtual ~PlayedGame() = default;

    // Runs one frame. Meanwhile platform::Clock advances by the frame's time.
    virtual void frame() = 0;
    // Lets this much more time pass before the next frame().
    virtual void delay(double seconds) = 0;
    // Whether the server's time follows platform::Clock.
    virtual bool isInLockstep() = 0;
    // Flaws since the last call: errors that did not stop the game, missing resources, and texts
    // that do not fit.
    virtual std::vector<std::string> takeFlaws() = 0;

    // Parents stand before their children.
    virtual std::vector<Window> visibleWindows() = 0;
    // The next three functions need the name of an existing window.
    virtual std::optional<std::string> property(const std::string& window,
                                                const std::string& name) = 0;
    virtual void scrollIntoView(const std::string& window) = 0;
    // What keeps a touch of the window's middle from reaching the window, such as "is covered by
    // ..."; empty when nothing does.
    virtual std::string obstacle(const std::string& window) = 0;

    // Each finger on the screen has an id of its own.
    virtual void touch(Finger finger, float x, float y, int id = 0) = 0;
    // Call type() and deleteBackward() only while the soft keyboard is shown.
    virtual void type(const std::string& text) = 0;
    virtual void deleteBackward() = 0;
    virtual bool isKeyboardShown() = 0;
    virtual void closeKeyboard() = 0;  // as the Back key does, without telling the game

    // Saves a picture of the screen, with all that is still loading.
    virtual bool savePicture(const std::string& file) = 0;
    // Runs one frame, and saves it as the player sees it.
    virtual bool saveFrame(const std::string& file) = 0;
    virtual void enterBackground() = 0;
    virtual void enterForeground() = 0;
    virtual bool loseContext() = 0;
    virtual bool changeSurface(int width, int height) = 0;
    virtual bool loseConnection() = 0;
    virtual void exit(int code) = 0;  // ends the process while frames still run
};

}  // namespace app
