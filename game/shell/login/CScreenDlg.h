#pragma once

#include "game/shell/ui/CSingletonDialog.h"

// The opening story, for an account without a role: four pages that fade in and out by themselves,
// and then the choice of a camp.
class CScreenDlg : public CSingletonDialog<CScreenDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "screen.layout"; }

protected:
    void OnCreate() override;

private:
    void RefreshMsg();
    void NextStep();
    void UpdateStep(const GUI::UpdateEventArgs& e);

    size_t m_iStep = 0;
    float m_fStepTime = 0;  // seconds since this page began
};
