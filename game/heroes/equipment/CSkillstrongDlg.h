#pragma once

#include <vector>

#include "game/shell/ui/CSingletonDialog.h"

// Raises a skill's level with other skills as material.
class CSkillstrongDlg : public CSingletonDialog<CSkillstrongDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "skillstrong.layout"; }

    void InitData(int enterWay, int key, const std::vector<int>& materials, int extra);
};
