#pragma once

#include <list>

#include "game/shell/ui/CSingletonDialog.h"

namespace dravel::gsp::fight {
struct MopUpItem;
}

// What a sweep has brought. Its windows have the names of those of a battle's details, so it cannot
// be open with one of them.
class CStageInfoRewardDlg : public CSingletonDialog<CStageInfoRewardDlg> {
public:
    CStageInfoRewardDlg() { m_iStyle = 0; }
    GUI::String GetLayoutFileName() const override { return "stagerewarditem.layout"; }

    void InitData(const std::list<dravel::gsp::fight::MopUpItem>& items, int money, int exp);

    void OnCreate() override;
};
