#pragma once

#include "game/shell/ui/CSingletonDialog.h"

enum EConfirm2DlgEnterType {
    TOP_UP_STAMINA,
    TOP_UP_VIGOUR,
    TOP_UP_SLEEP,
    TOP_UP_CONTESTS,
    TOP_UP_GOLD,
    TOP_UP_TRUCE
};

// Offers to top up what the role has run out of, with an item or for gold.
class CConfirm2Dlg : public CSingletonDialog<CConfirm2Dlg> {
public:
    GUI::String GetLayoutFileName() const override { return "confirm2.layout"; }

    void Init(EConfirm2DlgEnterType mode);
};
