#pragma once

#include "game/home/shared/Kept.h"
#include "game/shell/ui/CSingletonDialog.h"

class CItem;
class CShopItem;
class CVipShopItem;

// Asks how many of an offer to buy. Whether the role can pay is for the server to say.
class CBuyconfirmDlg : public CSingletonDialog<CBuyconfirmDlg> {
public:
    CBuyconfirmDlg();
    GUI::String GetLayoutFileName() const override { return "buyconfirm.layout"; }

    // While it is open, another offer keeps the count, as far as that is allowed.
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
