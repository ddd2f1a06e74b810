/*
 * Forwards questions and orders about accounts, purchases and platform pages to one Java class.
 * Callers reach the functions through a constant table of pointers. Most of them only name their
 * Java method and choose a helper by the kind of result: yes or no, none, a text, or one that
 * comes later. The helpers look the method up on each call, and log and skip one that Java lacks.
 * Callbacks for later results go into one shared record, which GetChannelPlatformCallbacks() opens
 * to the code that reports them.
 */
#include "game/shell/ChannelPlatformInterface.h"

#include "game/shell/JavaText.h"
#include "platform/JavaBridge.h"
#include "platform/Log.h"

namespace {

// A method of the Java class JniProxy. `entry` is its name in the log.
template <class Function> class ProxyMethod : public platform::JavaMethod<Function> {
public:
    ProxyMethod(const char* entry, const char* name)
        : platform::JavaMethod<Function>("com/kestrom/orvel/dravel/JniProxy", name),
          m_entry(entry) {
        // A missing method is reported here, so the helpers below can simply return.
        if (!*this) Log(" couldn't be found.");
    }

    // `what` follows the entry name directly, so callers bring their own space or colon. With ":
    // Result 1" the line reads "ChannelPlatformInterface_IsGuest: Result 1".
    void Log(const std::string& what = "") const {
        platform::log(platform::LogPriority::Debug, "main", "%s%s", m_entry, what.c_str());
    }

private:
    // Not copied. Callers pass __func__ or a literal, and both live as long as the program.
    const char* m_entry;
};

// False means either that Java said no or that it has no such method. Only the log tells the two
// apart.
bool Ask(const char* entry, const char* name) {
    const ProxyMethod<bool()> method(entry, name);
    if (!method) return false;
    const bool result = method();
    // std::to_string() has no version for bool, so the log shows 1 or 0.
    method.Log(": Result " + std::to_string(result));
    return result;
}

// `called` is logged behind the entry name, and only after the Java method has returned.
void Call(const char* entry, const char* name, const char* called = "") {
    const ProxyMethod<void()> method(entry, name);
    if (!method) return;
    method();
    method.Log(called);
}

// Calls a method whose result comes later. The callback is kept only when Java has the method.
void CallFor(ChannelLoginCallback& slot, ChannelLoginCallback callback, const char* entry,
             const char* name) {
    const ProxyMethod<void()> method(entry, name);
    if (!method) return;
    // Stored before the call, so that a result which Java reports while the method still runs
    // finds the new callback. When the method is missing, the slot keeps its former value.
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

// The text itself is not logged, because it can be the session id, which is secret.
void Get(const char* entry, const char* name, char* text) {
    const ProxyMethod<std::string()> method(entry, name);
    if (!method) return;
    // At most 1023 bytes of text and the closing zero are written. The size of the caller's buffer
    // cannot be checked through the pointer.
    CopyText(method(), text, ChannelTextSize);
    method.Log();
}

// The only changing state in these functions. Login and change of account share onLogined, while
// guest registration has a slot of its own and so leaves a waiting login's callback alone.
ChannelPlatformCallbacks callbacks;

bool ChannelPlatformInterface_IsLogined() {
    return Ask(__func__, "isLogined");
}

bool ChannelPlatformInterface_IsGuest() {
    return Ask(__func__, "isGuest");
}

void ChannelPlatformInterface_Login(ChannelLoginCallback callback) {
    CallFor(callbacks.onLogined, callback, __func__, "login");
}

void ChannelPlatformInterface_GetSessionId(char* text) {
    Get(__func__, "getSessionId", text);
}

void ChannelPlatformInterface_GuestRegister(ChannelLoginCallback callback) {
    CallFor(callbacks.onGuestRegistered, callback, __func__, "guestRegister");
}

void ChannelPlatformInterface_GetUserName(char* text) {
    Get(__func__, "getUserName", text);
}

void ChannelPlatformInterface_GetUserID(char* text) {
    Get(__func__, "getUserID", text);
}

void ChannelPlatformInterface_ChangeAccount(ChannelLoginCallback callback) {
    CallFor(callbacks.onLogined, callback, __func__, "changeAccount");
}

void ChannelPlatformInterface_GetPlatformID(char* text) {
    Get(__func__, "getPlatformID", text);
}

void ChannelPlatformInterface_GetChannelID(char* text) {
    // Logged before the lookup, so this line appears even when Java lacks the method. The usual
    // line from Get() or the constructor follows.
    platform::log(platform::LogPriority::Debug, "main", "%s  START", __func__);
    Get(__func__, "getChannelID", text);
}

// Only fills the record and does not call Java. Null switches the notice off.
void ChannelPlatformInterface_SetOnLogout(ChannelLogoutCallback callback) {
    callbacks.onLogout = callback;
}

// One pointer serves all three callbacks. Nothing here copies or frees what it points to, so its
// owner must keep it alive or set another.
void ChannelPlatformInterface_SetCallbackSelf(void* context) {
    callbacks.context = context;
}

// Keeps the purchase and the order number out of the log.
void ChannelPlatformInterface_Purchase(void*, const char* orderNumber, int itemId,
                                       const char* itemName, int itemCount, float price,
                                       int serviceId, const char* extra1, const char* extra2,
                                       const char* extra3, const char* extra4) {
    using Text = std::string;
    // The types stand in the order of the Java method's ten arguments. The unnamed first parameter
    // is not passed on, so a change to this list must be matched by the call below and by Java.
    const ProxyMethod<void(Text, int, Text, int, float, int, Text, Text, Text, Text)> method(
        __func__, "purchase");
    // The function has no result, so only the log shows that no purchase was started.
    if (!method) return;
    method(orderNumber, itemId, itemName, itemCount, price, serviceId, extra1, extra2, extra3,
           extra4);
    method.Log();
}

void ChannelPlatformInterface_OnReceiptSended(const char* text) {
    Tell(__func__, "onReceiptSended", text);
}

void ChannelPlatformInterface_EnterPlatformCenter() {
    Call(__func__, "enterPlatformCenter");
}

void ChannelPlatformInterface_EnterPlatformForum() {
    Call(__func__, "enterPlatformForum");
}

void ChannelPlatformInterface_EnterPlatformFeedback() {
    Call(__func__, "enterPlatformFeedback");
}

// A Java class without this method counts as a platform without a center.
bool ChannelPlatformInterface_HasPlatformCenter() {
    return Ask(__func__, "hasPlatformCenter");
}

bool ChannelPlatformInterface_HasPlatformForum() {
    return Ask(__func__, "hasPlatformForum");
}

bool ChannelPlatformInterface_HasFeedback() {
    return Ask(__func__, "hasFeedback");
}

void ChannelPlatformInterface_GetPlatformCenterName(char* text) {
    Get(__func__, "getPlatformCenterName", text);
}

void ChannelPlatformInterface_GetPlatformForumName(char* text) {
    Get(__func__, "getPlatformForumName", text);
}

void ChannelPlatformInterface_GetPlatformFeedbackName(char* text) {
    Get(__func__, "getPlatformFeedbackName", text);
}

void ChannelPlatformInterface_SetValues(const char* text) {
    Tell(__func__, "setValues", text);
}

void ChannelPlatformInterface_LogoutPlatform() {
    // The log name is spelled out because it has a small "l" after the underscore, which __func__
    // would not give.
    Call("ChannelPlatformInterface_logoutPlatform", "logoutPlatform", " Called");
}

void ChannelPlatformInterface_LoginGameCallback() {
    Call("ChannelPlatformInterface_loginGameCallback", "loginGameCallback", " Called");
}

// Designated initializers must follow the order of the members in the struct, so a new function
// goes to the same place in both. A member left out here would be a null pointer.
constexpr ChannelPlatformInterface Interface = {
    .IsLogined = ChannelPlatformInterface_IsLogined,
    .IsGuest = ChannelPlatformInterface_IsGuest,
    .Login = ChannelPlatformInterface_Login,
    .GetSessionId = ChannelPlatformInterface_GetSessionId,
    .GuestRegister = ChannelPlatformInterface_GuestRegister,
    .GetUserName = ChannelPlatformInterface_GetUserName,
    .GetUserID = ChannelPlatformInterface_GetUserID,
    .ChangeAccount = ChannelPlatformInterface_ChangeAccount,
    .GetPlatformID = ChannelPlatformInterface_GetPlatformID,
    .GetChannelID = ChannelPlatformInterface_GetChannelID,
    .SetOnLogout = ChannelPlatformInterface_SetOnLogout,
    .SetCallbackSelf = ChannelPlatformInterface_SetCallbackSelf,
    .Purchase = ChannelPlatformInterface_Purchase,
    .OnReceiptSended = ChannelPlatformInterface_OnReceiptSended,
    .EnterPlatformCenter = ChannelPlatformInterface_EnterPlatformCenter,
    .EnterPlatformForum = ChannelPlatformInterface_EnterPlatformForum,
    .EnterPlatformFeedback = ChannelPlatformInterface_EnterPlatformFeedback,
    .HasPlatformCenter = ChannelPlatformInterface_HasPlatformCenter,
    .HasPlatformForum = ChannelPlatformInterface_HasPlatformForum,
    .HasFeedback = ChannelPlatformInterface_HasFeedback,
    .GetPlatformCenterName = ChannelPlatformInterface_GetPlatformCenterName,
    .GetPlatformForumName = ChannelPlatformInterface_GetPlatformForumName,
    .GetPlatformFeedbackName = ChannelPlatformInterface_GetPlatformFeedbackName,
    .SetValues = ChannelPlatformInterface_SetValues,
    .LogoutPlatform = ChannelPlatformInterface_LogoutPlatform,
    .LoginGameCallback = ChannelPlatformInterface_LoginGameCallback,
};

}  // namespace

// The table is constant and lives as long as the program, so callers may keep the reference.
const ChannelPlatformInterface& GetChannelPlatformInterface() {
    return Interface;
}

// Gives write access to the same record that the functions above fill, so a change here takes
// effect for them as well.
ChannelPlatformCallbacks& GetChannelPlatformCallbacks() {
    return callbacks;
}
