#include "game/heroes/equipment/CEquipSaleDlg.h"

void CEquipSaleDlg::InitData(Mode, int, int, int, const std::vector<int>&) {}  // UNBUILT
