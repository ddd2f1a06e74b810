// The desktop's place of the phone: a window, the Java side, and the loop that asks for frames.
#pragma once

#include <chrono>
#include <memory>
#include <optional>

#include "app/JavaSide.h"
#include "app/Options.h"
#include "app/PlayScript.h"
#include "platform/Clock.h"
#include "platform/GlWindow.h"

namespace app {

class Program : public PlayedGame {
public:
    // Throws std::runtime_error when the machine has no GL or the game does not start.
    explicit Program(const Options& options);
    ~Program() override;

    // Until the player closes the window.
    void run();

    void frame() override;
    std::vector<Window> visibleWindows() override;
    void touch(Finger finger, float x, float y) override;
    void type(const std::string& text) override;
    void deleteBackward() override;
    bool savePicture(const std::string& file) override;
    void enterBackground() override;
    void enterForeground() override;
    bool loseContext() override;
    bool loseConnection() override;

private:
    void waitForNextFrame();

    std::optional<platform::ManualClock> clock_;  // without a screen, time passes frame by frame
    std::unique_ptr<platform::GlWindow> window_;
    JavaSide java_;
    std::chrono::steady_clock::time_point nextFrame_;
    bool isClosed_ = false;
};

}  // namespace app
