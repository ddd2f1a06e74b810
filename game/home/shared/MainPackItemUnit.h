#pragma once

#include "game/home/shared/PaneBaseObjectUnit.h"

// The row of whatever can be bought or used: an offer of a shop, or an item of the backpack.
class MainPackItemUnit : public PaneBaseObjectUnit {
public:
    MainPackItemUnit(const CItem* item, int64_t index);
    MainPackItemUnit(const CShopItem* offer, int64_t index);
    MainPackItemUnit(const CVipShopItem* offer, int64_t index);
};
