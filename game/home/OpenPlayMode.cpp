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
    int refusal;  // a message
    bool freeWhenShielded;
    void (*open)();
} Modes[] = {
    {Feature::TrainingHall, 204, true, [] { Show(&CTimetaskDlg::Init); }},
    {Feature::Fragments, 435, false, [] { Show<CFragmentDlg>(); }},
    {Feature::BloodBattle, 205, true, [] { Show<CXuezhanDlg>(); }},
    {Feature::RaidBoss, 436, false, [] { Show<CZhanmoDlg>(); }},
    {Feature::Exploration, 485, false, [] { Show<CTanxianDlg>(); }},
};

}  // namespace

bool OpenPlayMode(Feature feature) {
    for (const auto& mode : Modes) {
        if (mode.feature != feature) continue;
        const bool isFree = mode.freeWhenShielded && MainRoleDataAdapter::IsShieldedState();
        if (!isFree && !PassGate(feature, mode.refusal)) return false;
        mode.open();
        return true;
    }
    return false;
}
