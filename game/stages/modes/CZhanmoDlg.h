#pragma once

#include "game/shell/ui/CSingletonDialog.h"

// The raid boss.
class CZhanmoDlg : public CSingletonDialog<CZhanmoDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "zhanmo.layout"; }
};
