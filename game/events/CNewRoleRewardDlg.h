#pragma once

#include "game/shell/ui/CSingletonDialog.h"

// The rewards of a new role's first days.
class CNewRoleRewardDlg : public CSingletonDialog<CNewRoleRewardDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "newrolereward.layout"; }
};
