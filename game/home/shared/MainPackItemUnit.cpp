#include "game/home/shared/MainPackItemUnit.h"

MainPackItemUnit::MainPackItemUnit(const CItem* o, int64_t i)
    : PaneBaseObjectUnit(i, o, "mainpackitem.layout") {}  // UNBUILT
MainPackItemUnit::MainPackItemUnit(const CShopItem* o, int64_t i)
    : PaneBaseObjectUnit(i, o, "mainpackitem.layout") {}  // UNBUILT
MainPackItemUnit::MainPackItemUnit(const CVipShopItem* o, int64_t i)
    : PaneBaseObjectUnit(i, o, "mainpackitem.layout") {}  // UNBUILT
