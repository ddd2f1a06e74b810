#pragma once

#include "game/shell/ui/CSingletonDialog.h"

// The exchange market and the friendship shop.
class CExchangeDlg : public CSingletonDialog<CExchangeDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "exchange.layout"; }

    void Init();
};
