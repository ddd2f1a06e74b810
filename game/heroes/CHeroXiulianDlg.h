#pragma once

#include "game/shell/ui/CSingletonDialog.h"

class CHero;

// Cultivates a hero's attributes.
class CHeroXiulianDlg : public CSingletonDialog<CHeroXiulianDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "militarystrong.layout"; }

    void InitData(const CHero* hero);
};
