#pragma once

#include "game/shell/ui/CSingletonDialog.h"

// The settings page.
class CSettingDlg : public CSingletonDialog<CSettingDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "setting.layout"; }
};
