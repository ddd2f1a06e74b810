#pragma once

#include "game/shell/ui/CSingletonDialog.h"

class CShopItem;
class CVipShopItem;

// Asks how many of an offer to buy.
class CBuyconfirmDlg : public CSingletonDialog<CBuyconfirmDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "buyconfirm.layout"; }

    void Init(const CShopItem* offer);
    void Init(const CVipShopItem* offer, int most);
};
