// Posts on the player's micro-blog. The game fills these fields and asks the Java side for a
// picture of the screen. It posts after the Java side has reported that the picture is ready.
#pragma once

#include <string>

class PlatformWeiboAdapter {
public:
    static inline int weiboType = 0;        // which occasion is shared, from 1
    static inline std::wstring paras[5];    // for each occasion, a name or number in its text
    static inline std::wstring info;        // the text that the player posts
    static inline bool screenShot = false;  // true: take a picture after the next frame

    static void sendWeibo(const std::wstring& text);
    static void repostWeibo(const std::wstring& text, const std::wstring& post);
    static void cutOutImage();

    // These do something only on other platforms.
    static void initWeibo() {}
    static void weiboAuthorized() {}
    static void checkTokenAvailable() {}
    static void setToken(const std::wstring&) {}
    static void cutOutImage2() {}
};
