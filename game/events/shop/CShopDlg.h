/*
 * Declares a dialog whose two pages take turns in one list, with m_page telling Refresh which of
 * them to fill.
 */
#pragma once

#include "game/shell/ui/CSingletonDialog.h"
#include "game/shell/ui/ItemUnitPane.h"

// The shop and the VIP shop.
class CShopDlg : public CSingletonDialog<CShopDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "shop.layout"; }

    void Refresh();  // updates the page that is shown
    void RefreshShop();
    void RefreshVipShop();
    void HandleSelectPages(const GUI::WindowEventArgs& e);
    void HandleClickAddCash();
    void OnClose() override;

protected:
    void OnCreate() override;
    void DestroyDialog() override;

private:
    // The values serve as window IDs of the tabs and as indexes of their names.
    enum Page : uint32_t { ShopPage, VipPage };

    uint32_t m_page = ShopPage;
    ItemUnitPane m_pane;
};
