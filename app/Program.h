// The desktop's place of the phone: a window, the Java side, and the loop that asks for frames. It
// drives the library through the entries that a phone calls.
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

    // Until the player closes the window.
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
    // Lets the other threads and the own server finish what the last frame has asked of them.
    void settle();
    void render(bool isWatched);

    std::optional<platform::ManualClock> clock_;  // without a screen, time passes frame by frame
    int64_t startMilliseconds_ = 0;
    // These three come together, with Options::ownServer.
    std::optional<OwnServer> server_;
    std::optional<OwnResources> resources_;
    std::optional<platform::FlawWatcher> flaws_;

    std::unique_ptr<LoadingLog> guiLog_;  // in place of the one in the resource folder
    std::unique_ptr<platform::GlWindow> window_;
    int width_ = 0;
    int height_ = 0;
    // Since the game has had its surface last; it gets the next one when the player is there.
    bool isSurfaceLost_ = false;
    bool isContextLost_ = false;
    std::optional<JavaSide> java_;
    std::chrono::steady_clock::time_point nextFrame_;
    bool isClosed_ = false;
};

}  // namespace app
