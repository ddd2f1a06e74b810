#pragma once

#include "game/shell/ui/CSingletonDialog.h"

// The war of the camps.
class CZhenyingFightDlg : public CSingletonDialog<CZhenyingFightDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "zhenying.layout"; }
};
