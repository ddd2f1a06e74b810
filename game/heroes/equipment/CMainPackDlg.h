#pragma once

#include "game/shell/ui/CSingletonDialog.h"

// The backpack.
class CMainPackDlg : public CSingletonDialog<CMainPackDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "mainpack.layout"; }

    void InitData(int page);
    void SetScrollablePaneByItemKey(int key);
};
