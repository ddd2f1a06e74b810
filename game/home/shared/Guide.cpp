/*
 * Wraps the guide's manager so that callers need not check whether it exists.
 */
#include "game/home/shared/Guide.h"

#include "game/home/CNewRoleGuideManager.h"
#include "GUI/include/Window.h"

bool IsGuideStepOpen(int step) {
    auto* const guide = CNewRoleGuideManager::GetInstance();
    return guide && !guide->isGuideFinish(step);
}

bool IsGuideBetween(int finished, int open) {
    return IsGuideStepOpen(open) && !IsGuideStepOpen(finished);
}

bool IsGuideStepDue(int step) {
    // For example, GuideUseItem (19) is due once GuideBackpack (18) is finished and 19 is not.
    return IsGuideBetween(step - 1, step);
}

void StartGuideStep(int step, GUI::Window* dialog, GUI::Window* target) {
    if (auto* guide = CNewRoleGuideManager::GetInstance())
        guide->StartGuideOrg(step, dialog, target);
}

void FinishGuideStep() {
    if (auto* guide = CNewRoleGuideManager::GetInstance()) guide->FinishGuide();
}

void FinishGuideStepIfDue(int step) {
    if (IsGuideStepDue(step)) FinishGuideStep();
}

void SkipGuideSteps(std::initializer_list<int> steps) {
    // Each step is tested just before its report, so an earlier report can count. A due step
    // implies that the manager exists, hence no null check.
    for (const int step : steps)
        if (IsGuideStepDue(step)) CNewRoleGuideManager::GetInstance()->SendGuideFinish(step);
}

void KeepInFront(GUI::Window& window) {
    if (window.isAlwaysOnTop() && window.isTopOfZOrder()) return;
    window.setAlwaysOnTop(false);
    window.setAlwaysOnTop(true);
}
