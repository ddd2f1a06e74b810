#pragma once

#include <list>

#include "game/events/RewardCells.h"
#include "game/shell/ui/CSingletonDialog.h"

namespace dravel::gsp::exchange {
struct GoodInfo;
struct SReplyExchangeBill;
struct SReplyGoods;
}  // namespace dravel::gsp::exchange

// The offers of gold and of cards for money, and the way to the next VIP level. The server's list
// of goods opens it.
//
// A purchase: an offer's button asks the server for a bill, PayBill hands that to the platform's
// store, and CGameApplication::FinishBuy sends the store's receipt. Only the server credits the
// role.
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
// However often the player has asked, he pays the first bill that comes, and no other.
void AskForBill(const aio::Protocol& request);
void PayBill(const dravel::gsp::exchange::SReplyExchangeBill& bill);
