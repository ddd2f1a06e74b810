#pragma once

#include <cstdint>

// Functions about the role and the application. Values can be read at any time, even before a role
// is logged in. Times are the server's, in milliseconds; 0 stands for none.
class MainRoleDataAdapter {
public:
    // These return when stamina or vigour will be full. If it is full already, the result has no
    // meaning.
    static int64_t GetMaxTiTime();
    static int64_t GetMaxHuoTime();
    static int64_t GetServerTime();
    static bool IsShieldedState();  // whether the guide and some level limits are off
    // Returns when the next hero in training is ready, or 0 while one is ready or a training place
    // is free.
    static int64_t GetNearestHeroTimeTaskTime();
    // Returns when the next gold or silver draw is free, or 0 while one is free.
    static int64_t GetNearestGetHeroTime();
    static void Logout();
    static bool GameApplicationInited();
};
