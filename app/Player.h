#pragma once

#include <functional>
#include <iosfwd>
#include <optional>
#include <string>
#include <vector>

#include "app/PlayedGame.h"
#include "app/WindowSearch.h"

namespace app {

// Carries out the commands of a play script, which PlayScript.h describes. The caller passes as
// many words as the command takes. A command that fails throws ScriptError.
class Player {
public:
    using Words = std::vector<std::string>;

    Player(PlayedGame& game, std::ostream& output) : game_(game), output_(output) {}

    void allow(const Words& words) { allowed_.push_back(words[0]); }

    void until(const Words& words);
    void gone(const Words& words);
    void expect(const Words& words);
    void expectNot(const Words& words);
    void expectProperty(const Words& words);
    void tip(const Words& words);
    void show(const Words& words) { reach(words[0]); }
    void keyboard(const Words& words);
    void wait(const Words& words);
    void frames(const Words& words);

    void tap(const Words& words);
    void tapText(const Words& words);
    void tapRow(const Words& words);
    void doubleTap(const Words& words);
    void hold(const Words& words);
    void drag(const Words& words);
    void cancel(const Words& words);
    void rest(const Words& words);
    void lift(const Words&);
    void type(const Words& words);
    void enter(const Words&) { type({"\n"}); }
    void back(const Words&);

    void text(const Words& words);
    void windows(const Words&);
    void picture(const Words& words);
    void pictures(const Words& words);

    void background(const Words&) { game_.enterBackground(); }
    void foreground(const Words&) { game_.enterForeground(); }
    void loseContext(const Words&);
    void surface(const Words& words);
    void closeKeyboard(const Words&) { game_.closeKeyboard(); }
    void loseConnection(const Words&);
    void quit(const Words&) { hasQuit_ = true; }
    void exit(const Words& words);

    void checkFlaws();
    bool hasQuit() const { return hasQuit_; }

private:
    struct Point {
        float x;
        float y;
    };
    // Returns what the screen shows instead of what is expected; empty once the expectation is met.
    using Check = std::function<std::string(const Windows& visible)>;
    using Search = std::function<Windows(const Windows& visible)>;
    using Listing = std::string (*)(const Windows& visible);

    static constexpr double PatienceSeconds = 20;

    void frame();
    void pass(double seconds);
    void await(const std::string& expected, const Check& check, double seconds = PatienceSeconds);
    // Waits until the first window that the search finds can be touched, and returns its middle.
    Point reach(const std::string& what, const Search& search, Listing instead);
    Point reach(const std::string& name);
    void restFinger();
    void moveFinger(Point from, Point to, double seconds,
                    PlayedGame::Finger end = PlayedGame::Finger::Up);
    void click(Point point) { moveFinger(point, point, 0); }
    static Point point(const Words& words, size_t first);

    PlayedGame& game_;
    std::ostream& output_;
    std::vector<std::string> allowed_;
    Point resting_{};                  // where the command `rest` has put its finger
    std::optional<double> lastTouch_;  // in seconds of platform::Clock
    bool hasQuit_ = false;
};

}  // namespace app
