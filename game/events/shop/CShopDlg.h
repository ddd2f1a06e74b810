#pragma once

#include "game/shell/ui/CSingletonDialog.h"

// The shop and the VIP shop.
class CShopDlg : public CSingletonDialog<CShopDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "shop.layout"; }
};
