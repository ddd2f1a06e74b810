#pragma once

#include <optional>
#include <string>
#include <vector>

#include "platform/WindowInput.h"

namespace app {

// The game as a play script sees it. Points are in logic coordinates.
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
        int depth = 0;  // in the tree of windows
    };
    using Finger = platform::Finger;

    virtual ~PlayedGame() = default;

    // One frame; platform::Clock goes on by its time.
    virtual void frame() = 0;
    // So much later comes the next one.
    virtual void delay(double seconds) = 0;
    // False while its server lives by another clock than platform::Clock.
    virtual bool isInLockstep() = 0;
    // What has gone wrong since the last call without stopping the game.
    virtual std::vector<std::string> takeFlaws() = 0;

    // Parents stand before their children.
    virtual std::vector<Window> visibleWindows() = 0;
    // These three take the name of a window that is there.
    virtual std::optional<std::string> property(const std::string& window,
                                                const std::string& name) = 0;
    virtual void scrollIntoView(const std::string& window) = 0;
    // Why a touch of its middle would not reach it, as "is covered by ..."; empty when it would.
    virtual std::string obstacle(const std::string& window) = 0;

    // A second finger has another id.
    virtual void touch(Finger finger, float x, float y, int id = 0) = 0;
    // For these two the soft keyboard has to be there.
    virtual void type(const std::string& text) = 0;
    virtual void deleteBackward() = 0;
    virtual bool isKeyboardShown() = 0;
    virtual void closeKeyboard() = 0;  // without the game's doing

    virtual bool savePicture(const std::string& file) = 0;
    virtual void enterBackground() = 0;
    virtual void enterForeground() = 0;
    virtual bool loseContext() = 0;
    virtual bool changeSurface(int width, int height) = 0;
    virtual bool loseConnection() = 0;
    virtual void exit(int code) = 0;  // the process, in the middle of a frame
};

}  // namespace app
