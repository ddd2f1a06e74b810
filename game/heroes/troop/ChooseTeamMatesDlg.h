#pragma once

#include "game/shell/ui/CSingletonDialog.h"

// Chooses the captain's mates.
class ChooseTeamMatesDlg : public CSingletonDialog<ChooseTeamMatesDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "XuanZeDuiYuan.layout"; }
};
