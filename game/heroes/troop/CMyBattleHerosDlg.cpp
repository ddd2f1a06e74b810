#include "game/heroes/troop/CMyBattleHerosDlg.h"

void CMyBattleHerosDlg::Init() {}           // UNBUILT
void CMyBattleHerosDlg::SelectCell(int) {}  // UNBUILT
