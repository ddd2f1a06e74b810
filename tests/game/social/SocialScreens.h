#pragma once

#include "protocols/Friends.h"
#include "tests/game/ScreenTest.h"
#include "util/StringCover.h"

// Enters the world with the account "veteran". The constants are unusual values that the game may
// get from other players.
class SocialScreens : public ScreenTest {
protected:
    SocialScreens() {
        IgnoreBrokenWords();  // players' texts may wrap inside a word
        Enter("veteran");
    }

    static constexpr int64_t LargeId = (int64_t{1} << 32) + 100'001;
    static inline const std::wstring Hostile =
        L"<T t=\"x\"></T>[colour='FFFF0000']\\n$parameter1$%s#1";

    // Sends a text from the box that is open, and returns the role that it goes to.
    int64_t WhoGetsTheText() {
        Type("typein/edit", "Hi");
        Tap("typein/case/enter");
        return Sent<dravel::gsp::friends::CSendMsg>().at(0).roleId;
    }
};
