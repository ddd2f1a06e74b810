#pragma once

#include <list>

#include "game/events/RewardCells.h"
#include "game/shell/ui/CSingletonDialog.h"

namespace dravel::gsp::exchange {
struct GoodInfo;
struct SReplyExchangeBill;
struct SReplyGoods;
}  // namespace dravel::gsp::exchange

// Offers gold and cards for real money, and shows how far the next VIP level is. Usually the
// dialog opens when the server sends the list of goods.
//
// A purchase has three steps. The button of an offer requests a bill from the server. PayBill()
// hands the bill to the platform's store. CGameApplication::FinishBuy() sends the store's receipt
// to the server, which alone credits the role.
class CAddCashDlg : public CSingletonDialog<CAddCashDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "addcash.layout"; }

    void Init(const std::list<dravel::gsp::exchange::GoodInfo>& goods);
    void RefreshVipInfo();
    void HandleAddCash_case_scroll_shouchong1_buttonBtnClicked() {}

protected:
    void OnCreate() override;
    void DestroyDialog() override;

private:
    void ShowVipRewards();

    ItemUnitPane m_pane;
    ItemStrip m_vipRewards;
};

void ShowGoods(const dravel::gsp::exchange::SReplyGoods& reply);
// If the player asks several times before a bill arrives, only the first bill is paid.
void AskForBill(const aio::Protocol& request);
void PayBill(const dravel::gsp::exchange::SReplyExchangeBill& bill);
