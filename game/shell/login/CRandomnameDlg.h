#pragma once

#include "game/shell/ui/CSingletonDialog.h"

// Offers names for a new role, before its camp is chosen. Nothing opens the dialog.
class CRandomnameDlg : public CSingletonDialog<CRandomnameDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "randomname.layout"; }

protected:
    void OnCreate() override;

private:
    void HandleRandomname_okBtnClicked();
    void HandleRandomname_chooseBtnClicked();
};
