// The whole program as play scripts run it: on the demo's resources, with a server of its own.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <fstream>
#include <sstream>

#include "app/Program.h"
#include "app/WindowSearch.h"
#include "config/message.h"
#include "demo/server/World.h"
#include "engine/IEngine.h"
#include "game/JavaEntries.h"
#include "game/role/MainRoleDataAdapter.h"
#include "game/shell/CSoundManager.h"
#include "game/shell/login/CLoginDialog.h"
#include "game/shell/ui/CGameUImanager.h"
#include "game/shell/ui/CIconManager.h"
#include "GUI/include/elements/ScrollablePane.h"
#include "GUI/include/elements/Scrollbar.h"
#include "GUI/include/Window.h"
#include "GUI/include/WindowManager.h"
#include "platform/Guard.h"
#include "tests/platform/Command.h"
#include "tests/TemporaryFolder.h"
#include "util/PlatformWeiboAdapter.h"

namespace app {
namespace {

using testing::Contains;
using testing::HasSubstr;
using testing::IsEmpty;

// Each test gets a new program, which the constructor has already brought past the update notes to
// the login button. Tests then drive it through play, or directly through `program` and the Java
// entries.
class DemoTest : public testing::Test {
protected:
    explicit DemoTest(ScreenSize screen = FullScreenSize) : program(optionsFor(screen)) {
        play("tap baseinfomation/sure\nshow logindialog/LoginBtn");
    }
    // SetUpTestSuite runs by itself only before the first test of a suite. This call prepares the
    // flag for the test that follows.
    ~DemoTest() override { SetUpTestSuite(); }

    // The update notes appear only once in a process. Each of these tests begins with them, so this
    // makes them appear again.
    static void SetUpTestSuite() { CLoginDialog::m_bShowUpdateInfo = false; }

    // Each call is a script of its own, run on the same program, so the state carries over from
    // call to call. The output is dropped; a step that cannot be done throws ScriptError, which
    // fails the test unless the test expects it.
    void play(const std::string& lines) {
        std::istringstream script(lines);
        std::ostringstream output;
        app::play(script, program, output);
    }

    // The area is in pixels relative to the parent, given as left, top, right and bottom; the
    // relative part of each dimension is zero. The parent must exist, because looking up an
    // unknown window throws. The window manager owns the result.
    static GUI::Window* add(const char* type, const std::string& name, const GUI::Rect& area,
                            const char* parent = "root_wnd") {
        auto& windows = GUI::WindowManager::getSingleton();
        GUI::Window* const window = windows.createWindow(type, name);
        window->setArea({0, area.d_left}, {0, area.d_top}, {0, area.getWidth()},
                        {0, area.getHeight()});
        windows.getWindow(parent)->addChildWindow(window);
        return window;
    }

    // Static, because the constructor calls it to initialize `program`, before the fixture is
    // complete.
    static Options optionsFor(ScreenSize screen) {
        Options options;
        options.screen = screen;
        options.resources = BINARY_DIR "/demo";
        options.ownServer = BINARY_DIR "/gameserver";
        options.account = "veteran";
        options.headless = true;
        return options;
    }

    Program program;
};

TEST_F(DemoTest, PicturesShowAMovementFrameByFrame) {
    const TemporaryFolder folder;
    const std::string path = folder.path;
    play("tap logindialog/LoginBtn\ngone logindialog\nwait 2000\ndrag 500 350 140 350 0.5");
    // No step lies between the second picture of the series and the single one, so these two must
    // be equal. The first and the second must differ, as the view still moves after the drag.
    play("pictures " + path + "/seen 2 0\npicture " + path + "/last.png");
    const std::string second = bytesOf(folder.path / "seen-02.png");
    // Compared inside EXPECT_TRUE, since EXPECT_EQ would print the bytes of both pictures on a
    // failure.
    EXPECT_TRUE(second != bytesOf(folder.path / "seen-01.png"));
    EXPECT_TRUE(second == bytesOf(folder.path / "last.png"));
}

TEST_F(DemoTest, TheServersClockFollowsTheScript) {
    using server::World;
    // The wait is in milliseconds: 7200000 / 1000 / 3600 = 2 hours. They pass before the login, so
    // the server must follow the script's time even while nobody is connected. The ten seconds of
    // leeway below are for the login itself.
    play("wait 7200000\ntap logindialog/LoginBtn\ngone logindialog");
    const int64_t passed = MainRoleDataAdapter::GetServerTime() - World::FixedStart;
    EXPECT_GT(passed, 2 * World::Hour);
    EXPECT_LT(passed, 2 * World::Hour + 10 * World::Second);
}

TEST_F(DemoTest, WhatIsMissingOrBrokenIsAFlaw) {
    const auto& messages = dravel::gsp::message::GetcmessageTableInstance();
    // Sixty letters without a space offer no place to wrap in a window 200 pixels wide. The
    // expected "x / x" stands for a break between two letters.
    const std::string word(60, 'x');
    // Pairs each cause with a part of the report that it must leave. A part is enough, because
    // Contains and HasSubstr accept further flaws and further text around it.
    const std::pair<std::function<void()>, const char*> cases[] = {
        {[] { platform::guarded("a test", [] { throw std::runtime_error("oh"); }); }, "failed: oh"},
        {[] { EXPECT_ANY_THROW(GUI::WindowManager::getSingleton().getWindow("nook")); }, "nook"},
        {[] { CIconManager::GetInstance()->GetImageByPath("component", "blot"); }, "blot"},
        {[] { Vendrake::GetEngine()->CreateEffect(L"geffect/poof", false); }, "geffect/poof"},
        {[] { CSoundManager::GetInstance()->PlayEffect("sound/hush.wav"); }, "hush.wav"},
        {[&] { messages.getRecorder(987654); }, "987654 in the table message.cmessage"},
        {[] { CGameUImanager::GetInstance()->AddMessageTip(std::wstring(60, L'y')); }, "y / y"},
        {[&] {
             GUI::Window* const text = add("GameLook/StaticText", "text", {0, 0, 200, 200});
             text->setProperty("HorzFormatting", "WordWrapLeftAligned");
             text->setText(word);
         },
         "x / x"},
    };
    for (const auto& [cause, named] : cases) {
        cause();
        // The causes above that only set a text or queue a message need a frame in which it is
        // laid out. Taking the flaws afterwards empties the list for the next case.
        program.frame();
        EXPECT_THAT(program.takeFlaws(), Contains(HasSubstr(named)));
    }

    // A missing record is a flaw for an id like 987654 above, but not for id 0, and not for the
    // first gap after a run of existing ids. The loop asks for one id after another from 22 until
    // it gets the record with id -1, so it ends with exactly one such miss.
    messages.getRecorder(0);
    for (int id = 22; messages.getRecorder(id).id != -1;) ++id;
    EXPECT_THAT(program.takeFlaws(), IsEmpty()) << "none, and the end of a walk";
}

// The twenty rows are 1600 pixels high in a pane of 300. Row 17 begins at 1360, so the first tap
// has to scroll down to it; the second finds it in view, and row 2, at 160, needs the way back up.
TEST_F(DemoTest, ATapScrollsToItsWindowButGetsPastNoOther) {
    add("GameLook/ScrollablePane", "list", {0, 100, 640, 400});
    // The subscriptions keep pointers into this array, so it must neither move nor go out of scope
    // while the script can still click.
    struct Row {
        void click() { ++clicks; }
        int clicks = 0;
    } rows[20];
    for (size_t i = 0; i < std::size(rows); ++i) {
        const auto top = float(i * 80);
        add("GameLook/Button", "row" + std::to_string(i), {0, top, 600, top + 80}, "list")
            ->subscribeEvent(GUI::Window::EventMouseClick, {&Row::click, &rows[i]});
    }
    play("tap row17\ntap row17\ntap row2");
    EXPECT_EQ(rows[17].clicks, 2);
    EXPECT_EQ(rows[2].clicks, 1);

    // Reaches from 0 to 500 and so covers the whole pane, from 100 to 400, wherever the scrolling
    // puts row 3. The tap must be refused with the name of the window on top, not land on that
    // window.
    add("GameLook/Button", "lid", {0, 0, 640, 500})->setAlwaysOnTop(true);
    EXPECT_THAT([&] { play("tap row3"); },
                testing::ThrowsMessage<ScriptError>(HasSubstr("is covered by lid")));
}

struct WheelTurn {
    ScreenSize screen;
    float x, y;  // where the pointer is, in pixels of this screen
};

// Runs the same test on several screens. The parameter is set before the fixture is constructed,
// so the constructor can already choose the screen with it.
class WheelTest : public DemoTest, public testing::WithParamInterface<WheelTurn> {
protected:
    WheelTest() : DemoTest(GetParam().screen) {}

    void turn(float notches) { program.turnWheel(notches, GetParam().x, GetParam().y); }
};

TEST_P(WheelTest, ScrollsTheListUnderThePointer) {
    GUI::Window* const list = add("GameLook/ScrollablePane", "list", {0, 250, 640, 400});
    // Taller than the pane, so that there is something to scroll, and a window of its own in front
    // of it: the wheel must work on the pane although a child may be what lies under the pointer.
    add("GameLook/Button", "row", {0, 0, 600, 1000}, "list");
    const auto position = [list] {
        return dynamic_cast<GUI::ScrollablePane*>(list)->getVertScrollbar()->getScrollPosition();
    };
    // Negative notches scroll down. With a step s the position goes to 2s, then back to s, which
    // is why half is expected exactly; this also needs a row long enough that two notches do not
    // reach its end. Five more notches would lead to -4s and must stop at 0.
    turn(-2);
    const float scrolled = position();
    EXPECT_GT(scrolled, 0);
    turn(1);
    EXPECT_EQ(position(), scrolled / 2);
    turn(5);
    EXPECT_EQ(position(), 0);
}

// The three pointers name nearly the same point of the game's 640 by 960 area. On the last screen
// the scale is 1080 / 640 = 1.6875 and 150 pixels stay free above, so 860 becomes (860 - 150) /
// 1.6875, about 421.
INSTANTIATE_TEST_SUITE_P(EachScreen, WheelTest,
                         testing::Values(WheelTurn{{640, 960}, 320, 420},
                                         WheelTurn{{320, 480}, 160, 210},
                                         WheelTurn{{1080, 1920}, 540, 860}));

// The finger that pressed the button is lifted with TouchOtherUp, and no TouchUp follows. The
// press must count as a tap all the same, which the closing dialog shows.
TEST_F(DemoTest, AFingerMayLeaveWhileAnotherIsDown) {
    const auto touch = [](TouchAction action, int finger, float y) {
        Java_com_kestrom_orvel_engine_GameRenderer_nativeTouch(nullptr, nullptr, action, finger,
                                                               320, y);
    };
    constexpr float EnterButton = 780;
    touch(TouchDown, 0, EnterButton);
    touch(TouchOtherUp, 0, EnterButton);
    play("gone logindialog");
}

// Java may report late that a touch was cancelled, when another page already covers the game. The
// next touch must work nevertheless.
TEST_F(DemoTest, ATouchThatIsTakenAwayByAnotherPageTakesNotTheNext) {
    const auto touch = [](TouchAction action) {
        Java_com_kestrom_orvel_engine_GameRenderer_nativeTouch(nullptr, nullptr, action, 0, 320,
                                                               780);
    };
    // The cancel reaches the program between enterBackground and enterForeground. The second touch
    // uses the same finger number, so anything left over from the first would spoil it, and the
    // dialog would stay open.
    touch(TouchDown);
    program.enterBackground();
    touch(TouchCancel);
    program.enterForeground();
    touch(TouchDown);
    program.frame();
    touch(TouchUp);
    play("gone logindialog");
}

TEST_F(DemoTest, OnAnotherSurfaceATapHitsWhatIsShown) {
    // The area of 640 by 960 is scaled to fit and centred. For 1080 by 2400 the width decides:
    // 1080 / 640 = 1.6875, the height becomes 1620, and (2400 - 1620) / 2 = 390 stay free above.
    // For 1080 by 1000 the height decides: 1000 / 960 is about 1.042, and about 207 stay free on
    // the left.
    const struct {
        int width, height;
        float left, top, scale;  // of the game's area on this surface
    } surfaces[] = {
        {1080, 2400, 0, 390, 1.6875f}, {1080, 1000, 207, 0, 1.042f}, {320, 480, 0, 0, 0.5f}};
    for (const auto& surface : surfaces) {
        const std::string size =
            std::to_string(surface.width) + ' ' + std::to_string(surface.height);
        play("surface " + size + "\nshow logindialog/nameback");
        const Windows button = named(program.visibleWindows(), "logindialog/nameback");
        // Windows are reported in the game's coordinates. The touch goes in through the Java entry
        // in pixels of the surface, past the script's own tap, so that the conversion of real
        // touches is tested.
        const float x = surface.left + (button[0].x + button[0].width / 2) * surface.scale;
        const float y = surface.top + (button[0].y + button[0].height / 2) * surface.scale;
        for (const TouchAction action : {TouchDown, TouchUp})
            Java_com_kestrom_orvel_engine_GameRenderer_nativeTouch(nullptr, nullptr, action, 0, x,
                                                                   y);
        // The tip is the answer to the tapped button. The wait lets it vanish, or the tip of one
        // surface could pass for that of the next.
        EXPECT_NO_THROW(play("tip Start with --account NAME.\nwait 4000")) << size;
    }
}

TEST_F(DemoTest, TheDesktopReportsTheScreenShotAndEachPost) {
    const std::pair<void (*)(), const char*> cases[] = {
        {PlatformWeiboAdapter::cutOutImage, "nativeSetScreenShotCompleted"},
        {[] { PlatformWeiboAdapter::sendWeibo(L"Look"); }, "nativeSetPostWeiboSuccess"},
        {[] { PlatformWeiboAdapter::repostWeibo(L"Look", L"7"); }, "nativeSetPostWeiboSuccess"},
    };
    setenv("DRAVEL_DEBUG", "1", 1);  // makes these entries log their names
    for (const auto& [call, entry] : cases) {
        testing::internal::CaptureStderr();
        call();
        // The frame belongs inside the capture, because a report may come only with the next frame
        // and not during the call.
        program.frame();
        EXPECT_THAT(testing::internal::GetCapturedStderr(), HasSubstr(entry));
    }
    unsetenv("DRAVEL_DEBUG");
}

TEST(Demo, AScriptWhoseServerCannotBeReachedGoesOn) {
    // The server list is written into this copy of the resources before the program starts and
    // reads it. Its only server has an address and port at which nobody is expected to answer.
    const OwnResources resources(BINARY_DIR "/demo", 1);
    std::ofstream(resources.folder() / "artres/cfg/serverconfig.xml")
        << R"(<servers><server servername="Gone" ip="127.0.0.2" port="1"/></servers>)";
    Options options;
    options.resources = resources.folder();
    options.ownServer = BINARY_DIR "/gameserver";
    options.headless = true;
    // This test does not use the fixture, so it has to bring back the update notes itself; the
    // script begins by closing them.
    CLoginDialog::m_bShowUpdateInfo = false;
    Program program(options);
    std::istringstream script(
        "tap baseinfomation/sure\n tap logindialog/LoginBtn\n tip No answer from the server*");
    std::ostringstream output;
    play(script, program, output);
}

// Compares pictures of the whole screen: after a change of the surface, something could still be
// clipped to the old size.
TEST(Demo, AnotherSurfaceShowsWhatOneFromTheStartShows) {
    // Runs the program as a process of its own in an empty folder, so the relative names of the
    // script and the picture are found there. A run that fails leaves no picture, and the result
    // is then an empty string.
    const auto picture = [](const std::string& options, const std::string& surface) {
        const TemporaryFolder folder;
        std::ofstream(folder.path / "script")
            << "account veteran\ninclude " SOURCE_DIR "/demo/scripts/common/enter.play\n"
            << "tap maincontrol/ladder\nshow 0createcopylevelitem/back\n"
            << surface << "\nwait 1000\npicture seen.png";
        platform::outputOf("cd '" + folder.path.string() +
                           "' && '" BINARY_DIR "/dravel' --headless --play script " + options);
        return bytesOf(folder.path / "seen.png");
    };
    const std::pair<const char*, const char*> sizes[] = {
        {"1080 2276", "1080x2276"}, {"1080 1000", "1080x1000"}, {"2208 1768", "2208x1768"}};
    for (const auto& [surface, screen] : sizes) {
        const std::string fromTheStart = picture("--screen " + std::string(screen), "");
        // Two failed runs would both give an empty string and compare equal. The lower limit on
        // the size rules that out.
        EXPECT_GT(fromTheStart.size(), 20000u);
        EXPECT_TRUE(picture("", "surface " + std::string(surface)) == fromTheStart) << screen;
    }
}

// In place of its last wait, the script takes a picture of the page that has just opened. No time
// passes until the next picture, so the two differ only if the first one lacks something.
TEST(Demo, AScriptGivesTheSamePicturesEachTime) {
    // The commands are joined with &&, so the checksums are printed only if the program succeeds
    // and cmp finds both pictures equal. The folder is new for each call, so no picture of an
    // earlier run can be counted.
    const auto pictures = [] {
        const TemporaryFolder folder;
        return platform::outputOf("cd '" + folder.path.string() +
                                  "' && sed 's/^wait 500$/picture opened.png/' '" SOURCE_DIR
                                  "/demo/scripts/login.play' >script && '" BINARY_DIR
                                  "/dravel' --headless --play script"
                                  " && cmp opened.png world.png && cksum *.png");
    };
    const std::string first = pictures();
    // Without this check, two runs that fail in the same way would count as the same pictures.
    EXPECT_THAT(first, HasSubstr("camp.png"));
    EXPECT_EQ(pictures(), first);
}

}  // namespace
}  // namespace app
