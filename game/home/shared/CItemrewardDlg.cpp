#include "game/home/shared/CItemrewardDlg.h"

void CItemrewardDlg::InitData(int, int, int) {}  // UNBUILT
