// Using items from the backpack. Other files add the effects of further items to Rules::uses.
#include "demo/server/Goods.h"

namespace server {
namespace {

using item::BagTypes;

constexpr struct {
    int itemId;
    Currency currency;
    int amount;
} Supplies[] = {{3001, Currency::Stamina, 20},     {3002, Currency::Vigour, 5},
                {3007, Currency::Silver, 5000},    {3008, Currency::Silver, 20'000},
                {3009, Currency::Silver, 100'000}, {3010, Currency::Gold, 10},
                {3011, Currency::Gold, 100}};

constexpr struct {
    int itemId;
    int experience;
} Books[] = {{3101, 500}, {3102, 2500}};
// The level from which a role can use the books. By then all features of the game are open.
constexpr int ReadersLevel = 15;

void useItem(Player& player, const item::CUseItem& request) {
    require(request.bag == BagTypes::Items && request.itemNum >= 1);
    const Item stack = ownItem(player, BagTypes::Items, request.itemKey);
    require(stack.itemNum >= request.itemNum, refusal::TooFew, {nameOf(stack.itemId)});
    if (!packContents(stack.itemId).empty()) {
        requireRoom(player);
        return showGains(player, openPacks(player, stack.itemKey, request.itemNum));
    }

    const auto use = player.world.rules.uses.find(stack.itemId);
    require(use != player.world.rules.uses.end());
    for (int i = 0; i < request.itemNum; ++i) {
        use->second(player);
        takeItem(player, BagTypes::Items, stack.itemKey);
    }
}

}  // namespace

void addBackpackRules(Rules& rules) {
    rules.on(useItem);
    for (const auto& supply : Supplies)
        rules.uses[supply.itemId] = [supply](Player& player) {
            give(player, supply.currency, supply.amount);
        };
    for (const auto& book : Books)
        rules.uses[book.itemId] = [book](Player& player) {
            requireLevel(player, ReadersLevel);
            giveExperience(player, book.experience);
        };
}

}  // namespace server
