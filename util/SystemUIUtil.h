// Asks the Java side for information about the device, or to show something. If the Java side lacks
// a method, the result is false or an empty text.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

class SystemUIUtil {
public:
    static void showDefaultAlert(const std::wstring& text);
    // Reports that the game cannot start. The device shows this alert, since the game has no screen
    // of its own yet.
    static void showThatGameDoesNotStart(const std::string& why);
    static void openUrl(const std::wstring& address);
    static bool isWifiEnabled();
    static bool is3GEnabled();
    static bool testConnectWeb(const std::wstring&) { return is3GEnabled() || isWifiEnabled(); }
    static std::wstring getTimeStr(int64_t milliseconds);
    static std::wstring getVersionStr();
    static void showNewVersionMessage();  // asks the Java side to restart the application

    // The device's id, if the Java side has supplied one. getMacAddr() appends its bytes to `out`,
    // or "111111" when the id is shorter than 6 bytes.
    static void setMacAddr(const std::string& id);
    static bool getMacAddr(std::vector<unsigned char>& out);

    // These do nothing on this platform.
    static void showLoginInfo(const std::wstring&) {}
    static void checkVersion() {}
};
