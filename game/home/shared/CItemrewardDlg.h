#pragma once

#include "game/shell/ui/CSingletonDialog.h"

// The card that shows an item or a hero which the role has just got.
class CItemrewardDlg : public CSingletonDialog<CItemrewardDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "itemreward.layout"; }

    void InitData(int key, int baseId, int count);
};
