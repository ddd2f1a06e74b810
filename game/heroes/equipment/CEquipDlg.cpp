#include "game/heroes/equipment/CEquipDlg.h"

void CEquipDlg::InitData(Page) {}                   // UNBUILT
void CEquipDlg::SetScrollablePaneByItemKey(int) {}  // UNBUILT
