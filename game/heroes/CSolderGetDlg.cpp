#include "game/heroes/CSolderGetDlg.h"

void CSolderGetDlg::setVipPosition() {}  // UNBUILT
