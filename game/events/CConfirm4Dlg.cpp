/*
 * Shows what a training task brings a hero: the experience, the duration and the hero's progress
 * towards the next level. OnCreate sets up the window, and Init then fills in the numbers from the
 * hero, the task's record and the role's level.
 */
#include "game/events/CConfirm4Dlg.h"

#include "config/task.h"
#include "game/heroes/HeroViews.h"
#include "game/home/shared/Screens.h"
#include "game/home/shared/Texts.h"
#include "GUI/include/elements/ProgressBar.h"
#include "util/StringCover.h"
#include "util/TimeText.h"

using namespace dravel::gsp;

namespace {

constexpr int Wednesday = 3;  // on this day, training gives twice the experience

}  // namespace

void CConfirm4Dlg::OnCreate() {
    CDialog::OnCreate();
    GetWindow()->setAlwaysOnTop(true);
    ShowAdviser(Child("confirm4/case/pic"), MainRole().GetRoleDetail().camp);
    OnClick("confirm4/case/button", &CConfirm4Dlg::OnClose);
}

void CConfirm4Dlg::Init(int heroKey, int taskId) {
    const CHero* const hero = MainRole().GetHeroColumn().GetHeroByKey(heroKey);
    const auto& task = task::GetctimetaskconfigTableInstance().getRecorder(taskId);
    // With an unknown hero or task, no value is set and the layout's texts remain.
    if (!hero || task.id == -1) return;

    const RoleDetail& role = MainRole().GetRoleDetail();
    const bool isDoubled =
        BWLD_UTILS::GetCurrentWeekday(role.serverTime, role.dayHourOffset) == Wednesday;
    // Level 20 with a grow of 30 gives 600, or 1200 on a Wednesday. The level is widened first, so
    // the product is computed in 64 bits.
    SetNumber(Child("confirm4/case/expadd"), int64_t{role.level} * task.grow * (isDoubled ? 2 : 1));
    Child("confirm4/case/expadd11")->setText(StringCover::intToTimeHMS1(task.time * 60));

    Child<GUI::ProgressBar>("confirm4/case/a/pro")->setProgress(hero->getExtPro());
    Child("confirm4/case/expadd1")
        ->setText(std::to_wstring(hero->getExtLevel()) + L"+" + GrowthText(*hero));
    SetNumber(Child("confirm4/case/expadd3"), hero->getExtNeedLevelUp());
}
