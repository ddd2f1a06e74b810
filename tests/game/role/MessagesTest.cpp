// What the server's messages do: they change the role's data, fire events and call Java.
#include "platform/DesktopJava.h"
#include "protocols/Attr.h"
#include "protocols/Exchange.h"
#include "protocols/Play.h"
#include "protocols/Role.h"
#include "tests/game/role/RoleData.h"

using namespace dravel::gsp;
using testing::ElementsAre;

namespace {

using Messages = RoleData;

// Takes a copy, so a test can alter its own object and send it again, as with the refused
// SChangeName below. Process is called directly with a null pointer and 0, so these tests need no
// connection.
template <class Message> void Arrive(Message message) {
    message.Process(nullptr, 0);
}

// Lets a message arrive that has these values in its fields.
template <class Message, class... Values> void Send(const Values&... values) {
    Message message;
    // fields() calls the lambda with references to the message's fields. Assigning one tuple of
    // references to another copies the values across in that order and converts them to the
    // fields' types. The numbers must match: a missing or surplus value does not compile.
    const auto fill = [&](auto&... fields) { std::tie(fields...) = std::tie(values...); };
    message.fields(fill);
    Arrive(message);
}

TEST_F(Messages, ChangeTheRole) {
    CMainRoleDataManager& data = Enter();
    const RoleDetail& role = data.GetRoleDetail();
    const Listener changes(data.m_eventAttrChange);
    item::SRefreshMoney money;
    // Above 2147483647, so a step that squeezes the money into a signed 32-bit integer would show
    // here.
    money.money = 3000000000;
    Arrive(money);
    EXPECT_EQ(role.money, 3000000000);
    attr::SRefreshSoul soul;
    soul.soul = 7;
    Arrive(soul);
    EXPECT_EQ(role.soul, 7);
    attr::SRefreshLevel level;
    level.level = 11;
    Arrive(level);
    EXPECT_EQ(role.level, 11);
    EXPECT_EQ(data.m_nNewLevel, 11);
    SChangeName name;
    // The result is still at its default here, which counts as a refusal; with 1 the same message
    // takes effect.
    name.name = L"Ada";
    Arrive(name);
    EXPECT_EQ(role.roleName, L"") << "refused";
    name.result = 1;
    Arrive(name);
    EXPECT_EQ(role.roleName, L"Ada");
    // Money, soul, level and the accepted name make four; the refused name fires nothing.
    EXPECT_EQ(changes.count, 4);
}

TEST_F(Messages, NewsKeepWhatTheGameHasFoundItself) {
    CMainRoleDataManager& data = Enter();
    const Listener changes(data.m_eventNewsChange);
    const std::vector<int32_t> none, raidBoss = {NewsIds::RaidBoss};
    Send<SNotifyNew>(raidBoss);
    EXPECT_EQ(data.m_vecNotifyIds, raidBoss);
    data.m_vecNotifyIds = {NewsIds::Fragments};
    // The second round shows that a repeated id is not entered twice: the server's ids replace its
    // earlier ones and stand before the game's own.
    for (int time = 0; time < 2; ++time) {
        Send<SNotifyNew>(raidBoss);
        EXPECT_THAT(data.m_vecNotifyIds, ElementsAre(NewsIds::RaidBoss, NewsIds::Fragments));
    }
    Send<SNotifyNew>(none);
    EXPECT_THAT(data.m_vecNotifyIds, ElementsAre(NewsIds::Fragments));
    // One event for each of the four messages, also for the repeated one that leaves the list as
    // it was. The direct assignment above fires none.
    EXPECT_EQ(changes.count, 4);
}

TEST_F(Messages, EachValueReachesItsPlace) {
    Table("item.cheroconfig", Record("id='9101' dravel='1'"));
    Table("task.cfubenconfig", Record("id='101'") + Record("id='102'"));
    Table("game.cvipstore", Record("id='7' item='3001' num='5'"));
    Hero hero;
    hero.heroKey = 1;
    hero.heroId = 9101;
    // This is the fixture's role, which Enter hands to the manager. The local `role` below hides
    // it and shows the manager's data.
    role.heroes = {hero};
    CMainRoleDataManager& data = Enter();
    const RoleDetail& role = data.GetRoleDetail();
    const Listener attributes(data.m_eventAttrChange);
    Send<attr::SRefreshRoleExp>(11);
    Send<attr::SRefreshVipLevel>(12);
    Send<attr::SRefreshTili>(13);
    Send<attr::SRefreshHuoli>(14);
    Send<attr::SRefreshYuanBao>(15);
    EXPECT_EQ(attributes.count, 5);
    Send<attr::SRefreshChargeSum>(16);
    Send<stage::SRefreshjuqingRecord>(17);
    EXPECT_THAT((std::vector<int>{role.exp, role.vipLevel, role.tili, role.huoli, role.yuanbao,
                                  role.chargeSum, role.juqingRecord}),
                ElementsAre(11, 12, 13, 14, 15, 16, 17));

    Send<attr::SRefreshMopUp>(21);
    Send<attr::SRefreshResetNum>(22);
    Send<item::SSendTodayRecoverd>(23, 24, 25);
    Send<hero::SSendFreeSelectTime>(26, 27, 28, 29);
    Send<hero::SSendBeautyStatus>(30, 31);
    Send<attr::SRefreshHeroExtExp>(1, 32);
    EXPECT_EQ(data.m_nMopUpNum, 21);
    EXPECT_EQ(data.m_nResetNum, 22);
    // Three values go into four slots: 24 lands at index 2, and index 1 keeps 0.
    EXPECT_THAT(data.m_nTodayRecovered, ElementsAre(23, 0, 24, 25));
    EXPECT_THAT(data.m_nSolderGetFreeTimePoint, ElementsAre(26, 27, 28));
    EXPECT_EQ(data.m_nLastBeautyVisit, 30);
    EXPECT_EQ(data.m_nBeautyVisits, 31);
    EXPECT_EQ(data.GetHeroColumn().GetHeroByKey(1)->m_nExtExp, 32);

    Send<play::SPlayStatus>(2, 1, 33);
    // Stops the test if the list is empty, as the next lines would read past its end.
    ASSERT_EQ(data.m_vecEventPlayInfos.size(), 1u);
    EXPECT_EQ(data.m_vecEventPlayInfos[0].playId, 2);
    EXPECT_EQ(data.m_vecEventPlayInfos[0].time, 33);

    Send<item::SSendBoughtItems>(std::map<int32_t, int8_t>{{5, 41}, {6, 42}});
    Send<item::SRefreshVipBuyInfo>(std::map<int32_t, int8_t>{{7, 3}});
    EXPECT_EQ(data.GetItemBuyNums(5), 41);
    EXPECT_EQ(data.GetItemBuyNums(6), 42);
    EXPECT_EQ(data.GetVipShopItemColumn().GetItemByKey(7)->m_nBoughtNum, 3);

    hero::SSkinInfo skin;
    skin.skins = {2, 51, {51, 52}};
    Arrive(skin);
    hero::SSkinInfos skins;
    skins.skins = {{3, {3, 53, {53}}}};
    Arrive(skins);
    // at() throws for a missing key, so this also shows that the message with the skins of 3 has
    // kept those of 2.
    EXPECT_EQ(data.m_mapBeautySkin.at(2).wornSkin, 51);
    EXPECT_EQ(data.m_mapBeautySkin.at(3).wornSkin, 53);

    const Listener troops(data.m_eventTroopChange);
    hero::SRefreshTroops lineUp;
    lineUp.troops.emplace_back().heroKey = 1;
    Arrive(lineUp);
    EXPECT_EQ(data.GetHeroKeyInTroopListByPos(0), 1);
    EXPECT_EQ(troops.count, 1);

    stage::SSendStages stages;
    stages.stages = {{101, 2, 0, {}, 1}};
    Arrive(stages);
    stage::SRefreshStage changed;
    changed.stageId = 101;
    changed.clearance = 1;
    changed.stars = 3;
    Arrive(changed);
    stage::SEnterStage entered;
    entered.stageId = 101;
    entered.battles = {{1011, 1, 4}, {1012, 2, 5}};
    Arrive(entered);
    // This message is given a battle but no stage; the change lands in stage 101, which
    // SEnterStage has entered before. Battle 1012 goes from 2 and 5 to 3 and 6, and 1011 stays as
    // it was.
    stage::SRefreshStageBattle fought;
    fought.battle = {1012, 3, 6};
    Arrive(fought);
    const CStageInfo& stage = *data.GetStages().GetStage(101);
    EXPECT_EQ(stage.m_nState, 3);
    EXPECT_FALSE(stage.m_bFlag);
    EXPECT_TRUE(stage.m_bAward);
    EXPECT_THAT(stage.m_vecBattles,
                ElementsAre(testing::FieldsAre(1011, 1, 4), testing::FieldsAre(1012, 3, 6)));
}

TEST_F(Messages, ChangeItems) {
    // Item 3002 has the lower sort value and so belongs before 3001, though it arrives later.
    Table("item.citemattr", Record("id='3001' sort='2'") + Record("id='3002' sort='1'"));
    Put(BagTypes::Items, 3001, 1);
    CMainRoleDataManager& data = Enter();

    // The event is fired before new items are sorted in.
    struct Order {
        // back() needs a bag that is not empty. Item 3001 stays in it through the whole test, so
        // this holds for every event.
        void Read() { seen = data.GetItemsByBag(BagTypes::Items).back()->m_nID; }
        CMainRoleDataManager& data;
        int seen = 0;
    } order{data};
    const auto observer = data.m_eventItemChange.Observe(&order, &Order::Read);
    const Listener changes(data.m_eventItemChange);

    item::SAddItem added;
    added.bag = BagTypes::Items;
    added.items = {{3002, 2, 1, {}}};
    Arrive(added);
    EXPECT_EQ(order.seen, 3002);
    EXPECT_EQ(data.GetItemsByBag(BagTypes::Items).back()->m_nID, 3001);

    item::SModItemNum number;
    number.bag = BagTypes::Items;
    number.itemKey = 2;
    // Too large for 16 bits, signed or not, so a narrowed count would show.
    number.itemNum = 70000;
    Arrive(number);
    EXPECT_EQ(data.GetItemByKey(BagTypes::Items, 2)->m_nNum, 70000);
    item::SRefreshItem refreshed;
    refreshed.bag = BagTypes::Items;
    refreshed.item = {3002, 2, 5, {}};
    Arrive(refreshed);
    EXPECT_EQ(data.GetItemByKey(BagTypes::Items, 2)->m_nNum, 5);
    item::SRemoveItem removed;
    removed.bag = BagTypes::Items;
    removed.itemKeys = {2, 3};
    Arrive(removed);
    EXPECT_FALSE(data.GetItemByKey(BagTypes::Items, 2));
    EXPECT_EQ(changes.count, 4);

    // Messages about items or bags that the role lacks change nothing, and fire no event.
    Arrive(number);
    // Carries a complete item with key 2, yet does not bring the removed one back: only a known
    // key is refreshed.
    Arrive(refreshed);
    added.bag = BagTypes::Souls;
    Arrive(added);
    removed.bag = -1;
    Arrive(removed);
    EXPECT_EQ(data.GetItemsByBag(BagTypes::Items).size(), 1U);
    EXPECT_EQ(changes.count, 4);
}

TEST_F(Messages, ChangeHeroes) {
    Table("item.cheroconfig", Record("id='9101' dravel='1'"));
    CMainRoleDataManager& data = Enter();
    const Listener changes(data.m_eventHeroChange);
    hero::SRefreshHero message;
    message.hero.heroKey = 1;
    message.hero.heroId = 9101;
    Arrive(message);
    EXPECT_EQ(changes.count, 2) << "made, then added";
    message.hero.baseColor = 3;
    // The key is known by now, so the hero is updated in place: one event instead of two, and
    // still one hero.
    Arrive(message);
    EXPECT_EQ(changes.count, 3);
    ASSERT_EQ(data.GetHeroColumn().GetAll().size(), 1U);
    EXPECT_EQ(data.GetHeroColumn().GetHeroByKey(1)->m_nColor, 3);
    // An empty list removes nobody but still fires the event.
    Arrive(hero::SRemoveHero());
    EXPECT_EQ(changes.count, 4);
    Send<hero::SRemoveHero>(std::list<int32_t>{1});
    EXPECT_TRUE(data.GetHeroColumn().GetAll().empty());
    EXPECT_GT(changes.count, 4);
}

TEST_F(Messages, CompleteAPurchase) {
    platform::DesktopJava java;
    std::string completed;
    java.add("com/kestrom/orvel/dravel/JniProxy", "onReceiptSended",
             [&](const std::string& order) { completed = order; });
    Enter();
    exchange::SReplyGooglePlayRceipt message;
    message.orderId = L"order 1";
    Arrive(message);
    EXPECT_EQ(completed, "order 1");
}

TEST_F(Messages, HandTheChannelsAccountOn) {
    platform::DesktopJava java;
    std::string values;
    java.add("com/kestrom/orvel/dravel/JniProxy", "setValues",
             [&](const std::string& text) { values = text; });
    Enter();
    SChannelExtraInfo message;
    message.userId = L"7";
    message.accessToken = L"a\"b\\c\n\u00e4";
    Arrive(message);
    EXPECT_EQ(values, R"({"userId":"7","accessToken":"a\"b\\c\u000aä","callbackURL":""})");
}

}  // namespace
