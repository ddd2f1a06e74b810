// Tests rules for single messages: which values are refused, which sizes are not sent, and for
// which replies the game waits.
#include <gtest/gtest.h>

#include "protocols/Attr.h"
#include "protocols/Exchange.h"
#include "protocols/Heroes.h"
#include "protocols/Item.h"
#include "protocols/Msg.h"
#include "protocols/Role.h"
#include "protocols/Stage.h"
#include "tests/protocols/Filled.h"

namespace dravel::gsp {
namespace {

using Stream = ZERU::Marshal::OctetsStream;

// Returns whether a filled message is still valid after the change. Writing and reading must refuse
// the same messages.
template <class Message, class Change> bool passes(Change change) {
    Message message = filled<Message>();
    change(message);
    // Only the library's own exception counts as a refusal. Another exception leaves the helper
    // and fails the test.
    auto works = [](auto action) {
        try {
            action();
            return true;
        } catch (const ZERU::Marshal::Exception&) {
            return false;
        }
    };
    Stream written, arrived;
    bool sent = works([&] { message.marshal(written); });
    // This stands outside works(), since it has to write refused values too. If it checked them as
    // marshal does, unmarshal would never meet an invalid message.
    arrived.writeFields(message);
    bool received = works([&] { Message().unmarshal(arrived); });
    EXPECT_EQ(sent, received) << typeid(Message).name();
    return sent && received;
}

// Each line changes one thing in a valid message, so a refusal can come only from that change.
// Calls such as back() and items[0] need elements, which are there because FieldValues gives two
// to each container.
TEST(Rules, ValuesThatCannotBe) {
    EXPECT_FALSE(passes<SEnterWorld>([](auto& m) { m.role.roleId = 0; }));
    EXPECT_FALSE(passes<SEnterWorld>([](auto& m) { m.role.level = 0; }));
    EXPECT_FALSE(passes<SEnterWorld>([](auto& m) { m.role.exp = -1; }));
    EXPECT_FALSE(passes<SEnterWorld>([](auto& m) { m.role.vipLevel = 0; }));
    EXPECT_FALSE(passes<SEnterWorld>([](auto& m) { m.role.money = -1; }));
    EXPECT_FALSE(passes<SEnterWorld>([](auto& m) { m.role.yuanbao = -1; }));
    EXPECT_FALSE(passes<SEnterWorld>([](auto& m) { m.role.heroes.back().heroId = 0; }));
    // The third value of the item is what counts here: -1 is refused, and 0 in the next line
    // passes.
    EXPECT_FALSE(passes<SEnterWorld>([](auto& m) { m.role.bags[1].items = {{3001, 1, -1, {}}}; }));
    EXPECT_TRUE(passes<SEnterWorld>([](auto& m) { m.role.bags[1].items = {{3001, 1, 0, {}}}; }));
    EXPECT_TRUE(passes<SEnterWorld>([](auto& m) { m.role.troops.back().heroKey = 0; }));
    // This id does not fit into a signed 32-bit number, where it would turn negative. It must pass
    // as an ordinary id.
    EXPECT_TRUE(passes<SEnterWorld>([](auto& m) { m.role.roleId = 0x80000000; }));

    EXPECT_FALSE(passes<SWatchRole>([](auto& m) { m.vipLevel = 0; }));
    EXPECT_FALSE(passes<SWatchRole>([](auto& m) { m.troops.back().heroId = 0; }));
    EXPECT_TRUE(passes<SWatchRole>([](auto& m) { m.troops.clear(); }));

    // The filled keys start at 1, so this adds an entry with the key 0, and that key makes the
    // message invalid. Having no entries at all is valid.
    EXPECT_FALSE(passes<attr::SRefreshRoleData>([](auto& m) { m.attributes[0] = 1; }));
    EXPECT_TRUE(passes<attr::SRefreshRoleData>([](auto& m) { m.attributes.clear(); }));

    EXPECT_FALSE(passes<item::SModItemNum>([](auto& m) { m.itemNum = 0; }));
    EXPECT_FALSE(passes<item::SRemoveItem>([](auto& m) { m.bag = 0; }));
    EXPECT_FALSE(passes<item::SAddItem>([](auto& m) { m.items.back().itemKey = 0; }));
    EXPECT_FALSE(passes<item::CGetBagInfo>([](auto& m) { m.bag = 0; }));
    EXPECT_FALSE(passes<item::SGetBagInfo>([](auto& m) { m.content.items[0].itemId = 0; }));
    EXPECT_FALSE(passes<item::SRefreshItem>([](auto& m) { m.item.itemId = 0; }));
    // The limit is tested from both sides: 11 is refused, and 10 passes below.
    EXPECT_FALSE(passes<item::SRefreshMoney>([](auto& m) { m.moneyType = 11; }));
    EXPECT_FALSE(passes<item::SRefreshMoney>([](auto& m) { m.money = -1; }));
    EXPECT_TRUE(passes<item::SRefreshMoney>([](auto& m) { m.moneyType = 10; }));

    EXPECT_FALSE(passes<hero::SRefreshHero>([](auto& m) { m.hero.heroId = 0; }));
    EXPECT_FALSE(
        passes<stage::SSendStages>([](auto& m) { m.stages.back().battles.back().battleId = 0; }));
    EXPECT_FALSE(passes<stage::SEnterStage>([](auto& m) { m.battles.back().battleId = 0; }));
    EXPECT_FALSE(passes<stage::SRefreshStageBattle>([](auto& m) { m.battle.battleId = 0; }));
}

// encode() returns no bytes for a request that is too large. Each pair of checks stands on both
// sides of the limit, so a field that is added to one of these requests or made wider moves the
// numbers here.
TEST(Rules, LargestRequestsThatAreSent) {
    CEnterWorld enter;
    // The body has 8 bytes for the role id, 1 for the length and 23 for the device id, which makes
    // 32. One more character makes 33, and nothing is sent.
    enter.deviceId.assign(23, '1');
    EXPECT_NE(enter.encode().size(), 0u);
    enter.deviceId.push_back('1');
    EXPECT_EQ(enter.encode().size(), 0u);

    msg::CSendChatMsg chat;
    // A character takes two bytes, so the text grows from 532 bytes to 534 at the limit.
    chat.text.assign(266, L'a');
    EXPECT_NE(chat.encode().size(), 0u);
    chat.text += L'a';
    EXPECT_EQ(chat.encode().size(), 0u);

    exchange::CSendGooglePlayRceipt receipt;
    receipt.purchaseToken.assign(327671, L'a');
    EXPECT_NE(receipt.encode().size(), 0u);
    receipt.purchaseToken += L'a';
    EXPECT_EQ(receipt.encode().size(), 0u);
}

TEST(Rules, RepliesThatTheGameWaitsFor) {
    std::map<int, int> replies;
    for (const auto& message : filledMessages())
        replies[message->getType() & 0xFFFF] = message->WaitingProtocol();
    // Both numbers are local ids, the low 16 bits of a type: after message 1 the game waits for
    // message 2. Two requests may share a reply, as 4302 and 4306 share 4303.
    const std::map<int, int> expected = {
        {1, 2},       {3, 4},       {10, 0},      {1018, 0},    {1019, 0},    {1110, 0},
        {1111, 0},    {1113, 0},    {1115, 0},    {1125, 0},    {1126, 0},    {1307, 0},
        {1314, 0},    {1316, 0},    {1319, 0},    {1325, 1326}, {1329, 1330}, {1338, 0},
        {1403, 1404}, {1405, 0},    {1413, 1414}, {1416, 1417}, {1418, 0},    {1420, 0},
        {1504, 1505}, {1506, 0},    {1508, 0},    {1509, 0},    {1514, 0},    {1702, 0},
        {1710, 1711}, {1803, 1804}, {1809, 1810}, {2005, 2006}, {2109, 2110}, {2209, 2210},
        {2211, 2212}, {4202, 4203}, {4204, 4205}, {4302, 4303}, {4304, 4305}, {4305, 0},
        {4306, 4303}, {4307, 4308}, {4309, 4310}};
    for (const auto& [request, reply] : expected) EXPECT_EQ(replies[request], reply) << request;
    // This also covers the messages that the table leaves out. A reply that is neither of the two
    // constants must be the local id of a known message, so a mistyped number is noticed.
    for (const auto& [request, reply] : replies)
        EXPECT_TRUE(reply == NoReply || reply == AnyReply || replies.count(reply)) << request;
}

}  // namespace
}  // namespace dravel::gsp
