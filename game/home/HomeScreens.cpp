/*
 * Gives both home screens the same look-up of heroes and the same way to open dialogs; it keeps no
 * state of its own.
 */
#include "game/home/HomeScreens.h"

#include "game/events/CNewRoleRewardDlg.h"
#include "game/heroes/equipment/CEquipDlg.h"
#include "game/home/shared/Guide.h"
#include "game/home/shared/Screens.h"
#include "game/social/CGMDialog.h"

namespace home_screens {
namespace {

void OpenAllOf(CEquipDlg::Page page) {
    // The chosen tab belongs to the role, not to the dialog, so it is reset before InitData fills
    // the page.
    MainRole().m_nEquipTab = 0;
    Show(&CEquipDlg::InitData, page);
}

}  // namespace

const CHero* HeroAt(int place) {
    return MainRole().GetHeroColumn().GetHeroByKey(MainRole().GetHeroKeyInTroopListByPos(place));
}

void OpenEquipment() {
    OpenAllOf(CEquipDlg::Equipment);
}

void OpenSkills() {
    OpenAllOf(CEquipDlg::Skills);
}

void OpenRewards() {
    FinishGuideStepIfDue(GuideRewards);
    Show<CNewRoleRewardDlg>();
}

bool OpenConsole() {
    if (MainRole().GetRoleDetail().shieldState != dravel::gsp::ShieldStates::GameMaster)
        return false;
    Show<CGMDialog>();
    return true;
}

}  // namespace home_screens
