/*
 * Checks purchases in the VIP and friendship shops and trades of items or heroes for other items.
 * Each test sends requests as the veteran and compares the returned message, 0 or a refusal, with
 * what the role then owns. Accepted purchases use up limits and points that later steps in the
 * same test rely on, so the steps cannot be reordered.
 */
#include "protocols/Friends.h"
#include "protocols/Heroes.h"
#include "tests/demo/ServerTest.h"

namespace server {
namespace {

class ShopTest : public ServerTest {
protected:
    int buyForVips(int offer, int count) {
        item::CBuyVipItem purchase;
        purchase.offerId = static_cast<int16_t>(offer);
        purchase.count = static_cast<int16_t>(count);
        return request(purchase);
    }
};

TEST_F(ShopTest, TheVipShopSellsWhatTheLevelAllows) {
    constexpr int PillsOfLevel0 = 2, PillsOfLevel3 = 11, PillsOfLevel4 = 14;
    const Player& player = enter("veteran");
    const int gold = player.role.yuanbao;
    EXPECT_EQ(buyForVips(PillsOfLevel4, 1), refusal::VipTooLow);
    // The offer of a lower level is refused as well, but with another message than that of a
    // higher one.
    EXPECT_EQ(buyForVips(PillsOfLevel0, 1), refusal::Impossible);
    EXPECT_EQ(buyForVips(PillsOfLevel3, 0), refusal::Impossible);
    // The limit is 20 in all: 21 at once is too many, and so are 6 after 15.
    EXPECT_EQ(buyForVips(PillsOfLevel3, 21), refusal::Impossible);
    EXPECT_EQ(player.role.yuanbao, gold);
    EXPECT_EQ(buyForVips(PillsOfLevel3, 15), 0);
    EXPECT_EQ(buyForVips(PillsOfLevel3, 6), refusal::Impossible) << "5 are left";
    EXPECT_EQ(player.role.yuanbao, gold - 15 * 4);

    enter("veteran");
    // The count outlasts the login, and the refused 6 are not in it.
    EXPECT_EQ(received<item::SRefreshVipBuyInfo>().back().counts.at(PillsOfLevel3), 15);
}

TEST_F(ShopTest, FriendshipPointsAreSpentUntilTooFewAreLeft) {
    enter("veteran");  // the veteran has 600 friendship points
    friends::shop::CBuyFriendItem purchase;
    purchase.goodsId = 7;
    // Each purchase costs 250: 600, 350, 100, and then 100 is too few.
    for (const int left : {350, 100}) {
        EXPECT_EQ(request(purchase), 0);
        EXPECT_EQ(received<friends::shop::SRefreshFriendShopList>().at(0).points, left);
    }
    EXPECT_EQ(request(purchase), refusal::NoPoints);
}

TEST_F(ShopTest, ATradeTakesWhatItAsksForAndNothingElse) {
    constexpr int Dorrin = 9108, Hammer = 4107, Tokens = 3601;
    using item::BagTypes;
    Player& player = enter("veteran");
    const int dorrin = giveHero(player, Dorrin).heroKey;
    const int evolved = giveHero(player, Dorrin).heroKey;
    // Two heroes of the same kind now differ in evolution alone, as the two hammers below differ
    // in their tips alone. This shows that a trade looks at more than the id.
    ownHero(player, evolved).evolution = 1;
    const int other = giveHero(player, 9107).heroKey;
    const int hammer = giveItem(player, Hammer).itemKey;
    const int recast = giveItem(player, Hammer).itemKey;
    ownItem(player, BagTypes::Equipment, recast).tips = tipsOf(item::EquipItemData{1, 1, 0});
    const int tokens = giveItem(player, Tokens, 20).itemKey;

    // Rows run in order and share the goods above. The second row offers both heroes that the
    // third and fifth rows trade away, so a refusal that took anything would make those fail.
    const struct {
        int trade;
        std::list<int32_t> heroes;
        int bag, key, gain, count;  // gain: id of the item that the trade brings; 0: refused
    } cases[] = {
        {8, {other}, 0, 0, 0, 0},
        {8, {dorrin, evolved}, 0, 0, 0, 0},
        {8, {dorrin}, 0, 0, 3803, 1},
        {10, {giveHero(player, Dorrin).heroKey}, 0, 0, 0, 0},
        {10, {evolved}, 0, 0, 3804, 1},
        {11, {}, BagTypes::Equipment, hammer, 0, 0},
        {11, {}, BagTypes::Equipment, recast, 3402, 3},
        {1, {}, BagTypes::Items, giveItem(player, 3602, 10).itemKey, 0, 0},
        {1, {}, BagTypes::Items, tokens, 3008, 1},
    };
    for (const auto& each : cases) {
        // Names the row in a failure by its index, which needs each to be a reference into the
        // table.
        SCOPED_TRACE(&each - cases);
        const size_t heroes = player.role.heroes.size();
        const int owned = countItems(player, Tokens);
        int message = 0;
        // Heroes go in a list of keys, while an item is named by its bag and key.
        if (each.heroes.empty()) {
            item::CRequestTradeItem trade;
            trade.tradeId = each.trade;
            trade.bag = static_cast<int8_t>(each.bag);
            trade.itemKey = each.key;
            message = request(trade);
        } else {
            item::CRequestTradeItems trade;
            trade.tradeId = each.trade;
            trade.heroKeys = each.heroes;
            message = request(trade);
        }
        EXPECT_EQ(message, each.gain ? 0 : int{refusal::NotAskedFor});
        const bool takesHero = each.gain && !each.heroes.empty();
        // The flag counts as 1 when a hero is taken.
        EXPECT_EQ(player.role.heroes.size(), heroes - takesHero);
        // Trade 1 takes 10 of the pile of 20 and leaves the rest; no other row may touch the
        // tokens.
        EXPECT_EQ(countItems(player, Tokens), owned - (each.gain == 3008 ? 10 : 0));
        if (!each.gain) continue;
        const item::ShowItemData gain = received<item::SShowAddItem>().at(0).items.at(0);
        EXPECT_EQ(std::pair(int{gain.itemId}, int{gain.itemNum}), std::pair(each.gain, each.count));
        EXPECT_EQ(received<item::SRefreshTradeItem>().at(0).trade.tradeId, each.trade);
    }
    // Of two hammers with one id, the trade took the recast one.
    EXPECT_FALSE(findItem(player, BagTypes::Equipment, recast));
    EXPECT_TRUE(findItem(player, BagTypes::Equipment, hammer));
}

TEST_F(ShopTest, ALimitedTradeIsMadeFiveTimesADay) {
    constexpr int PillsForSilver = 6;
    enter("veteran");
    item::CRequestTradeItem trade;
    trade.tradeId = PillsForSilver;
    // The reply counts the trades made today, and the sixth is refused until the day changes.
    for (int times = 1; times <= 5; ++times) {
        EXPECT_EQ(request(trade), 0);
        EXPECT_EQ(received<item::SRefreshTradeItem>().at(0).trade.boughtNum, times);
    }
    EXPECT_EQ(request(trade), refusal::NoMoreToday);
    world.advanceTo(world.now() + World::Day);
    EXPECT_EQ(request(trade), 0);
}

}  // namespace
}  // namespace server
