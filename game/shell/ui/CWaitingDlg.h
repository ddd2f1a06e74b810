#pragma once

#include "game/shell/ui/CSingletonDialog.h"

// Lies over everything while the game waits for a reply, and is seen once that takes a moment.
class CWaitingDlg : public CSingletonDialog<CWaitingDlg> {
public:
    CWaitingDlg();
    GUI::String GetLayoutFileName() const override { return "wait.layout"; }

protected:
    void OnCreate() override;

private:
    void ShowWhenLate(const GUI::UpdateEventArgs& e);

    float m_seconds = 0;  // that the player waits
};
