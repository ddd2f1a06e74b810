/*
 * Passes requests on to one Java class, where Call() picks the method by its name and the
 * signature in angle brackets. Wide texts cross over as narrow ones, through ws2s() and s2ws().
 * The device's id does not come from such a call: setMacAddr() keeps it in a static string, and
 * getMacAddr() reads it there.
 */
#include "util/SystemUIUtil.h"

#include "platform/JavaBridge.h"
#include "platform/Log.h"
#include "util/StringCover.h"

namespace {

constexpr const char* JavaClass = "com/kestrom/orvel/dravel/SystemUIUtil";

template <class Function, class... Arguments>
auto Call(const char* method, const Arguments&... arguments) {
    return platform::JavaMethod<Function>(JavaClass, method)(arguments...);
}

std::string& DeviceId() {
    static std::string id;
    return id;
}

}  // namespace

void SystemUIUtil::showDefaultAlert(const std::wstring& text) {
    Call<void(std::string)>("showDefaultAlert", ws2s(text));
}

// The text goes through s2ws() and back, so a character beyond U+FFFF in `why` ends the alert.
void SystemUIUtil::showThatGameDoesNotStart(const std::string& why) {
    showDefaultAlert(s2ws("The game does not start: " + why));
}

void SystemUIUtil::openUrl(const std::wstring& address) {
    Call<void(std::string)>("openUrl", ws2s(address));
}

bool SystemUIUtil::isWifiEnabled() {
    return Call<bool()>("isWifiEnabled");
}

bool SystemUIUtil::is3GEnabled() {
    return Call<bool()>("is3GEnabled");
}

std::wstring SystemUIUtil::getTimeStr(int64_t milliseconds) {
    const std::string time = std::to_string(milliseconds);
    const std::wstring text = s2ws(Call<std::string(std::string)>("getTimeStr", time));
    platform::log(platform::LogPriority::Debug, "main", "getTimeStr(int64_t time)   %s  ",
                  time.c_str());
    return text;
}

std::wstring SystemUIUtil::getVersionStr() {
    return s2ws(Call<std::string()>("getVersionStr"));
}

void SystemUIUtil::showNewVersionMessage() {
    Call<void()>("restartApp");
}

void SystemUIUtil::setMacAddr(const std::string& id) {
    DeviceId() = id;
}

bool SystemUIUtil::getMacAddr(std::vector<unsigned char>& out) {
    // Until setMacAddr() is called the id is empty, so the substitute applies then too, and `out`
    // grows by at least 6 bytes.
    const std::string id = DeviceId().size() < 6 ? "111111" : DeviceId();
    out.insert(out.end(), id.begin(), id.end());
    return true;
}
