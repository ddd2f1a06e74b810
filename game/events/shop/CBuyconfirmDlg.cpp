#include "game/events/shop/CBuyconfirmDlg.h"

void CBuyconfirmDlg::Init(const CShopItem*) {}          // UNBUILT
void CBuyconfirmDlg::Init(const CVipShopItem*, int) {}  // UNBUILT
