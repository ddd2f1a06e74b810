// Play scripts drive the program as a player does, and say what they expect to read: one command a
// line, # begins a comment. Each script in demo/scripts/ is a test; `scripts/play NAME` plays one.
//
// The head
//     account NAME                  who plays; a guest without it. --account goes before it
//     include FILE                  the lines of another script, such as common/enter.play
//     allow TEXT                    from here on, a flaw that holds this text is none (see below)
//
// Waiting and expecting. Each waits until it is so, and fails after 20 s of the game's time.
//     until NAME [SECONDS]          the window is visible
//     gone NAME [SECONDS]           it is not
//     expect NAME TEXT              it shows the text; rich edit boxes too
//     expect-not NAME TEXT          no visible window of that name shows it
//     expect-property NAME PROPERTY TEXT      such as Disabled True, or Image *image:gold
//     tip TEXT                      a floating tip shows it
//     show NAME                     it is scrolled into view, stands still, and is not covered
//     keyboard up | keyboard down   the soft keyboard is there, or is not
//     wait MILLISECONDS             time passes, the server's too; hours take a moment
//     frames N                      lets N frames pass
//
// Touching. A window is touched in its middle, after what `show` does, and so long after the last
// touch that the two are no double click. A point is touched at once, whatever is there.
//     tap NAME | tap X Y
//     tap-text TEXT                 the window that shows the text
//     tap-row NAME TEXT             of the windows of that name, the one whose row shows the text:
//                                   tap-row *mail/open A gift from Ada
//     double-tap NAME
//     hold NAME SECONDS | hold X Y SECONDS
//     drag NAME NAME [SECONDS] | drag X1 Y1 X2 Y2 SECONDS
//     cancel NAME | cancel X Y      a touch that the system takes away, as for a call
//     rest X Y                      another finger goes down there, and stays until "lift"
//     lift
//     type TEXT                     types into the edit box that has the keyboard. While that is
//                                   down there are no keys, and nothing happens
//     enter                         the keyboard's return key
//     back                          deletes the character before the cursor
//
// Looking
//     text NAME                     prints a window's text
//     windows                       prints the visible windows: name, type, rectangle, text
//     picture FILE.png              saves what is on the screen
//     pictures NAME COUNT MILLISECONDS        a series, NAME-01.png and so on, so far apart
//
// Mishaps, and the end
//     background, foreground        leaves the program, and comes back; meanwhile there is no GL
//                                   context, and the soft keyboard has gone
//     lose-context                  takes away the GL context, as a phone may at any time
//     surface WIDTH HEIGHT          another surface, in pixels, as when a phone unfolds; the GL
//                                   context stays
//     close-keyboard                as the Back key does, of which the game does not hear
//     lose-connection               ends the connection to the server, as a network may
//     quit                          ends the script
//     exit CODE                     ends the process while the game runs, as Java does
//
// A TEXT is the rest of the line. What is expected is the whole text of a window, without markup,
// with one blank for each line break or run of blanks. In a NAME or an expected TEXT, * stands for
// anything. Points are in logic coordinates, 640 x 960 whatever the screen.
//
// On the demo's resources a script has a server and settings of its own, and its frames go in step
// with that server, so it plays the same way each time. There it also fails for every flaw: an
// error that the game or the server catches and logs; a file, layout, window, image, effect, sound
// or table record that is missing; a text that wraps inside a word. With --delay the server's
// messages are on their way for some time, as on a phone, and each script holds on such a line too.
#pragma once

#include <filesystem>
#include <iosfwd>
#include <stdexcept>
#include <string>
#include <vector>

#include "app/PlayedGame.h"

namespace app {

class Player;

// Says which line of the script failed, what it expected and what stood there.
struct ScriptError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

struct PlayScript {
    struct Line {
        std::string place;  // "mail.play, line 7"
        std::string command;
        std::vector<std::string> words;
    };

    std::string account;
    std::vector<Line> lines;  // with those that it includes
};

// Includes are looked for beside the file, if it has one. These throw ScriptError.
PlayScript readScript(std::istream& text, const std::filesystem::path& file = {});
void play(const PlayScript& script, PlayedGame& game, std::ostream& output);
void play(const PlayScript& script, Player& player);  // who has played before

inline void play(std::istream& text, PlayedGame& game, std::ostream& output) {
    play(readScript(text), game, output);
}

}  // namespace app
