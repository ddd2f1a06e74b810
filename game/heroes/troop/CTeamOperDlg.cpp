#include "game/heroes/troop/CTeamOperDlg.h"

void CTeamOperDlg::InitData(Return) {}            // UNBUILT
void CTeamOperDlg::RefreshPosAndKey() {}          // UNBUILT
void CTeamOperDlg::RemoveViceHero(int) {}         // UNBUILT
void CTeamOperDlg::SetViceHero(int, int, int) {}  // UNBUILT
