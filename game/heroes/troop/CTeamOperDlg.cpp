#include "game/heroes/troop/CTeamOperDlg.h"

void CTeamOperDlg::InitData(Return) {}            // UNBUILT
void CTeamOperDlg::RefreshPosAndKey() {}          // UNBUILT
void CTeamOperDlg::RemoveViceHero(int) {}         // UNBUILT
void CTeamOperDlg::SetViceHero(int, int, int) {}  // UNBUILT
int CTeamOperDlg::GetTroopHeroPos(int) {
    return -1;
}  // UNBUILT
int CTeamOperDlg::GetViceHeroPos(int) {
    return -1;
}  // UNBUILT
