#pragma once

#include "game/shell/ui/CSingletonDialog.h"

// The blood battle.
class CXuezhanDlg : public CSingletonDialog<CXuezhanDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "xuezhan.layout"; }
};
