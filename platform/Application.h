// Base class with the life-cycle callbacks of the process, which the engine implements. One object
// exists at a time. Main thread only.
#pragma once

namespace platform {

class Application {
public:
    Application();
    virtual ~Application();
    Application(const Application&) = delete;
    Application& operator=(const Application&) = delete;

    // The application that was made last; null when it has been destroyed.
    static Application* current();

    // Starts the application and returns; false when it cannot start. Each frame is a separate call
    // of Director::drawFrame().
    bool run() { return applicationDidFinishLaunching(); }

    virtual bool applicationDidFinishLaunching() = 0;
    virtual void applicationDidEnterBackground() = 0;
    virtual void applicationWillEnterForeground() = 0;

    // Sets the seconds between two frames. The Java side gets this number, since it requests the
    // frames.
    virtual void setAnimationInterval(double seconds);
};

}  // namespace platform
