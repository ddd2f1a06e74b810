// Takes the place of the phone on the desktop: a window, the Java side, and the loop that requests
// frames. It usually calls the library through the same entries as a phone.
#pragma once

#include <chrono>
#include <memory>
#include <optional>

#include "app/GameServer.h"
#include "app/JavaSide.h"
#include "app/Options.h"
#include "app/OwnResources.h"
#include "app/PlayScript.h"
#include "platform/Clock.h"
#include "platform/Flaws.h"
#include "platform/GlWindow.h"

namespace app {

class Program : public PlayedGame, private platform::WindowListener {
public:
    // Throws std::runtime_error when the machine has no GL or the game does not start.
    explicit Program(Options options);
    ~Program() override;

    // Runs frames until the player closes the window.
    void run();

    void frame() override;
    void delay(double seconds) override;
    bool isInLockstep() override { return server_.has_value(); }
    std::vector<std::string> takeFlaws() override;

    std::vector<Window> visibleWindows() override;
    std::optional<std::string> property(const std::string& window,
                                        const std::string& name) override;
    void scrollIntoView(const std::string& window) override;
    std::string obstacle(const std::string& window) override;

    void touch(Finger finger, float x, float y, int id) override;
    void type(const std::string& text) override;
    void deleteBackward() override;
    bool isKeyboardShown() override { return java_->isKeyboardShown(); }
    void closeKeyboard() override { java_->showKeyboard(false); }
    bool savePicture(const std::string& file) override;
    bool saveFrame(const std::string& file) override;
    void enterBackground() override;
    void enterForeground() override;
    bool loseContext() override;
    bool changeSurface(int width, int height) override;
    bool loseConnection() override;
    [[noreturn]] void exit(int code) override;
    void turnWheel(float notches, float x, float y) override;

private:
    class LoadingLog;

    void touchWindow(Finger finger, float x, float y) override { touchScreen(finger, x, y, 0); }
    void touchScreen(Finger finger, float x, float y, int id);
    void openWindow(const Options& options);
    void initialise();
    bool renewSurface();
    void endOnAlert() const;
    void waitForNextFrame();
    // Waits until the other threads and the program's own server have finished what the last frame
    // requested.
    void settle();
    void render(bool isWatched);
    // The two halves of a frame. Once it is shown, it cannot be read back.
    void drawFrame(bool isWatched);
    void showFrame();
    bool saveScreen(const std::string& file) const;

    // Set when there is no screen. Time then passes frame by frame.
    std::optional<platform::ManualClock> clock_;
    int64_t startMilliseconds_ = 0;
    // These three are set if Options::ownServer is not empty.
    std::optional<OwnServer> server_;
    std::optional<OwnResources> resources_;
    std::optional<platform::FlawWatcher> flaws_;

    // Exists if the environment variable DRAVEL_GUI_LOG is set. Replaces the user interface's log
    // in the resource folder.
    std::unique_ptr<LoadingLog> guiLog_;
    std::unique_ptr<platform::GlWindow> window_;
    int width_ = 0;
    int height_ = 0;
    // Whether the game has lost its surface or its GL context. While the game is in the background,
    // they are replaced only when the player returns.
    bool isSurfaceLost_ = false;
    bool isContextLost_ = false;
    std::optional<JavaSide> java_;
    std::chrono::steady_clock::time_point nextFrame_;
    bool isClosed_ = false;
};

}  // namespace app
