/*
 * Answers questions about the role from the data manager, and passes requests about the program on
 * to the application object. As the manager may not exist yet, each read of role data has a
 * fallback: 0 for times, and true for the shielded state. The two searches for the nearest time
 * compare it with the server's clock, not the device's.
 */
#include "game/role/MainRoleDataAdapter.h"

#include <algorithm>

#include "game/role/CMainRoleDataManager.h"
#include "game/shell/CGameApplication.h"

int64_t MainRoleDataAdapter::GetMaxTiTime() {
    const auto* const data = CMainRoleDataManager::GetInstance();
    return data ? data->m_nTiliFullTime : 0;
}

int64_t MainRoleDataAdapter::GetMaxHuoTime() {
    const auto* const data = CMainRoleDataManager::GetInstance();
    return data ? data->m_nHuoliFullTime : 0;
}

int64_t MainRoleDataAdapter::GetServerTime() {
    const auto* const data = CMainRoleDataManager::GetInstance();
    return data ? data->GetRoleDetail().serverTime : 0;
}

bool MainRoleDataAdapter::IsShieldedState() {
    const auto* const data = CMainRoleDataManager::GetInstance();
    return !data || data->GetRoleDetail().shieldState == dravel::gsp::ShieldStates::Shielded;
}

int64_t MainRoleDataAdapter::GetNearestHeroTimeTaskTime() {
    const auto* const data = CMainRoleDataManager::GetInstance();
    if (!data) return 0;
    int64_t nearest = data->m_CurDoTasks.front().endTime;
    for (const TrainingPlace& place : data->m_CurDoTasks) {
        if (place.state == TrainingPlace::Free) return 0;
        if (place.state != TrainingPlace::Locked) nearest = std::min(nearest, place.endTime);
    }
    // Example: if training ends at 5000 and 8000, the result is 5000 until the server's time
    // passes 5000, and then 0.
    return nearest < GetServerTime() ? 0 : nearest;
}

int64_t MainRoleDataAdapter::GetNearestGetHeroTime() {
    const auto* const data = CMainRoleDataManager::GetInstance();
    if (!data) return 0;
    // The binding has to name all three times, but copper draws are left out of the result.
    const auto& [gold, silver, copper] = data->m_nSolderGetFreeTimePoint;
    const int64_t nearest = std::min(gold, silver);
    return nearest <= GetServerTime() ? 0 : nearest;
}

void MainRoleDataAdapter::Logout() {
    GetGameApplication()->WantExitGame();
}

bool MainRoleDataAdapter::GameApplicationInited() {
    return GetGameApplication()->IsInited();
}
