/*
 * Finds the feature's row in a table, passes its gate unless the row exempts it, and then opens
 * its page.
 */
#include "game/home/OpenPlayMode.h"

#include "game/events/CTimetaskDlg.h"
#include "game/home/shared/Screens.h"
#include "game/role/MainRoleDataAdapter.h"
#include "game/stages/modes/CFragmentDlg.h"
#include "game/stages/modes/CTanxianDlg.h"
#include "game/stages/modes/CXuezhanDlg.h"
#include "game/stages/modes/CZhanmoDlg.h"

namespace {

constexpr struct {
    Feature feature;
    bool freeWhenShielded;
    void (*open)();
} Modes[] = {
    {Feature::TrainingHall, true, [] { Show(&CTimetaskDlg::Init); }},
    {Feature::Fragments, false, [] { Show<CFragmentDlg>(); }},
    {Feature::BloodBattle, true, [] { Show<CXuezhanDlg>(); }},
    {Feature::RaidBoss, false, [] { Show<CZhanmoDlg>(); }},
    {Feature::Exploration, false, [] { Show<CTanxianDlg>(); }},
};

}  // namespace

bool OpenPlayMode(Feature feature) {
    for (const auto& mode : Modes) {
        if (mode.feature != feature) continue;
        // With the shield, TrainingHall and BloodBattle skip PassGate(); Fragments, RaidBoss and
        // Exploration go through it in either state.
        const bool isFree = mode.freeWhenShielded && MainRoleDataAdapter::IsShieldedState();
        if (!isFree && !PassGate(feature)) return false;
        mode.open();
        return true;
    }
    // A feature without a row ends here: PassGate() is not asked and nothing opens.
    return false;
}
