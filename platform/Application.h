// Base class of the game's application object, with the life-cycle callbacks of the process. One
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

    // Starts the application; false when it cannot start. This is no frame loop: the program asks
    // the director for each frame.
    bool run() { return applicationDidFinishLaunching(); }

    virtual bool applicationDidFinishLaunching() = 0;
    virtual void applicationDidEnterBackground() = 0;
    virtual void applicationWillEnterForeground() = 0;

    // Sets the seconds between two frames, for the director and for the Java side, which requests
    // the frames.
    virtual void setAnimationInterval(double seconds);
};

}  // namespace platform
