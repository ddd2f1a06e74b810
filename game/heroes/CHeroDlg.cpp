#include "game/heroes/CHeroDlg.h"

void CHeroDlg::InitData() {}                   // UNBUILT
void CHeroDlg::SetScrollablePaneByKey(int) {}  // UNBUILT
void CHeroDlg::ShowHeroTab() {}                // UNBUILT
