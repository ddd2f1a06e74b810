#pragma once

#include <cstdint>
#include <string>

// The services of the platform that distributes the game: accounts, purchases and forums. Most of
// these functions call a static method of the Java class JniProxy. The results of logins come
// later, through the callbacks. Main thread only.
//
// A function with a `char* text` writes its result there. The buffer must have ChannelTextSize
// bytes, and stays as it is when Java has no such method.
constexpr int ChannelTextSize = 1024;

using ChannelLoginCallback = void (*)(void* context, int32_t code);
using ChannelLogoutCallback = void (*)(void* context);

struct ChannelPlatformInterface {
    bool (*IsLogined)();
    bool (*IsGuest)();
    void (*Login)(ChannelLoginCallback callback);
    void (*GetSessionId)(char* text);
    void (*GuestRegister)(ChannelLoginCallback callback);
    void (*GetUserName)(char* text);
    void (*GetUserID)(char* text);
    void (*ChangeAccount)(ChannelLoginCallback callback);  // replaces the callback of Login()
    void (*GetPlatformID)(char* text);
    void (*GetChannelID)(char* text);
    void (*SetOnLogout)(ChannelLogoutCallback callback);
    void (*SetCallbackSelf)(void* context);  // the first argument of every callback
    void (*Purchase)(void* unused, const char* orderNumber, int itemId, const char* itemName,
                     int itemCount, float price, int serviceId, const char* extra1,
                     const char* extra2, const char* extra3, const char* extra4);
    void (*OnReceiptSended)(const char* text);
    void (*EnterPlatformCenter)();
    void (*EnterPlatformForum)();
    void (*EnterPlatformFeedback)();
    bool (*HasPlatformCenter)();
    bool (*HasPlatformForum)();
    bool (*HasFeedback)();
    void (*GetPlatformCenterName)(char* text);
    void (*GetPlatformForumName)(char* text);
    void (*GetPlatformFeedbackName)(char* text);
    void (*SetValues)(const char* text);
    void (*LogoutPlatform)();
    void (*LoginGameCallback)();
};

const ChannelPlatformInterface& GetChannelPlatformInterface();

// Returns the text that `entry` writes, as in channelPlatformGetString(channel.GetUserName).
inline std::string channelPlatformGetString(void (*entry)(char* text)) {
    char text[ChannelTextSize] = "";
    entry(text);
    return text;
}

inline std::string channelPlatformGetSessionId() {
    return channelPlatformGetString(GetChannelPlatformInterface().GetSessionId);
}
inline std::string channelPlatformGetUserName() {
    return channelPlatformGetString(GetChannelPlatformInterface().GetUserName);
}

// The functions that are called when Java reports a login or a logout. A null one is not called.
struct ChannelPlatformCallbacks {
    ChannelLogoutCallback onLogout = nullptr;
    void* context = nullptr;
    ChannelLoginCallback onLogined = nullptr;
    ChannelLoginCallback onGuestRegistered = nullptr;
};

ChannelPlatformCallbacks& GetChannelPlatformCallbacks();
