#pragma once

#include "game/shell/ui/CSingletonDialog.h"

// Recruits heroes: single, tenfold and free draws.
class CSolderGetDlg : public CSingletonDialog<CSolderGetDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "militarystyle.layout"; }

    void setVipPosition();
};
