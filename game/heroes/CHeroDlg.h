#pragma once

#include "game/shell/ui/CSingletonDialog.h"

// The role's heroes, its souls, and the heroes that souls buy.
class CHeroDlg : public CSingletonDialog<CHeroDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "military.layout"; }

    void InitData();
    void SetScrollablePaneByKey(int heroKey);
    void ShowHeroTab();
};
