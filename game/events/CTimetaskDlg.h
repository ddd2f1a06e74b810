#pragma once

#include "game/shell/ui/CSingletonDialog.h"

// The training hall, where heroes go on timed tasks.
class CTimetaskDlg : public CSingletonDialog<CTimetaskDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "timetask.layout"; }

    void Init();
};
