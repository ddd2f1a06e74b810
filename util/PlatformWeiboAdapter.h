// Posts on the player's micro-blog. The game asks the Java side for a picture of the screen. Once
// the picture is ready, a dialog opens in which the player confirms the post.
#pragma once

#include <string>

class PlatformWeiboAdapter {
public:
    static inline int weiboType = 0;  // the CTypeshareDlg::Subject that is shared; 0: none yet
    // For each subject, the name or number that the proposed text mentions; empty: none. Index 0
    // belongs to subject 1.
    static inline std::wstring paras[5];
    static inline std::wstring info;        // the text that the player posts
    static inline bool screenShot = false;  // true: take a picture after the next frame

    static void sendWeibo(const std::wstring& text);
    static void repostWeibo(const std::wstring& text, const std::wstring& post);
    static void cutOutImage();

    // The game does not call these.
    static void initWeibo() {}
    static void weiboAuthorized() {}
    static void checkTokenAvailable() {}
    static void setToken(const std::wstring&) {}
    static void cutOutImage2() {}
};
