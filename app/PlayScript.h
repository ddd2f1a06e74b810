// A play script drives the program as a player does, and checks what the screen shows. Each line is
// a command; # begins a comment. `scripts/play NAME` runs demo/scripts/NAME.play as a test.
//
// The head
//     account NAME                  the player's account; without this line, a guest. The option
//                                   --account overrides it
//     include FILE                  the lines of another script, such as common/enter.play
//     allow TEXT                    ignores flaws that contain this text, from here on (see below)
//
// Waiting and expecting. Each expectation waits until it is met. It fails after SECONDS of game
// time, or after 20 s when there is no such number.
//     until NAME [SECONDS]          the window is visible
//     gone NAME [SECONDS]           the window is not visible
//     expect NAME TEXT              the window shows the text; rich edit boxes too
//     expect-not NAME TEXT          no visible window of that name shows the text
//     expect-property NAME PROPERTY TEXT      such as Disabled True, or Image *image:gold
//     tip TEXT                      a floating tip shows the text
//     show NAME                     the window is scrolled into view, at rest, and not covered
//     keyboard up | keyboard down   the soft keyboard is shown, or is hidden
//     wait MILLISECONDS             lets time pass, for the demo's server too. With --headless,
//                                   even hours pass quickly
//     frames N                      lets N frames pass
//
// Touching. Commands that name a window first wait until the touch cannot make a double click with
// the last one. Then they do what `show` does, and touch the window's middle. Commands with a point
// touch it at once, whatever is there.
//     tap NAME | tap X Y            taps the first window of that name
//     tap-text TEXT                 taps the last window that shows the text, which is usually in
//                                   front
//     tap-row NAME TEXT             taps the window of that name whose row shows the text:
//                                   tap-row *mail/open A gift from Ada
//     double-tap NAME
//     hold NAME SECONDS | hold X Y SECONDS
//     drag NAME NAME [SECONDS] | drag X1 Y1 X2 Y2 SECONDS
//     cancel NAME | cancel X Y      a touch that the system cancels, as when a call comes in
//     rest X Y                      puts another finger down there, until "lift"
//     lift
//     type TEXT                     types into the edit box that has the keyboard. Nothing happens
//                                   while the keyboard is hidden
//     enter                         the keyboard's return key
//     back                          deletes the character before the cursor
//
// Looking
//     text NAME                     prints a window's text
//     windows                       prints the visible windows: name, type, rectangle, text
//     picture FILE.png              saves a picture of the screen, once everything has loaded
//     pictures NAME COUNT MILLISECONDS        saves frames as they come, at this interval, as
//                                   NAME-01.png and so on
//
// Mishaps, and the end
//     background, foreground        leaves the program, and comes back. The background has no GL
//                                   context and no soft keyboard
//     lose-context                  takes away the GL context, as a phone may at any time
//     surface WIDTH HEIGHT          replaces the surface by one of this size in pixels, as when a
//                                   phone unfolds; the GL context stays
//     close-keyboard                hides the keyboard, as the Back key does; the game is not told
//     lose-connection               ends the connection to the server, as a network may
//     quit                          ends the script
//     exit CODE                     ends the process while the game runs, as Java does
//
// A TEXT is the rest of the line. An expected TEXT is compared with the whole text of a window,
// without markup, or with the whole value of a property. Line breaks and runs of blanks count as
// one blank. In a NAME or an expected TEXT, * matches anything. Points are in logic coordinates,
// which are 640 x 960 on every screen.
//
// On the demo's resources a script has a server and settings of its own. Its frames run in step
// with that server, so with --headless it plays the same way each time. Such a script also fails
// for every flaw that it does not allow: an error that the game or the server catches and logs; a
// file, layout, window, image, effect, sound or table record that is missing; a text that wraps
// inside a word, is cut off or still shows a placeholder. With --delay the server's messages take
// some time, as on a phone, and each script has to pass then too.
#pragma once

#include <filesystem>
#include <iosfwd>
#include <stdexcept>
#include <string>
#include <vector>

#include "app/PlayedGame.h"

namespace app {

class Player;

// Says why a script failed. readScript() and play() put the place of the line in front of the
// reason.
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
    std::vector<Line> lines;  // includes the lines of included scripts
};

// `file` is the path of the script. Included files are looked for beside the script that includes
// them, or in the working folder if `file` is empty. These functions throw ScriptError when the
// script is wrong or fails.
PlayScript readScript(std::istream& text, const std::filesystem::path& file = {});
void play(const PlayScript& script, PlayedGame& game, std::ostream& output);
// `allow` commands of scripts that this player has played before still hold.
void play(const PlayScript& script, Player& player);

inline void play(std::istream& text, PlayedGame& game, std::ostream& output) {
    play(readScript(text), game, output);
}

}  // namespace app
