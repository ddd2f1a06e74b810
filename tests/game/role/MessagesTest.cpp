// How the server's messages change the role's data, and which events they fire.
#include "platform/DesktopJava.h"
#include "protocols/Attr.h"
#include "protocols/Exchange.h"
#include "protocols/Role.h"
#include "tests/game/role/RoleData.h"

using namespace dravel::gsp;
using testing::ElementsAre;

namespace {

using Messages = RoleData;

template <class Message> void Arrive(Message message) {
    message.Process(nullptr, 0);
}

TEST_F(Messages, ChangeTheRole) {
    CMainRoleDataManager& data = Enter();
    const RoleDetail& role = data.GetRoleDetail();
    const Listener changes(data.m_eventAttrChange);
    item::SRefreshMoney money;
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
    name.name = L"Ada";
    Arrive(name);
    EXPECT_EQ(role.roleName, L"") << "refused";
    name.result = 1;
    Arrive(name);
    EXPECT_EQ(role.roleName, L"Ada");
    EXPECT_EQ(changes.count, 4);
}

TEST_F(Messages, ChangeItems) {
    Table("item.citemattr", Record("id='3001' sort='2'") + Record("id='3002' sort='1'"));
    Put(BagTypes::Items, 3001, 1);
    CMainRoleDataManager& data = Enter();

    // The event is fired before new items are sorted in.
    struct Order {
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
    number.itemNum = 70000;
    Arrive(number);
    EXPECT_EQ(data.GetItemByKey(BagTypes::Items, 2)->m_nNum, 70000);
    item::SRemoveItem removed;
    removed.bag = BagTypes::Items;
    removed.itemKeys = {2, 3};
    Arrive(removed);
    EXPECT_FALSE(data.GetItemByKey(BagTypes::Items, 2));
    EXPECT_EQ(changes.count, 3);

    // Messages about items or bags that the role lacks change nothing, and fire no event.
    Arrive(number);
    item::SRefreshItem refreshed;
    refreshed.bag = BagTypes::Items;
    refreshed.item = {3002, 2, 1, {}};
    Arrive(refreshed);
    added.bag = BagTypes::Souls;
    Arrive(added);
    removed.bag = -1;
    Arrive(removed);
    EXPECT_EQ(data.GetItemsByBag(BagTypes::Items).size(), 1U);
    EXPECT_EQ(changes.count, 3);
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
    Arrive(message);
    EXPECT_EQ(changes.count, 3);
    ASSERT_EQ(data.GetHeroColumn().GetAll().size(), 1U);
    EXPECT_EQ(data.GetHeroColumn().GetHeroByKey(1)->m_nColor, 3);
    Arrive(hero::SRemoveHero());
    EXPECT_EQ(changes.count, 4);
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
