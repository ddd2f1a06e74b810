#pragma once

#include <cstdint>

// Answers questions about the role for code that does not know its data model. Works without a
// role, too. Times are the server's, in milliseconds; 0 stands for none.
class MainRoleDataAdapter {
public:
    static int64_t GetMaxTiTime();   // when stamina will be full
    static int64_t GetMaxHuoTime();  // when vigour will be full
    static int64_t GetServerTime();
    static bool IsShieldedState();  // whether some features of the game are hidden
    // Returns when the next hero in training is ready, or 0 while one is ready or a training place
    // is free.
    static int64_t GetNearestHeroTimeTaskTime();
    static int64_t GetNearestGetHeroTime();  // when the next gold or silver draw is free
    static void Logout();
    static bool GameApplicationInited();
};
