// Tests the finished program on its command line, and the library for phones.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "platform/Picture.h"
#include "tests/platform/Command.h"
#include "tests/TemporaryFolder.h"

namespace app {
namespace {

namespace fs = std::filesystem;
using testing::EndsWith;
using testing::HasSubstr;

TEST(Library, ARealJavaVirtualMachineCallsItsEntriesAndItsCrashLeavesADump) {
#if defined(__SANITIZE_ADDRESS__) || defined(__SANITIZE_THREAD__)
    GTEST_SKIP() << "a Java virtual machine loads no library that is built with sanitizers";
#endif
    if (std::system("command -v javac >/dev/null") != 0) GTEST_SKIP() << "no Java here";
    const TemporaryFolder folder;
    const std::string classes = folder.path;
    const std::string package = SOURCE_DIR "/tests/app/java/com/kestrom/orvel/dravel/";
    // Java starts only if the compiler succeeds; otherwise the compiler's messages are the output
    // and the comparison fails. Only the start is compared, as the rest of the dump's path is not
    // known here.
    EXPECT_THAT(platform::outputOf(
                    "javac -d '" + classes + "' '" + package +
                    "GameApp.java' && java -XX:+SuppressFatalErrorMessage -cp '" + classes +
                    "' com.kestrom.orvel.dravel.GameApp '" BINARY_DIR "/phone/libdravel.so' '" +
                    classes + "'"),
                testing::StartsWith("every entry is there\nDump path: " + classes));
}

TEST(Library, ExportsWhatIsLookedUpByName) {
    const std::string exported =
        platform::outputOf("nm -D --defined-only '" BINARY_DIR "/phone/libdravel.so'");
    // In the output of nm, "T" marks a global symbol in the code section. With the space before it
    // and the line end after the name, neither a longer nor a mangled name matches.
    for (const std::string name :
         {"stringToHex", "androidOnLogin", "androidOnLogout", "getWindowRendererModule"})
        EXPECT_THAT(exported, HasSubstr(" T " + name + "\n"));
}

// Other threads may use the static objects until the process is gone, so nothing destroys them.
TEST(Library, KeepsItsStaticObjectsAndDoesWhatIsToBeDoneAtTheEnd) {
    const TemporaryFolder folder;
    // The function for the end is registered before the objects are made. Ends normally run in
    // reverse order, so a destructor would come first and give exit code 1. Both use _exit, which
    // stops the process at once, so the code tells which of them ran first.
    std::ofstream(folder.path / "statics.cpp") << R"(
        #include <unistd.h>
        #include "platform/AtEnd.h"
        const int isToBeDone = (platform::atEnd([] { _exit(7); }), 0);
        struct Object { ~Object() { _exit(1); } } one, several[2];)";
    // The library is loaded into "true", which does nothing itself, so the exit code comes from
    // the library. The output is compared as a whole, so even a compiler warning fails the test.
    EXPECT_EQ(platform::outputOf("cd '" + folder.path.string() +
                                 "' && c++ -std=c++17 -shared -fPIC -I '" SOURCE_DIR
                                 "' statics.cpp '" SOURCE_DIR "/platform/AtEnd.cpp' '" SOURCE_DIR
                                 "/cmake/Library.cpp' "
                                 "-o statics.so 2>&1 && env LD_PRELOAD=./statics.so true; echo $?"),
              "7\n");
}

class ProgramTest : public testing::Test {
protected:
    ProgramTest() {
        fs::create_directories(folder / "artres/cfg");
        std::ofstream(folder / "artres/cfg/mount_ios.xml") << "<mount/>";
    }

    // Returns the program's output and its exit code.
    std::string play(const std::string& script, const std::string& options = "") {
        std::ofstream(folder / "script") << script;
        // The options come last, so a second --resources or --play among them replaces the one
        // given here. They are pasted into the shell's line as they are and may hold a
        // redirection. TMPDIR puts the program's temporary files into the test's folder, where
        // tests can count them.
        return platform::outputOf("cd '" + folder.string() +
                                  "'; TMPDIR=$PWD '" BINARY_DIR
                                  "/dravel' --headless --resources . --play script " +
                                  options + " 2>&1; echo exit $?");
    }

    const TemporaryFolder temporary;
    const fs::path folder = temporary.path;
};

TEST_F(ProgramTest, PlaysAScriptWithoutAScreen) {
    const std::string picture = folder / "seen.png";
    const std::string script =
        "frames 20\ntap 320 480\nbackground\nframes 2\nforeground\n"
        "lose-context\nframes 2\npicture " +
        picture;
    setenv("DRAVEL_DEBUG", "1", 1);
    // The click is expected at the script's own coordinates although the screen is 480x800. The
    // picture below has the size of the screen.
    EXPECT_THAT(play(script, "--screen 480x800 --resources '" BINARY_DIR "/demo'"),
                HasSubstr("click pos 320,480 \n"));
    unsetenv("DRAVEL_DEBUG");
    std::ifstream file(picture, std::ios::binary);
    const std::string bytes(std::istreambuf_iterator<char>(file), {});
    const auto seen = platform::decodePng(bytes.data(), bytes.size());
    ASSERT_TRUE(seen);
    EXPECT_EQ(seen->width, 480);
    EXPECT_EQ(seen->height, 800);
}

// Code 0 means that the script was played or help was shown, 1 that a line of the script failed,
// and 2 that the options are wrong or the script cannot be read. A folder is a case of its own
// because it exists but holds no text.
TEST_F(ProgramTest, ItsExitCodeSaysHowItEnded) {
    EXPECT_THAT(play("frames 1"), EndsWith("exit 0\n"));
    EXPECT_THAT(play("frames 1\nuntil NoSuchWindow 0"),
                testing::ContainsRegex("line 2: expected NoSuchWindow.*\nexit 1\n$"));
    EXPECT_THAT(play("", "--screen big"), EndsWith("exit 2\n"));
    EXPECT_THAT(play("", "--play missing"), EndsWith("exit 2\n"));
    EXPECT_THAT(play("", "--play '" + folder.string() + "'"), EndsWith("exit 2\n"));
    EXPECT_THAT(play("", "--help"), testing::ContainsRegex("DRAVEL_SESSION.*\nexit 0\n$"));
}

TEST_F(ProgramTest, WhatItReadsFromItsInputIncludesScriptsOfTheWorkingFolder) {
    std::ofstream(folder / "part") << "frames 1";
    // The script's path is in /dev, where there is no "part", so it has to be looked for in the
    // working folder instead.
    EXPECT_THAT(play("include part", "--play /dev/stdin < script"), EndsWith("exit 0\n"));
}

// On a phone, Java ends the process from a thread of its own while the game still runs. The script
// command "exit" does the same. That must not crash.
class EndingTest : public ProgramTest, public testing::WithParamInterface<const char*> {
protected:
    void endAfter(const std::string& script) {
        // A crash would change the code: the shell reports 128 plus the number of the signal, for
        // example 139 for a segmentation fault.
        EXPECT_THAT(play(script + "\nexit 7", "--resources '" BINARY_DIR "/demo'"),
                    HasSubstr("exit 7\n"));
    }

    // Returns the first half of a demo script's lines, rounded down: five lines give two. The
    // includes get the full path of the demo folder, because play() writes the script to a
    // temporary folder, where a relative name would not be found.
    static std::string firstHalfOf(const std::string& name) {
        const std::string folder = SOURCE_DIR "/demo/scripts/", include = "include ";
        std::ifstream file(folder + name + ".play");
        std::vector<std::string> lines;
        // The line is added in the loop's last clause, which runs after the body and so takes the
        // line with its include already changed.
        for (std::string line; std::getline(file, line); lines.push_back(line))
            if (line.rfind(include, 0) == 0) line.insert(include.size(), folder);
        std::string half;
        for (size_t i = 0; i < lines.size() / 2; ++i) half += lines[i] + '\n';
        return half;
    }
};

// The numbers of frames spread the end over different moments of the start and, after the two
// taps, of the login. This test takes no parameter, so GetParam must not be called here.
TEST_F(EndingTest, WhileTheGameStartsAndWhileItConnects) {
    for (const char* frames : {"1", "3", "6", "9", "12"}) endAfter("frames " + std::string(frames));
    for (const char* frames : {"1", "3", "5"})
        endAfter("tap baseinfomation/sure\ntap logindialog/LoginBtn\nframes " +
                 std::string(frames));
}

TEST_P(EndingTest, InTheMiddleOfAPlayScript) {
    endAfter(firstHalfOf(GetParam()));
}

// The last argument names each test after its script, so these names may hold only characters that
// GoogleTest allows, such as letters and digits.
INSTANTIATE_TEST_SUITE_P(Demo, EndingTest,
                         testing::Values("activities", "campwar", "equipment", "exploration",
                                         "guide", "login", "mail", "replay", "share", "troop"),
                         [](const auto& info) { return info.param; });

// The driver here registers its end while it draws one of the frames, as drivers do. In the
// background each frame is a call of glClear.
TEST_F(EndingTest, DrawsNothingOnceTheGlDriverEnds) {
#if defined(__SANITIZE_ADDRESS__) || defined(__SANITIZE_THREAD__)
    GTEST_SKIP() << "no library is loaded before that of the sanitizer";
#endif
    // This glClear is found before the real one because the library is preloaded. In call number
    // FRAME it registers end(), which then runs before whatever was registered earlier. It notes
    // the number of calls, waits a tenth of a second and exits with 8 if no call came meanwhile,
    // or else with 9. The script's own code 7 is therefore never seen.
    std::ofstream(folder / "driver.cpp") << R"(
        #include <unistd.h>
        #include <atomic>
        #include <cstdlib>
        std::atomic<int> frames;
        void end() {
            const int last = frames;
            usleep(100'000);
            _exit(frames == last ? 8 : 9);
        }
        extern "C" void glClear(unsigned) {
            if (++frames == FRAME) std::atexit(end);
        })";
    // A full path, since the shell that play() starts changes its folder.
    const std::string driver = folder / "driver.so";
    for (const auto& [start, frames] : {std::pair("3", "8"), std::pair("600", "900")}) {
        ASSERT_EQ(platform::outputOf("cd '" + folder.string() + "' && c++ -shared -fPIC -DFRAME=" +
                                     start + " driver.cpp -o driver.so 2>&1"),
                  "");
        // Set after the compiler has run and unset after the program, because every process
        // started in between loads the driver.
        setenv("LD_PRELOAD", driver.c_str(), 1);
        EXPECT_THAT(play("background\nframes " + std::string(frames) + "\nexit 7"),
                    EndsWith("exit 8\n"))
            << start;
        unsetenv("LD_PRELOAD");
    }
}

TEST_F(ProgramTest, TheNextScriptRemovesWhatOneThatWasEndedHasLeft) {
    const auto entriesAfter = [this](const std::string& script) {
        play(script, "--resources '" BINARY_DIR "/demo'");
        return std::distance(fs::directory_iterator(folder), {});
    };
    // Has to run first: it writes the script file and so gives the number of entries that a script
    // leaves when it plays to its end. The ended one leaves one entry more, and the run after it
    // must bring the number back.
    const auto entries = entriesAfter("frames 1");
    EXPECT_EQ(entriesAfter("frames 1\nexit 7"), entries + 1);
    EXPECT_EQ(entriesAfter("frames 1"), entries);
}

// The limit stands for a full disk: folders and links can still be made, but no file has room.
TEST_F(ProgramTest, NamesTheTemporaryFolderThatIsFull) {
    std::ofstream(folder / "script") << "frames 1";
    // Ignoring XFSZ is inherited by the program, so a write beyond the limit returns an error
    // instead of killing it. The output goes through a pipe, which the limit does not touch.
    EXPECT_THAT(platform::outputOf("cd '" + folder.string() +
                                   "'; trap '' XFSZ; ulimit -f 0; TMPDIR=$PWD '" BINARY_DIR
                                   "/dravel' --headless --resources '" BINARY_DIR
                                   "/demo' --play script 2>&1; echo exit $?"),
                testing::ContainsRegex("Cannot write to the folder " + folder.string() +
                                       "/.*full\\.\nexit 1\n$"));
    EXPECT_EQ(std::distance(fs::directory_iterator(folder), {}), 2) << "the script and artres";
}

TEST_F(ProgramTest, ItsOutputHoldsTheAnswersOfAScriptAlone) {
    std::ofstream(folder / "script") << "tap baseinfomation/sure\ntext logindialog/LoginBtn";
    // play() is not used here because it adds the exit code. With the error output included, a
    // single line of logging would fail the comparison.
    EXPECT_EQ(platform::outputOf("'" BINARY_DIR "/dravel' --headless --resources '" BINARY_DIR
                                 "/demo/' --play '" +
                                 (folder / "script").string() + "' 2>&1"),
              "Enter\n");
}

TEST_F(ProgramTest, DoesNotRunWhereNobodyCouldSeeIt) {
    const std::pair<std::string, const char*> cases[] = {
        {"", "--headless plays a script without one.\nexit 1\n"},
        {" --headless", "--headless shows nothing: it takes --play SCRIPT as well.\nexit 2\n"},
    };
    for (const auto& [option, end] : cases)
        EXPECT_THAT(platform::outputOf("SDL_VIDEODRIVER=offscreen timeout 60 '" BINARY_DIR
                                       "/dravel' --resources '" +
                                       folder.string() + "'" + option + " 2>&1; echo exit $?"),
                    EndsWith(end));
}

}  // namespace
}  // namespace app
