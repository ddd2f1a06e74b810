/*
 * Answers on the desktop the calls that the game makes to its Java classes. The constructor
 * registers a handler for each class and method name; some answer at once, others put a result
 * into a queue. deliverResults() later runs the queue in order and calls the game's native
 * entries, so the game gets its callbacks after its own call has returned. The handlers capture
 * this object, so it must stay at its address while they can be called.
 */
#include "app/JavaSide.h"

#include <spawn.h>
#include <unistd.h>

#include <charconv>

#include "game/JavaEntries.h"
#include "game/shell/ui/CGameUImanager.h"
#include "platform/Director.h"
#include "platform/Log.h"
#include "platform/WindowInput.h"
#include "util/StringCover.h"
#include "util/TimeText.h"

namespace app {
namespace {

// The class names use slashes and must match what the game asks for, since handlers are registered
// under them. The package name below uses dots because it is passed on as an ordinary text.
constexpr const char* Activity = "com/kestrom/orvel/updateengine/UpdateEngineActivity";
constexpr const char* Proxy = "com/kestrom/orvel/dravel/JniProxy";
constexpr const char* Device = "com/kestrom/orvel/dravel/SystemUIUtil";
constexpr const char* Share = "com/kestrom/orvel/dravel/WeiBoAdapter";
constexpr const char* ScreenShot = "com/kestrom/orvel/engine/GLSurfaceViewScreenShotUtil";

constexpr const char* Package = "com.kestrom.orvel.dravel";
constexpr const char* Version = "1.0";
constexpr const char* Guest = "guest";

// The lowest byte is 0 for success. A 1 in the byte above it lets the game connect to its server at
// once.
constexpr int LoginSucceeded = 0x100;

void show(const std::string& text) {
    platform::log(platform::LogPriority::Info, "java", "%s", text.c_str());
}

// Shows a tip in the game, where a phone would open a page of the login service.
void tell(const std::string& text) {
    // Without a UI manager the tip is dropped.
    if (auto* ui = CGameUImanager::GetInstance()) ui->AddMessageTip(s2ws(text));
}

// Opens http and https addresses only. The address is passed as an argument, not in a shell
// command.
void openUrl(const std::string& address) {
    if (address.rfind("http://", 0) != 0 && address.rfind("https://", 0) != 0) return;
    // The argument array needs writable characters, hence the local copies. The program is looked
    // up in PATH.
    std::string program = "xdg-open";
    std::string argument = address;
    char* const arguments[] = {program.data(), argument.data(), nullptr};
    pid_t child = 0;
    posix_spawnp(&child, program.c_str(), nullptr, nullptr, arguments, environ);
}

std::string localTime(const std::string& milliseconds) {
    int64_t time = 0;
    // Text without a leading number leaves the time at 0, which is the start of 1970.
    std::from_chars(milliseconds.data(), milliseconds.data() + milliseconds.size(), time);
    // Whole seconds are enough, as the text ends with minutes: "90500" becomes 90 seconds, which
    // is "1970-01-01 00:01" in UTC.
    const std::tm local = BWLD_UTILS::LocalTime(time / 1000);
    char text[32];
    std::strftime(text, sizeof text, "%Y-%m-%d %H:%M", &local);
    return text;
}

}  // namespace

JavaSide::JavaSide(const Options& options, PlayedGame& game) : options_(options), game_(game) {
    showKeyboard(false);  // SDL starts with text input on
    java_.add(Activity, "getAssetsOutDir", [this] { return options_.resources; });
    addAccount();
    addStore();
    addDevice();
    addSurface();
    addSharing();
}

// Each result leaves the queue before it runs, so it can add further results without disturbing
// the loop. Those are delivered in this same call.
void JavaSide::deliverResults() {
    while (!results_.empty()) {
        const auto result = std::move(results_.front());
        results_.pop_front();
        result();
    }
}

// Queues a call of a native entry. The arguments are copied now, but the Java environment is
// fetched only on delivery. The argument types must match the entry's parameters exactly, because
// both determine the same template pack.
template <class... Arguments>
void JavaSide::report(void (*entry)(JNIEnv*, jclass, Arguments...), Arguments... arguments) {
    results_.push_back([=] { entry(platform::javaEnvironment(), nullptr, arguments...); });
}

// Queues a result as if it came from a page that covered the game: the game goes to the
// background, gets the result, and returns to the foreground.
void JavaSide::reportFromPage(std::function<void()> result) {
    results_.push_back([this, result = std::move(result)] {
        // Read once, before the game changes state, so that both calls happen or neither does. A
        // game that is already not animating stays as it is.
        const bool isCovered = !platform::Director::instance().isAnimating();
        if (!isCovered) game_.enterBackground();
        result();
        if (!isCovered) game_.enterForeground();
    });
}

// Records the state as well as passing it on to the platform's text input.
void JavaSide::showKeyboard(bool shown) {
    isKeyboardShown_ = shown;
    platform::setTextInput(shown);
}

void JavaSide::addAccount() {
    const auto login = [this] {
        reportFromPage([this] {
            // Set before the entry is called, so the game already sees itself logged in if it asks
            // during the callback.
            isLogined_ = true;
            Java_com_kestrom_orvel_dravel_JniProxy_nativeOnLogined(platform::javaEnvironment(),
                                                                   nullptr, LoginSucceeded);
        });
    };
    // An empty account name means a guest. The name is copied here, and the same text serves as
    // both user ID and user name.
    std::string user = options_.account.empty() ? Guest : options_.account;
    const auto name = [user = std::move(user)]() -> std::string { return user; };
    const auto nothing = [] { return std::string(); };
    const auto no = [] { return false; };

    java_.add(Proxy, "isLogined", [this] { return isLogined_; });
    java_.add(Proxy, "isGuest", [this] { return options_.account.empty(); });
    java_.add(Proxy, "login", login);
    // The account is fixed by the program's options, so the game can only show how to choose
    // another.
    java_.add(Proxy, "changeAccount", [] { tell("Start with --account NAME."); });
    java_.add(Proxy, "guestRegister", [this] {
        // Reported without a page, so the game does not go to the background. The login flag stays
        // unchanged.
        report(Java_com_kestrom_orvel_dravel_JniProxy_nativeOnGuestRegistered, LoginSucceeded);
    });
    // The desktop has only one account, so that account is logged in again in the next frame.
    java_.add(Proxy, "logoutPlatform", [this] {
        // Logging out while logged out does nothing, so a repeated call queues no second callback.
        if (!std::exchange(isLogined_, false)) return;
        report(Java_com_kestrom_orvel_dravel_JniProxy_nativeOnLogout);
        // Queued after the logout callback, so isLogined() still answers false while the game
        // handles the logout.
        results_.push_back([this] { isLogined_ = true; });
    });
    java_.add(Proxy, "loginGameCallback", [] {});
    java_.add(Proxy, "getUserID", name);
    java_.add(Proxy, "getUserName", name);
    // A missing session ID falls back to the guest text.
    java_.add(Proxy, "getSessionId",
              [this] { return options_.session.empty() ? Guest : options_.session; });
    java_.add(Proxy, "getPlatformID", nothing);
    java_.add(Proxy, "getChannelID", nothing);
    java_.add(Proxy, "setValues", [](const std::string&) {});

    // The desktop has none of these pages, so the game shows no buttons for them.
    for (const char* place : {"hasPlatformCenter", "hasPlatformForum", "hasFeedback"})
        java_.add(Proxy, place, no);
    for (const char* way : {"enterPlatformCenter", "enterPlatformForum", "enterPlatformFeedback"})
        java_.add(Proxy, way, [] {});
    java_.add(Proxy, "getPlatformCenterName", [] { return std::string("Account"); });
    java_.add(Proxy, "getPlatformForumName", [] { return std::string("Forum"); });
    java_.add(Proxy, "getPlatformFeedbackName", [] { return std::string("Feedback"); });
}

// The store confirms every purchase at once. It reports the order number of the purchase, and the
// id of the bought item as the product.
void JavaSide::addStore() {
    using Text = const std::string&;
    // Of the many parameters only the order and the item's id are used. The order is captured as a
    // copy because the reference ends with this call. An item with id 7 is reported as product
    // "7".
    java_.add(Proxy, "purchase",
              [this](Text order, int goods, Text, int, float, int, Text, Text, Text, Text) {
                  reportFromPage([order, goods] {
                      Java_com_kestrom_orvel_dravel_JniProxy_nativeOnPurchaseSuccess(
                          platform::javaEnvironment(), nullptr, JavaString(order),
                          JavaString(Package), JavaString(std::to_string(goods)),
                          JavaString("unpaid"));
                  });
              });
    java_.add(Proxy, "onReceiptSended", [](Text) { show("The server has confirmed a purchase."); });
}

void JavaSide::addDevice() {
    // Keeps only the latest alert, as each new text replaces the one before.
    java_.add(Device, "showDefaultAlert", [this](const std::string& text) { alert_ = text; });
    java_.add(Device, "openUrl", openUrl);
    // The two answers belong together: the game always sees Wi-Fi and no mobile connection.
    java_.add(Device, "isWifiEnabled", [] { return true; });
    java_.add(Device, "is3GEnabled", [] { return false; });
    java_.add(Device, "getTimeStr", localTime);
    java_.add(Device, "getVersionStr", [] { return std::string(Version); });
    // Only writes to the log; the program keeps running.
    java_.add(Device, "restartApp", [] { show("There is a new version of the game."); });
}

void JavaSide::addSurface() {
    java_.add(platform::RendererClass, "setKeyboardShown",
              [this](bool shown) { showKeyboard(shown); });
    // Stores the interval in seconds; nothing is changed here beyond the field.
    java_.add(platform::RendererClass, "setAnimationInterval",
              [this](float seconds) { frameInterval_ = seconds; });
}

void JavaSide::addSharing() {
    // Both ways of sharing end here: the text goes to the log and success is always reported, as
    // from a page. The handlers below each hold their own copy of this function.
    const auto share = [this](const std::string& line) {
        show(line);
        reportFromPage([] {
            Java_com_kestrom_orvel_dravel_JniProxy_nativeSetPostWeiboSuccess(
                platform::javaEnvironment(), nullptr);
        });
    };
    java_.add(Share, "sendWeibo", [share](const std::string& text) { share("Shared: " + text); });
    java_.add(Share, "repostWeibo", [share](const std::string& text, const std::string& post) {
        share("Shared with post " + post + ": " + text);
    });
    // Takes no picture itself. Completion is queued as a plain report, without a trip to the
    // background.
    java_.add(ScreenShot, "startScreenShot", [this] {
        report(Java_com_kestrom_orvel_dravel_JniProxy_nativeSetScreenShotCompleted);
    });
}

}  // namespace app
