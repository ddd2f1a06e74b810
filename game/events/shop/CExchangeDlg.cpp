/*
 * Runs a market, where trades cost silver, gold or objects, and a friendship shop, in one pane
 * with two tabs. Messages about trades update m_vecTrades in the role's data first, and Init()
 * then lists those that can still be made. A tap on a market row checks the money and, if objects
 * are due, goes through HandIn(), which sends the request or opens a dialog to choose them. The
 * friendship shop is requested when its tab is selected. m_tab decides whose rows are in the pane,
 * so each refresh checks it first.
 */
#include "game/events/shop/CExchangeDlg.h"

#include <algorithm>

#include "config/item.h"
#include "game/events/RewardCells.h"
#include "game/heroes/CHeroSelectDlg.h"
#include "game/heroes/equipment/CEquipSaleDlg.h"
#include "game/home/shared/Screens.h"
#include "game/home/shared/Texts.h"
#include "game/home/shared/Widgets.h"
#include "game/role/ItemCells.h"
#include "game/role/ItemIds.h"
#include "game/shell/CNetConnection.h"
#include "GUI/include/elements/GroupButton.h"
#include "GUI/include/elements/ItemCell.h"
#include "protocols/Attr.h"
#include "protocols/Friends.h"
#include "util/StringCover.h"
#include "util/TimeText.h"

using namespace dravel::gsp;

namespace {

// Indexed by the tab's id minus 1, so the order must match the values of Tab.
constexpr const char* Tabs[] = {"exchange/all", "exchange/youqingduihuan"};
constexpr int NoGoldMessage = 108;
constexpr int NoGoodsMessage = 263;
constexpr int AnyRank = -1;
constexpr int HighestRank = INT8_MAX;  // the highest that fits into a message

// An end time of 0 means that the trade has no end. A trade that ends at this very second is
// already over.
bool IsOver(const item::TradeInfo& trade) {
    return trade.endTime != 0 && trade.endTime <= MainRole().GetRoleDetail().serverTime;
}

// A record with id -1 counts as missing. A trade with `times` below 1 has no limit; with 3, it
// disappears once boughtNum is 3.
bool IsListed(const item::TradeInfo& trade) {
    const auto& record = item::GetctradeconfigTableInstance().getRecorder(trade.tradeId);
    const bool isUsedUp = record.times >= 1 && trade.boughtNum == record.times;
    return record.id != -1 && !isUsedUp && !IsOver(trade);
}

void RequestTrade(int tradeId, int bag, int itemKey) {
    item::CRequestTradeItem request;
    request.tradeId = tradeId;
    request.bag = static_cast<int8_t>(bag);
    request.itemKey = itemKey;
    SendAndWait(request);
}

// Two heroes with the same id can differ, for example in level, and so can equipment and skills. So
// the player chooses which ones to hand in. Ordinary items with the same id are all alike, so
// nothing needs to be chosen.
void HandIn(const item::ctradeconfig& trade, const std::vector<int>& ids) {
    // The first id decides the kind for the whole list, so ids must not be empty and should not
    // mix kinds. Heroes have no bag type, so they are recognised by their family; other ids
    // without a bag end here.
    const int bag = CMainRoleDataManager::GetBagTypeByID(ids.front());
    const bool areHeroes = bag < 0 && FamilyOf(ids.front()) == ItemFamily::Hero;
    if (bag < 0 && !areHeroes) return;

    // Objects of a higher rank are also accepted. The rank matters only for heroes and equipment.
    const int rank = trade.convert ? AnyRank : trade.itemrank;
    // Counts owned objects rank by rank. For heroes of rank 3, the loop adds up ranks 3 to 127.
    // For ordinary items, or when the rank is AnyRank, it makes a single pass with the rank as it
    // is.
    const bool isRanked = rank >= 0 && (areHeroes || bag == BagTypes::Equipment);
    int owned = 0;
    for (int each = rank; each <= (isRanked ? HighestRank : rank); ++each)
        owned += areHeroes ? MainRole().GetHeroColumn().GetHeroNumByBaseIDs(ids, each)
                           : MainRole().GetItemNumByBaseIDs(ids, each);
    // For heroes, one match is enough to go on to the selection; for other objects, the full
    // itemnum must be there.
    if (owned < (areHeroes ? 1 : trade.itemnum)) return ShowTip(NoGoodsMessage);

    // Heroes and the contents of bags other than Items go to a dialog where the player picks them.
    // For ordinary items the trade is requested at once, with the key of the first match.
    if (areHeroes)
        Show(&CHeroSelectDlg::InitHeroExchangeData, CHeroSelectDlg::Exchange, trade.id, rank, ids);
    else if (bag != BagTypes::Items)
        Show(&CEquipSaleDlg::InitData, CEquipSaleDlg::Trade, bag, trade.id, trade.itemrank, ids);
    else if (const auto items = MainRole().GetItemsByBaseID(bag, ids.front()); !items.empty())
        RequestTrade(trade.id, bag, items.front()->m_nKey);
}

// The base of the rows of the market and of the friendship shop.
class GoodsUnit : public PaneItemUnit {
protected:
    explicit GoodsUnit(int64_t index) : PaneItemUnit(index, "exchangeitem.layout") {}

    // Goes through ShowReward(), so the name and the picture belong to the variant that fits the
    // role's camp.
    void ShowGoods(int itemId, int variant, int count, const std::wstring& description) {
        auto* const cell = Child<GUI::ItemCell>("exchangeitem/item");
        Child("exchangeitem/name")->setText(ShowReward(cell, itemId, variant, count).name);
        Child("exchangeitem/name11")->setText(description);
    }
};

class CExchangeitemUnit : public GoodsUnit {
public:
    CExchangeitemUnit(int64_t index, const item::TradeInfo& trade)
        : GoodsUnit(index), m_trade(trade) {}

    void InitSelf() override {
        PaneItemUnit::InitSelf();
        const auto& record = item::GetctradeconfigTableInstance().getRecorder(m_trade.tradeId);
        Child("exchangeitem/time")->setVisible(m_trade.endTime != 0);
        ShowNote("exchangeitem/limit", m_trade.endTime != 0);
        GUI::Window* const mark = Child("exchangeitem/item/vip");
        mark->setVisible(record.viplevel >= 1);
        // For an unknown item the row stops here, before its button gets a handler.
        if (!FindItemRecord(record.item)) return;

        ShowGoods(record.item, record.rewardcolor, record.num, record.describe);
        if (record.viplevel >= 1)
            mark->setProperty(
                "Image", GetImagesetPath("newcontrol10", "vip" + std::to_string(record.viplevel)));
        // A trade without a VIP condition has level 0 here, which enables the button for everyone.
        Child("exchangeitem/buy")
            ->setEnabled(MainRole().GetRoleDetail().vipLevel >= record.viplevel);
        OnClick("exchangeitem/buy", &CExchangeitemUnit::HandleExchangeitem_buyBtnClicked);
        ShowTime();
    }

    void RefreshTime() {
        // Init() refills the pane and so replaces this row, which is why nothing of the row is
        // used afterwards. The new list leaves the trade out, because IsListed() applies the same
        // IsOver().
        if (IsOver(m_trade)) return IfOpen(&CExchangeDlg::Init);
        // A row whose window does not exist yet has no text to update.
        if (GetWindow()) ShowTime();
    }

    void HandleExchangeitem_buyBtnClicked() {
        const auto& trade = item::GetctradeconfigTableInstance().getRecorder(m_trade.tradeId);
        const RoleDetail& role = MainRole().GetRoleDetail();
        // The cheap conditions come first: silver, then gold, each with its own tip. The objects
        // are looked up only when the role has enough of both.
        if (role.money < trade.yinliang) return ShowTip(NoSilverMessage);
        if (role.yuanbao < trade.yuanbao) return ShowTip(NoGoldMessage);
        // An itemlist below 1 means that the trade costs no objects, so bag and key are sent as 0.
        if (trade.itemlist < 1) return RequestTrade(trade.id, 0, 0);
        const std::vector<int> ids = GetTradeCostIDs(
            item::GetCItemListTableInstance().getRecorder(trade.itemlist).items, trade.needcolor);
        if (!ids.empty()) HandIn(trade, ids);
    }

private:
    void ShowTime() {
        // Runs each frame, but the text is set only when the number of seconds has changed.
        const int seconds = SecondsUntil(m_trade.endTime);
        if (m_seconds.Changes(seconds))
            Child("exchangeitem/time")->setText(StringCover::intToTimeHMS1(seconds));
    }

    const item::TradeInfo m_trade;
    Watched<int> m_seconds;
};

class CExchangeFriendShopitemUnit : public GoodsUnit {
public:
    CExchangeFriendShopitemUnit(int64_t index, int goodsId)
        : GoodsUnit(index), m_goodsId(goodsId) {}

    void InitSelf() override {
        PaneItemUnit::InitSelf();
        Child("exchangeitem/item/vip")->hide();
        Child("exchangeitem/time")->hide();
        // This shop's offers have neither an end time nor a VIP condition on display, so both
        // windows are hidden.
        Child("exchangeitem/buy")->setID(m_goodsId);
        OnClick("exchangeitem/buy", &CExchangeFriendShopitemUnit::HandleExchangeShopItem_buy);
        const auto& record = item::GetcfriendshopconfigTableInstance().getRecorder(m_goodsId);
        if (FindItemRecord(record.itemid))
            ShowGoods(record.itemid, record.itemcolor, record.itemnum, record.itemname);
    }

    void HandleExchangeShopItem_buy() {
        friends::shop::CBuyFriendItem request;
        request.goodsId = m_goodsId;
        SendAndWait(request);
    }

private:
    const int m_goodsId;
};

}  // namespace

// Lists the ids that a trade accepts as payment. "0" leaves the ids as they are. Otherwise each
// variant is applied to each id: "1-2" with ids 10 and 20 gives four results, variant 1 of 10 and
// of 20, then variant 2 of both. An empty list of ids gives an empty result, which the caller must
// check before HandIn().
std::vector<int> GetTradeCostIDs(const std::vector<int>& ids, const std::wstring& variants) {
    if (variants == L"0") return ids;
    std::vector<int> accepted;
    for (const std::wstring& variant : StringCover::splitString(variants, L"-"))
        for (const int id : ids)
            accepted.push_back(
                MainRole().getItemIdWithIdAndDis(StringCover::WStrToNum<int>(variant), id));
    return accepted;
}

void CExchangeDlg::OnCreate() {
    CDialog::OnCreate();
    m_pane.SetPane(Child("exchange/case/equiplist"));
    ShowPoints(false);
    Child("exchange/case/dianshu")->setText("");
    // The layout may have selected the friendship shop, so its tab is deselected first.
    for (const Tab id : {Friendship, Market}) {
        auto* const tab = MakeTab(Child<GUI::GroupButton>(Tabs[id - 1]), id);
        tab->setSelected(id == Market);
        // Connected after setSelected(), so that setting up a tab does not already run the
        // handler.
        On(tab, GUI::GroupButton::EventSelectStateChanged, &CExchangeDlg::HandleSelectExchangeType);
    }
    On(MainRole().m_eventFrame, &CExchangeDlg::RefreshTime);
    On(&CExchangeDlg::OnFriendShop);
    On<attr::SRefreshVipLevel>(&CExchangeDlg::Init);
    // No rows are made here. They appear when the answer arrives and RefreshTradeInfoList() calls
    // Init().
    SendToServer(item::CRequestTradeList());
}

void CExchangeDlg::HandleSelectExchangeType(const GUI::WindowEventArgs& e) {
    // Must be set before Init(), which returns at once unless the market is selected.
    m_tab = e.window->getID();
    ShowPoints(m_tab == Friendship);
    // The old rows go before the new ones are known. While m_tab is Market, the pane must hold
    // only CExchangeitemUnit rows, because RefreshTime() casts them without a check.
    m_pane.ClearPane();
    if (m_tab == Market)
        Init();
    else
        SendToServer(friends::shop::CRequestFriendShopList());
}

void CExchangeDlg::ShowPoints(bool shown) {
    Child("exchange/case/dianshu")->setVisible(shown);
    Child("exchange/case/youqingdian")->setVisible(shown);
}

// --- The market

void CExchangeDlg::RefreshTradeInfoList(const std::vector<item::TradeInfo>& trades) {
    // An empty list does not erase the trades that are already stored; the dialog is then refilled
    // from those.
    if (!trades.empty()) MainRole().m_vecTrades = trades;
    IfOpen(&CExchangeDlg::Init);
}

void CExchangeDlg::RefreshTradeInfoItem(const item::TradeInfo& trade) {
    auto& trades = MainRole().m_vecTrades;
    // A known trade is overwritten in place and keeps its position in the list; a new one is
    // appended.
    const auto known = std::find_if(trades.begin(), trades.end(), [&](const auto& other) {
        return other.tradeId == trade.tradeId;
    });
    (known == trades.end() ? trades.emplace_back() : *known) = trade;
    IfOpen(&CExchangeDlg::Init);
}

void CExchangeDlg::Init() {
    // Trades can arrive while the friendship shop is shown. They are stored by then, and selecting
    // the market tab lists them.
    if (m_tab != Market) return;
    std::vector<item::TradeInfo> listed;
    const auto& trades = MainRole().m_vecTrades;
    // Filters a copy, so trades that are used up or over stay in the role's data.
    std::copy_if(trades.begin(), trades.end(), std::back_inserter(listed), IsListed);
    m_pane.Fill<CExchangeitemUnit>(listed);
}

// When the time of a row has run out, the list is filled anew.
void CExchangeDlg::RefreshTime() {
    if (m_tab != Market) return;
    // Loops by index and reads the size anew each time, because a row whose time has run out
    // refills the pane in the middle of the loop.
    for (size_t row = 0; row < m_pane.GetUnits().size(); ++row)
        static_cast<CExchangeitemUnit&>(*m_pane.GetUnits()[row]).RefreshTime();
}

// --- The friendship shop

void CExchangeDlg::OnFriendShop(const friends::shop::SRefreshFriendShopList& message) {
    // The goods are stored whichever tab is selected, and the message replaces the earlier list
    // completely.
    m_friendGoods.clear();
    for (const auto& goods : message.goods) m_friendGoods.push_back(goods.goodsId);
    SetNumber(Child("exchange/case/dianshu"), message.points);
    onRefreshFriendShop();
}

void CExchangeDlg::onRefreshFriendShop() {
    // The player may have gone back to the market before the answer arrived; its rows must then
    // stay in the pane.
    if (m_tab == Friendship) m_pane.Fill<CExchangeFriendShopitemUnit>(m_friendGoods);
}
