#pragma once

#include "game/shell/ui/CSingletonDialog.h"

// The activities that are running, and their rewards.
class CEventDlg : public CSingletonDialog<CEventDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "event.layout"; }

    void Init();
};
