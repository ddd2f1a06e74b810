#pragma once

#include <vector>

#include "game/shell/ui/CSingletonDialog.h"

// Lets the player choose equipment or skills: to sell, to wear, as material or for a trade.
class CEquipSaleDlg : public CSingletonDialog<CEquipSaleDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "equipsale.layout"; }

    enum Mode {
        Sell = 1,
        Wear,
        RecastMaterial,
        CarrySkill,
        SkillMaterials,
        HeroSkillMaterials,
        Trade
    };

    void InitData(Mode mode, int value, int partner, int extra,
                  const std::vector<int>& baseIds = {});
};
