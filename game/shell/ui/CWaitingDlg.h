#pragma once

#include "game/shell/ui/CSingletonDialog.h"

// Lies over everything while the game waits for a reply.
class CWaitingDlg : public CSingletonDialog<CWaitingDlg> {
public:
    CWaitingDlg();
    GUI::String GetLayoutFileName() const override { return "wait.layout"; }

protected:
    void OnCreate() override;
};
