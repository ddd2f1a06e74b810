/*
 * Carries out the commands of a play script by running the game frame by frame and looking at its
 * visible windows. Expectations go through await(), which repeats a check until it is met or the
 * time is up, and plain waits go through pass(); both advance by frame(), which also fails on new
 * flaws. Commands that touch a named window first let the last touch grow old with restFinger(),
 * then have reach() find a point at rest, and touch it without a frame in between. Times are
 * measured with platform::Clock, not real time, except where await() waits for a server that is
 * not in lockstep.
 */
#include "app/Player.h"

#include <algorithm>
#include <charconv>
#include <chrono>
#include <ostream>
#include <tuple>

#include "app/PlayScript.h"
#include "platform/Clock.h"

namespace app {
namespace {

using platform::Clock;
using Finger = PlayedGame::Finger;
using Window = PlayedGame::Window;

constexpr double DoubleClickSeconds = 0.4;  // a little longer than a double click may take
constexpr double DragSeconds = 0.5;
// How many times in a row reach() has to find a window unmoved after it first saw it there.
constexpr int StillFrames = 3;
// Differs from the default id 0, so that a resting finger and the one that taps or drags stay
// apart.
constexpr int OtherFinger = 1;
// A wait of up to FluentSeconds passes in normal frames. A longer wait passes in longer frames, in
// about SlowFrames of them.
constexpr double FluentSeconds = 10;
constexpr int SlowFrames = 450;

[[noreturn]] void fail(const std::string& why) {
    throw ScriptError(why);
}

// The condition is written as a negation so that it also refuses "nan", for which each comparison
// is false. The upper limit lets callers cast the result to int without overflow; the cast drops
// any fraction.
double number(const std::string& word) {
    double value = 0;
    const char* end = word.data() + word.size();
    const auto [at, error] = std::from_chars(word.data(), end, value);
    if (error != std::errc() || at != end || !(value >= 0 && value < 1e9))
        fail("\"" + word + "\" is not a number");
    return value;
}

std::string quote(const std::string& text) {
    return '"' + text + '"';
}

std::string wordOrNone(const Player::Words& words, size_t index) {
    return index < words.size() ? words[index] : "";
}

std::string notVisible(const Windows& visible) {
    return "it is not visible; the screen has " + listDialogs(visible);
}

std::string notShown(const Windows& visible) {
    return "the screen shows " + listTexts(visible);
}

// Leaves out the text, so a window with a running countdown can still count as being at rest.
bool isSamePlace(const Window& a, const Window& b) {
    return std::tie(a.name, a.x, a.y, a.width, a.height) ==
           std::tie(b.name, b.x, b.y, b.width, b.height);
}

}  // namespace

// Judges each flaw once, by the texts allowed at that moment, since takeFlaws() returns just what
// is new. The asterisks let an allowed text stand anywhere in the flaw.
void Player::checkFlaws() {
    std::string found;
    for (const std::string& flaw : game_.takeFlaws()) {
        const auto names = [&](const std::string& text) { return matches('*' + text + '*', flaw); };
        if (std::none_of(allowed_.begin(), allowed_.end(), names))
            found += (found.empty() ? "" : "\n  and ") + flaw;
    }
    if (!found.empty()) fail(found);
}

void Player::frame() {
    game_.frame();
    checkFlaws();
}

// Does nothing for zero or negative times, which restFinger() and pictures() rely on. For an hour,
// each frame gets (3600 - 10) / 450, or about 8 s, of additional delay. The minimum with the time
// left keeps the last delay from going past the end.
void Player::pass(double seconds) {
    const double end = Clock::seconds() + seconds;
    while (Clock::seconds() < end) {
        if (seconds > FluentSeconds)
            game_.delay(std::min((seconds - FluentSeconds) / SlowFrames, end - Clock::seconds()));
        frame();
    }
}

// Without a screen, the game runs faster than a server with a clock of its own. A wait for such a
// server fails only after the same time has passed in reality.
void Player::await(const std::string& expected, const Check& check, double seconds) {
    using RealClock = std::chrono::steady_clock;
    const double end = Clock::seconds() + seconds;
    const auto realEnd = RealClock::now() + std::chrono::duration<double>(seconds);
    // The check returns what is there instead, or an empty text when it is met. It runs before the
    // first frame, so a condition that already holds costs no time, and before the test of the
    // time, so the last frame still counts.
    for (;; frame()) {
        const std::string instead = check(game_.visibleWindows());
        if (instead.empty()) return;
        if (Clock::seconds() >= end && (game_.isInLockstep() || RealClock::now() >= realEnd))
            fail("expected " + expected + ", but " + instead);
    }
}

void Player::until(const Words& words) {
    const auto check = [&](const Windows& visible) {
        return named(visible, words[0]).empty() ? notVisible(visible) : "";
    };
    await(words[0], check, words.size() > 1 ? number(words[1]) : PatienceSeconds);
}

void Player::gone(const Words& words) {
    const auto check = [&](const Windows& visible) {
        return named(visible, words[0]).empty() ? "" : "it is visible";
    };
    await(words[0] + " to go", check, words.size() > 1 ? number(words[1]) : PatienceSeconds);
}

void Player::expect(const Words& words) {
    const std::string text = wordOrNone(words, 1);
    await(words[0] + " to show " + quote(text), [&](const Windows& visible) {
        const Windows windows = named(visible, words[0]);
        if (windows.empty()) return notVisible(visible);
        return showing(windows, text).empty() ? "it shows " + listTexts(windows) : "";
    });
}

// Also met when no window of that name is visible. It ends at the first look without the text, so
// it does not notice a text that appears later.
void Player::expectNot(const Words& words) {
    await(words[0] + " not to show " + quote(words[1]), [&](const Windows& visible) {
        const Windows windows = showing(named(visible, words[0]), words[1]);
        return windows.empty() ? "" : windows[0].name + " shows " + listTexts({windows[0]});
    });
}

void Player::expectProperty(const Words& words) {
    const std::string value = wordOrNone(words, 2);
    await(words[1] + " of " + words[0] + " to be " + quote(value), [&](const Windows& visible) {
        const Windows windows = named(visible, words[0]);
        if (windows.empty()) return notVisible(visible);
        // Asks for the name of the window found, since words[0] may contain an asterisk. Only the
        // first match is looked at. A property that does not exist ends the wait at once.
        const auto found = game_.property(windows[0].name, words[1]);
        if (!found) fail(words[0] + " has no property " + words[1]);
        return matches(value, *found) ? "" : "it is " + quote(*found);
    });
}

// A tip vanishes soon, so the last one is remembered for the text of the failure.
void Player::tip(const Words& words) {
    Windows last;
    await("the tip " + quote(words[0]), [&](const Windows& visible) {
        const Windows tips = floatingTips(visible);
        if (!tips.empty()) last = tips;
        return showing(tips, words[0]).empty() ? "there came " + listTexts(last) : "";
    });
}

void Player::keyboard(const Words& words) {
    const bool isUp = words[0] == "up";
    // Checked before the wait, so that a misspelt word fails at once and not as a keyboard that
    // never came.
    if (!isUp && words[0] != "down") fail("the keyboard is up or down");
    await("the keyboard to be " + words[0], [&](const Windows&) {
        return game_.isKeyboardShown() == isUp ? "" : isUp ? "it is down" : "it is up";
    });
}

void Player::type(const Words& words) {
    // The game accepts typing only while the keyboard is shown, so this is skipped otherwise.
    if (game_.isKeyboardShown()) game_.type(words[0]);
}

void Player::back(const Words&) {
    if (game_.isKeyboardShown()) game_.deleteBackward();
}

void Player::wait(const Words& words) {
    pass(number(words[0]) / 1000);
}

void Player::frames(const Words& words) {
    for (auto left = static_cast<int>(number(words[0])); left > 0; --left) frame();
}

// Returns the middle of the first window that `search` finds, once it is at rest and nothing
// covers it. The search runs anew for each frame, so the target may appear, move or be replaced
// meanwhile. The caller has to touch the point before another frame runs, or it may be out of
// date.
Player::Point Player::reach(const std::string& what, const Search& search, Listing instead) {
    Window last;
    int still = 0;
    await("to reach " + what, [&](const Windows& visible) -> std::string {
        const Windows found = search(visible);
        // Another window in first place, or the same one moved or resized, starts the count again.
        still = !found.empty() && isSamePlace(found[0], last) ? still + 1 : 0;
        if (found.empty()) return instead(visible);
        last = found[0];
        // If this moves the window, the next look sees another place and resets `still`, so
        // scrolling has to settle too.
        game_.scrollIntoView(last.name);
        if (still < StillFrames) return "it does not stop moving";
        const std::string obstacle = game_.obstacle(last.name);
        return obstacle.empty() ? "" : "it " + obstacle;
    });
    return {last.x + last.width / 2, last.y + last.height / 2};
}

Player::Point Player::reach(const std::string& name) {
    return reach(
        name, [&](const Windows& visible) { return named(visible, name); }, notVisible);
}

void Player::restFinger() {
    // If the last touch ended at 12.0 s and it is now 12.1 s, this passes 0.3 s. After a longer
    // pause the result is negative and no frame runs.
    if (lastTouch_) pass(*lastTouch_ + DoubleClickSeconds - Clock::seconds());
}

// Puts the finger down, runs at least one frame even for zero seconds, and ends the touch at `to`.
// For a drag from x = 100 to 300 in 0.5 s, the finger is at 200 after 0.25 s. `way` becomes
// exactly 1 at last, so the final move reaches the goal.
void Player::moveFinger(Point from, Point to, double seconds, Finger end) {
    const double start = Clock::seconds();
    const bool moves = from.x != to.x || from.y != to.y;
    game_.touch(Finger::Down, from.x, from.y);
    for (float way = 0; way < 1;) {
        frame();
        const double passed = Clock::seconds() - start;
        way = passed < seconds ? static_cast<float>(passed / seconds) : 1;
        // A finger that stays in place sends no moves, so a hold is just a press and its end.
        if (moves)
            game_.touch(Finger::Moved, from.x + (to.x - from.x) * way,
                        from.y + (to.y - from.y) * way);
    }
    game_.touch(end, to.x, to.y);
    // Noted for restFinger(). The frame after it lets the game handle the end of the touch before
    // the next command.
    lastTouch_ = Clock::seconds();
    frame();
}

Player::Point Player::point(const Words& words, size_t first) {
    return {static_cast<float>(number(words[first])), static_cast<float>(number(words[first + 1]))};
}

void Player::tap(const Words& words) {
    // Points skip restFinger(), so two such taps in a row can make a double click.
    if (words.size() == 2) return click(point(words, 0));
    restFinger();
    click(reach(words[0]));
}

// When several windows show the text, taps the last one in the tree of windows, which is usually in
// front.
void Player::tapText(const Words& words) {
    const auto search = [&](const Windows& visible) {
        const Windows found = showing(visible, words[0]);
        // Reversed, because reach() takes the first window of the list.
        return Windows(found.rbegin(), found.rend());
    };
    restFinger();
    click(reach(quote(words[0]), search, notShown));
}

void Player::tapRow(const Words& words) {
    const auto search = [&](const Windows& all) { return namedInRow(all, words[0], words[1]); };
    restFinger();
    click(reach(words[0] + " in the row of " + quote(words[1]), search, notShown));
}

void Player::doubleTap(const Words& words) {
    restFinger();
    // Found once for both clicks: another reach() would run several frames between them, and
    // restFinger() would part them on purpose.
    const Point middle = reach(words[0]);
    click(middle);
    click(middle);
}

void Player::hold(const Words& words) {
    if (words.size() == 2) restFinger();
    // With a point there are three words; the seconds come last in both forms.
    const Point at = words.size() == 2 ? reach(words[0]) : point(words, 0);
    moveFinger(at, at, number(words.back()));
}

void Player::drag(const Words& words) {
    // The command table lets two to five words through, but four fit neither form.
    if (words.size() == 4) fail("drag needs more");
    if (words.size() == 5) return moveFinger(point(words, 0), point(words, 2), number(words[4]));
    restFinger();
    // Brings the goal into view first and the start last, so that the start is fresh when the
    // finger goes down. Reaching the start may scroll the goal away from where it was, so its
    // place is read again below.
    reach(words[1]);
    const Point from = reach(words[0]);
    const Windows goals = named(game_.visibleWindows(), words[1]);
    if (goals.empty()) fail(words[1] + " has gone before the drag");
    const Window& goal = goals[0];
    moveFinger(from, {goal.x + goal.width / 2, goal.y + goal.height / 2},
               words.size() == 3 ? number(words[2]) : DragSeconds);
}

void Player::cancel(const Words& words) {
    constexpr double Seconds = 0.2;
    if (words.size() == 1) restFinger();
    const Point at = words.size() == 1 ? reach(words[0]) : point(words, 0);
    moveFinger(at, at, Seconds, Finger::Cancelled);
}

void Player::rest(const Words& words) {
    // Kept so that lift() raises the finger where it went down. Neither command changes
    // `lastTouch_`.
    resting_ = point(words, 0);
    game_.touch(Finger::Down, resting_.x, resting_.y, OtherFinger);
    frame();
}

void Player::lift(const Words&) {
    game_.touch(Finger::Up, resting_.x, resting_.y, OtherFinger);
    frame();
}

void Player::text(const Words& words) {
    until(words);
    for (const Window& window : named(game_.visibleWindows(), words[0]))
        output_ << window.text << std::endl;
}

void Player::windows(const Words&) {
    for (Window& window : game_.visibleWindows()) {
        // Keeps each window on one line of output; this changes only the returned copy.
        std::replace(window.text.begin(), window.text.end(), '\n', ' ');
        output_ << std::string(window.depth * 2, ' ') << window.name << "  " << window.type << "  "
                << window.x << ',' << window.y << ' ' << window.width << 'x' << window.height
                << "  " << window.text << '\n';
    }
    output_.flush();
}

void Player::picture(const Words& words) {
    if (!game_.savePicture(words[0])) fail("cannot save " + words[0]);
}

void Player::pictures(const Words& words) {
    const auto count = static_cast<int>(number(words[1]));
    const double start = Clock::seconds(), apart = number(words[2]) / 1000;
    for (int i = 1; i <= count; ++i) {
        // Each time is counted from the start, so delays do not add up: at 100 ms, the third frame
        // is due 0.2 s after the start. A frame that is already late is saved without waiting.
        pass(start + (i - 1) * apart - Clock::seconds());
        const std::string file = words[0] + (i < 10 ? "-0" : "-") + std::to_string(i) + ".png";
        if (!game_.saveFrame(file)) fail("cannot save " + file);
    }
}

void Player::loseContext(const Words&) {
    if (!game_.loseContext()) fail("no new GL context");
}

void Player::surface(const Words& words) {
    const auto side = [&](size_t index) { return static_cast<int>(number(words[index])); };
    if (!game_.changeSurface(side(0), side(1))) fail("no such surface");
}

void Player::exit(const Words& words) {
    game_.exit(static_cast<int>(number(words[0])));
}

void Player::loseConnection(const Words&) {
    if (!game_.loseConnection()) fail("there is no connection");
}

}  // namespace app
