#pragma once

#include "game/shell/ui/CSingletonDialog.h"

// The role's equipment, or its skills.
class CEquipDlg : public CSingletonDialog<CEquipDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "equip.layout"; }

    enum Page { Equipment = 1, Skills };

    void InitData(Page page);
    void SetScrollablePaneByItemKey(int key);

    static inline int m_nCurBtnType = 0;  // the tab: 0 for all, or a place on the body
};
