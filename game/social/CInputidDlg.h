#pragma once

#include "game/shell/ui/CSingletonDialog.h"

// Lets the player enter the id of the player who has invited him. It opens over the settings page,
// and refreshes that page when it closes.
class CInputidDlg : public CSingletonDialog<CInputidDlg> {
public:
    CInputidDlg() { m_iStyle = 0; }
    GUI::String GetLayoutFileName() const override { return "inputid.layout"; }

    void CloseWnd();  // called for the button "no", and when the server has accepted the id
    void HandleInputid_yesBtnClicked();
    void HandleInputid_noBtnClicked();

protected:
    void OnCreate() override;
};
