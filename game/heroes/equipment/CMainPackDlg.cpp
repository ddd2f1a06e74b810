#include "game/heroes/equipment/CMainPackDlg.h"

void CMainPackDlg::InitData(int) {}                    // UNBUILT
void CMainPackDlg::SetScrollablePaneByItemKey(int) {}  // UNBUILT
