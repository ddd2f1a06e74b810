#pragma once

#include "game/shell/ui/CSingletonDialog.h"

// Covers the other dialogs while the game waits for a reply, but becomes visible only when the
// reply is late.
class CWaitingDlg : public CSingletonDialog<CWaitingDlg> {
public:
    CWaitingDlg();
    GUI::String GetLayoutFileName() const override { return "wait.layout"; }

protected:
    void OnCreate() override;

private:
    void ShowWhenLate(const GUI::UpdateEventArgs& e);

    float m_seconds = 0;  // how long the player has waited
};
