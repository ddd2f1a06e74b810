// Topping up: the offers, their bills and the store's receipts, and the week and month cards.
// The demo has no store that could check a receipt, so it trusts every receipt that fits a bill.
#include <algorithm>

#include "config/game.h"
#include "demo/server/Activities.h"
#include "demo/server/Client.h"
#include "demo/server/Goods.h"
#include "demo/server/LuckyWheel.h"
#include "protocols/Attr.h"
#include "protocols/Exchange.h"
#include "protocols/Msg.h"
#include "util/StringCover.h"

namespace server {
namespace {

constexpr int CreditedMessage = 682;

struct Offer {
    int id;
    double price;
    int gold;
    int bonus = 0;
    int card = CardTypes::None;
    int days = 0;
};

constexpr Offer MonthCardOffer{102, 8.99, 300, 0, CardTypes::Month, 30};
constexpr Offer WeekCardOffer{101, 2.99, 60, 0, CardTypes::Week, 7};

struct Bill {
    int64_t roleId;
    Offer offer;
    void (*showPage)(Player&);  // opens or refreshes the page that sold the offer
    bool isCredited = false;
};

// Kept by the world, since a receipt may come after the player has changed to another role.
struct Bills {
    std::map<std::wstring, Bill> byOrder;
};

struct RechargeState {
    // Whether the next purchase of gold is the first, which doubles the offer's gold, but not its
    // bonus.
    bool isFirst = false;
};

// --- Offers and bills

std::vector<Offer> allOffers() {
    std::vector<Offer> offers;
    const auto& table = game::GetcaddcashconfigTableInstance();
    for (const int id : idsOf(table)) {
        const auto& record = table.getRecorder(id);
        offers.push_back({id, record.price, record.yuanbao, record.present});
    }
    offers.insert(offers.end(), {WeekCardOffer, MonthCardOffer});
    return offers;
}

// Gold can always be bought, a week card only while no card runs, and a month card unless a month
// card runs already.
bool mayBuy(const RoleDetail& role, const Offer& offer) {
    return offer.card == CardTypes::None || role.monthCard < offer.card;
}

// Returns a negative number with these digits: 1 for a month card or 2 for a week card, 1 if it
// runs, 1 if it cannot be bought, and two digits for the days left.
int cardCode(const RoleDetail& role, const Offer& offer) {
    const bool runs = role.monthCard == offer.card;
    return -((offer.card == CardTypes::Month ? 10000 : 20000) + (mayBuy(role, offer) ? 0 : 100) +
             (runs ? 1000 + std::min(role.monthCardDays, 99) : 0));
}

void showGoods(Player& player) {
    exchange::SReplyGoods reply;
    for (const Offer& offer : allOffers())
        reply.goods.push_back(
            {static_cast<int16_t>(offer.id), static_cast<float>(offer.price),
             static_cast<int16_t>(offer.gold),
             static_cast<int16_t>(offer.card ? cardCode(player.role, offer) : offer.bonus),
             player.state<RechargeState>().isFirst});
    player.send(reply);
}

void sendGoods(Player& player, const exchange::CRequestGoods&) {
    showGoods(player);
}

void sendBill(Player& player, const Offer& offer, void (*showPage)(Player&)) {
    constexpr const wchar_t* CardNames[] = {nullptr, L"Week card", L"Month card"};
    require(mayBuy(player.role, offer));
    auto& bills = player.world.state<Bills>().byOrder;
    exchange::SReplyExchangeBill reply;
    reply.orderNumber = L"demo-" + std::to_wstring(bills.size() + 1);
    reply.itemId = offer.id;
    reply.itemName = offer.card ? CardNames[offer.card] : std::to_wstring(offer.gold) + L" gold";
    reply.itemNum = 1;
    reply.price = StringCover::NumTowstring(offer.price);
    bills.emplace(reply.orderNumber, Bill{player.role.roleId, offer, showPage});
    player.send(reply);
}

void billOffer(Player& player, const exchange::CRequestExchangeBill& request) {
    require(request.count == 1);
    for (const Offer& offer : allOffers())
        if (offer.id == request.goodsId) return sendBill(player, offer, showGoods);
    refuse();
}

void billMonthCard(Player& player, const exchange::CBuyMonthCard&) {
    sendBill(player, MonthCardOffer, showMonthCard);
}

// --- Receipts

void setCard(RoleDetail& role, int card, int days) {
    role.monthCard = days > 0 ? card : CardTypes::None;
    role.monthCardDays = days;
    role.monthCardFlag1 = days > 0;
    role.monthCardFlag2 = mayBuy(role, MonthCardOffer);
}

void addToChargeSum(Player& player, int gold) {
    RoleDetail& role = player.role;
    attr::SRefreshChargeSum sum;
    sum.chargeSum = role.chargeSum += gold;
    player.send(sum);

    const auto& levels = game::GetcvipconfigTableInstance();
    while (levels.hasRecorder(role.vipLevel + 1) &&
           role.chargeSum >= levels.getRecorder(role.vipLevel + 1).rmb) {
        attr::SRefreshVipLevel level;
        level.vipLevel = ++role.vipLevel;
        player.send(level);
    }
}

void credit(Player& player, const Offer& offer) {
    RoleDetail& role = player.role;
    const bool isFirst = !offer.card && std::exchange(player.state<RechargeState>().isFirst, false);
    const int gold = offer.gold * (isFirst ? 2 : 1) + offer.bonus;
    give(player, Currency::Gold, gold);
    player.send(notice(CreditedMessage, {std::to_wstring(gold)}));
    addToChargeSum(player, offer.gold);
    if (offer.card)
        setCard(role, std::max(role.monthCard, offer.card), role.monthCardDays + offer.days);
    markFreeDraws(player);
    refreshActivityNews(player);
}

bool fits(const exchange::CSendGooglePlayRceipt& receipt, const Bill& bill) {
    return !receipt.purchaseToken.empty() && receipt.productId == std::to_wstring(bill.offer.id);
}

// Credits a purchase once, and confirms its receipt each time it comes. There is no answer if no
// bill fits the receipt, or if the buyer cannot have the week or month card now: the game then
// sends the receipt again later.
void takeReceipt(Player& player, const exchange::CSendGooglePlayRceipt& receipt) {
    auto& bills = player.world.state<Bills>().byOrder;
    const auto found = bills.find(receipt.orderId);
    if (found == bills.end() || !fits(receipt, found->second)) return;
    Bill& bill = found->second;
    Player& buyer = *player.world.find(bill.roleId);
    const bool isNew = !bill.isCredited;
    if (isNew && !mayBuy(buyer.role, bill.offer)) return;
    bill.isCredited = true;
    if (isNew) credit(buyer, bill.offer);
    exchange::SReplyGooglePlayRceipt reply;
    reply.orderId = receipt.orderId;
    player.send(reply);
    if (!isNew) return;

    // The client's role gets the card with SEnterWorld, which also takes the game to the home
    // screen, even out of a battle. So this message is sent now only if the player has requested
    // nothing since the bill. Otherwise it is sent at the latest when the player next opens the
    // activities.
    if (bill.offer.card) {
        if (buyer.lastRequest != exchange::CRequestExchangeBill::TYPE &&
            buyer.lastRequest != exchange::CBuyMonthCard::TYPE)
            return;
        sendRole(buyer);
    }
    bill.showPage(buyer);
}

void prepare(Player& player) {
    player.state<RechargeState>().isFirst = player.kind == Player::Newcomer;
    setCard(player.role, CardTypes::None, 0);
}

void countCardDown(Player& player) {
    RoleDetail& role = player.role;
    if (role.monthCardDays > 0) setCard(role, role.monthCard, role.monthCardDays - 1);
}

}  // namespace

void addRechargeRules(Rules& rules) {
    rules.on(sendGoods);
    rules.on(billOffer);
    rules.on(billMonthCard);
    rules.on(takeReceipt);
    rules.created.push_back(prepare);
    rules.newDay.push_back(countCardDown);
}

}  // namespace server
