/*
 * Lists the offers for real money and carries a purchase from the tap to the platform's store.
 * ShowGoods() opens the dialog with the server's list, and Init() makes a row for each offer. A
 * row's button goes through AskForBill(), which notes in the role's data that a bill is awaited;
 * PayBill() consumes that note and calls the store. Beside the rows, the dialog shows the rewards
 * of the next VIP level and the progress towards it, and both follow the server's messages about
 * VIP level and charge sum.
 */
#include "game/events/shop/CAddCashDlg.h"

#include <algorithm>

#include "config/game.h"
#include "config/item.h"
#include "config/Numbers.h"
#include "game/events/CEventDlg.h"
#include "game/events/shop/CShopDlg.h"
#include "game/events/shop/CVipsDlg.h"
#include "game/heroes/CSolderGetDlg.h"
#include "game/home/CMainInterfaceNewDlg.h"
#include "game/home/CTopControlDialog.h"
#include "game/home/shared/Openers.h"
#include "game/home/shared/Screens.h"
#include "game/shell/ChannelPlatformInterface.h"
#include "game/shell/CNetConnection.h"
#include "GUI/include/elements/ProgressBar.h"
#include "GUI/include/elements/ScrollablePane.h"
#include "protocols/Attr.h"
#include "protocols/Exchange.h"
#include "util/StringCover.h"

using namespace dravel::gsp;

namespace {

constexpr const char* FirstTopUpPanel = "addcash/case/scroll/shouchong";
constexpr const char* VipPanel = "addcash/case/scroll/shouchong1";
constexpr int HighestVip = 12;
constexpr int MissingMessage = 301;
// At VIP level PaddedVip, the progress bar shows at least PaddedTotal.
constexpr int PaddedVip = 2;
constexpr int PaddedTotal = 20;

using VipEvent = YuekaUnit;

// A row with a price and a button that asks for the bill.
class OfferUnit : public PaneItemUnit {
public:
    // The row keeps its own copy of the offer, because the dialog does not store the list from the
    // message.
    OfferUnit(int64_t index, const GUI::String& layout, const exchange::GoodInfo& offer)
        : PaneItemUnit(index, layout), m_offer(offer) {}

    // Both layouts must name their root window "addcashitem", since this code finds the price and
    // the button in either of them.
    void InitSelf() override {
        PaneItemUnit::InitSelf();
        Child("addcashitem/back/sum")->setText(StringCover::NumTowstring(m_offer.price));
        OnClick("addcashitem/back/go", &OfferUnit::Buy);
    }

protected:
    const exchange::GoodInfo m_offer;

private:
    // Asks for one piece and pays nothing yet. The purchase goes on in PayBill() when the bill
    // arrives.
    void Buy() {
        exchange::CRequestExchangeBill request;
        request.goodsId = m_offer.goodsId;
        request.count = 1;
        AskForBill(request);
    }
};

class AddCashItemUnit : public OfferUnit {
public:
    AddCashItemUnit(int64_t index, const exchange::GoodInfo& offer)
        : OfferUnit(index, "addcashitem.layout", offer) {}

    void InitSelf() override {
        OfferUnit::InitSelf();
        SetNumber(Child("addcashitem/back/yuanbao1"), m_offer.gold);
        SetNumber(Child("addcashitem/back/yuanbao2"), m_offer.bonus);
    }
};

// The offer of a card has a negative bonus, whose digits describe the card.
struct CardCode {
    // Reads the decimal digits of the negated code. For -11107, the ten thousands give 1, a month
    // card; the thousands give 1, so it runs; the hundreds give 1, so it is bought; the last two
    // digits give 7 days. For -20030, the card is a weekly one that neither runs nor is bought.
    explicit CardCode(int code)
        : isMonth(-code / 10000 == 1),
          runs(-code / 1000 % 10 == 1),
          isBought(-code / 100 % 10 > 0),
          days(-code % 100) {}

    // The days appear only while the card runs: -11107 reads "月特权剩7天", and -20030 reads "周特权礼包",
    // without its 30.
    std::wstring Describe() const {
        const std::wstring card = isMonth ? L"月特权" : L"周特权";
        return runs ? card + L"剩" + std::to_wstring(days) + L"天" : card + L"礼包";
    }

    bool isMonth;
    bool runs;
    bool isBought;
    int days;
};

class AddCashItemCardUnit : public OfferUnit {
public:
    AddCashItemCardUnit(int64_t index, const exchange::GoodInfo& offer)
        : OfferUnit(index, "addcashcarditem.layout", offer) {}

    void InitSelf() override {
        OfferUnit::InitSelf();
        const CardCode card(m_offer.bonus);
        Child("addcashitem/back/description")->setText(card.Describe());
        Child("addcashitem/back/go")->setText(L"购买");
        Child("addcashitem/back/go")->setEnabled(!card.isBought);
        OnClick("addcashitem/back/go1", [] { ShowMonthCardActivity(); });
        ShowGifts();
    }

private:
    void ShowGifts() {
        constexpr int Lines[] = {6, 1, 2, 3, 4, 5};
        const auto gifts = CItem::GetPackContents(KnownItems::MonthCardGift);
        for (size_t i = 0; i < std::min(gifts.size(), std::size(Lines)); ++i)
            if (const item::citemattr* const gift = FindItemRecord(gifts[i].itemId))
                Child("addcashitem/back/textbg/" + std::to_string(Lines[i]))->setText(gift->name);
    }
};

}  // namespace

void CAddCashDlg::OnCreate() {
    CDialog::OnCreate();
    IfOpen(&CTopControlDialog::ShowInfoWnd, false);
    m_pane.SetPane(Child("addcash/case/scroll"));
    // The strip needs its pane before ShowVipRewards() runs, because ItemStrip::Add() drops units
    // while it has none.
    m_vipRewards.SetPane(Child<GUI::ScrollablePane>("addcash/case/scroll/shouchong2/scroll"));
    ShowVipRewards();

    OnClick("addcash/background/title/close", [this] {
        OnClose();
        Show<CMainInterfaceNewDlg>();
    });
    OnClick("addcash/case/back", [] { ShowTopUpActivity(); });
    OnClick("addcash/case/back1", [] { Show(&CVipsDlg::Init); });
    OnClick("addcash/case/back2", [] { Show<CShopDlg>(); });
    OnClick("addcash/case/back11", [] { Show<CSolderGetDlg>(); });
    // The offers are requested anew when the day changes; the answer comes back through
    // ShowGoods() and refills the rows.
    On(MainRole().m_eventDayChange, [] { SendToServer(exchange::CRequestGoods()); });
    On<attr::SRefreshChargeSum>(&CAddCashDlg::RefreshVipInfo);
    // A new level changes which rewards come next as well as the progress, while a new charge sum
    // affects only the progress.
    On<attr::SRefreshVipLevel>([this] {
        ShowVipRewards();
        RefreshVipInfo();
    });
}

// Shows the status bar again, which OnCreate() has hidden.
void CAddCashDlg::DestroyDialog() {
    IfOpen(&CTopControlDialog::ShowInfoWnd, true);
    CSingletonDialog::DestroyDialog();
}

void CAddCashDlg::ShowVipRewards() {
    const int vip = MainRole().GetRoleDetail().vipLevel;
    // Shows the rewards of the level to reach next: at VIP 3 those of VIP 4. At the highest level
    // there is no next one, so its own rewards stay.
    const int level = vip == HighestVip ? vip : vip + 1;
    Child("addcash/case/scroll/shouchong2/title")
        ->setText(L"VIP" + std::to_wstring(level) + L"级尊享奖励");
    m_vipRewards.Clear();
    for (const auto& offer : MainRole().GetVipShopItemColumn().GetItems())
        if (offer->m_nVip == level)
            m_vipRewards.Add(
                std::make_unique<VipEvent>(m_vipRewards.GetCount(), offer->m_nID, offer->m_nNum));
}

void CAddCashDlg::Init(const std::list<exchange::GoodInfo>& goods) {
    // The sign of the bonus picks the kind of row: a negative one is a card code, anything else is
    // a real bonus in gold.
    m_pane.Refill([&] {
        for (const exchange::GoodInfo& offer : goods) {
            const size_t index = m_pane.GetUnits().size();
            if (offer.bonus < 0)
                m_pane.AddItemUnit(std::make_unique<AddCashItemCardUnit>(index, offer));
            else
                m_pane.AddItemUnit(std::make_unique<AddCashItemUnit>(index, offer));
        }
    });
    // A single offer without the firstTopUp flag is enough to show the VIP panel instead. The
    // panels are switched before RefreshVipInfo(), which does nothing while the VIP panel is
    // hidden.
    const bool isFirst =
        std::all_of(goods.begin(), goods.end(), [](const auto& offer) { return offer.firstTopUp; });
    Child(FirstTopUpPanel)->setVisible(isFirst);
    Child(VipPanel)->setVisible(!isFirst);
    RefreshVipInfo();
}

void CAddCashDlg::RefreshVipInfo() {
    if (!Child(VipPanel)->isVisible(true)) return;
    const int vip = MainRole().GetRoleDetail().vipLevel;
    const int total = MainRole().GetRoleDetail().chargeSum;
    const auto& levels = game::GetcvipconfigTableInstance();
    const bool hasNext = levels.hasRecorder(vip + 1);
    const std::wstring next = std::to_wstring(vip + 1);
    Child("addcash/title12")->setText("VIP" + std::to_string(vip));
    Child("addcash/title121")->setText(hasNext ? L"VIP" + next : L"MAX");
    Child("addcash/title111")->setVisible(hasNext);

    const int needed = hasNext ? levels.getRecorder(vip + 1).rmb : 0;
    // Only the bar uses the padded total. At VIP 2 with a charge sum of 5 and a next level at 100,
    // the bar stands at 20 of 100, while the text still says that 95 are missing.
    const int shown = vip == PaddedVip ? std::max(total, PaddedTotal) : total;
    // Widened to 64 bits before the subtraction, so that it cannot overflow an int.
    SetMessage(Child("addcash/title111"), MissingMessage,
               {std::to_wstring(int64_t{needed} - total), next});
    // Without a next level, needed is 0; the bar is then full and nothing is divided by zero.
    Child<GUI::ProgressBar>("addcash/case/scroll/shouchong1/pro")
        ->setProgress(needed > 0 ? float(shown) / float(needed) : 1);
}

void ShowGoods(const exchange::SReplyGoods& reply) {
    // With no goods, only a tip appears and the dialog is not opened.
    if (reply.goods.empty()) return ShowTip(L"充值暂未开启");
    ShowAnswer(&CAddCashDlg::Init, reply.goods);
}

void AskForBill(const aio::Protocol& request) {
    // The flag is set only if SendAndWait() reports success, so a request that was not sent leaves
    // no bill awaited.
    if (SendAndWait(request)) MainRole().m_bAwaitsBill = true;
}

void PayBill(const exchange::SReplyExchangeBill& bill) {
    // Reads and clears the flag in one step. A second bill, or one that was not asked for, finds
    // it false and is ignored.
    if (!std::exchange(MainRole().m_bAwaitsBill, false)) return;
    const RoleDetail& role = MainRole().GetRoleDetail();
    // The converted strings are temporaries that live only until this call returns.
    GetChannelPlatformInterface().Purchase(
        nullptr, ws2s(bill.orderNumber).c_str(), bill.itemId, ws2s(bill.itemName).c_str(),
        bill.itemNum, StringCover::WStrToNum<float>(bill.price), bill.serviceId, "",
        ws2s(role.roleName).c_str(), std::to_string(role.roleId).c_str(), "");
}
