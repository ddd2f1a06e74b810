#pragma once

#include <array>

#include "game/shell/ui/CSingletonDialog.h"

// Edits the troop: who stands in which place, with which vice heroes. The edit outlives the dialog,
// which closes while a hero is chosen.
class CTeamOperDlg : public CSingletonDialog<CTeamOperDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "teamoperation.layout"; }

    enum Return { ToLineup = 1, ToHome };

    void InitData(Return back);

    static void RefreshPosAndKey();       // begins anew from the role's troop
    static int GetTroopHeroPos(int key);  // -1 for none
    static int GetViceHeroPos(int key);
    static void RemoveViceHero(int key);
    static void SetViceHero(int place, int firstKey, int secondKey);

    static inline std::array<int, 7> m_nShowPos{};  // the place that each entry came from, or -1
    static inline std::array<int, 7> m_nShowKeys{};
    static inline std::array<int, 7> m_nShowBaseIDs{};
    static inline std::array<int, 10>
        m_nViceHeroKeys{};  // the first of each place, then the second
};
