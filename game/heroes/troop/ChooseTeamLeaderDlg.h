#pragma once

#include "game/shell/ui/CSingletonDialog.h"

// Chooses the troop's captain.
class ChooseTeamLeaderDlg : public CSingletonDialog<ChooseTeamLeaderDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "XuanZeDuiZhang.layout"; }
};
