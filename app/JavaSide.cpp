#include "app/JavaSide.h"

#include <spawn.h>
#include <unistd.h>

#include <charconv>
#include <ctime>

#include "game/JavaEntries.h"
#include "platform/Log.h"

namespace app {
namespace {

constexpr const char* Activity = "com/kestrom/orvel/updateengine/UpdateEngineActivity";
constexpr const char* Proxy = "com/kestrom/orvel/dravel/JniProxy";
constexpr const char* Device = "com/kestrom/orvel/dravel/SystemUIUtil";
constexpr const char* Share = "com/kestrom/orvel/dravel/WeiBoAdapter";

constexpr const char* Version = "1.0";
constexpr const char* Guest = "guest";

// A login that goes on into the game at once.
constexpr int LoginSucceeded = 0x100;

void show(const std::string& text) {
    platform::log(platform::LogPriority::Info, "java", "%s", text.c_str());
}

// Without a shell, and only what a browser opens.
void openUrl(const std::string& address) {
    if (address.rfind("http://", 0) != 0 && address.rfind("https://", 0) != 0) return;
    std::string program = "xdg-open";
    std::string argument = address;
    char* const arguments[] = {program.data(), argument.data(), nullptr};
    pid_t child = 0;
    posix_spawnp(&child, program.c_str(), nullptr, nullptr, arguments, environ);
}

std::string localTime(const std::string& milliseconds) {
    int64_t time = 0;
    std::from_chars(milliseconds.data(), milliseconds.data() + milliseconds.size(), time);
    const std::time_t seconds = time / 1000;
    std::tm local{};
    char text[32];
    if (!localtime_r(&seconds, &local)) return {};
    std::strftime(text, sizeof text, "%Y-%m-%d %H:%M", &local);
    return text;
}

}  // namespace

JavaSide::JavaSide(const Options& options) : options_(options) {
    java_.add(Activity, "getAssetsOutDir", [this] { return options_.resources; });
    addAccount();
    addDevice();
    addSharing();
}

void JavaSide::deliverResults() {
    while (!results_.empty()) {
        const auto result = std::move(results_.front());
        results_.pop_front();
        result();
    }
}

void JavaSide::addAccount() {
    const auto login = [this] {
        results_.push_back([this] {
            isLogined_ = true;
            Java_com_kestrom_orvel_dravel_JniProxy_nativeOnLogined(platform::javaEnvironment(),
                                                                   nullptr, LoginSucceeded);
        });
    };
    std::string user = options_.account.empty() ? Guest : options_.account;
    const auto name = [user = std::move(user)]() -> std::string { return user; };
    const auto nothing = [] { return std::string(); };
    const auto no = [] { return false; };

    java_.add(Proxy, "isLogined", [this] { return isLogined_; });
    java_.add(Proxy, "isGuest", [this] { return options_.account.empty(); });
    java_.add(Proxy, "login", login);
    java_.add(Proxy, "changeAccount", login);
    java_.add(Proxy, "guestRegister", [this] {
        results_.push_back([] {
            Java_com_kestrom_orvel_dravel_JniProxy_nativeOnGuestRegistered(
                platform::javaEnvironment(), nullptr, LoginSucceeded);
        });
    });
    java_.add(Proxy, "logoutPlatform", [this] { isLogined_ = false; });
    java_.add(Proxy, "loginGameCallback", [] {});
    java_.add(Proxy, "getUserID", name);
    java_.add(Proxy, "getUserName", name);
    java_.add(Proxy, "getSessionId",
              [this] { return options_.session.empty() ? Guest : options_.session; });
    java_.add(Proxy, "getPlatformID", nothing);
    java_.add(Proxy, "getChannelID", nothing);
    java_.add(Proxy, "setValues", [](const std::string&) {});

    // There is nothing to buy and no place to visit.
    for (const char* place : {"hasPlatformCenter", "hasPlatformForum", "hasFeedback"})
        java_.add(Proxy, place, no);
}

void JavaSide::addDevice() {
    java_.add(Device, "showDefaultAlert", show);
    java_.add(Device, "openUrl", openUrl);
    java_.add(Device, "isWifiEnabled", [] { return true; });
    java_.add(Device, "is3GEnabled", [] { return false; });
    java_.add(Device, "getTimeStr", localTime);
    java_.add(Device, "getVersionStr", [] { return std::string(Version); });
    java_.add(Device, "restartApp", [] { show("There is a new version of the game."); });
}

void JavaSide::addSharing() {
    java_.add(Share, "sendWeibo", [](const std::string& text) { show("Shared: " + text); });
    java_.add(Share, "repostWeibo", [](const std::string& text, const std::string& post) {
        show("Shared with post " + post + ": " + text);
    });
}

}  // namespace app
