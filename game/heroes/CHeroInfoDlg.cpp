#include "game/heroes/CHeroInfoDlg.h"

void CHeroInfoDlg::InitData(const CHero*, int, int) {}  // UNBUILT
