#pragma once

#include <list>

#include "game/shell/ui/CSingletonDialog.h"

namespace dravel::gsp::fight {
struct MopUpItem;
}

// The rewards of a sweep, which takes a battle's rewards without a fight. This dialog and
// CStageInfoShowDlg close each other when they open, because they have windows of the same names.
class CStageInfoRewardDlg : public CSingletonDialog<CStageInfoRewardDlg> {
public:
    CStageInfoRewardDlg() { m_iStyle = 0; }
    GUI::String GetLayoutFileName() const override { return "stagerewarditem.layout"; }

    void InitData(const std::list<dravel::gsp::fight::MopUpItem>& items, int money, int exp);

    void OnCreate() override;
};
