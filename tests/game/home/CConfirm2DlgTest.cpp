/*
 * Checks the box that offers to restore a supply, sell it, lead to the top-up or confirm an
 * evening's rest. Init picks the mode, and the text, title and action button then follow from the
 * items owned, the purchases made today, the gold or the VIP level. As long as an item is left the
 * box uses it, and only without one does it sell. The same box is opened again for mode after
 * mode, so each Init has to undo what the last one set.
 */
#include "game/home/CConfirm2Dlg.h"

#include "game/home/shared/Screens.h"
#include "game/shell/CNetConnection.h"
#include "protocols/Exchange.h"
#include "tests/game/ScreenTest.h"

using namespace dravel::gsp;
using server::Currency;

namespace {

constexpr const char* Action = "confirm2/queren1";

class CConfirm2DlgTest : public ScreenTest {
protected:
    CConfirm2DlgTest() { Enter("veteran"); }

    void Offer(EConfirm2DlgEnterType mode) { Open<CConfirm2Dlg>().Init(mode); }

    // Takes the items through the server until `left` remain, and gives the client time to hear of
    // it. A box that is opened next then counts the new stock.
    void UseUp(int itemId, int left = 0) {
        server::takeItems(Role(), itemId, server::countItems(Role(), itemId) - left);
        Frames(3);
    }

    // The parameters are filled into the configured message, so numbers such as the price are
    // compared together with the text.
    void ExpectText(int message, const std::vector<std::wstring>& parameters = {}) {
        Frames();
        EXPECT_EQ(TextOf("confirm2/case/text"), MessageText(message, parameters));
    }
};

TEST_F(CConfirm2DlgTest, UsesAnItemWhileThereIsOneAndSellsThen) {
    const struct {
        EConfirm2DlgEnterType mode;
        // `use`, `buy` and `limit` are the messages for an item in stock, for a purchase and for a
        // day's limit that is reached. `kind` is the number that the purchase request must carry.
        int item, use, buy, limit, kind;
        const wchar_t* thirdPrice;
        std::string title;
    } supplies[] = {{TopUpStamina, 3001, 96, 99, 101, 1, L"30", "Stamina"},
                    {TopUpContests, 3003, 147, 148, 454, 3, L"40", MessageText(149)},
                    {TopUpTruce, 3005, 478, 479, 480, 4, L"40", MessageText(477)}};
    for (const auto& supply : supplies) {
        SCOPED_TRACE(supply.item);
        // Without answers the tap sends the request but uses nothing up, so the request can be
        // checked against the item it names.
        SetAnswers(Answers::Off);
        Offer(supply.mode);
        ExpectText(supply.use, {L"50"});
        EXPECT_EQ(TextOf("confirm2/name"), supply.title);
        EXPECT_EQ(TextOf(Action), MessageText(106));
        Tap(Action);
        const item::CUseItem use = Sent<item::CUseItem>().back();
        EXPECT_EQ(server::ownItem(Role(), use.bag, use.itemKey).itemId, supply.item);
        EXPECT_EQ(use.itemNum, 1);
        SetAnswers(Answers::On);
        // The last single item must still be used rather than sold.
        UseUp(supply.item, 1);
        Offer(supply.mode);
        ExpectText(supply.use, {L"1"});
        UseUp(supply.item);

        // Kinds count from 1 and the list from 0, so kind 3 is found at index 2.
        MainRole().m_nTodayRecovered[supply.kind - 1] = CConfirm2Dlg::GetMaxBuyCount();
        Offer(supply.mode);
        ExpectText(supply.limit);
        EXPECT_FALSE(IsEnabled(Action));

        // Two purchases are behind the role, so the box must offer the third, with its number and
        // its price.
        MainRole().m_nTodayRecovered[supply.kind - 1] = 2;
        Offer(supply.mode);
        ExpectText(supply.buy, {L"3", supply.thirdPrice});
        EXPECT_EQ(TextOf(Action), "Buy");
        SetAnswers(Answers::Off);
        Tap(Action);
        EXPECT_EQ(Sent<item::CRequestRecover>().back().kind, supply.kind);
        EXPECT_FALSE(IsShown("confirm2"));
    }
}

TEST_F(CConfirm2DlgTest, TheServerSellsStaminaUpToTheLimitOfTheDay) {
    UseUp(3001);
    for (int purchase = 0; purchase < 5; ++purchase) {
        Tap("topcontrol/di/addti");
        Tap(Action);
    }
    // The button is disabled after five purchases. Sending the last request once more goes around
    // the box and shows that the server keeps the limit too.
    SendToServer(Sent<item::CRequestRecover>().back());
    Frames(3);
    // Five purchases of 20 take stamina from 90 to 190, so bought points may exceed the usual
    // maximum. The sixth request adds nothing and costs nothing.
    EXPECT_EQ(MainRole().GetRoleDetail().tili, 90 + 5 * 20);
    EXPECT_EQ(MainRole().GetRoleDetail().yuanbao, 20000 - (20 + 20 + 30 + 30 + 40));

    Wait(server::World::Day);
    Tap("topcontrol/di/addti");
    // The new day clears the count: the offer is the first purchase again, at the lowest price.
    ExpectText(99, {L"1", L"20"});
}

TEST_F(CConfirm2DlgTest, LackOfGoldLeadsToTheTopUp) {
    UseUp(3001);
    // This leaves 20000 - 19990 = 10 gold, less than the 20 of the first purchase.
    server::take(Role(), Currency::Gold, 19990);
    Tap("topcontrol/di/addti");
    Tap(Action);
    ExpectText(152);
    EXPECT_TRUE(IsShown("maininterface")) << "the box does not close the page behind it";
    EXPECT_EQ(TextOf("confirm2/name"), MessageText(150));
    EXPECT_EQ(TextOf(Action), MessageText(151));
    EXPECT_EQ(PropertyOf("confirm2/case/pic", "Image"), "set:zuozhe image:1")
        << "the camp's adviser";
    EXPECT_EQ(Role().role.tili, 90);
    SetAnswers(Answers::Off);
    Tap(Action);
    EXPECT_EQ(Sent<exchange::CRequestGoods>().size(), 1u);
}

TEST_F(CConfirm2DlgTest, VigourIsNotForSale) {
    Offer(TopUpVigour);
    ExpectText(97, {L"50"});
    UseUp(3002);
    Offer(TopUpVigour);
    // Earlier requests are forgotten, so that the empty list speaks for this tap alone.
    ForgetSent();
    Tap(Action);
    EXPECT_TRUE(SentTypes().empty());
}

TEST_F(CConfirm2DlgTest, CountsTheEveningsByVipLevelAndIsAsNewInAnotherMode) {
    const struct {
        int8_t vip;
        int rests, message;
    } cases[] = {{3, 2, 115}, {3, 3, 116}, {4, 4, 116}, {4, 9, 119}, {3, 4, 119}};
    // At VIP level 3 a third rest is still message 116 and a fourth is the refusal 119. At level 4
    // the fourth is allowed and nine are too many. The last case leaves the button disabled for
    // the modes that follow.
    for (const auto& each : cases) {
        MainRole().GetRoleDetail().vipLevel = each.vip;
        MainRole().m_nBeautyVisits = each.rests;
        Offer(TopUpSleep);
        ExpectText(each.message);
        EXPECT_EQ(IsEnabled(Action), each.message != 119);
    }
    EXPECT_EQ(TextOf("confirm2/name"), MessageText(114));
    EXPECT_EQ(TextOf(Action), MessageText(117));
    EXPECT_EQ(TextOf("confirm2/queren"), MessageText(118));
    Offer(static_cast<EConfirm2DlgEnterType>(6));
    ExpectText(119);
    Offer(TopUpGold);
    // The refusal before had disabled the button, so this mode must enable it again.
    EXPECT_TRUE(IsEnabled(Action));
    Offer(TopUpStamina);
    EXPECT_EQ(TextOf("confirm2/name"), "Stamina");
    Tap(Action);
    EXPECT_EQ(Sent<item::CUseItem>().size(), 1u);
    MainRole().m_nBeautyVisits = 0;
    Offer(TopUpSleep);
    Wait(1000);  // a tap right after the last one at the same place would not count
    Tap(Action);
    EXPECT_FALSE(IsShown("confirm2"));
}

}  // namespace
