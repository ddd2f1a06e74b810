#pragma once

#include "game/shell/ui/CSingletonDialog.h"

// The beauty house.
class CBeautyDlg : public CSingletonDialog<CBeautyDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "whorehouse.layout"; }

    int GetSelectedBeautyId() const;

    static inline int skinId = 0;  // that is shown
};
