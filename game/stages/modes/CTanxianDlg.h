#pragma once

#include "game/shell/ui/CSingletonDialog.h"

// The exploration.
class CTanxianDlg : public CSingletonDialog<CTanxianDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "tanxian.layout"; }
};
