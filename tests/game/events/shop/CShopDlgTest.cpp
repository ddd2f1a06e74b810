/*
 * Drives the shop and its purchase dialog by tapping windows by name, then compares what they show
 * with the player's state. Enter returns the server's player, whose balances can be set directly,
 * while MainRole() is the client's view, so a purchase has to reach the server and come back
 * before a check on MainRole() passes. Several tests switch lists or offers on purpose, to find
 * values left over from the one before. One test goes past the windows and sends purchase requests
 * itself.
 */
#include "game/events/shop/CShopDlg.h"

#include <gmock/gmock.h>

#include "game/events/shop/CBuyconfirmDlg.h"
#include "game/home/shared/Screens.h"
#include "game/shell/CNetConnection.h"
#include "GUI/include/elements/ScrollablePane.h"
#include "protocols/Attr.h"
#include "tests/game/Filled.h"
#include "tests/game/ScreenTest.h"

using namespace dravel::gsp;
using server::Currency;
using testing::ElementsAre;

namespace {

class CShopDlgTest : public ScreenTest {
protected:
    // The cast is to a reference, so a window of another type throws and fails the test instead of
    // giving a null pointer.
    float ListPosition() {
        return dynamic_cast<GUI::ScrollablePane&>(WindowOf("shop/case/items"))
            .getVerticalScrollPosition();
    }
};

TEST_F(CShopDlgTest, BuysAsManyAsWereCounted) {
    server::Player& player = Enter("veteran");
    // Gold and stews are read before the purchase because the checks below compare differences,
    // not fixed totals.
    const int gold = player.role.yuanbao;
    const int stews = server::countItems(player, 3001);
    // The bar is off before the shop opens, so finding it afterwards proves that the shop turns it
    // on.
    ShowStatusBar(false);
    Open<CShopDlg>();
    EXPECT_TRUE(IsShown("topcontrol/base"));
    Tap("0mainpackitem/buy");
    EXPECT_EQ(TextOf("buyconfirm/name"), "Hot Stew");
    // The count starts at 1 and does not fall below it: jian10 leaves 1, then the taps give 11,
    // 12, 13 and 12.
    for (const char* step : {"jian10", "jia10", "jia1", "jia1", "jian1"})
        Tap(std::string("buyconfirm/") + step);
    EXPECT_EQ(TextOf("buyconfirm/num"), "12");
    for (const auto& [step, count] :
         {std::pair("jia10", "32"), {"jia1", "34"}, {"jian1", "32"}, {"jian10", "12"}}) {
        Play(std::string("double-tap buyconfirm/") + step);
        EXPECT_EQ(TextOf("buyconfirm/num"), count) << "both taps count";
    }
    Tap("buyconfirm/queren");
    EXPECT_FALSE(IsShown("buyconfirm"));
    EXPECT_EQ(MainRole().GetRoleDetail().yuanbao, gold - 12 * 20);
    EXPECT_EQ(MainRole().GetItemNumByBaseID(BagTypes::Items, 3001), stews + 12);
    Tap("battlereward/sure");
    Tap("shop/addcash");
    EXPECT_TRUE(IsShown("addcash"));
}

TEST_F(CShopDlgTest, TheVipPageListsWhatIsLeftForThisLevelAndTheNext) {
    Enter("veteran");
    Open<CShopDlg>();
    // The list is moved down first, otherwise a position of 0 after the switch would prove
    // nothing.
    dynamic_cast<GUI::ScrollablePane&>(WindowOf("shop/case/items")).setVerticalScrollPosition(0.2F);
    Tap("shop/button11");
    EXPECT_EQ(ListPosition(), 0) << "another list begins at its top";
    EXPECT_THAT(TextsOf("*mainpackitem/name11"),
                ElementsAre("For VIP 0", "For VIP 1", "For VIP 2", "For VIP 3",
                            "For VIP 3: 0 of 20 bought", "For VIP 3: 0 of 5 bought", "For VIP 4"));
    // The player has VIP level 3, so the offer for level 4 is visible but cannot be bought yet.
    EXPECT_FALSE(IsEnabled("6mainpackitem/buy"));

    Tap("5mainpackitem/buy");
    Tap("buyconfirm/jia1");
    Tap("buyconfirm/queren");
    EXPECT_EQ(TextOf("5mainpackitem/name11"), "For VIP 3: 2 of 5 bought");
    EXPECT_GT(ListPosition(), 0) << "the list stays where it was";
    Tap("battlereward/sure");
    Tap("5mainpackitem/buy");
    // Two of five are already bought, so ten more are cut to the 3 that remain. Once those are
    // bought the offer leaves the list and the next one moves up into row 5.
    Tap("buyconfirm/jia10");
    EXPECT_EQ(TextOf("buyconfirm/num"), "3");
    Tap("buyconfirm/queren");
    EXPECT_EQ(TextOf("5mainpackitem/name11"), "For VIP 4");
}

TEST_F(CShopDlgTest, TheOpenVipPageFollowsAPurchaseThatIsCreditedLate) {
    Enter("veteran");
    Open<CShopDlg>();
    Tap("shop/button11");
    // The level changes while the page is open and without a tap. The two limited offers for level
    // 3 drop out, which moves the offer for level 4 from row 6 to row 4.
    attr::SRefreshVipLevel message;
    message.vipLevel = 4;
    Receive(message);
    EXPECT_EQ(TextOf("4mainpackitem/name11"), "For VIP 4");
    EXPECT_TRUE(IsEnabled("4mainpackitem/buy"));
}

TEST_F(CShopDlgTest, ACountDoesNotOutliveItsLimit) {
    Enter("veteran");
    CBuyconfirmDlg& confirm = Open<CBuyconfirmDlg>();
    Tap("buyconfirm/queren");
    EXPECT_TRUE(SentTypes().empty());
    confirm.Init(MainRole().GetShopItemColumn().GetItemByKey(1));
    Tap("buyconfirm/jia10");
    // The dialog carries its count of 11 over to this offer, so the limit of 3 has to be applied
    // here and not just when a button is tapped.
    confirm.Init(MainRole().GetVipShopItemColumn().GetItemByKey(12), 3);
    Tap("buyconfirm/queren");
    EXPECT_EQ(Sent<item::CBuyVipItem>().at(0).count, 3);
}

TEST_F(CShopDlgTest, TheServerTakesEachShopsCurrencyAndRefusesWhatCannotBePaid) {
    server::Player& player = Enter("veteran");
    server::take(player, Currency::LadderScore, server::balance(player, Currency::LadderScore));
    // Exactly 300 points make the order of the cases matter: the first purchase for 200 succeeds
    // and leaves 100, so the same request fails when it is repeated.
    server::give(player, Currency::LadderScore, 300);
    const struct {
        int16_t offer, count;
        Currency currency;
        int paid;
    } cases[] = {{19, 1, Currency::Souls, 400},     {27, 1, Currency::LadderScore, 200},
                 {27, 1, Currency::LadderScore, 0}, {1, -5, Currency::Gold, 0},
                 {16, 99, Currency::Gold, 0},       {999, 1, Currency::Gold, 0}};
    for (const auto& [offer, count, currency, paid] : cases) {
        const int64_t before = server::balance(player, currency);
        item::CBuyItem request;
        request.offerId = offer;
        request.count = count;
        SendToServer(request);
        Frames(3);
        EXPECT_EQ(before - server::balance(player, currency), paid) << offer;
    }
}

TEST_F(CShopDlgTest, ARowShowsTheOfferAndItsPrice) {
    Enter("veteran");
    Open<CShopDlg>();
    EXPECT_EQ(Filled::In("6mainpackitem"),
              R"(/item: frame=newcontrol11/wupinkuang3 icon=newicon0/1014 number=10
/name: Training Pill
/name11: Cultivates a hero from level 12 on.
Tastes of chalk and ambition.
/price: 50
/use: hidden
)");
    Tap("shop/button11");
    EXPECT_EQ(Filled::In("6mainpackitem"), R"(/buy: Disabled=True
/item: frame=newcontrol11/wupinkuang4 icon=newicon1/1506 number=1
/item/vip: Image=newcontrol11/vip4
/name: Trainer's Crate
/name11: For VIP 4
/price: 190
/use: hidden
)");
    // Both lists use the same row windows, so going back must overwrite what the VIP offer put
    // into row 6.
    Tap("shop/button1");
    EXPECT_EQ(TextOf("6mainpackitem/name"), "Training Pill");
    Tap("shop/button11");
    Tap("5mainpackitem/buy");
    Tap("buyconfirm/jia1");
    EXPECT_EQ(Filled::In("buyconfirm"), R"(/name: Hot Stew
/num: 2
)");
}

}  // namespace
