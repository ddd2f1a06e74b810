// The shops for gold, souls and the ladder's score, the VIP shop, the exchange market and the
// friendship shop.
#include <algorithm>

#include "config/Camps.h"
#include "config/game.h"
#include "config/item.h"
#include "demo/server/Friendships.h"
#include "demo/server/Goods.h"
#include "protocols/Friends.h"
#include "util/StringCover.h"

namespace server {
namespace {

using item::BagTypes;
namespace shop = friends::shop;

constexpr int MostAtOnce = 99;
constexpr int VeteransFriendship = 600;

struct ShopState {
    std::map<int32_t, int8_t> vipBought;  // by offer
    std::map<int32_t, int> tradedToday;   // by trade
    bool hasSeenTrades = false;           // since the role entered the world
};

// --- The shops

Currency currencyOf(const item::cshopconfig& offer) {
    switch (offer.shoptype) {
        case item::ShopTypes::Gold:
            return Currency::Gold;
        case item::ShopTypes::Souls:
            return Currency::Souls;
        case item::ShopTypes::LadderScore:
            return Currency::LadderScore;
        default:
            refuse();
    }
}

void buyItem(Player& player, const item::CBuyItem& request) {
    const auto& offer = recordOf(item::GetcshopconfigTableInstance(), request.offerId);
    require(request.count >= 1 && request.count <= MostAtOnce);
    requireRoom(player);
    take(player, currencyOf(offer), int64_t{offer.price} * request.count);
    showGains(player,
              {giveItem(player, offer.itemid, offer.num * request.count, offer.rewardcolor)});
}

void sendVipPurchases(Player& player) {
    item::SRefreshVipBuyInfo message;
    message.counts = player.state<ShopState>().vipBought;
    player.send(message);
}

void buyVipItem(Player& player, const item::CBuyVipItem& request) {
    const auto& offer = recordOf(game::GetcvipstoreTableInstance(), request.offerId);
    requireVip(player, offer.vip);
    require(offer.type != VipOfferTypes::AtItsLevel || offer.vip == player.role.vipLevel);
    int8_t& bought = player.state<ShopState>().vipBought[offer.id];
    require(request.count >= 1 && bought + request.count <= offer.num);
    take(player, Currency::Gold, int64_t{offer.price} * request.count);
    bought = static_cast<int8_t>(bought + request.count);
    showGains(player, {giveItem(player, offer.item, request.count, offer.itemcolor)});
    sendVipPurchases(player);
}

// --- The market. Limited trades are renewed at midnight.

item::TradeInfo infoOf(Player& player, const item::ctradeconfig& trade) {
    if (trade.times == 0) return {trade.id, 0, 0};
    const World& world = player.world;
    return {trade.id, world.now() + world.untilNext(World::Day),
            static_cast<int8_t>(player.state<ShopState>().tradedToday[trade.id])};
}

void sendTrades(Player& player, const item::CRequestTradeList& = {}) {
    player.state<ShopState>().hasSeenTrades = true;
    const auto& trades = item::GetctradeconfigTableInstance();
    item::SRefreshTradeList reply;
    for (const int id : idsOf(trades))
        reply.trades.push_back(infoOf(player, trades.getRecorder(id)));
    player.send(reply);
}

// Sends the list only to players who have asked for it since they entered the world. The client of
// any other player would open the market when it gets the list.
void renewTrades(Player& player) {
    player.state<ShopState>().tradedToday.clear();
    if (player.state<ShopState>().hasSeenTrades) sendTrades(player);
}

const item::ctradeconfig& affordableTrade(Player& player, int id) {
    const auto& trade = recordOf(item::GetctradeconfigTableInstance(), id);
    requireVip(player, trade.viplevel);
    require(trade.times == 0 || player.state<ShopState>().tradedToday[id] < trade.times,
            refusal::NoMoreToday);
    requireAmount(player, Currency::Silver, trade.yinliang);
    requireAmount(player, Currency::Gold, trade.yuanbao);
    return trade;
}

// Whether a trade accepts this item or hero. A trade has a list of ids. Its `needcolor` tells which
// variants of these ids it accepts (see camps::VariantOf()): "0" stands for the ids themselves,
// "1-2" for their first and second variants.
bool asksFor(const item::ctradeconfig& trade, int ownCamp, int itemOrHeroId) {
    for (const std::wstring& variant : StringCover::splitString(trade.needcolor, L"-"))
        for (const int id : recordOf(item::GetCItemListTableInstance(), trade.itemlist).items)
            if (camps::VariantOf(id, ownCamp, StringCover::WStrToNum<int>(variant)) == itemOrHeroId)
                return true;
    return false;
}

// The rank is the number of a hero's evolutions, or the level that a piece of equipment has reached
// by recasting.
bool acceptsRank(const item::ctradeconfig& trade, int rank) {
    return trade.convert || rank >= trade.itemrank;
}

void completeTrade(Player& player, const item::ctradeconfig& trade) {
    take(player, Currency::Silver, trade.yinliang);
    take(player, Currency::Gold, trade.yuanbao);
    ++player.state<ShopState>().tradedToday[trade.id];
    item::SRefreshTradeItem reply;
    reply.trade = infoOf(player, trade);
    player.send(reply);
    showGains(player, {giveItem(player, trade.item, trade.num, trade.rewardcolor)});
}

// Items of the bag BagTypes::Items are taken from any of their stacks, items of other bags from the
// stack that the player has chosen.
void tradeItem(Player& player, const item::CRequestTradeItem& request) {
    const auto& trade = affordableTrade(player, request.tradeId);
    if (trade.itemlist > 0) {
        const Item& offered = ownItem(player, request.bag, request.itemKey);
        const int id = offered.itemId;
        require(asksFor(trade, player.role.camp, id), refusal::NotAskedFor);
        if (request.bag == BagTypes::Equipment)
            require(acceptsRank(trade, equipDataOf(offered).refine), refusal::NotAskedFor);
        if (request.bag == BagTypes::Items)
            takeItems(player, id, trade.itemnum);
        else
            takeItem(player, request.bag, request.itemKey, trade.itemnum);
    }
    completeTrade(player, trade);
}

void tradeHeroes(Player& player, const item::CRequestTradeItems& request) {
    const auto& trade = affordableTrade(player, request.tradeId);
    require(trade.itemnum > 0 && request.heroKeys.size() == static_cast<size_t>(trade.itemnum),
            refusal::NotAskedFor);
    for (const int key : request.heroKeys) {
        const Hero& hero = ownHero(player, key);
        require(asksFor(trade, player.role.camp, hero.heroId) && acceptsRank(trade, hero.evolution),
                refusal::NotAskedFor);
    }
    takeHeroes(player, request.heroKeys);
    completeTrade(player, trade);
}

// --- The friendship shop

void sendFriendShop(Player& player, const shop::CRequestFriendShopList& = {}) {
    shop::SRefreshFriendShopList reply;
    for (const int id : idsOf(item::GetcfriendshopconfigTableInstance()))
        reply.goods.push_back({id});
    reply.points = player.state<Friendships>().points;
    player.send(reply);
}

void buyFriendItem(Player& player, const shop::CBuyFriendItem& request) {
    const auto& offer = recordOf(item::GetcfriendshopconfigTableInstance(), request.goodsId);
    auto& points = player.state<Friendships>().points;
    require(points >= offer.itemcast, refusal::NoPoints);
    points -= offer.itemcast;
    sendFriendShop(player);
    showGains(player, {giveItem(player, offer.itemid, offer.itemnum, offer.itemcolor)});
}

void giveVeteransFriendship(Player& player) {
    if (player.kind != Player::Newcomer) player.state<Friendships>().points += VeteransFriendship;
}

}  // namespace

void addShopRules(Rules& rules) {
    rules.on(buyItem);
    rules.on(buyVipItem);
    rules.on(sendTrades);
    rules.on(tradeItem);
    rules.on(tradeHeroes);
    rules.on(sendFriendShop);
    rules.on(buyFriendItem);
    rules.created.push_back(giveVeteransFriendship);
    rules.entered.push_back(sendVipPurchases);
    rules.entered.push_back(
        [](Player& player) { player.state<ShopState>().hasSeenTrades = false; });
    rules.newDay.push_back(renewTrades);
}

}  // namespace server
