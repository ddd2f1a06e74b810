#include "game/heroes/equipment/CSkillstrongDlg.h"

void CSkillstrongDlg::InitData(int, int, const std::vector<int>&, int) {}  // UNBUILT
