#include "game/heroes/CHeroSelectDlg.h"

void CHeroSelectDlg::InitData(Mode, const CHero*, const CHero*) {}                     // UNBUILT
void CHeroSelectDlg::InitTroopData(Mode, int, const CHero*, const CHero*) {}           // UNBUILT
void CHeroSelectDlg::InitSoulData(Mode) {}                                             // UNBUILT
void CHeroSelectDlg::InitHeroTimeTaskData(Mode, int, int) {}                           // UNBUILT
void CHeroSelectDlg::InitHeroExchangeData(Mode, int, int, const std::vector<int>&) {}  // UNBUILT
