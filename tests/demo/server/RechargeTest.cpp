/*
 * Buys offers for fresh roles and checks the gold, VIP levels, card days and bill texts that
 * follow. A helper orders a bill and then pays it, and the tests read the outcome from the role or
 * from the server's messages. Purchases within a test build on each other, so their order matters.
 */
#include "protocols/Exchange.h"
#include "tests/demo/ServerTest.h"

namespace server {
namespace {

class RechargeTest : public ServerTest {
protected:
    // Buys an offer through the store, and returns the gold that it brought.
    int buy(int goodsId) {
        // A role must have entered before this. The difference spans both the order and the
        // payment.
        const int before = client->player()->role.yuanbao;
        exchange::CRequestExchangeBill order;
        order.goodsId = goodsId;
        order.count = 1;
        request(order);
        pay(goodsId);
        return client->player()->role.yuanbao - before;
    }
};

TEST_F(RechargeTest, TheFirstGoldThatANewcomerBuysIsDoubledWhateverCardsCameBefore) {
    constexpr int WeekCard = 101;
    enter("newcomer");
    EXPECT_EQ(buy(WeekCard), 60);
    // Doubling covers the 300 but not the bonus of 15: 615 the first time, 315 after that.
    EXPECT_EQ(buy(2), 2 * 300 + 15);
    EXPECT_EQ(buy(2), 300 + 15);
}

TEST_F(RechargeTest, EachPurchaseCountsTowardsTheVipLevels) {
    enter("newcomer");
    // Sums leave out doubling and bonus: 60 + 300 = 360. Each level reached has a message of its
    // own, and an empty list means that none was sent.
    const struct {
        int offer, sum;
        std::vector<std::string> levels;
    } cases[] = {{1, 60, {"2"}}, {2, 360, {"3", "4"}}, {1, 420, {}}, {1, 480, {}}, {2, 780, {"5"}}};
    for (const auto& each : cases) {
        buy(each.offer);
        EXPECT_EQ(told<attr::SRefreshChargeSum>(), std::vector{std::to_string(each.sum)});
        EXPECT_EQ(told<attr::SRefreshVipLevel>(), each.levels);
    }
}

TEST_F(RechargeTest, AMonthCardExtendsAWeekCardAndEachDayTakesOneOff) {
    constexpr int WeekCard = 101, MonthCard = 102;
    const Player& player = enter("newcomer");
    const auto cards = [&] {
        request(exchange::CRequestGoods());
        const auto goods = received<exchange::SReplyGoods>().at(0).goods;
        const auto week = std::prev(goods.end(), 2);
        return std::pair(week->bonus, goods.back().bonus);
    };
    const auto nextDay = [&] { world.advanceTo(world.now() + World::Day); };
    using Codes = std::pair<int16_t, int16_t>;
    EXPECT_EQ(cards(), Codes(-20000, -10000));
    nextDay();
    // A day without a card must not push the count below 0.
    EXPECT_EQ(player.role.monthCardDays, 0);
    buy(WeekCard);
    EXPECT_EQ(cards(), Codes(-21107, -10000));
    nextDay();
    EXPECT_EQ(cards(), Codes(-21106, -10000));
    buy(MonthCard);
    // The last two digits are the days left: 6 of the week card + 30 = 36, now counted under the
    // month card.
    EXPECT_EQ(cards(), Codes(-20100, -11136));
    for (int day = 0; day < 36; ++day) nextDay();
    EXPECT_EQ(cards(), Codes(-20000, -10000));
}

TEST_F(RechargeTest, ABillNamesItsOffer) {
    enter("newcomer");
    exchange::CRequestExchangeBill order;
    order.count = 1;
    // The first pair spells out its type because the braces after it cannot give one.
    for (const auto& [offer, bill] :
         {std::pair(101, "demo-1 101 Week card 1 2.99 0"), {2, "demo-2 2 300 gold 1 4.99 0"}}) {
        order.goodsId = offer;
        request(order);
        EXPECT_EQ(told<exchange::SReplyExchangeBill>().at(0), bill);
    }
}

}  // namespace
}  // namespace server
