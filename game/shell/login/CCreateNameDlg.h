#pragma once

#include "game/shell/ui/CSingletonDialog.h"

// Asks for the name of a new role, when the player taps the name on the page of CInitmilitaryDlg.
class CCreateNameDlg : public CSingletonDialog<CCreateNameDlg> {
public:
    CCreateNameDlg();
    GUI::String GetLayoutFileName() const override { return "randomname3.layout"; }
    void SetCharacterName(const std::wstring& name);
    void HandleRandomname_chooseBtnClicked();

protected:
    void OnCreate() override;

private:
    void HandleRandomname_okBtnClicked();
};
