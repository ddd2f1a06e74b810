// Interruptions by the phone, on every screen and in a battle, and a game that is played for long.
#include <GLES2/gl2.h>
#include <malloc.h>

#include "app/GameWindows.h"
#include "game/shell/login/CInitmilitaryDlg.h"
#include "game/shell/ui/CTexiaoDlg.h"
#include "GUI/include/WindowManager.h"
#include "tests/game/AllScreensTest.h"
#include "tests/TemporaryFolder.h"
#include "util/StringCover.h"

// Null unless the program was built with a sanitizer that has its own allocator.
extern "C" [[gnu::weak]] size_t __sanitizer_get_current_allocated_bytes();

namespace {

constexpr int MillisecondsOfTheStory = 21'000;

// While the game is in the background, its surface gets another size and the GL context is lost.
// Later the surface gets its former size again.
const std::string AnotherSurface =
    "background\n surface 480 320\n lose-context\n foreground\n picture /dev/null\n"
    "surface 640 960";

class MishapsTest : public AllScreensTest {
protected:
    using AllScreensTest::AllScreensTest;

    template <class Check> void OnScreen(const Screen& screen, Check check) {
        SCOPED_TRACE(screen.layout);
        OpenScreen(screen);
        Wait(MillisecondsToSlideIn);
        try {
            check();
        } catch (const std::exception& failure) {
            ADD_FAILURE() << failure.what();
        }
    }

    template <class Check> void OnEveryScreen(Check check) {
        for (const Screen& screen : AllScreens()) {
            OnScreen(screen, check);
            Enter("master");
        }
        SCOPED_TRACE("in a battle");
        Receive(SomeBattle());
        Frames(200);
        ASSERT_TRUE(IsInBattle());
        check();
    }

    static std::vector<std::string> TouchableWindows() {
        std::vector<std::string> names;
        for (const auto& window : app::windows::visible())
            if (app::windows::obstacle(window.name).empty()) names.push_back(window.name);
        return names;
    }

    // Checks that the mishap changes neither the look of the screen nor the windows that a finger
    // can reach. No time passes between the two pictures.
    void ExpectNoTraceOf(const std::string& mishap) {
        const std::string before = folder_.path / "before.png";
        const std::string after = folder_.path / "after.png";
        const std::vector<std::string> touchable = TouchableWindows();
        PlayAtOnce("picture " + before + "\n" + mishap + "\npicture " + after);
        EXPECT_TRUE(bytesOf(before) == bytesOf(after)) << "the screen looks different";
        EXPECT_EQ(TouchableWindows(), touchable);
        Frames();
    }

private:
    TemporaryFolder folder_;
};

TEST_F(MishapsTest, TheBackgroundAndAnotherSurfaceLeaveNoTrace) {
    OnEveryScreen([&] { ExpectNoTraceOf(AnotherSurface); });
}

TEST_F(MishapsTest, ASurfaceOfAnotherSizeTakesNoMoreTextures) {
    const auto textures = [] {
        constexpr GLuint Names = 10'000;
        int count = 0;
        for (GLuint name = 1; name <= Names; ++name) count += glIsTexture(name);
        return count;
    };
    // The first new size loads the textures of the border, so the later counts are compared with
    // the first one.
    int before = 0;
    for (const char* size : {"480 320", "1080 1100", "640 960"}) {
        PlayAtOnce("surface " + std::string(size) + "\n picture /dev/null");
        const int now = textures();
        if (before == 0) before = now;
        EXPECT_EQ(now, before) << size;
    }
    EXPECT_GT(before, 10);
}

TEST_F(MishapsTest, AfterALostConnectionThePlayerComesBackAndGetsOn) {
    OnEveryScreen([&] {
        PlayAtOnce("background\n lose-connection\n foreground");
        while (IsInBattle()) Frames();
        PlayAtOnce("show network/image/");
        Reconnect();
        EXPECT_FALSE(IsShown("network"));
        ExpectToGetOn();
    });
}

class MishapsAtTheLoginTest : public MishapsTest {
protected:
    MishapsAtTheLoginTest() : MishapsTest(AtTheLogin) {}
};

TEST_F(MishapsAtTheLoginTest, TheBackgroundAndAnotherSurfaceLeaveNoTrace) {
    for (const Screen& screen : ShellScreens()) {
        Connect("newcomer");
        OnScreen(screen, [&] { ExpectNoTraceOf(AnotherSurface); });
    }
}

// After the connection is lost, either a login screen is open, or a dialog with a button that
// connects again.
TEST_F(MishapsAtTheLoginTest, AfterALostConnectionANewPlayerStillGetsIn) {
    constexpr int NoConnection = 214;
    int players = 0;
    for (const Screen& screen : ShellScreens()) {
        const std::string name = "New" + std::to_string(++players);
        Connect(name);
        OnScreen(screen, [&] {
            PlayAtOnce("background\n lose-connection\n foreground\n frames 1");
            if (IsShown("logindialog") || IsShown("loginname"))
                EXPECT_EQ(LastTip(), MessageText(NoConnection));
            else
                PlayAtOnce("show network/image/");
            LogInAgain();
            Wait(MillisecondsOfTheStory);
            ASSERT_TRUE(IsShown("initmilitary"));
            // One of the screens is this dialog. Here it plays no effect, so it does not close by
            // itself.
            CTexiaoDlg::CloseDialog();
            Open<CInitmilitaryDlg>().onSetCharacterName(s2ws(name));
            Tap("initmilitary/createbutton");
            PlayAtOnce("gone network\n until maininterface");
        });
    }
}

size_t BytesInUse() {
    if (__sanitizer_get_current_allocated_bytes) return __sanitizer_get_current_allocated_bytes();
    const struct mallinfo2 heap = mallinfo2();
    return heap.uordblks + heap.hblkhd;
}

TEST_F(MishapsTest, FiftyRoundsNeedNoMoreMemoryOrWindowsThanTwo) {
    const auto battle = SomeBattle();
    const auto playRound = [&] {
        for (const Screen& screen : AllScreens()) {
            OpenScreen(screen);
            screen.close();
        }
        Receive(battle);
        Frames(200);
        CBattleManager::GetInstance()->OnBattleEnd();
        Reconnect();
        ForgetSent();
    };
    const auto bytesAtRest = [&] {
        Wait(10 * 60'000);  // meanwhile the game releases pictures that nobody draws
        return BytesInUse();
    };
    const auto& windows = GUI::WindowManager::getSingleton().getIterator();

    for (int round = 1; round <= 2; ++round) playRound();
    const size_t bytes = bytesAtRest();
    const size_t windowCount = windows.size();
    for (int round = 3; round <= 50; ++round) playRound();

    constexpr size_t Slack = 512 * 1024;  // about 130 bytes for each opening of a screen
    EXPECT_LE(bytesAtRest(), bytes + Slack);
    EXPECT_EQ(windows.size(), windowCount);
}

}  // namespace
