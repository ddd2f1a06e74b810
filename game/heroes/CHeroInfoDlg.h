#pragma once

#include "game/shell/ui/CSingletonDialog.h"

class CHero;

// One hero's card.
class CHeroInfoDlg : public CSingletonDialog<CHeroInfoDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "militaryinformation.layout"; }

    enum Mode { FromList = 1, FromLineup, Drawn, Summoned };

    void InitData(const CHero* hero, int mode, int value);  // the mode says where it leads back to
};
