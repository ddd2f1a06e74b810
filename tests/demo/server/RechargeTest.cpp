#include "protocols/Exchange.h"
#include "tests/demo/ServerTest.h"

namespace server {
namespace {

class RechargeTest : public ServerTest {
protected:
    // Buys an offer through the store, and returns the gold that it brought.
    int buy(int goodsId) {
        const int before = client->player()->role.yuanbao;
        exchange::CRequestExchangeBill order;
        order.goodsId = goodsId;
        order.count = 1;
        request(order);
        exchange::CSendGooglePlayRceipt receipt;
        receipt.orderId = received<exchange::SReplyExchangeBill>().at(0).orderNumber;
        receipt.productId = std::to_wstring(goodsId);
        receipt.purchaseToken = L"token";
        request(receipt);
        return client->player()->role.yuanbao - before;
    }
};

TEST_F(RechargeTest, TheFirstGoldThatANewcomerBuysIsDoubledWhateverCardsCameBefore) {
    constexpr int WeekCard = 101;
    enter("newcomer");
    EXPECT_EQ(buy(WeekCard), 60);
    EXPECT_EQ(buy(2), 2 * 300 + 15);
    EXPECT_EQ(buy(2), 300 + 15);
}

}  // namespace
}  // namespace server
