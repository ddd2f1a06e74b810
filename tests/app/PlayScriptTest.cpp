// Play scripts against a game that only writes down what is done to it.
#include "app/PlayScript.h"

#include <gtest/gtest.h>

#include <sstream>

#include "platform/Clock.h"

namespace app {
namespace {

// A login button that is there from the third frame on, until it is touched.
struct FakeGame : PlayedGame {
    void frame() override {
        clock.advance(0.1);
        ++frames;
        done << '.';
    }
    std::vector<Window> visibleWindows() override {
        std::vector<Window> windows = {{"root", "DefaultWindow", "", 0, 0, 640, 960, 0}};
        if (frames >= 3 && !touched)
            windows.push_back({"login", "PushButton", "Log in", 100, 200, 50, 20, 1});
        return windows;
    }
    void touch(Finger finger, float x, float y) override {
        done << "dmu"[static_cast<int>(finger)] << x << ',' << y;
        touched = true;
    }
    void type(const std::string& text) override { done << "type<" << text << '>'; }
    void deleteBackward() override { done << "delete"; }
    bool savePicture(const std::string& file) override {
        done << "save<" << file << '>';
        return file != "/no/such/folder.png";
    }
    void enterBackground() override { done << "background"; }
    void enterForeground() override { done << "foreground"; }
    bool loseContext() override {
        done << "lose";
        return true;
    }
    bool loseConnection() override { return false; }

    platform::ManualClock clock;
    int frames = 0;
    bool touched = false;
    std::ostringstream done;
};

struct Result {
    std::string done;
    std::string output;
    std::string error;
};

Result play(const std::string& script) {
    FakeGame game;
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
        const char* done;
    } cases[] = {
        {"# nothing\n\n  frames 2  # two\n", ".."},
        {"until login\ntap login\ngone login", "...d125,210.u125,210."},
        {"tap 1 2.5", "d1,2.5.u1,2.5."},
        {"hold 3 4 0.25", "d3,4...u3,4."},
        {"drag 0 0 30 60 0.15", "d0,0.m20,40.m30,60u30,60."},
        {"type  Hello # you\nback", "type<Hello # you>delete"},
        {"picture a b.png", "save<a b.png>"},
        {"background\nforeground\nlose-context\nquit\nframes 5", "backgroundforegroundlose"},
    };
    for (const auto& test : cases) {
        const Result result = play(test.script);
        EXPECT_EQ(result.done, test.done) << test.script;
        EXPECT_EQ(result.error, "") << test.script;
    }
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
        const char* done = "";  // before it failed; nothing when the script cannot be read
    } cases[] = {
        {"frames 2\n\njump 3", "line 3: there is no command \"jump\""},
        {"frames 2\ntap 1 2 3", "line 2: tap takes less"},
        {"frames 2\ndrag 1 2 3", "line 2: drag needs more"},
        {"frames 1\nhold 1 x 3", "line 2: \"x\" is not a number", "."},
        {"frames -1", "line 1: \"-1\" is not a number"},
        {"tap login", "line 1: no window login is visible"},
        {"frames 2\nuntil login 0", "line 2: window login did not come", ".."},
        {"gone root 0", "line 1: window root did not go"},
        {"picture /no/such/folder.png", "line 1: cannot save /no/such/folder.png",
         "save</no/such/folder.png>"},
    };
    for (const auto& test : cases) {
        const Result result = play(test.script);
        EXPECT_EQ(result.error, test.error);
        EXPECT_EQ(result.done, test.done) << test.script;
    }
}

}  // namespace
}  // namespace app
