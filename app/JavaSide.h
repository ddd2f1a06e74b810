// The Java side on the desktop: the player's account, a store, the facts of the device, the
// surface, and sharing. Nothing is paid, and nothing is posted anywhere.
#pragma once

#include <deque>
#include <functional>

#include "app/Options.h"
#include "app/PlayedGame.h"
#include "platform/DesktopJava.h"

namespace app {

// A text as Java hands it to an entry of the library.
class JavaString {
public:
    explicit JavaString(const std::string& text)
        : reference_(platform::textToJava(platform::javaEnvironment(), text)) {}
    ~JavaString() { platform::javaEnvironment()->DeleteLocalRef(reference_); }
    JavaString(const JavaString&) = delete;
    JavaString& operator=(const JavaString&) = delete;

    operator jstring() const { return reference_; }

private:
    const jstring reference_;
};

class JavaSide {
public:
    JavaSide(const Options& options, PlayedGame& game);

    // Hands the library the results that it waits for. Once a frame, on the GL thread.
    void deliverResults();
    // Seconds from one frame to the next, as the library has asked.
    double frameInterval() const { return frameInterval_; }
    bool isKeyboardShown() const { return isKeyboardShown_; }
    void showKeyboard(bool shown);
    // Why the game cannot go on, where a phone would show an alert; empty while it can.
    const std::string& alert() const { return alert_; }

private:
    void addAccount();
    void addStore();
    void addDevice();
    void addSurface();
    void addSharing();
    // Calls an entry of the library with the next results.
    template <class... Arguments>
    void report(void (*entry)(JNIEnv*, jclass, Arguments...), Arguments... arguments);
    // The same for what the player answers on a page of the platform, which covers the game.
    void reportFromPage(std::function<void()> result);

    const Options options_;
    PlayedGame& game_;
    platform::DesktopJava java_;
    double frameInterval_ = 1.0 / 60;
    bool isKeyboardShown_ = false;
    std::string alert_;
    bool isLogined_ = true;  // a phone remembers its account too
    std::deque<std::function<void()>> results_;
};

}  // namespace app
