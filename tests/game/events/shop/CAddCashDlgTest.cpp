#include "game/events/shop/CAddCashDlg.h"

#include <gmock/gmock.h>

#include "demo/server/Refusal.h"
#include "game/events/CEventDlg.h"
#include "game/events/shop/CShopDlg.h"
#include "game/events/shop/CVipsDlg.h"
#include "game/heroes/CSolderGetDlg.h"
#include "game/home/CMainInterfaceNewDlg.h"
#include "game/home/shared/Screens.h"
#include "game/role/battle/CBattleManager.h"
#include "game/shell/CGameApplication.h"
#include "game/shell/CNetConnection.h"
#include "protocols/Attr.h"
#include "protocols/Exchange.h"
#include "protocols/Stage.h"
#include "tests/game/Filled.h"
#include "tests/game/IsOpen.h"
#include "tests/game/ScreenTest.h"

using namespace dravel::gsp;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

constexpr int SecondOffersGold = 315;

class CAddCashDlgTest : public ScreenTest {
protected:
    void OpenOffers() {
        SendToServer(exchange::CRequestGoods());
        Frames(3);
    }

    void List(std::list<exchange::GoodInfo> goods) {
        exchange::SReplyGoods message;
        message.goods = std::move(goods);
        Receive(message);
    }

    static void AskForSecondOffer() {
        exchange::CRequestExchangeBill request;
        request.goodsId = 2;
        request.count = 1;
        AskForBill(request);
    }
};

TEST_F(CAddCashDlgTest, APurchaseBringsGoldAndTheNextVipLevel) {
    const int gold = Enter("veteran").role.yuanbao;
    OpenOffers();
    EXPECT_EQ(TextOf("1addcashitem/back/sum"), "4.99");
    EXPECT_EQ(TextOf("addcash/title111"), MessageText(301, {L"200", L"4"}));
    ForgetSent();
    Tap("1addcashitem/back/go");
    EXPECT_THAT(SentTypes(), ElementsAre(exchange::CRequestExchangeBill::TYPE,
                                         exchange::CSendGooglePlayRceipt::TYPE));
    EXPECT_EQ(MainRole().GetRoleDetail().yuanbao, gold + SecondOffersGold);
    EXPECT_EQ(TextOf("addcash/title12"), "VIP4");
    EXPECT_EQ(TextOf("addcash/title111"), MessageText(301, {L"200", L"5"}));
}

TEST_F(CAddCashDlgTest, OnlyTheFirstPurchaseIsPromisedTwiceTheGold) {
    Enter("Nora");
    OpenOffers();
    for (const bool isFirst : {true, false}) {
        EXPECT_EQ(IsShown("addcash/case/scroll/shouchong"), isFirst);
        Tap("0addcashitem/back/go");
        EXPECT_EQ(LastTip(), MessageText(682, {isFirst ? L"123" : L"63"}));
    }
}

TEST_F(CAddCashDlgTest, NothingPaidIsLostWhereverTheConnectionBreaks) {
    server::Player& player = Enter("veteran");
    int paid = 0;
    const MessageBinding store =
        onMessage<exchange::SReplyExchangeBill>([&](const auto&) { ++paid; });
    const int gold = player.role.yuanbao;

    // Breaks the connection after 0 to 5 frames: before the bill, after the confirmation, and at
    // each step between. Then the same, but the server's messages after the bill are held back.
    for (const Answers later : {Answers::On, Answers::Held})
        for (int frames = 0; frames < 6; ++frames) {
            SCOPED_TRACE(frames);
            AskForSecondOffer();
            Frames(std::min(frames, 1));
            if (later == Answers::Held) SetAnswers(later);
            Frames(std::max(frames - 1, 0));
            Reconnect();
            Reconnect();
            SetAnswers(Answers::On);
            Frames(3);
            EXPECT_EQ(MainRole().GetRoleDetail().yuanbao, gold + paid * SecondOffersGold);
        }
    EXPECT_EQ(paid, 10);
    ForgetSent();
    Reconnect();
    EXPECT_TRUE(Sent<exchange::CSendGooglePlayRceipt>().empty()) << "all are confirmed";
}

TEST_F(CAddCashDlgTest, AReceiptThatWasLostOnItsWayCreditsItsBuyerFromAnotherRole) {
    server::Player& buyer = Enter("veteran");
    const int gold = buyer.role.yuanbao;
    AskForSecondOffer();
    Frames();
    SetAnswers(Answers::Off);
    Frames(3);
    ASSERT_EQ(Sent<exchange::CSendGooglePlayRceipt>().size(), 1U);
    ASSERT_EQ(buyer.role.yuanbao, gold);

    SetAnswers(Answers::On);
    const int othersGold = RoleOf("master").role.yuanbao;
    EXPECT_EQ(Enter("master").role.yuanbao, othersGold);
    EXPECT_EQ(buyer.role.yuanbao, gold + SecondOffersGold);
}

TEST_F(CAddCashDlgTest, AnImpatientPlayerPaysOnce) {
    Enter("veteran");
    ShowMonthCardActivity();
    Frames(3);
    SetAnswers(Answers::Held);
    Tap("event/case/yueka/btn_buyNow");
    Tap("event/case/yueka/btn_buyNow");
    SetAnswers(Answers::On);
    Frames(6);
    EXPECT_EQ(Sent<exchange::CBuyMonthCard>().size(), 2U);
    EXPECT_EQ(Sent<exchange::CSendGooglePlayRceipt>().size(), 1U);
    EXPECT_EQ(MainRole().GetRoleDetail().monthCardDays, 30);
}

TEST_F(CAddCashDlgTest, ACardThatIsSoldWithoutABillEndsTheWaitToo) {
    Enter("veteran");
    SetAnswers(Answers::Off);
    AskForBill(exchange::CBuyMonthCard());
    EXPECT_TRUE(IsWaiting());
    Receive(attr::SRefreshYuanBao());
    EXPECT_FALSE(IsWaiting());
}

TEST_F(CAddCashDlgTest, ACardThatIsPaidDuringABattleLetsItGoOn) {
    Enter("veteran");
    ShowMonthCardActivity();
    Frames(3);
    SetAnswers(Answers::Held);
    Tap("event/case/yueka/btn_buyNow");
    stage::CFightStageBattle fight;
    fight.battleId = 1011;
    SendToServer(fight);
    Frames(2);
    SetAnswers(Answers::On);
    Frames(10);
    EXPECT_EQ(Role().role.monthCardDays, 30);
    ASSERT_EQ(GetGameApplication()->GetGameState(), CGameApplication::StateBattle);

    CBattleManager::GetInstance()->OnBattleEnd();
    ShowMonthCardActivity();
    Frames(6);
    EXPECT_FALSE(IsEnabled("event/case/yueka/btn_buyNow"));
}

TEST_F(CAddCashDlgTest, AReceiptGoesOutOnceOnEachConnectionUntilItIsConfirmed) {
    Enter("veteran");
    const auto sent = [this] { return Sent<exchange::CSendGooglePlayRceipt>().size(); };
    for (int report = 0; report < 3; ++report)
        GetGameApplication()->FinishBuy("unknown", "package", "2", "token");
    EXPECT_EQ(sent(), 1U);

    // After the receipt for a month card, the server sends the whole role again. The game does not
    // repeat the older receipt then.
    AskForBill(exchange::CBuyMonthCard());
    Frames(6);
    EXPECT_EQ(sent(), 2U);
    ForgetSent();
    Reconnect();
    EXPECT_EQ(sent(), 1U);
    EXPECT_NE(LastTip(), MessageText(server::refusal::Impossible));
    GetGameApplication()->ConfirmReceipt(L"unknown");
}

TEST_F(CAddCashDlgTest, AReceiptWithoutABillBringsNothing) {
    const int gold = Enter("veteran").role.yuanbao;
    exchange::SReplyExchangeBill unasked;
    unasked.itemId = 2;
    Receive(unasked);
    Frames(6);
    EXPECT_TRUE(Sent<exchange::CSendGooglePlayRceipt>().empty()) << "it would be paid unasked";
    exchange::CSendGooglePlayRceipt forged;
    forged.orderId = L"demo-1";
    forged.productId = L"6";
    forged.purchaseToken = L"token";
    SendToServer(forged);
    AskForSecondOffer();
    SendToServer(forged);
    Frames(6);
    EXPECT_EQ(Role().role.yuanbao, gold + SecondOffersGold);
}

TEST_F(CAddCashDlgTest, ReadsTheCodesOfCards) {
    Enter("veteran");
    const std::tuple<int16_t, const char*, bool> cases[] = {{-1005, "周特权剩5天", true},
                                                            {-1105, "周特权剩5天", false},
                                                            {-20000, "周特权礼包", true},
                                                            {-10100, "月特权礼包", false},
                                                            {-11029, "月特权剩29天", true}};
    for (const auto& [code, text, canBeBought] : cases) {
        List({{1, 6, 0, code, 0}});
        EXPECT_EQ(TextOf("0addcashitem/back/description"), text);
        EXPECT_EQ(IsEnabled("0addcashitem/back/go"), canBeBought) << code;
    }
    EXPECT_EQ(TextOf("0addcashitem/back/textbg/6"), "Ten Gold");
    Tap("0addcashitem/back/go1");
    EXPECT_TRUE(IsShown("event/case/yueka"));
}

TEST_F(CAddCashDlgTest, ShowsThePanelThatFitsTheRole) {
    Enter("master");
    List({});
    EXPECT_EQ(LastTip(), "充值暂未开启");
    EXPECT_FALSE(IsShown("addcash"));
    List({{1, 6, 60, 0, 1}});
    EXPECT_TRUE(IsShown("addcash/case/scroll/shouchong"));
    List({{1, 6, 60, 0, 1}, {2, 6, 60, 0, 0}});
    EXPECT_FALSE(IsShown("addcash/case/scroll/shouchong"));
    EXPECT_EQ(TextOf("addcash/title121"), "MAX");
    EXPECT_FALSE(IsShown("addcash/title111"));
    EXPECT_EQ(TextOf("addcash/case/scroll/shouchong2/title"), "VIP12级尊享奖励");
    EXPECT_EQ(TextsOf("*yuekaitem/txt").size(), 3U);
}

TEST_F(CAddCashDlgTest, LeadsToTheVipLevelsAndOnToTheRewards) {
    Enter("veteran");
    OpenOffers();
    Tap("addcash/case/back1");
    EXPECT_EQ(TextOf("4vipitem/title1"), "VIP 4");
    EXPECT_THAT(PropertyOf("3vipitem/text", "TextColours"), HasSubstr("FFFFFFFF"));
    EXPECT_THAT(PropertyOf("4vipitem/text", "TextColours"), HasSubstr("FF999999"));
    Tap("vips/case/back");
    Tap("addcash/case/back1");
    Tap("vips/case/back1");
    EXPECT_TRUE(IsShown("event/case/addcash"));

    Open<CVipitemDlg>();
    EXPECT_TRUE(IsShown("vipitem"));
}

TEST_F(CAddCashDlgTest, EachButtonOpensItsScreenWithTheStatusBar) {
    Enter("veteran");
    const std::pair<std::string, bool (*)()> buttons[] = {
        {"case/back", IsOpen<CEventDlg>},
        {"case/back2", IsOpen<CShopDlg>},
        {"case/back11", IsOpen<CSolderGetDlg>},
        {"background/title/close", IsOpen<CMainInterfaceNewDlg>}};
    for (const auto& [button, isOpen] : buttons) {
        SCOPED_TRACE(button);
        OpenOffers();
        EXPECT_FALSE(IsShown("topcontrol/base"));
        Tap("addcash/" + button);
        EXPECT_TRUE(isOpen());
        EXPECT_TRUE(IsShown("topcontrol/base"));
        EXPECT_FALSE(IsShown("addcash"));
    }
}

TEST_F(CAddCashDlgTest, ShowsTheOffersAndTheWayToTheNextVipLevel) {
    Enter("veteran");
    OpenOffers();
    EXPECT_EQ(Filled::In("addcash"), R"(/case/scroll/shouchong: hidden
/case/scroll/shouchong1/pro: CurrentProgress=0.333333
/case/scroll/shouchong2/title: VIP4级尊享奖励
/title111: 200 more gold to VIP 4
/title12: VIP3
/title121: VIP4
)");
    EXPECT_EQ(Filled::In("1addcashitem/back"), R"(/back/sum: 4.99
/back/yuanbao1: 300
/back/yuanbao2: 15
)");
    EXPECT_EQ(Filled::In("7addcashitem/back", "addcashcarditem"), R"(/back/description: 月特权礼包
/back/go: 购买
/back/sum: 8.99
/back/textbg/1: Hot Stew
/back/textbg/2: Full Purse
/back/textbg/3: Training Pill
/back/textbg/6: Ten Gold
)");
    attr::SRefreshVipLevel message;
    message.vipLevel = 5;
    Receive(message);
    EXPECT_EQ(Filled::In("addcash"), R"(/case/scroll/shouchong: hidden
/case/scroll/shouchong1/pro: CurrentProgress=0.100000
/case/scroll/shouchong2/title: VIP6级尊享奖励
/title111: 900 more gold to VIP 6
/title12: VIP5
/title121: VIP6
)");
    EXPECT_EQ(Filled::In("0yuekaitem"),
              R"(/item: frame=newcontrol11/wupinkuang4 icon=newicon1/1506 number=1
/txt: Smith's Crate
)");
}

TEST_F(CAddCashDlgTest, OnlyTheSecondVipLevelBeginsWithAFilledBar) {
    Enter("veteran");
    OpenOffers();
    MainRole().GetRoleDetail().chargeSum = 6;
    const std::pair<int, float> bars[] = {{1, 6.F / 50}, {2, 20.F / 100}, {3, 6.F / 300}};
    for (const auto& [level, progress] : bars) {
        attr::SRefreshVipLevel message;
        message.vipLevel = level;
        Receive(message);
        EXPECT_NEAR(std::stof(PropertyOf("addcash/case/scroll/shouchong1/pro", "CurrentProgress")),
                    progress, 0.0001)
            << level;
    }
}

}  // namespace
