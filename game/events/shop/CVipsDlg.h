#pragma once

#include "game/shell/ui/CSingletonDialog.h"
#include "game/shell/ui/ItemUnitPane.h"

// The VIP levels and what each allows.
class CVipsDlg : public CSingletonDialog<CVipsDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "vips.layout"; }

    void Init();
    void HandleVips_case_backBtnClicked();   // leads to the dialog that sells gold
    void HandleVips_case_back1BtnClicked();  // leads to the rewards for topping up

protected:
    void OnCreate() override;

private:
    ItemUnitPane m_pane;
};

// A row of CVipsDlg in a dialog of its own. No control opens it.
class CVipitemDlg : public CSingletonDialog<CVipitemDlg> {
public:
    CVipitemDlg() { m_iStyle |= StyleCentred; }
    GUI::String GetLayoutFileName() const override { return "vipitem.layout"; }
};
