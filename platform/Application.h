// The application object that the game derives from: the life-cycle callbacks of its process.
// There is one at a time, and everything here runs on the main thread.
#pragma once

namespace platform {

class Application {
public:
    Application();
    virtual ~Application();
    Application(const Application&) = delete;
    Application& operator=(const Application&) = delete;

    // The application that was made last, or null.
    static Application* current();

    // Lets the application start and returns its answer. There is no loop in here: the program
    // asks the director for one frame at a time.
    bool run() { return applicationDidFinishLaunching(); }

    virtual bool applicationDidFinishLaunching() = 0;
    virtual void applicationDidEnterBackground() = 0;
    virtual void applicationWillEnterForeground() = 0;

    // Seconds from one frame to the next; passed on to the director, and to the Java side, which
    // asks for the frames.
    virtual void setAnimationInterval(double seconds);
};

}  // namespace platform
