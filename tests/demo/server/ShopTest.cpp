#include "protocols/Friends.h"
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
    EXPECT_EQ(buyForVips(PillsOfLevel0, 1), refusal::Impossible);
    EXPECT_EQ(buyForVips(PillsOfLevel3, 0), refusal::Impossible);
    EXPECT_EQ(buyForVips(PillsOfLevel3, 21), refusal::Impossible);
    EXPECT_EQ(player.role.yuanbao, gold);
    EXPECT_EQ(buyForVips(PillsOfLevel3, 15), 0);
    EXPECT_EQ(buyForVips(PillsOfLevel3, 6), refusal::Impossible) << "5 are left";
    EXPECT_EQ(player.role.yuanbao, gold - 15 * 4);

    enter("veteran");
    EXPECT_EQ(received<item::SRefreshVipBuyInfo>().back().counts.at(PillsOfLevel3), 15);
}

TEST_F(ShopTest, FriendshipPointsAreSpentUntilTooFewAreLeft) {
    enter("veteran");  // with 600 points
    friends::shop::CBuyFriendItem purchase;
    purchase.goodsId = 7;
    for (const int left : {350, 100}) {
        EXPECT_EQ(request(purchase), 0);
        EXPECT_EQ(received<friends::shop::SRefreshFriendShopList>().at(0).points, left);
    }
    EXPECT_EQ(request(purchase), refusal::NoPoints);
}

TEST_F(ShopTest, ALimitedTradeIsMadeFiveTimesADay) {
    constexpr int PillsForSilver = 6;
    enter("veteran");
    item::CRequestTradeItem trade;
    trade.tradeId = PillsForSilver;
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
