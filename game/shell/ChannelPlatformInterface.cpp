#include "game/shell/ChannelPlatformInterface.h"

#include "game/shell/JavaText.h"
#include "platform/JavaBridge.h"
#include "platform/Log.h"

namespace {

// A method of the Java side's proxy, and the entry of the table below by which the log knows it.
template <class Function> class ProxyMethod : public platform::JavaMethod<Function> {
public:
    ProxyMethod(const char* entry, const char* name)
        : platform::JavaMethod<Function>("com/kestrom/orvel/dravel/JniProxy", name),
          entry_(std::string("ChannelPlatformInterface_") + entry) {
        if (!*this) Log(" couldn't be found.");
    }

    void Log(const std::string& what = "") const {
        platform::log(platform::LogPriority::Debug, "main", "%s%s", entry_.c_str(), what.c_str());
    }

private:
    std::string entry_;
};

bool Ask(const char* entry, const char* name) {
    const ProxyMethod<bool()> method(entry, name);
    if (!method) return false;
    const bool result = method();
    method.Log(": Result " + std::to_string(result));
    return result;
}

void Call(const char* entry, const char* name, const char* called = "") {
    const ProxyMethod<void()> method(entry, name);
    if (!method) return;
    method();
    method.Log(called);
}

// The callback is kept only when Java can answer.
void CallFor(ChannelLoginCallback& slot, ChannelLoginCallback callback, const char* entry,
             const char* name) {
    const ProxyMethod<void()> method(entry, name);
    if (!method) return;
    slot = callback;
    method();
    method.Log();
}

void Tell(const char* entry, const char* name, const char* text) {
    const ProxyMethod<void(std::string)> method(entry, name);
    if (!method) return;
    method(text);
    method.Log();
}

// The text itself stays out of the log: one of them is the session.
void Get(const char* entry, const char* name, char* text) {
    const ProxyMethod<std::string()> method(entry, name);
    if (!method) return;
    CopyText(method(), text, ChannelTextSize);
    method.Log();
}

// What is bought, and under which order, stays out of the log.
void Purchase(void*, const char* orderNumber, int itemId, const char* itemName, int itemCount,
              float price, int serviceId, const char* extra1, const char* extra2,
              const char* extra3, const char* extra4) {
    using Text = std::string;
    const ProxyMethod<void(Text, int, Text, int, float, int, Text, Text, Text, Text)> method(
        "Purchase", "purchase");
    if (!method) return;
    method(orderNumber, itemId, itemName, itemCount, price, serviceId, extra1, extra2, extra3,
           extra4);
    method.Log();
}

ChannelPlatformCallbacks callbacks;

using Callback = ChannelLoginCallback;

constexpr ChannelPlatformInterface Interface = {
    .IsLogined = [] { return Ask("IsLogined", "isLogined"); },
    .IsGuest = [] { return Ask("IsGuest", "isGuest"); },
    .Login = [](Callback done) { CallFor(callbacks.onLogined, done, "Login", "login"); },
    .GetSessionId = [](char* text) { Get("GetSessionId", "getSessionId", text); },
    .GuestRegister =
        [](Callback done) {
            CallFor(callbacks.onGuestRegistered, done, "GuestRegister", "guestRegister");
        },
    .GetUserName = [](char* text) { Get("GetUserName", "getUserName", text); },
    .GetUserID = [](char* text) { Get("GetUserID", "getUserID", text); },
    .ChangeAccount =
        [](Callback done) { CallFor(callbacks.onLogined, done, "ChangeAccount", "changeAccount"); },
    .GetPlatformID = [](char* text) { Get("GetPlatformID", "getPlatformID", text); },
    .GetChannelID =
        [](char* text) {
            platform::log(platform::LogPriority::Debug, "main",
                          "ChannelPlatformInterface_GetChannelID  START");
            Get("GetChannelID", "getChannelID", text);
        },
    .SetOnLogout = [](ChannelLogoutCallback callback) { callbacks.onLogout = callback; },
    .SetCallbackSelf = [](void* context) { callbacks.context = context; },
    .Purchase = Purchase,
    .OnReceiptSended = [](const char* text) { Tell("OnReceiptSended", "onReceiptSended", text); },
    .EnterPlatformCenter = [] { Call("EnterPlatformCenter", "enterPlatformCenter"); },
    .EnterPlatformForum = [] { Call("EnterPlatformForum", "enterPlatformForum"); },
    .EnterPlatformFeedback = [] { Call("EnterPlatformFeedback", "enterPlatformFeedback"); },
    .HasPlatformCenter = [] { return Ask("HasPlatformCenter", "hasPlatformCenter"); },
    .HasPlatformForum = [] { return Ask("HasPlatformForum", "hasPlatformForum"); },
    .HasFeedback = [] { return Ask("HasFeedback", "hasFeedback"); },
    .GetPlatformCenterName =
        [](char* text) { Get("GetPlatformCenterName", "getPlatformCenterName", text); },
    .GetPlatformForumName =
        [](char* text) { Get("GetPlatformForumName", "getPlatformForumName", text); },
    .GetPlatformFeedbackName =
        [](char* text) { Get("GetPlatformFeedbackName", "getPlatformFeedbackName", text); },
    .SetValues = [](const char* text) { Tell("SetValues", "setValues", text); },
    .LogoutPlatform = [] { Call("logoutPlatform", "logoutPlatform", " Called"); },
    .LoginGameCallback = [] { Call("loginGameCallback", "loginGameCallback", " Called"); },
};

}  // namespace

const ChannelPlatformInterface& GetChannelPlatformInterface() {
    return Interface;
}

ChannelPlatformCallbacks& GetChannelPlatformCallbacks() {
    return callbacks;
}
