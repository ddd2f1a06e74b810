#include "game/heroes/CHeroXiulianDlg.h"

void CHeroXiulianDlg::InitData(const CHero*) {}  // UNBUILT
