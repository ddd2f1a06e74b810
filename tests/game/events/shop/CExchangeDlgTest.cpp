#include "game/events/shop/CExchangeDlg.h"

#include <gmock/gmock.h>

#include "config/item.h"
#include "game/heroes/CHeroSelectDlg.h"
#include "game/heroes/equipment/CEquipSaleDlg.h"
#include "game/shell/CNetConnection.h"
#include "protocols/Attr.h"
#include "protocols/Friends.h"
#include "tests/game/AlteredRecords.h"
#include "tests/game/Filled.h"
#include "tests/game/ScreenTest.h"

using namespace dravel::gsp;
using server::Currency;
using testing::ElementsAre;

namespace {

class CExchangeDlgTest : public ScreenTest {
protected:
    CExchangeDlgTest() {
        Enter("veteran");
        Open<CExchangeDlg>();
    }

    void List(std::vector<item::TradeInfo> trades) {
        item::SRefreshTradeList message;
        message.trades = std::move(trades);
        Receive(message);
    }

    void Tell(const item::TradeInfo& trade) {
        item::SRefreshTradeItem message;
        message.trade = trade;
        Receive(message);
    }

    std::vector<std::string> Names() { return TextsOf("*exchangeitem/name"); }
};

TEST_F(CExchangeDlgTest, TradesTokensForAReward) {
    const int tokens = server::countItems(Role(), 3601);
    const int purses = server::countItems(Role(), 3008);
    Tap("0exchangeitem/buy");
    EXPECT_EQ(server::countItems(Role(), 3601), tokens - 10);
    EXPECT_EQ(server::countItems(Role(), 3008), purses + 1);
}

TEST_F(CExchangeDlgTest, SaysWhatIsLackingAndSendsNothing) {
    server::take(Role(), Currency::Silver, Role().role.money);
    server::take(Role(), Currency::Gold, Role().role.yuanbao);
    server::takeItems(Role(), 3601, server::countItems(Role(), 3601) - 9);
    for (const auto& [row, message] : {std::pair{"0", 263}, {"5", 212}, {"6", 108}}) {
        Tap(row + std::string("exchangeitem/buy"));
        EXPECT_EQ(LastTip(), MessageText(message));
    }
    EXPECT_TRUE(Sent<item::CRequestTradeItem>().empty());
}

TEST_F(CExchangeDlgTest, ARankCountsOnlyForHeroesAndEquipment) {
    AlteredRecords records;
    item::ctradeconfig& trade = records.Alter(item::GetctradeconfigTableInstance(), 1);
    trade.convert = 0;
    trade.itemrank = 0;
    server::takeItems(Role(), 3601, server::countItems(Role(), 3601) - 9);
    Tap("0exchangeitem/buy");
    EXPECT_EQ(LastTip(), MessageText(263)) << "one token is lacking";
}

TEST_F(CExchangeDlgTest, HeroesAndBooksAreChosen) {
    Tap("7exchangeitem/buy");
    EXPECT_TRUE(CHeroSelectDlg::m_sSingletonDlg);
    Open<CExchangeDlg>();
    Tap("8exchangeitem/buy");
    EXPECT_TRUE(CEquipSaleDlg::m_sSingletonDlg);
}

TEST_F(CExchangeDlgTest, AHeroOrAWeaponMayBeBetterThanWhatIsAskedFor) {
    Item& weapon =
        server::ownItem(Role(), item::BagTypes::Equipment, server::giveItem(Role(), 4107).itemKey);
    Hero& hero = server::giveHero(Role(), 9108);
    for (const int rank : {0, 2}) {
        hero.evolution = static_cast<int8_t>(rank);
        server::refreshHero(Role(), hero);
        weapon.tips = server::tipsOf(item::EquipItemData{1, static_cast<int8_t>(rank)});
        server::refreshItem(Role(), weapon);
        Frames(3);
        Open<CExchangeDlg>();
        Tap("9exchangeitem/buy");
        EXPECT_EQ(CHeroSelectDlg::m_sSingletonDlg != nullptr, rank > 0);
        Open<CExchangeDlg>();
        Tap("10exchangeitem/buy");
        EXPECT_EQ(CEquipSaleDlg::m_sSingletonDlg != nullptr, rank > 0);
    }
}

TEST_F(CExchangeDlgTest, TheServerTakesOnlyTheHeroThatATradeAsksFor) {
    constexpr struct {
        int trade, reward, heroId, evolution;
        bool isTaken;
    } cases[] = {{8, 3803, 9101, 0, false},  {8, 3803, 9308, 0, true},  {10, 3804, 9308, 1, false},
                 {10, 3804, 9208, 0, false}, {10, 3804, 9208, 1, true}, {10, 3804, 9108, 2, true}};
    for (const auto& [trade, reward, heroId, evolution, isTaken] : cases) {
        SCOPED_TRACE(testing::Message() << trade << ": " << heroId << " +" << evolution);
        const int rewards = server::countItems(Role(), reward);
        Hero& hero = server::giveHero(Role(), heroId);
        hero.evolution = evolution;
        item::CRequestTradeItems request;
        request.tradeId = trade;
        request.heroKeys = {hero.heroKey};
        SendToServer(request);
        Frames(3);
        EXPECT_EQ(!server::findHero(Role(), request.heroKeys.front()), isTaken);
        EXPECT_EQ(server::countItems(Role(), reward), rewards + isTaken);
    }
}

TEST_F(CExchangeDlgTest, AnyCampsBookIsTakenForAnother) {
    item::CRequestTradeItem request;
    request.tradeId = 9;
    request.bag = item::BagTypes::Skills;
    request.itemKey = server::giveItem(Role(), 5625).itemKey;
    SendToServer(request);
    Frames(3);
    EXPECT_FALSE(server::findItem(Role(), request.bag, request.itemKey));
}

TEST_F(CExchangeDlgTest, TheServerTakesEquipmentOfTheRightCampAndRank) {
    for (const auto& [itemId, refine, isTaken] :
         {std::tuple{4207, 1, false}, {4107, 0, false}, {4107, 1, true}}) {
        item::CRequestTradeItem request;
        request.tradeId = 11;
        request.bag = item::BagTypes::Equipment;
        request.itemKey = server::giveItem(Role(), itemId).itemKey;
        server::ownItem(Role(), request.bag, request.itemKey).tips =
            server::tipsOf(item::EquipItemData{1, static_cast<int8_t>(refine)});
        SendToServer(request);
        Frames(3);
        EXPECT_EQ(!server::findItem(Role(), request.bag, request.itemKey), isTaken) << itemId;
    }
}

TEST_F(CExchangeDlgTest, ATradeGoesWhenItsTimeIsUp) {
    List({{6, World().now() + 3500, 0}, {1, 0, 100}, {7, -1, 0}});
    EXPECT_THAT(Names(), ElementsAre("Training Pill", "Full Purse"));
    EXPECT_THAT(TextsOf("*exchangeitem/time"), ElementsAre("00:00:03"));
    Wait(4000);
    List({});
    EXPECT_THAT(Names(), ElementsAre("Full Purse"));

    List({{6, World().now() + 1500, 0}});
    EXPECT_FALSE(IsShown("exchange/case/equiplist/empty"));
    Wait(2000);
    EXPECT_TRUE(IsShown("exchange/case/equiplist/empty"));
}

TEST_F(CExchangeDlgTest, ANewDayRenewsTheTrades) {
    const std::vector<std::string> names = Names();
    Wait(server::World::Day);
    EXPECT_EQ(Names(), names);
    EXPECT_EQ(Sent<item::CRequestTradeList>().size(), 1u);
}

TEST_F(CExchangeDlgTest, FollowsAPurchaseThatIsCreditedLate) {
    for (const int8_t level : {0, 3}) {
        attr::SRefreshVipLevel message;
        message.vipLevel = level;
        Receive(message);
        EXPECT_EQ(IsEnabled("6exchangeitem/buy"), level > 0);
    }
}

TEST_F(CExchangeDlgTest, EachTabKeepsItsOwnRows) {
    List({{6, 0, 0}, {1, 0, 0}});
    Tap("exchange/youqingduihuan");
    const std::vector<std::string> friendly = Names();
    Tell({6, 0, 5});
    Tell({7, 0, 0});
    EXPECT_EQ(Names(), friendly);

    Tap("exchange/all");
    friends::shop::SRefreshFriendShopList late;
    late.goods = {{1}};
    Receive(late);
    EXPECT_THAT(Names(), ElementsAre("Full Purse", "War Diary")) << "the used-up one stays away";
    EXPECT_FALSE(IsShown("exchange/case/dianshu"));
}

TEST_F(CExchangeDlgTest, FriendshipPointsAreSpent) {
    Tap("exchange/youqingduihuan");
    EXPECT_EQ(TextOf("exchange/case/dianshu"), "600");
    Tap("6exchangeitem/buy");
    EXPECT_EQ(TextOf("exchange/case/dianshu"), "350");
    for (int i = 0; i < 2; ++i) SendToServer(Sent<friends::shop::CBuyFriendItem>().at(0));
    Frames(3);
    EXPECT_EQ(TextOf("exchange/case/dianshu"), "100");
}

TEST_F(CExchangeDlgTest, CostsCanNameTheVariantsOfCamps) {
    EXPECT_THAT(GetTradeCostIDs({4301, 9302}, L"0"), ElementsAre(4301, 9302));
    EXPECT_THAT(GetTradeCostIDs({4301, 9302}, L"1-2"), ElementsAre(4101, 9102, 4201, 9202));
}

TEST_F(CExchangeDlgTest, ARowShowsWhatItGivesAndToWhom) {
    List({{7, World().now() + 3'750'000, 0}, {1, 0, 0}});
    EXPECT_EQ(Filled::In("exchange"), R"(/all: Selected=True
/case/dianshu: hidden
/case/youqingdian: hidden
)");
    EXPECT_EQ(Filled::In("0exchangeitem"),
              R"(/item: frame=newcontrol11/wupinkuang3 icon=newicon0/1013 number=1
/item/vip: Image=newcontrol10/vip2
/limit: shown
/name: War Diary
/name11: A general's diary for 40 gold.
The general would like it back.
/time: 01:02:..
)");
    EXPECT_EQ(Filled::In("1exchangeitem"),
              R"(/item: frame=newcontrol11/wupinkuang3 icon=newicon0/1008 number=1
/name: Full Purse
/name11: Ten bronze tokens for a full purse.
)");
    Tap("exchange/youqingduihuan");
    EXPECT_EQ(Filled::In("exchange"), R"(/case/dianshu: 600
/youqingduihuan: Selected=True
)");
    EXPECT_EQ(Filled::In("2exchangeitem"),
              R"(/item: frame=newcontrol11/wupinkuang3 icon=newicon0/1014 number=2
/name: Training Pill
/name11: 100 friendship points
)");
}

}  // namespace
