#pragma once

#include "game/shell/ui/CSingletonDialog.h"

// The ladder.
class CTiantiDlg : public CSingletonDialog<CTiantiDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "tianti.layout"; }

    static inline int m_nCurShowType = 1;  // the tab
};
