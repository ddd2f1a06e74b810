#pragma once

#include "game/shell/ui/CSingletonDialog.h"

// Takes the name of a new role where the soft keyboard does not hide it.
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
