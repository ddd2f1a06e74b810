#include "game/home/CNewRoleGuideManager.h"

bool CNewRoleGuideManager::isGuideFinish(int) const {
    return {};
}  // UNBUILT
void CNewRoleGuideManager::StartGuideOrg(int, GUI::Window*, GUI::Window*) {}  // UNBUILT
void CNewRoleGuideManager::StartGuide(int, GUI::Window*, GUI::Window*) {}     // UNBUILT
void CNewRoleGuideManager::FinishGuide() {}                                   // UNBUILT
void CNewRoleGuideManager::ClearCurGuide() {}                                 // UNBUILT
