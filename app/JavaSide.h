// The Java side on the desktop: the player's account, the facts of the device, and sharing.
#pragma once

#include <deque>
#include <functional>

#include "app/Options.h"
#include "platform/DesktopJava.h"

namespace app {

class JavaSide {
public:
    explicit JavaSide(const Options& options);

    // Hands the library the results that it waits for. Once a frame, on the GL thread.
    void deliverResults();

private:
    void addAccount();
    void addDevice();
    void addSharing();

    const Options options_;
    platform::DesktopJava java_;
    bool isLogined_ = false;
    std::deque<std::function<void()>> results_;
};

}  // namespace app
