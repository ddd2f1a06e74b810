// Play scripts drive the program as a player does: one command a line, # begins a comment.
//
//     frames N                      lets N frames pass
//     until NAME [SECONDS]          waits until a window of that name is visible; 10 s at most
//     gone NAME [SECONDS]           waits until there is none
//     tap NAME | tap X Y            touches a window's middle, or a point
//     hold X Y SECONDS              touches for some time
//     drag X1 Y1 X2 Y2 SECONDS      moves a finger
//     type TEXT                     types into the edit box that has the keyboard
//     back                          deletes the character before the cursor
//     text NAME                     prints a window's text
//     windows                       prints the visible windows: name, type, rectangle, text
//     picture FILE.png              saves what is on the screen
//     background, foreground        leaves the program, and comes back
//     lose-context                  takes away the GL context, as a phone may at any time
//     lose-connection               ends the connection to the server, as a network may
//     quit                          ends the script
//
// Points are in logic coordinates, 640 x 960 whatever the screen.
#pragma once

#include <iosfwd>
#include <stdexcept>
#include <string>
#include <vector>

namespace app {

// The game as a play script sees it.
class PlayedGame {
public:
    struct Window {
        std::string name;
        std::string type;
        std::string text;
        float x = 0;
        float y = 0;
        float width = 0;
        float height = 0;
        int depth = 0;  // in the tree of windows
    };
    enum class Finger { Down, Moved, Up };

    virtual ~PlayedGame() = default;

    // One frame; platform::Clock goes on by its time.
    virtual void frame() = 0;
    // Parents stand before their children.
    virtual std::vector<Window> visibleWindows() = 0;

    virtual void touch(Finger finger, float x, float y) = 0;
    virtual void type(const std::string& text) = 0;
    virtual void deleteBackward() = 0;

    virtual bool savePicture(const std::string& file) = 0;
    virtual void enterBackground() = 0;
    virtual void enterForeground() = 0;
    virtual bool loseContext() = 0;
    virtual bool loseConnection() = 0;
};

// Says which line of the script failed, and why.
struct ScriptError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// Reads the whole script before its first command runs. Throws ScriptError.
void play(std::istream& script, PlayedGame& game, std::ostream& output);

}  // namespace app
