#pragma once

#include "game/shell/ui/CSingletonDialog.h"

// Takes the id of the player who invited this one. It opens over the settings, and has them
// refreshed when it closes.
class CInputidDlg : public CSingletonDialog<CInputidDlg> {
public:
    CInputidDlg() { m_iStyle = 0; }
    GUI::String GetLayoutFileName() const override { return "inputid.layout"; }

    void CloseWnd();  // when the server has answered
    void HandleInputid_yesBtnClicked();
    void HandleInputid_noBtnClicked();

protected:
    void OnCreate() override;
};
