// What the device knows and shows, asked of the Java side. A method that it lacks answers false or
// an empty text.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

class SystemUIUtil {
public:
    static void showDefaultAlert(const std::wstring& text);
    // The one alert of the game itself, which has no screen of its own then.
    static void showThatGameDoesNotStart(const std::string& why);
    static void openUrl(const std::wstring& address);
    static bool isWifiEnabled();
    static bool is3GEnabled();
    static bool testConnectWeb(const std::wstring&) { return is3GEnabled() || isWifiEnabled(); }
    static std::wstring getTimeStr(int64_t milliseconds);
    static std::wstring getVersionStr();
    static void showNewVersionMessage();  // restarts the application, which then updates itself

    // The device's id, which the Java side hands over at start-up; appended byte by byte.
    static void setMacAddr(const std::string& id);
    static bool getMacAddr(std::vector<unsigned char>& out);

    // Places where other platforms act.
    static void showLoginInfo(const std::wstring&) {}
    static void checkVersion() {}
};
