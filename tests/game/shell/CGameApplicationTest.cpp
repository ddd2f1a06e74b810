/*
 * Runs the whole game and checks what a player would notice: tips, the opacity of windows, the
 * colours on the screen, the music and what is sent to the server. Input comes as taps, protocol
 * messages, calls from Java and short scripts, and time passes by Frames, which counts frames, or
 * Wait, which counts milliseconds. The application, the managers and the sound are single objects
 * that one test leaves to the next. Tests that hide the windows, swap the layouts or break the
 * sound driver therefore put these back before they end.
 */
#include "game/shell/CGameApplication.h"

#include <gmock/gmock.h>
#include <malloc.h>
#include <SDL.h>

#include <array>
#include <ctime>
#include <regex>
#include <set>

#include "engine/effects/IEffect.h"
#include "engine/EngineLayer.h"
#include "engine/IEngine.h"
#include "game/JavaEntries.h"
#include "game/shell/ChannelPlatformInterface.h"
#include "game/shell/CNetConnection.h"
#include "game/shell/login/CInitmilitaryDlg.h"
#include "game/shell/login/CLoginManager.h"
#include "game/shell/ui/CGameUImanager.h"
#include "game/shell/ui/CMessageManager.h"
#include "GUI/include/Image.h"
#include "GUI/include/Imageset.h"
#include "GUI/include/PropertyHelper.h"
#include "GUI/include/ResourceProvider.h"
#include "GUI/include/System.h"
#include "GUI/include/Window.h"
#include "net/LoginProtocols.h"
#include "platform/Audio.h"
#include "platform/Clock.h"
#include "platform/DesktopJava.h"
#include "platform/GlWindow.h"
#include "platform/Picture.h"
#include "protocols/CampWar.h"
#include "protocols/Exchange.h"
#include "protocols/Msg.h"
#include "protocols/Role.h"
#include "tests/game/OtherLayouts.h"
#include "tests/game/ScreenTest.h"
#include "tests/TemporaryFolder.h"

namespace {

// Stops the sound, and chooses the driver for its next start. A driver that does not exist acts
// like a device that another program holds.
void UseSoundDriver(const char* name) {
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    // SDL reads this variable when its audio subsystem starts, so a subsystem that is still
    // running would keep its old driver.
    setenv("SDL_AUDIODRIVER", name, 1);
}

class CGameApplicationTest : public ScreenTest {
protected:
    static int64_t LocalTime(int hour, int minute, int second) {
        // The day is 15 January 2020. The time is made in the local zone, with mktime deciding on
        // daylight saving, so that the hours in the tests hold wherever they run. The result is in
        // milliseconds.
        std::tm local{};
        local.tm_year = 120;
        local.tm_mday = 15;
        local.tm_hour = hour;
        local.tm_min = minute;
        local.tm_sec = second;
        local.tm_isdst = -1;
        return int64_t{std::mktime(&local)} * 1000;
    }

    // Runs frames until one has reloaded the textures, and returns its number, from 1; 0 when none
    // of 20 frames does.
    int FrameOfReload() {
        for (int frame = 1; frame <= 20; ++frame) {
            Frames();
            // A reload counts as done when none is due after a frame. One must therefore be due
            // before the call, or the answer is 1 without any reload.
            if (!application.IsReloadDue()) return frame;
        }
        return 0;
    }

    CGameApplication& application = *GetGameApplication();
};

TEST_F(CGameApplicationTest, ItsClockKnowsItsSlotAndTheEndOfTheDay) {
    // A slot lasts 150 seconds and the count starts anew each half hour, giving 0 to 11. At
    // 9:02:29, 149 seconds have passed and the slot is 0; one second later it is 1. The end of the
    // day is its last five seconds.
    const struct {
        int hour, minute, second, slot;
        bool dayEnds;
    } times[] = {{9, 2, 29, 0, false},    {9, 2, 30, 1, false},    {9, 30, 0, 0, false},
                 {22, 59, 59, 11, false}, {23, 59, 54, 11, false}, {23, 59, 55, 11, true}};
    for (const auto& time : times) {
        application.SetTime(LocalTime(time.hour, time.minute, time.second));
        EXPECT_EQ(application.GetTimeSlot(), time.slot) << time.minute << ':' << time.second;
        EXPECT_EQ(application.IsZerosHours(), time.dayEnds) << time.hour << ':' << time.second;
    }

    // The last case has left the clock at 23:59:55. The frames carry it past midnight, during
    // which the server's time has to advance in step with the local clock, within 2 milliseconds.
    const int64_t start = application.GetServerTime() - platform::Clock::milliseconds();
    Frames(250);
    EXPECT_NEAR(application.GetServerTime() - platform::Clock::milliseconds(), start, 2);
    EXPECT_FALSE(application.IsZerosHours()) << "the next day has begun";
}

TEST_F(CGameApplicationTest, TexturesAreReloadedLaterOnlyIfTheContextWasLost) {
    SetReloadAllTexturesState(true);
    // The context counts as lost here, so the reload happens as soon as the seven frames are over.
    application.ReloadTexturesIn(7);
    EXPECT_EQ(FrameOfReload(), 7);

    // Without a loss the reload stays due through all 20 frames, which gives 0. The next round
    // starts from that state, and the lost context lets the reload happen in its first frame.
    for (const bool isLost : {false, true}) {
        Java_com_kestrom_orvel_engine_GameRenderer_nativePause(nullptr, nullptr);
        if (isLost) OnContextRestored();
        Java_com_kestrom_orvel_engine_GameRenderer_nativeResume(nullptr, nullptr);
        EXPECT_EQ(FrameOfReload(), isLost ? 1 : 0);
    }
}

TEST_F(CGameApplicationTest, AfterALogoutTheDesktopSaysAtOnceHowTheAccountIsChanged) {
    Enter();
    bool isCancelled = false;
    // The last argument is called when the question is cancelled. Leaving the game has to answer
    // an open question this way, so that its owner hears of it.
    CMessageManager::GetInstance()->AddConfirmBox(0, L"Sure?", {}, [&] { isCancelled = true; });
    application.WantExitGame();
    EXPECT_TRUE(isCancelled);
    EXPECT_FALSE(GetChannelPlatformInterface().IsLogined());
    Tap("logindialog/nameback");
    EXPECT_EQ(LastTip(), "Start with --account NAME.");
}

TEST_F(CGameApplicationTest, ALoginThatIsReportedAgainLeavesThePlayerInTheWorld) {
    constexpr int LoggedInAndOn = 0x100;
    Tap("logindialog/LoginBtn");
    Frames(3);
    ASSERT_TRUE(GetNetConnection());
    // The connection is put into the world directly, without the messages that lead there. If the
    // second report began the login again, this state would be lost.
    GetNetConnection()->SetInWorld();
    androidOnLogin(CLoginManager::GetInstance(), LoggedInAndOn);
    EXPECT_TRUE(GetNetConnection()->IsInWorld());
}

// Without order numbers, the game tells purchases apart by their tokens.
TEST_F(CGameApplicationTest, EachPurchaseReachesTheServerUntilItIsConfirmed) {
    using dravel::gsp::exchange::CSendGooglePlayRceipt;
    Enter();
    // With answers on, the server could confirm a purchase by itself, and the receipts still open
    // could not be counted.
    SetAnswers(Answers::Off);
    for (const char* token : {"a", "b", "a"}) application.FinishBuy("", "package", "gold", token);
    EXPECT_EQ(Sent<CSendGooglePlayRceipt>().size(), 2u) << "the store may say it twice";

    // One confirmation settles the oldest receipt, that of a. The receipt of b stays and is sent
    // again on the new connection. ForgetSent clears the record before that, so that only the
    // repeated receipt is counted.
    application.ConfirmReceipt(L"");
    ForgetSent();
    SetAnswers(Answers::On);
    Reconnect();
    const auto left = Sent<CSendGooglePlayRceipt>();
    ASSERT_EQ(left.size(), 1u);
    EXPECT_EQ(left[0].purchaseToken, L"b");
    EXPECT_EQ(left[0].packageName, L"package");
}

TEST_F(CGameApplicationTest, AGameThatIsTooOldForItsServerLeadsBackToTheLogin) {
    Enter();
    GetNetConnection()->onAuthError(authc::eVersion, 0, "version not match");
    Frames(3);
    EXPECT_TRUE(IsShown("logindialog"));
    EXPECT_EQ(LastTip(), MessageText(143));
}

TEST_F(CGameApplicationTest, AServerThatSaysNothingIsToldLikeALostConnection) {
    // The limit is in seconds: nothing is told after 9000 milliseconds, and the tip comes when the
    // tenth second is over.
    application.EnterWaitingState(CWaitingState::LoginReply, 10);
    Wait(9000);
    EXPECT_EQ(LastTip(), "");
    Wait(1000);
    EXPECT_EQ(LastTip(), MessageText(214));
    EXPECT_FALSE(IsWaiting());
}

TEST_F(CGameApplicationTest, AWaitTakesTapsAtOnceAndFadesInWhenItLasts) {
    Enter();
    application.EnterWaitingState(CWaitingState::AnyReply, 5);
    // Looks after the first frame and after the tenth. The window is still invisible both times
    // but already takes the taps, so a quick reply causes no flicker and a second tap reaches
    // nothing below.
    for (const int frames : {1, 9}) {
        Frames(frames);
        EXPECT_EQ(WindowOf("wait").getEffectiveAlpha(), 0);
        for (const GUI::Vector2& anywhere : {GUI::Vector2(100, 100), {600, 900}})
            EXPECT_EQ(GUI::System::getSingleton().getTargetWindow(anywhere, false),
                      &WindowOf("wait"));
    }
    // A box opened after the wait began must not take the taps either, although it is newer.
    const CBoxInfo* const box = CMessageManager::GetInstance()->AddConfirmBox(0, L"Sure?", {});
    EXPECT_EQ(GUI::System::getSingleton().getTargetWindow(
                  box->GetWindow()->getChildAtIdx(0)->GetScreenPosOfCenter(), false),
              &WindowOf("wait"));
    CMessageManager::GetInstance()->CloseAllConfirmBox();
    Wait(150);
    EXPECT_GT(WindowOf("wait").getEffectiveAlpha(), 0);
    EXPECT_LT(WindowOf("wait").getEffectiveAlpha(), 0.5);
    // The effect in the window has a colour of its own, whose top byte is its alpha. It has to
    // follow the alpha of the window, or it would show at full strength before the window does.
    const auto effects = CGameUImanager::GetInstance()->getUIEffectsByWindow(&WindowOf("wait"));
    ASSERT_EQ(effects.size(), 1u);
    EXPECT_LT(effects[0]->GetVertexColor() >> 24, 128u) << "it fades in with its window";
    Wait(500);
    EXPECT_EQ(WindowOf("wait").getEffectiveAlpha(), 1);
    EXPECT_EQ(effects[0]->GetVertexColor(), 0xFFFFFFFF);

    PlayAtOnce("lose-connection\n until network");
    EXPECT_FALSE(IsWaiting()) << "no reply can come";
}

TEST_F(CGameApplicationTest, AWaitHidesNothingWhereLayoutsAreModal) {
    const OtherLayouts layouts([](OtherLayouts::Texts& texts) {
        // In the replacement, $& stands for the matched text, so the property lands just inside
        // the opening tag of the window.
        for (const std::string name : {"wait", "buyconfirm"})
            texts[name + ".layout"] =
                std::regex_replace(texts[name + ".layout"], std::regex("Name=\"" + name + "\">"),
                                   "$&<Property Name=\"ModalState\" Value=\"True\"/>");
    });
    Enter();
    layouts.use();
    Play("tap maininterface/face/shop\n tap 0mainpackitem/buy");
    // The modal question hides the shop behind it. Once it is confirmed, the wait takes its place
    // and is modal too, yet the shop has to be visible again.
    EXPECT_EQ(WindowOf("shop").getEffectiveAlpha(), 0);
    SetAnswers(Answers::Off);
    Tap("buyconfirm/queren");
    EXPECT_TRUE(WindowOf("wait").getModalState());
    EXPECT_EQ(WindowOf("shop").getEffectiveAlpha(), 1);
    // The layouts are shared with the tests that follow, so the usual ones are put back.
    OtherLayouts::useOurs();
}

TEST_F(CGameApplicationTest, TheWayIntoTheWorldIsOneWait) {
    Connect("veteran");
    SetAnswers(Answers::Off);
    application.EnterWaitingState(CWaitingState::LoginReply, 10);
    Wait(1000);
    dravel::gsp::SRoleList roles;
    // The role list ends one step of the login and begins the next. A wait that started anew would
    // be invisible in its first frames, so full opacity two frames later shows that the first wait
    // went on.
    roles.roles.emplace_back();
    Receive(roles);
    Frames(2);
    EXPECT_EQ(WindowOf("wait").getEffectiveAlpha(), 1);
}

TEST_F(CGameApplicationTest, ASlowServerIsNotToldLikeALostConnection) {
    Connect("newcomer");
    application.EnterWaitingState(CWaitingState::LoginReply, 10);
    // The wait lasts 10 seconds in all and is over after these 11. Because a message arrived
    // within that time, the connection is known to be alive, and the wait ends without the tip.
    Wait(5000);
    Receive(zeru::KeepAlive());
    Wait(6000);
    EXPECT_EQ(LastTip(), "");
    EXPECT_FALSE(IsWaiting());
}

TEST_F(CGameApplicationTest, WhatComesDuringACallIsMetAfterIt) {
    using namespace dravel::gsp;
    Enter();
    // The message arrives while the game is in the background, and the 60 seconds that follow are
    // longer than the wait allows. On return, the game has to take in the message before it judges
    // whether the time has run out.
    const auto receiveInACall = [this](const aio::Protocol& message) {
        PlayAtOnce("background");
        Receive(message);
        PlayAtOnce("wait 60000\n foreground\n frames 5");
    };
    application.EnterWaitingState(CWaitingState::LoginReply, 10);
    receiveInACall(campwar::msg::SSendCampWarState());
    EXPECT_EQ(LastTip(), "") << "the server has answered in time";

    application.EnterWaitingState(CWaitingState::LoginReply, 10);
    PlayAtOnce("background\n wait 60000\n foreground\n frames 5");
    EXPECT_EQ(LastTip(), MessageText(214)) << "it has not";
    Wait(5000);

    msg::SSendMsgNotify notice;
    notice.messageId = server::refusal::NoPoints;
    // A tip that began to fade while the game was hidden would be over after the 60 seconds, so it
    // may only start on return.
    receiveInACall(notice);
    EXPECT_EQ(LastTip(), MessageText(server::refusal::NoPoints)) << "it has not gone with the call";
}

TEST_F(CGameApplicationTest, ATapThatJavaReportsDuringACallCountsAfterIt) {
    // The position is taken while the game is still in front, as the touches are then reported by
    // coordinates and not by window.
    const GUI::Vector2 button = WindowOf("logindialog/nameback").GetScreenPosOfCenter();
    PlayAtOnce("background");
    for (const TouchAction action : {TouchDown, TouchUp})
        Java_com_kestrom_orvel_engine_GameRenderer_nativeTouch(nullptr, nullptr, action, 0,
                                                               button.d_x, button.d_y);
    PlayAtOnce("foreground");
    Wait(MillisecondsToClick);
    EXPECT_EQ(LastTip(), "Start with --account NAME.");
}

TEST_F(CGameApplicationTest, TheMusicComesBackThoughACallHoldsTheSoundDeviceForSomeSeconds) {
    const platform::Audio& audio = platform::Audio::instance();
    Enter();
    ASSERT_TRUE(audio.isBackgroundMusicPlaying());
    PlayAtOnce("background");
    // Each attempt to open the device now fails. The music may not play after three seconds, but
    // the game must go on trying, so that it starts soon after the driver works again.
    UseSoundDriver("none of that name");
    PlayAtOnce("foreground\n wait 3000");
    EXPECT_FALSE(audio.isBackgroundMusicPlaying());
    UseSoundDriver("dummy");
    PlayAtOnce("wait 1500");
    EXPECT_TRUE(audio.isBackgroundMusicPlaying());
}

// Uses no fixture, because the driver has to be broken before Screens starts the game. The device
// is closed first, since an earlier test may have left it open.
TEST(GameStartTest, TheMusicComesThoughTheSoundDeviceIsBusyAtFirst) {
    platform::Audio& audio = platform::Audio::instance();
    audio.closeDevice();
    UseSoundDriver("none of that name");
    Screens game;
    EXPECT_FALSE(audio.isBackgroundMusicPlaying());
    UseSoundDriver("dummy");
    game.Wait(3000);
    EXPECT_TRUE(audio.isBackgroundMusicPlaying());
}

TEST(GameStartTest, APlayerWhoseGameLacksItsFilesIsToldThatItDoesNotStart) {
    constexpr int Interface = 4;
    platform::DesktopJava java;
    std::string told;
    // Stands in for the alert that Java would show and keeps its text, which is the only message a
    // player gets when the start fails.
    java.add("com/kestrom/orvel/dravel/SystemUIUtil", "showDefaultAlert",
             [&told](const std::string& text) { told = text; });
    const auto window = platform::GlWindow::create("test", 640, 960, platform::GlWindow::Hidden);
    const Vendrake::EngineLayer layer{Vendrake::GetEngine()};
    EXPECT_THROW(GetGameApplication()->OnInit(Interface), std::exception);
    // The manager is a single object that outlives the test, so it is removed here and not left
    // half set up for the next one.
    CGameUImanager::RemoveInstance();
    // Searching backwards from position 0 can only match at the very start, so this tests for a
    // prefix.
    EXPECT_EQ(told.rfind("The game does not start: ", 0), 0u) << told;
}

TEST_F(CGameApplicationTest, TheGameAndItsBorderFillAnyScreen) {
    const TemporaryFolder folder;
    const std::string file = folder.path / "screen.png";
    // Besides real screens, there are sizes one pixel off the game's shape, such as 640 by 961,
    // where rounding could leave a black line at an edge.
    for (const auto& [width, height] : {std::pair(640, 960),
                                        {640, 961},
                                        {640, 1137},
                                        {1080, 1920},
                                        {1080, 2107},
                                        {641, 960},
                                        {1023, 768},
                                        {1921, 1080}}) {
        PlayAtOnce("surface " + std::to_string(width) + " " + std::to_string(height) +
                   "\n picture " + file);
        const std::string bytes = bytesOf(file);
        const platform::Picture screen = *platform::decodePng(bytes.data(), bytes.size());
        const size_t channels = screen.pixels.size() / screen.width / screen.height;
        const auto isBlack = [&](int x, int y) {
            const uint8_t* const at = &screen.pixels[(size_t(y) * width + x) * channels];
            return at[0] + at[1] + at[2] == 0;
        };
        for (int y = 0, x; y < height; ++y) {
            // The loop stops at the first pixel that is not black. If x reaches the width, the
            // whole row is black.
            for (x = 0; x < width && isBlack(x, y);) ++x;
            EXPECT_LT(x, width) << width << "x" << height << ": row " << y;
        }
        for (int x = 0, y; x < width; ++x) {
            for (y = 0; y < height && isBlack(x, y);) ++y;
            EXPECT_LT(y, height) << width << "x" << height << ": column " << x;
        }
    }
}

// The mean colour of a part of the picture, as red, green and blue.
std::array<double, 3> MeanOf(const platform::Picture& picture, int left, int top, int right,
                             int bottom) {
    // The number of channels follows from the size of the data, so pictures with and without alpha
    // both work; only the first three channels are averaged. The right and bottom edges are
    // exclusive, and the part must not be empty, as its area is the divisor.
    const size_t channels = picture.pixels.size() / picture.width / picture.height;
    std::array<double, 3> mean{};
    for (int y = top; y < bottom; ++y)
        for (int x = left; x < right; ++x)
            for (size_t i = 0; i < mean.size(); ++i)
                mean[i] += picture.pixels[(size_t(y) * picture.width + x) * channels + i];
    for (double& value : mean) value /= double(right - left) * (bottom - top);
    return mean;
}
std::array<double, 3> MeanOf(const platform::Picture& picture) {
    return MeanOf(picture, 0, 0, picture.width, picture.height);
}

TEST_F(CGameApplicationTest, EachPairOfCampsHasItsOwnPicturesAroundAndBehindTheGame) {
    const TemporaryFolder folder;
    const std::string file = folder.path / "screen.png";
    Open<CInitmilitaryDlg>();  // it lies on the camp's picture
    // The game keeps the shape 2 to 3. On 160 by 300 it takes 160 by 240 and leaves strips of 30
    // above and below; on 260 by 240 it leaves 50 on each side. On 160 by 240 it fills everything,
    // and only the picture behind it is seen.
    const struct {
        const char* name;
        const char* surface;
        int left, top, right, bottom;
    } places[] = {
        {"top", "160 300", 0, 0, 160, 30},  {"bottom", "160 300", 0, 270, 160, 300},
        {"left", "260 240", 0, 0, 50, 240}, {"right", "260 240", 210, 0, 260, 240},
        {"ui", "160 240", 0, 0, 160, 240},
    };
    for (int camp = 1; camp <= 6; ++camp) {
        application.ShowCamp(camp);
        // Numbers outside 1 to 6 must change nothing, so the camp set just before still counts.
        for (const int unknown : {0, 7}) application.ShowCamp(unknown);
        EXPECT_EQ(countryInd, camp);
        // Two camps share one look: 1 and 2 give 1, 3 and 4 give 2, 5 and 6 give 3.
        EXPECT_EQ(
            GUI::System::getSingleton().getResourceProvider()->getResourceGroupDirectory("layouts"),
            "/ui/layouts" + std::to_string((camp + 1) / 2) + "/");
        for (const auto& place : places) {
            PlayAtOnce("surface " + std::string(place.surface));
            CGameUImanager::GetInstance()->SetGameUIVisible(false);
            PlayAtOnce("picture " + file);
            const std::string screen = bytesOf(file);
            const auto seen = MeanOf(*platform::decodePng(screen.data(), screen.size()), place.left,
                                     place.top, place.right, place.bottom);
            const std::string source =
                bytesOf(BINARY_DIR "/demo/artres/image/" + std::string(place.name) +
                        std::to_string((camp + 1) / 2) + ".jpg");
            const auto picture = platform::decodeJpeg(source.data(), source.size());
            // Comparing means makes the size of the source picture irrelevant, and the tolerance
            // of 2 out of 255 absorbs rounding.
            const auto expected = MeanOf(*picture);
            for (size_t i = 0; i < seen.size(); ++i)
                EXPECT_NEAR(seen[i], expected[i], 2) << place.name << " " << camp;
        }
    }
    CGameUImanager::GetInstance()->SetGameUIVisible(true);
}

TEST_F(CGameApplicationTest, APageThatIsClosedKeepsNoPicturesInMemory) {
    Open<CInitmilitaryDlg>();
    Frames(5);
    // The imageset is looked up while the page is open. It outlives the page and gives up only its
    // texture, so it can still be asked after the closing.
    const GUI::Imageset& heroes =
        *GUI::PropertyHelper::stringToImage(PropertyOf("initmilitary/image", "Image"))
             ->getImageset();
    EXPECT_TRUE(heroes.getTexture());
    CInitmilitaryDlg::CloseDialog();
    Frames(5);
    EXPECT_FALSE(heroes.getTexture());
}

TEST_F(CGameApplicationTest, TheWindowsAreSeenWhileTheyAreShown) {
    const TemporaryFolder folder;
    const std::string file = folder.path / "screen.png";
    Enter();
    std::set<std::string> pictures;
    // The order matters: the second picture overwrites the first, so the one without windows is
    // left for the comparison with the camp's background below.
    for (const bool shown : {true, false}) {
        CGameUImanager::GetInstance()->SetGameUIVisible(shown);
        PlayAtOnce("picture " + file);
        pictures.insert(bytesOf(file));
    }
    CGameUImanager::GetInstance()->SetGameUIVisible(true);
    EXPECT_EQ(pictures.size(), 2u);

    const std::string screen = bytesOf(file);
    const std::string camp = bytesOf(BINARY_DIR "/demo/artres/image/ui1.jpg");
    const auto seen = platform::decodePng(screen.data(), screen.size());
    const auto behind = platform::decodeJpeg(camp.data(), camp.size());
    EXPECT_THAT(MeanOf(*seen), testing::Pointwise(testing::DoubleNear(2), MeanOf(*behind)));
}

// Each change between the camps 1 and 3 loads their looks anew. The old looks must not stay in
// memory.
TEST_F(CGameApplicationTest, RolesOfTwoCampsInTurnTakeNoMoreMemory) {
    const auto enterBoth = [this] {
        // These camps belong to different pairs, so each entry has to change the look.
        for (const int camp : {1, 3}) {
            RoleOf("veteran").role.camp = camp;
            Enter("veteran");
        }
        return mallinfo2().uordblks;
    };
    // The first round fills caches that stay for good, and the second gives the level to compare
    // with. Only growth in the third round, beyond 200,000 bytes of allowance, means that old
    // looks are kept.
    enterBoth();
    const size_t before = enterBoth();
    EXPECT_LT(enterBoth(), before + 200'000);
}

// The dialogs measure 640 by 960. One pixel more in either direction already changes the class,
// and an excess in both has a class of its own.
TEST(Backgrounds, ADisplayIsClassedByWhereItExceedsTheDialogs) {
    EXPECT_EQ(GetDialogAroundBlackType(640, 960), ScreenStandard);
    EXPECT_EQ(GetDialogAroundBlackType(641, 960), ScreenWider);
    EXPECT_EQ(GetDialogAroundBlackType(640, 961), ScreenTaller);
    EXPECT_EQ(GetDialogAroundBlackType(641, 961), ScreenLarger);
}

}  // namespace
