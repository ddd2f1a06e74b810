#pragma once

#include "game/shell/ui/CSingletonDialog.h"

// The line-up: each hero of the troop with what it wears, its skills and its bonds.
class CMyBattleHerosDlg : public CSingletonDialog<CMyBattleHerosDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "roleinformation.layout"; }

    void Init();
    void SelectCell(int place);
};
