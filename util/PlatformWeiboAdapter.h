// Shares on the player's micro-blog. The game fills the fields, takes a picture of the screen, and
// posts when the Java side reports that the picture is there.
#pragma once

#include <string>

class PlatformWeiboAdapter {
public:
    static inline int weiboType = 0;        // what is shared, from 1
    static inline std::wstring paras[5];    // the texts of each kind
    static inline std::wstring info;        // the post that is forwarded
    static inline bool screenShot = false;  // a picture of the next frame is wanted

    static void sendWeibo(const std::wstring& text);
    static void repostWeibo(const std::wstring& text, const std::wstring& post);
    static void cutOutImage();

    // Places where other platforms act.
    static void initWeibo() {}
    static void weiboAuthorized() {}
    static void checkTokenAvailable() {}
    static void setToken(const std::wstring&) {}
    static void cutOutImage2() {}
};
