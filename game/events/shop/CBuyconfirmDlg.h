#pragma once

#include "game/home/shared/Kept.h"
#include "game/shell/ui/CSingletonDialog.h"

class CItem;
class CShopItem;
class CVipShopItem;

// Asks how many pieces of an offer to buy. The server checks whether the role can pay.
class CBuyconfirmDlg : public CSingletonDialog<CBuyconfirmDlg> {
public:
    CBuyconfirmDlg();
    GUI::String GetLayoutFileName() const override { return "buyconfirm.layout"; }

    // If the dialog is open already, Init() keeps the chosen number of pieces, but not above the
    // limit.
    void Init(const CShopItem* offer);
    void Init(const CVipShopItem* offer, int most);
    void RefreshNum();

protected:
    void OnCreate() override;

private:
    void ShowOffer(const CItem* offer);
    void HandleOkBtnClicked();

    Kept<CItem> m_offer;
    int m_nNum = 1;
    int m_nMaxNum = 99;
};
