#pragma once

#include "game/shell/ui/CSingletonDialog.h"

// Takes the id of the player who invited this one.
class CInputidDlg : public CSingletonDialog<CInputidDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "inputid.layout"; }
};
