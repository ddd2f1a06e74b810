#pragma once

#include "game/home/shared/PaneBaseObjectUnit.h"

// A row for an offer of a shop or for an item of the backpack. Its layout is loaded at once.
class MainPackItemUnit : public PaneBaseObjectUnit {
public:
    MainPackItemUnit(const CItem* item, int64_t index);
    MainPackItemUnit(const CShopItem* offer, int64_t index);
    MainPackItemUnit(const CVipShopItem* offer, int64_t index);

    void SetVipTip(int level);  // marks the cell with the VIP level, from 2 on
    GUI::Window* GetUseButton() const { return Child("mainpackitem/use"); }
    GUI::Window* GetBuyButton() const { return Child("mainpackitem/buy"); }
    GUI::Window* GetDescription() const { return Child("mainpackitem/name11"); }

    bool HandleBuyBtnClicked();
    void HandleUseBtnClicked();

private:
    void InitBaseInfo(bool isForSale);
    bool ShowOffer(const CItem& offer, int variant);  // false when the offered item is unknown
    void ShowPrice(const CShopItem& offer);
};
