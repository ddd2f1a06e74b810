#include "app/PlayScript.h"

#include <algorithm>
#include <charconv>
#include <chrono>
#include <istream>
#include <map>
#include <optional>
#include <ostream>
#include <sstream>

#include "platform/Clock.h"

namespace app {
namespace {

using Words = std::vector<std::string>;
using Finger = PlayedGame::Finger;
using Window = PlayedGame::Window;

constexpr double PatienceSeconds = 10;

// Why a command failed; play() adds the line.
[[noreturn]] void fail(const std::string& why) {
    throw ScriptError(why);
}

double number(const std::string& word) {
    double value = 0;
    const char* end = word.data() + word.size();
    const auto [at, error] = std::from_chars(word.data(), end, value);
    if (error != std::errc() || at != end || !(value >= 0 && value < 1e6))
        fail("\"" + word + "\" is not a number");
    return value;
}

class Player {
public:
    Player(PlayedGame& game, std::ostream& output) : game_(game), output_(output) {}

    void frames(const Words& words) {
        for (auto left = static_cast<int>(number(words[0])); left > 0; --left) game_.frame();
    }
    void until(const Words& words) { waitFor(words, true); }
    void gone(const Words& words) { waitFor(words, false); }

    void tap(const Words& words) {
        float x = 0, y = 0;
        if (words.size() == 2) {
            x = point(words[0]);
            y = point(words[1]);
        } else {
            const Window window = visible(words[0]);
            x = window.x + window.width / 2;
            y = window.y + window.height / 2;
        }
        moveFinger(x, y, x, y, 0);
    }
    void hold(const Words& words) {
        moveFinger(point(words[0]), point(words[1]), point(words[0]), point(words[1]),
                   number(words[2]));
    }
    void drag(const Words& words) {
        moveFinger(point(words[0]), point(words[1]), point(words[2]), point(words[3]),
                   number(words[4]));
    }
    void type(const Words& words) { game_.type(words[0]); }
    void back(const Words&) { game_.deleteBackward(); }

    void text(const Words& words) { output_ << visible(words[0]).text << std::endl; }
    void windows(const Words&) {
        for (const Window& window : game_.visibleWindows())
            output_ << std::string(window.depth * 2, ' ') << window.name << "  " << window.type
                    << "  " << window.x << ',' << window.y << ' ' << window.width << 'x'
                    << window.height << "  " << window.text << '\n';
        output_.flush();
    }
    void picture(const Words& words) {
        if (!game_.savePicture(words[0])) fail("cannot save " + words[0]);
    }

    void background(const Words&) { game_.enterBackground(); }
    void foreground(const Words&) { game_.enterForeground(); }
    void loseContext(const Words&) {
        if (!game_.loseContext()) fail("no new GL context");
    }
    void loseConnection(const Words&) {
        if (!game_.loseConnection()) fail("there is no connection");
    }
    void quit(const Words&) { hasQuit_ = true; }

    bool hasQuit() const { return hasQuit_; }

private:
    static float point(const std::string& word) { return static_cast<float>(number(word)); }

    std::optional<Window> find(const std::string& name) {
        for (Window& window : game_.visibleWindows())
            if (window.name == name) return std::move(window);
        return std::nullopt;
    }
    Window visible(const std::string& name) {
        if (auto window = find(name)) return *std::move(window);
        fail("no window " + name + " is visible");
    }

    // Without a screen the game's clock runs ahead of files and servers, so real time has to pass
    // as well before the wait is given up.
    void waitFor(const Words& words, bool visible) {
        const double seconds = words.size() > 1 ? number(words[1]) : PatienceSeconds;
        const double end = platform::Clock::seconds() + seconds;
        const auto realEnd =
            std::chrono::steady_clock::now() + std::chrono::duration<double>(seconds);
        while (find(words[0]).has_value() != visible) {
            if (platform::Clock::seconds() >= end && std::chrono::steady_clock::now() >= realEnd)
                fail("window " + words[0] + (visible ? " did not come" : " did not go"));
            game_.frame();
        }
    }

    void moveFinger(float fromX, float fromY, float toX, float toY, double seconds) {
        const double start = platform::Clock::seconds();
        const bool moves = fromX != toX || fromY != toY;
        game_.touch(Finger::Down, fromX, fromY);
        for (float way = 0; way < 1;) {
            game_.frame();
            const double passed = platform::Clock::seconds() - start;
            way = passed < seconds ? static_cast<float>(passed / seconds) : 1;
            if (moves)
                game_.touch(Finger::Moved, fromX + (toX - fromX) * way,
                            fromY + (toY - fromY) * way);
        }
        game_.touch(Finger::Up, toX, toY);
        game_.frame();
    }

    PlayedGame& game_;
    std::ostream& output_;
    bool hasQuit_ = false;
};

struct Command {
    size_t fewestWords;
    size_t mostWords;
    void (Player::*run)(const Words&);
    bool takesRest = false;  // its one word is the rest of the line, with its blanks
};

const std::map<std::string, Command> Commands = {
    {"frames", {1, 1, &Player::frames}},
    {"until", {1, 2, &Player::until}},
    {"gone", {1, 2, &Player::gone}},
    {"tap", {1, 2, &Player::tap}},
    {"hold", {3, 3, &Player::hold}},
    {"drag", {5, 5, &Player::drag}},
    {"type", {1, 1, &Player::type, true}},
    {"back", {0, 0, &Player::back}},
    {"text", {1, 1, &Player::text}},
    {"windows", {0, 0, &Player::windows}},
    {"picture", {1, 1, &Player::picture, true}},
    {"background", {0, 0, &Player::background}},
    {"foreground", {0, 0, &Player::foreground}},
    {"lose-context", {0, 0, &Player::loseContext}},
    {"lose-connection", {0, 0, &Player::loseConnection}},
    {"quit", {0, 0, &Player::quit}},
};

struct Line {
    int number;
    const Command* command;
    Words words;
};

Words splitWords(std::istream& line, const Command& command) {
    Words words;
    std::string word;
    if (command.takesRest) {
        if (std::getline(line >> std::ws, word)) words.push_back(word);
        return words;
    }
    while (line >> word && word[0] != '#') words.push_back(word);
    return words;
}

// Nothing for an empty line or a comment.
std::optional<Line> readLine(const std::string& text, int number) {
    std::istringstream line(text);
    std::string name;
    if (!(line >> name) || name[0] == '#') return std::nullopt;

    const auto found = Commands.find(name);
    if (found == Commands.end()) fail("there is no command \"" + name + "\"");
    const Command& command = found->second;
    Words words = splitWords(line, command);
    if (words.size() < command.fewestWords) fail(name + " needs more");
    if (words.size() > command.mostWords) fail(name + " takes less");
    return Line{number, &command, std::move(words)};
}

// Adds the line to what fails in it.
template <class Work> auto inLine(int number, Work work) {
    try {
        return work();
    } catch (const ScriptError& error) {
        throw ScriptError("line " + std::to_string(number) + ": " + error.what());
    }
}

}  // namespace

void play(std::istream& script, PlayedGame& game, std::ostream& output) {
    std::vector<Line> lines;
    std::string text;
    for (int number = 1; std::getline(script, text); ++number)
        if (auto line = inLine(number, [&] { return readLine(text, number); }))
            lines.push_back(*std::move(line));

    Player player(game, output);
    for (const Line& line : lines) {
        inLine(line.number, [&] { (player.*line.command->run)(line.words); });
        if (player.hasQuit()) return;
    }
}

}  // namespace app
