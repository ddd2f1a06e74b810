#pragma once

#include "tests/game/ScreenTest.h"
#include "util/StringCover.h"

// "veteran" in the world, and hostile values that other players may send.
class SocialScreens : public ScreenTest {
protected:
    SocialScreens() {
        IgnoreBrokenWords();  // texts of players have no line breaks
        Enter("veteran");
    }

    static constexpr int64_t LargeId = (int64_t{1} << 32) + 100'001;
    static inline const std::wstring Hostile =
        L"<T t=\"x\"></T>[colour='FFFF0000']\\n$parameter1$%s#1";
};
