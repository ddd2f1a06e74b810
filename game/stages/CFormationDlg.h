#pragma once

#include "game/shell/ui/CSingletonDialog.h"

// Places the troop on the field.
class CFormationDlg : public CSingletonDialog<CFormationDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "zhenxingnew.layout"; }

    static void Edit();  // without a battle after it
};
