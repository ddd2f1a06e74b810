// Tests play scripts with a fake game, which records touches, typed text and other calls.
#include "app/PlayScript.h"

#include <gtest/gtest.h>

#include <fstream>
#include <sstream>
#include <utility>

#include "platform/Clock.h"
#include "tests/TemporaryFolder.h"

namespace app {
namespace {

// Runs at ten frames a second. From the third frame on there is a login button, until the first
// touch anywhere. With `hasMore` there are also a list of two rows, a tip that comes and goes, a
// button that glides to its place, one that never rests, and one that is covered.
struct FakeGame : PlayedGame {
    // Each frame moves the clock by a tenth of a second and, without `hasMore`, records a dot. The
    // expected strings therefore show how many frames lie between two calls. With `hasMore` the
    // dots are left out, so those expectations do not depend on the number of frames.
    void frame() override {
        clock.advance(0.1);
        ++frames;
        if (!hasMore) done << '.';
    }
    // Passes time without a frame: nothing is recorded and no window moves.
    void delay(double seconds) override { clock.advance(seconds); }
    bool isInLockstep() override { return true; }
    // Hands the flaws over and leaves the list empty, so each is reported once.
    std::vector<std::string> takeFlaws() override { return std::exchange(flaws, {}); }

    std::vector<Window> visibleWindows() override {
        // The fields are name, type, text, x, y, width, height and depth. A parent comes before
        // its children, and the depth sets the indentation when the windows are printed.
        std::vector<Window> windows = {{"root", "DefaultWindow", "", 0, 0, 640, 960, 0}};
        if (frames >= 3 && !touched)
            windows.push_back({"login", "PushButton", "Log in", 100, 200, 50, 20, 1});
        if (!hasMore) return windows;
        // The x position equals the number of frames until it stops at 20, so a tap on this button
        // has to wait and then lands on its centre, 20 + 2 / 2 = 21. The restless button uses the
        // number of frames without a limit and so moves in every frame.
        const auto glide = float(std::min(frames, 20));
        windows.insert(windows.end(), {{"page", "Page", "", 0, 0, 640, 960, 1},
                                       {"gliding", "PushButton", "", glide, 0, 2, 2, 2},
                                       {"restless", "PushButton", "", float(frames), 0, 2, 2, 2},
                                       {"covered", "PushButton", "Gold\n 100", 0, 0, 2, 2, 2},
                                       {"list", "ScrolledContainer", "", 0, 0, 640, 960, 2},
                                       {"0row", "Row", "", 0, 10, 640, 10, 3},
                                       {"0row/name", "Label", "Ada", 0, 10, 2, 2, 4},
                                       {"0row/open", "PushButton", "Open", 50, 10, 2, 2, 4},
                                       {"1row", "Row", "", 0, 20, 640, 10, 3},
                                       {"1row/name", "Label", "Bo", 0, 20, 2, 2, 4},
                                       {"1row/open", "PushButton", "Open", 50, 20, 2, 2, 4}});
        // The tip is there in the fifth frame alone, so a script has to look at every frame to
        // catch it.
        if (frames == 5) windows.push_back({"tip", "Look/MessageTip", "Sold", 0, 0, 2, 2, 1});
        return windows;
    }
    std::optional<std::string> property(const std::string&, const std::string& name) override {
        return name == "Disabled" ? std::optional<std::string>("False") : std::nullopt;
    }
    void scrollIntoView(const std::string&) override {}
    std::string obstacle(const std::string& window) override {
        return window == "covered" ? "is covered by page" : "";
    }

    void touch(Finger finger, float x, float y, int id) override {
        // The letter is picked by the number of the Finger value, so the order of that enumeration
        // matters: down, move, up, cancel. Touches with an id other than 0 get a "2" in front,
        // which tells the second finger from the first.
        done << (id == 0 ? "" : "2") << "dmuc"[static_cast<int>(finger)] << x << ',' << y;
        touched = true;
    }
    void type(const std::string& text) override {
        done << "type<" << text << '>';
        // Two flaws of different kinds, so that a script can allow one of them and still fail on
        // the other.
        if (text == "badly") flaws = {"there is no image a", "there is no sound b"};
    }
    void deleteBackward() override { done << "delete"; }
    // The keyboard is up from the start, so scripts can type at once. After close-keyboard, typing
    // and deleting must no longer reach the game.
    bool isKeyboardShown() override { return hasKeyboard; }
    void closeKeyboard() override { hasKeyboard = false; }
    bool savePicture(const std::string& file) override {
        done << "save<" << file << '>';
        // True unless the path begins with that folder; searching from position 0 backwards looks
        // at the start alone. The attempt is recorded either way.
        return file.rfind("/no/such/folder", 0) != 0;
    }
    bool saveFrame(const std::string& file) override {
        // A frame runs before the picture is saved, which is why the expected strings have a dot
        // right before each save of "pictures".
        frame();
        return savePicture(file);
    }
    void enterBackground() override { done << "background"; }
    void enterForeground() override { done << "foreground"; }
    bool loseContext() override {
        done << "lose";
        return true;
    }
    bool changeSurface(int width, int height) override {
        done << width << 'x' << height;
        return true;
    }
    bool loseConnection() override { return false; }
    void exit(int code) override { done << "exit" << code; }

    platform::ManualClock clock;
    bool hasMore = false;
    int frames = 0;
    bool touched = false;
    bool hasKeyboard = true;
    std::vector<std::string> flaws;
    std::ostringstream done;
};

struct Result {
    std::string done;
    std::string output;
    std::string error;
};

// Plays the script on a new game, so no case sees what another has left. After a ScriptError the
// result still holds what was recorded and printed up to then. Other exceptions are not caught and
// fail the test.
Result play(const std::string& script, bool hasMore = false) {
    FakeGame game;
    game.hasMore = hasMore;
    std::istringstream input(script);
    std::ostringstream output;
    std::string error;
    try {
        app::play(input, game, output);
    } catch (const ScriptError& failure) {
        error = failure.what();
    }
    return {game.done.str(), output.str(), error};
}

TEST(PlayScript, DrivesTheGame) {
    const struct {
        const char* script;
        // A tap on a window hits its centre: login gives 100 + 50 / 2 = 125 and 200 + 20 / 2 =
        // 210. Times are rounded up to whole frames: a hold of 0.25 seconds takes three. The drag
        // of 0.15 seconds is two thirds done after its first frame, hence 20,40, and the second
        // frame brings it to the end. Pictures 250 milliseconds apart are three frames apart. The
        // text of "type" keeps its "#", while after a command such as "frames" it starts a
        // comment.
        const char* done;
    } cases[] = {
        {"# nothing\n\n  frames 2  # two\n", ".."},
        {"tap login\ngone login", "......d125,210.u125,210."},
        {"tap 1 2.5", "d1,2.5.u1,2.5."},
        {"hold 3 4 0.25", "d3,4...u3,4."},
        {"drag 0 0 30 60 0.15", "d0,0.m20,40.m30,60u30,60."},
        {"cancel 3 4", "d3,4..c3,4."},
        {"rest 3 4\ntap 1 2\nlift", "2d3,4.d1,2.u1,2.2u3,4."},
        {"type  Hello # you\nback\nenter", "type<Hello # you>deletetype<\n>"},
        {"picture a b.png", "save<a b.png>"},
        {"pictures a 2 250", ".save<a-01.png>...save<a-02.png>"},
        {"pictures a 3 90", ".save<a-01.png>.save<a-02.png>.save<a-03.png>"},
        {"close-keyboard\ntype a\nback", ""},
        {"background\nforeground\nlose-context\nquit\nframes 5", "backgroundforegroundlose"},
        {"keyboard up\nclose-keyboard\nkeyboard down\nsurface 8 9\nexit 3", "8x9exit3"},
    };
    for (const auto& test : cases) {
        const Result result = play(test.script);
        EXPECT_EQ(result.done, test.done) << test.script;
        EXPECT_EQ(result.error, "") << test.script;
    }
}

TEST(PlayScript, FindsWhatItMeans) {
    const struct {
        const char* script;
        // Stays empty for scripts that only look. Both rows have a button "Open", and tap-row
        // picks the one whose row shows "Bo": 50 + 2 / 2 = 51 and 20 + 2 / 2 = 21. The text
        // "Gold\n 100" counts as "Gold 100", since a run of white space is taken as one space.
        const char* done = "";
    } cases[] = {
        {"tap gliding", "d21,1u21,1"},
        {"tap-text Bo", "d1,21u1,21"},
        {"tap-row *row/open Bo", "d51,21u51,21"},
        {"drag 0row/name 1row/open 0", "d1,11m51,21u51,21"},
        {"expect login Log in\nexpect covered Gold 100\nexpect * G*0\nexpect page"},
        {"expect-not *row/name Cy\nexpect-property page Disabled False\ntip Sold"},
        {"allow image a\nallow no * b\ntype badly", "type<badly>"},
    };
    for (const auto& test : cases) {
        const Result result = play(test.script, true);
        EXPECT_EQ(result.done, test.done) << test.script;
        EXPECT_EQ(result.error, "") << test.script;
    }
}

TEST(PlayScript, ALongWaitTakesItsTimeInFewFrames) {
    FakeGame game;
    // Read after the game is made, so that both readings come from its manual clock.
    const double start = platform::Clock::seconds();
    std::istringstream script("wait 36000000");
    app::play(script, game, game.done);
    EXPECT_NEAR(platform::Clock::seconds() - start, 36000, 0.2);
    // The wait is given in milliseconds and makes 36000 seconds, which would be 360000 frames at
    // ten a second. Fewer than 500 frames cover less than 50 seconds, so nearly all of the time
    // has to pass through delay().
    EXPECT_LT(game.frames, 500);
}

TEST(PlayScript, PrintsWindows) {
    EXPECT_EQ(play("frames 3\ntext login\nwindows").output,
              "Log in\n"
              "root  DefaultWindow  0,0 640x960  \n"
              "  login  PushButton  100,200 50x20  Log in\n");
}

TEST(PlayScript, SaysWhichLineFailedAndWhy) {
    const struct {
        const char* script;
        const char* error;
        // What the game recorded before the failure. Some scripts are refused before they begin, so
        // not even their first line is recorded.
        const char* done = "";
    } cases[] = {
        {"back\n\njump 3", "line 3: there is no command \"jump\""},
        {"back\ntap 1 2 3", "line 2: tap takes less"},
        {"back\ndrag 1", "line 2: drag needs more"},
        {"back\nhold 1 x 3", "line 2: \"x\" is not a number", "delete"},
        {"frames -1", "line 1: \"-1\" is not a number"},
        {"account a\naccount b", "line 2: a script has one account"},
        {"until login 0", "line 1: expected login, but it is not visible; the screen has page"},
        {"frames 5\ngone tip 0", "line 2: expected tip to go, but it is visible"},
        {"tap covered", "line 1: expected to reach covered, but it is covered by page"},
        {"tap restless", "line 1: expected to reach restless, but it does not stop moving"},
        {"tap-row 0row/open Bo",
         R"(line 1: expected to reach 0row/open in the row of "Bo", but the screen shows "Log in", )"
         R"("Gold 100", "Ada", "Open", "Bo", "Open")"},
        {"expect covered Gold 10",
         R"(line 1: expected covered to show "Gold 10", but it shows "Gold 100")"},
        {"expect-not * Bo", R"(line 1: expected * not to show "Bo", but 1row/name shows "Bo")"},
        {"expect-property page Disabled True",
         R"(line 1: expected Disabled of page to be "True", but it is "False")"},
        {"tip Ada", R"(line 1: expected the tip "Ada", but there came "Sold")"},
        {"keyboard down", "line 1: expected the keyboard to be down, but it is up"},
        {"allow image a\ntype badly", "line 2: there is no sound b", "type<badly>"},
        {"picture /no/such/folder.png", "line 1: cannot save /no/such/folder.png",
         "save</no/such/folder.png>"},
        {"pictures /no/such/folder 2 0", "line 1: cannot save /no/such/folder-01.png",
         "save</no/such/folder-01.png>"},
    };
    for (const auto& test : cases) {
        const Result result = play(test.script, true);
        EXPECT_EQ(result.error, test.error);
        EXPECT_EQ(result.done, test.done) << test.script;
    }
}

TEST(PlayScript, IncludesOthersFromBesideItself) {
    const TemporaryFolder folder;
    std::ofstream(folder.path / "the start.play") << "account veteran\nback";
    // Includes itself, which has to end in an error rather than go on forever.
    std::ofstream(folder.path / "ring.play") << "include ring.play";
    const auto read = [&](const std::string& text) {
        std::istringstream input(text);
        // The file main.play does not exist. Its path only tells where included scripts are looked
        // for and which name stands in the places.
        return readScript(input, folder.path / "main.play");
    };
    // The name contains a space, and the tab, the comment and the carriage return after it must
    // not become part of it.
    const PlayScript script = read("include the start.play \t# a comment\r\nquit");
    EXPECT_EQ(script.account, "veteran");
    ASSERT_EQ(script.lines.size(), 2u);
    EXPECT_EQ(script.lines[0].place, "the start.play, line 2");
    EXPECT_EQ(script.lines[1].place, "main.play, line 2");
    EXPECT_THROW(read("include ring.play"), ScriptError);
    // Builds a chain of 19 files in which each includes the next and the last includes "the
    // start". Every file adds one "back", which makes 19 + 1 = 20 lines. A long chain without a
    // ring must be accepted.
    for (int i = 1; i < 20; ++i)
        std::ofstream(folder.path / (std::to_string(i) + ".play"))
            << "back\ninclude " << (i < 19 ? std::to_string(i + 1) : "the start") << ".play";
    EXPECT_EQ(read("include 1.play").lines.size(), 20u);
    EXPECT_THROW(read("include missing.play"), ScriptError);
}

TEST(PlayScript, IncludesWhatComesThroughAPipe) {
    std::FILE* const pipe = popen("echo frames 1", "r");
    // The path names the read end of the pipe in this process, so the pipe has to stay open until
    // readScript is done. What a pipe has given once cannot be read again.
    std::istringstream input("include /dev/fd/" + std::to_string(fileno(pipe)));
    EXPECT_EQ(readScript(input, "").lines.size(), 1u);
    pclose(pipe);
}

}  // namespace
}  // namespace app
