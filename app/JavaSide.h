// Implements the Java methods that the game calls, for the desktop: account, store, device, surface
// and sharing. Nothing is paid, and nothing is posted anywhere.
#pragma once

#include <deque>
#include <functional>

#include "app/Options.h"
#include "app/PlayedGame.h"
#include "platform/DesktopJava.h"

namespace app {

// A Java string as an argument for a native function of the game. The reference is released with
// this object.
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

    // Passes results, such as that of a login, to the game. Call this once a frame, on the GL
    // thread.
    void deliverResults();
    // Seconds from one frame to the next, as requested by the game.
    double frameInterval() const { return frameInterval_; }
    bool isKeyboardShown() const { return isKeyboardShown_; }
    void showKeyboard(bool shown);
    // The last alert of the game, for example that it does not start; empty if there was none.
    const std::string& alert() const { return alert_; }

private:
    void addAccount();
    void addStore();
    void addDevice();
    void addSurface();
    void addSharing();
    // Queues a call of `entry`, a native function of the game that Java calls, for the next
    // deliverResults().
    template <class... Arguments>
    void report(void (*entry)(JNIEnv*, jclass, Arguments...), Arguments... arguments);
    // Queues a result of a page outside the game, such as the login or the store. On a phone such a
    // page covers the game, so the game goes to the background and comes back.
    void reportFromPage(std::function<void()> result);

    const Options options_;
    PlayedGame& game_;
    platform::DesktopJava java_;
    double frameInterval_ = 1.0 / 60;
    bool isKeyboardShown_ = false;
    std::string alert_;
    bool isLogined_ = true;  // initially true, since a phone remembers its account
    std::deque<std::function<void()>> results_;
};

}  // namespace app
