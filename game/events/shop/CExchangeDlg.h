#pragma once

#include <string>
#include <vector>

#include "game/shell/ui/CSingletonDialog.h"
#include "game/shell/ui/ItemUnitPane.h"
#include "protocols/Item.h"

namespace dravel::gsp::friends::shop {
struct SRefreshFriendShopList;
}

// The exchange market and the friendship shop, each with a tab. They share one list. Data for the
// tab that is not selected does not change this list.
class CExchangeDlg : public CSingletonDialog<CExchangeDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "exchange.layout"; }

    void Init();         // lists the market's trades, if the market's tab is selected
    void RefreshTime();  // called each frame
    void onRefreshFriendShop();
    void HandleSelectExchangeType(const GUI::WindowEventArgs& e);

    static void RefreshTradeInfoList(const std::vector<dravel::gsp::item::TradeInfo>& trades);
    static void RefreshTradeInfoItem(const dravel::gsp::item::TradeInfo& trade);

protected:
    void OnCreate() override;

private:
    enum Tab : uint32_t { Market = 1, Friendship };

    void ShowPoints(bool shown);
    void OnFriendShop(const dravel::gsp::friends::shop::SRefreshFriendShopList& message);

    uint32_t m_tab = Market;
    std::vector<int> m_friendGoods;
    ItemUnitPane m_pane;
};

// The ids of the items or heroes that a trade accepts. With "0" as `variants`, they are `ids`.
// Otherwise each of `ids` exists once for each camp, and `variants` lists which of these count:
// "1-3" means the first and the third, as numbered in config/Camps.h.
std::vector<int> GetTradeCostIDs(const std::vector<int>& ids, const std::wstring& variants);
