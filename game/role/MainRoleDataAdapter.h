#pragma once

#include <cstdint>

// A few questions about the role for those who know nothing of its model. Each has an answer while
// there is no role, too. Times are the server's, in milliseconds, and 0 is none.
class MainRoleDataAdapter {
public:
    static int64_t GetMaxTiTime();   // when stamina will be full
    static int64_t GetMaxHuoTime();  // when vigour will be
    static int64_t GetServerTime();
    static bool IsShieldedState();                // what this server hides is hidden
    static int64_t GetNearestHeroTimeTaskTime();  // when a hero in training is ready
    static int64_t GetNearestGetHeroTime();       // when a hero can be drawn for nothing
    static void Logout();
    static bool GameApplicationInited();
};
