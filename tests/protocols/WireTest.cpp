// Tests the binary form of the messages, and that invalid bytes are refused.
#include <gtest/gtest.h>

#include "protocols/Attr.h"
#include "protocols/CampWar.h"
#include "protocols/Chips.h"
#include "protocols/Exchange.h"
#include "protocols/Explore.h"
#include "protocols/Fight.h"
#include "protocols/Form.h"
#include "protocols/Friends.h"
#include "protocols/Helper.h"
#include "protocols/Heroes.h"
#include "protocols/Item.h"
#include "protocols/Msg.h"
#include "protocols/Play.h"
#include "protocols/ProtocolDef.h"
#include "protocols/RaidBoss.h"
#include "protocols/Role.h"
#include "protocols/Stage.h"
#include "protocols/Task.h"
#include "protocols/Turntable.h"
#include "tests/net/Bytes.h"
#include "tests/protocols/Filled.h"

namespace dravel::gsp {
namespace {

using Stream = ZERU::Marshal::OctetsStream;

// The result holds the fields alone. Neither the type nor the size of the message stands before
// them.
ZERU::Octets bodyOf(const aio::Protocol& message) {
    Stream body;
    message.marshal(body);
    return body;
}

// The message that `fill` makes must have this body, and reading the body must give the same
// message.
template <class Message, class Fill> void expectBody(Fill fill, const char* hex) {
    SCOPED_TRACE(typeid(Message).name());
    Message message;
    fill(message);
    ZERU::Octets expected = fromHex(hex);
    EXPECT_EQ(toHex(bodyOf(message)), toHex(expected));

    // Reading begins with a new message, so a field that unmarshal passed over would keep its
    // first value and not the one that the test chose.
    Message received;
    Stream body(expected);
    received.unmarshal(body);
    // Bytes left over would mean that reading and writing disagree about the length.
    EXPECT_TRUE(body.eos());
    EXPECT_EQ(toHex(bodyOf(received)), toHex(expected));
}

TEST(Wire, Role) {
    expectBody<SEnterWorld>(
        [](auto& m) {
            // The numbers rise from field to field, so two exchanged fields or a wrong width
            // change the bytes. Numbers are sent with the highest byte first. Text has its length
            // in bytes before it and two bytes for each character, the low one first: "AB" becomes
            // 04 41 00 42 00.
            RoleDetail& role = m.role;
            // The id takes eight bytes, and the upper four must be 0. If it passed through a
            // signed 32-bit number, they would become FF.
            role.roleId = 0x80000001;
            role.roleName = L"AB";
            role.shieldState = 2;
            role.level = 3;
            role.exp = 4;
            role.vipLevel = 5;
            role.chargeSum = 6;
            role.tili = 7;
            role.huoli = 8;
            role.topBarTime = 9;
            role.money = 10;
            role.yuanbao = 11;
            role.soul = 12;
            role.serverTime = 13;
            role.dayHourOffset = 14;
            role.monthCard = 15;
            role.monthCardDays = 16;
            role.monthCardFlag1 = 17;
            role.monthCardFlag2 = 18;
            // A map is sent as its size and then each key with its value. Here 01 is the number of
            // bags, 00 00 00 01 the key, and the next 01 the number of items. The item follows as
            // 0B B9 for 3001, 19 in four bytes, 20 in two, and two raw bytes after their length.
            role.bags[1].items = {{3001, 19, 20, fromHex("AA BB")}};
            role.heroes = {{21, 9001, 22, 23, 24, 25, 26, 27, 28, 29, 30, fromHex("CC")}};
            // The braces inside are lists of four-byte numbers, each with its size in front: 02
            // for 34 and 35, and 01 for 36.
            role.troops = {{0, 31, 32, 33, {34, 35}, {36}, 1, 37}};
            role.camp = 38;
            role.juqingRecord = -1;
        },
        "00 00 00 00 80 00 00 01   04 41 00 42 00   02   00 03   00 00 00 04   05   00 00 00 06 "
        "00 00 00 07   08   00 00 00 00 00 00 00 09   00 00 00 00 00 00 00 0A   00 00 00 0B "
        "00 00 00 0C   00 00 00 00 00 00 00 0D   0E   00 00 00 0F   00 00 00 10   11   12 "
        "01   00 00 00 01   01   0B B9   00 00 00 13   00 14   02 AA BB "
        "01   00 15   23 29   00 00 00 16   00 00 00 17   18   19   00 1A   00 1B   00 1C   00 1D "
        "00 1E   01 CC "
        "01   00 00   00 1F   00 20   00 21   02 00 00 00 22 00 00 00 23   01 00 00 00 24   00 01 "
        "00 00 00 25 "
        "00 00 00 26   FF FF FF FF");
    expectBody<SRoleList>(
        [](auto& m) {
            m.roles = {{7, L"A", 2}}, m.accountFlag = 1;
        },
        "01   00 00 00 00 00 00 00 07   02 41 00   00 02   01");
    // An empty text is still sent, as the single length byte 00.
    expectBody<SCreateRole>(
        [](auto& m) {
            m.role = {7, L"", 1}, m.result = 1;
        },
        "00 00 00 00 00 00 00 07   00   00 01   00 00 00 01");
    // The device id consists of single bytes, unlike the texts: "12" takes two bytes after its
    // length and not four.
    expectBody<CEnterWorld>(
        [](auto& m) {
            m.roleId = 7, m.deviceId = {'1', '2'};
        },
        "00 00 00 00 00 00 00 07   02 31 32");
    expectBody<SWatchRole>(
        [](auto& m) {
            // The order of these assignments is not the order of the bytes. The troops are sent
            // between vipLevel and isFriend, so the 01 after the troop is isFriend. The 00 after
            // the role id is a field that the test leaves empty.
            m.roleId = 1, m.level = 2, m.vipLevel = 3, m.isFriend = 1, m.camp = 4;
            m.troops = {{9001, 5, 0x34, 6, 7, 8, 9002, 1, 9003, 2, 9}};
        },
        "00 00 00 00 00 00 00 01   00   00 02   03 "
        "01   23 29   05   34   06 07 08   23 2A   01   23 2B   02   00 09   01   00 00 00 04");
}

TEST(Wire, RoleModules) {
    // The key takes four bytes, and the value is a float, whose 1 is 3F 80 00 00.
    expectBody<attr::SRefreshRoleData>([](auto& m) { m.attributes[2] = 1; },
                                       "01   00 00 00 02   3F 80 00 00");
    expectBody<attr::SRefreshLevel>([](auto& m) { m.level = 258; }, "01 02");
    expectBody<item::BeanImport>(
        [](auto& m) {
            m.skill = {1, 2, 3}, m.equip = {4, 5, 6};
        },
        "01   02   00 00 00 03   00 04   05   00 06");
    // The last four bytes belong to a field that the test does not set. Such fields are sent too.
    expectBody<item::CUseItem>([](auto& m) { m.bag = 1, m.itemKey = 2, m.itemNum = 3; },
                               "01   00 00 00 02   00 03   00 00 00 00");
    expectBody<item::SShowAddItem>(
        [](auto& m) {
            m.items = {{1, 9001, 2}};
        },
        "01   00 00 00 01   23 29   00 02");
    expectBody<item::SRefreshTradeItem>(
        [](auto& m) {
            m.trade = {1, 2, 3};
        },
        "00 00 00 01   00 00 00 00 00 00 00 02   03");
    expectBody<exchange::SReplyGoods>(
        [](auto& m) {
            // The price of 0.5 is a float, 3F 00 00 00. The negative number has two bytes: 65536 -
            // 10001 is 55535, which is D8 EF.
            m.goods = {{1, 0.5f, 60, -10001, 1}};
        },
        "00   01   00 01   3F 00 00 00   00 3C   D8 EF   01");
}

TEST(Wire, Heroes) {
    expectBody<hero::CUpgradeHero>([](auto& m) { m.heroKey = 7, m.materialKey = 9; },
                                   "00 00 00 07   00 00 00 09");
    expectBody<hero::SSelectHero>(
        [](auto& m) { m.heroKey = 1, m.freeTime = 2, m.code = 255, m.heroKeys = {3}; },
        "00 00 00 01   00 00 00 00 00 00 00 02   FF   01 00 00 00 03");
    expectBody<hero::SSleepWithBeauty>(
        [](auto& m) {
            // Key and value have one byte each, but only the value has a sign: 200 is C8, and -30
            // is 256 - 30 = 226, which is E2.
            m.beautyId = 1, m.favours[200] = -30, m.reward = {2, 3, 4};
        },
        "01   01 C8 E2   00 00 00 02   00 03   00 04");
    expectBody<hero::SSkinInfos>(
        [](auto& m) {
            // The 5 appears twice, as the key in four bytes and as the first member of the skin in
            // one byte.
            m.skins[5] = {5, -1, {6}};
        },
        "01   00 00 00 05   05   FF FF FF FF   01 00 00 00 06");
}

TEST(Wire, Battles) {
    expectBody<fight::msg::SSendBattleScript>(
        [](auto& m) {
            m.battleNo = 1;
            m.battleName = L"A";
            m.skipSeconds = 255;
            // The key 7 takes four bytes, and the 7 inside the fighter only one. The final -1
            // takes two bytes, FF FF.
            m.fighters[7] = {7, 100, 50, 9001, 0x50, 1, 2, 3, -1};
            m.reserved1 = 4;
            m.reserved2 = 5;
            m.battleKind = 4;
            // The single 00 before this list and the one after it are containers that the test
            // leaves empty. The -30 takes four bytes here, FF FF FF E2.
            m.demos1 = {{1, 1, 5001, 2, {{7, -30, 2}}}};
            m.demos3 = {{0, 0, 0, 3, {}}};
            m.result = {-1, 3, 10, 11, 12, 13, 14, 3001, 15, L""};
        },
        "00 01   02 41 00   FF "
        "01   00 00 00 07   07   00 00 00 64   00 00 00 32   00 00 23 29   50   01 02 03   FF FF "
        "00 04   00 05   04 "
        "00 "
        "01   01   00 00 00 01   13 89   00 00 00 02   01   07   FF FF FF E2   02 "
        "00 "
        "01   00   00 00 00 00   00 00   00 00 00 03   00 "
        "FF   03   00 00 00 0A   00 00 00 0B   00 00 00 0C   00 00 00 0D   00 00 00 0E   0B B9 "
        "00 00 00 0F   00");
    expectBody<fight::msg::SEnterLadder>(
        [](auto& m) {
            m.usedFights = 1, m.myRank = 2, m.myScore = 3, m.bag = {4, 5, 6, 7};
            // The last braces stand for a structure and not for a list, so they do not shrink to
            // one byte. All its fields are sent as zeros: 4, 8, 1 and 8 bytes, the same widths as
            // those of the bag above.
            m.roles = {{8, 1, 9, L"A", 10, 11, 3, {{9001, 4}}, 12, {}}};
        },
        "01   00 02   00 00 00 03 "
        "00 00 00 04   00 00 00 00 00 00 00 05   06   00 00 00 00 00 00 00 07 "
        "01   00 08   01   00 00 00 00 00 00 00 09   02 41 00   00 0A   00 0B   03 "
        "01 00 00 23 29 04   00 00 00 0C "
        "00 00 00 00   00 00 00 00 00 00 00 00   00   00 00 00 00 00 00 00 00");
    expectBody<fight::msg::CGetBloodAward>([](auto& m) { m.repeatable = 1, m.awardId = 200; },
                                           "01 C8");
    expectBody<stage::SSendStages>(
        [](auto& m) {
            m.stages = {{10, 9, 1, {{101, 3, 2}}, 0}};
        },
        "01   00 00 00 0A   09   01   01   00 65   03   00 02   00");
    expectBody<stage::SRefreshStage>(
        [](auto& m) { m.stageId = 10, m.clearance = 1, m.stars = 9, m.starReward = 0; },
        "00 00 00 0A   01   09   00");
}

TEST(Wire, OtherPlayers) {
    expectBody<msg::SReplySysMsg>(
        [](auto& m) {
            // The inner list holds raw bytes, so the test gives the letter A in its sent form, 41
            // 00. These bytes get a length of their own after the size of the list.
            m.messages = {{1, {fromHex("41 00")}, L"", 2, 1, L"B", 3}};
        },
        "01   00 00 00 01   01 02 41 00   00   00 00 00 00 00 00 00 02   01   02 42 00 "
        "00 00 00 00 00 00 00 03");
    expectBody<friends::SFriendList>(
        [](auto& m) {
            m.friends = {{1, L"A", 2, 3, 4, 5, 1}};
        },
        "01   00 00 00 00 00 00 00 01   02 41 00   00 00 00 02 "
        "00 00 00 00 00 00 00 03   00 00 00 04   00 00 00 05   01");
    expectBody<friends::shop::SRefreshFriendShopList>(
        [](auto& m) { m.goods = {{1}}, m.points = 2; }, "01 00 00 00 01   00 00 00 02");
    expectBody<helper::msg::SHelpers>(
        [](auto& m) {
            m.helpers = {{1, 2, 3, L"A", 1, 4, 9001, 0x53, 5, 6}}, m.helperKind = 7;
        },
        "01   00 00 00 00 00 00 00 01   00 02   00 03   02 41 00   01   04   00 00 23 29   53 "
        "00 05   00 00 00 06   07");
    // The slots are given as 2 and 1 but sent in the order of their keys, so the entry 1, 10 comes
    // first. The helperKind takes four bytes here and only one in SHelpers.
    expectBody<form::msg::CChangeForm>(
        [](auto& m) {
            m.slots = {{2, 20}, {1, 10}}, m.helperSlot = 3, m.helperKind = 7;
        },
        "02   00 00 00 01 00 00 00 0A   00 00 00 02 00 00 00 14   00 00 00 03   00 00 00 07");
    expectBody<chips::msg::SGetChipsRoleInfo>(
        [](auto& m) {
            m.roles = {{1, 2, L"A", 3, 9001, 4, 5, 6, 7}};
        },
        "01   00 01   00 00 00 00 00 00 00 02   02 41 00   00 03   00 00 23 29   00 00 00 04 "
        "00 00 00 05   00 00 00 06   07");
    expectBody<chips::msg::CChipsFight>([](auto& m) { m.kind = 1, m.roleId = 2, m.level = -3; },
                                        "00 01   00 00 00 00 00 00 00 02   FF FF FF FD");
}

// The number 7 may arrive in either width. Reading has to accept both and leave no byte behind in
// the longer form.
TEST(Wire, TheAnswerToAComposedPieceHasOneByteOrTwo) {
    for (const char* body : {"07", "00 07"}) {
        Stream stream(fromHex(body));
        chips::msg::SChipsCompose().unmarshal(stream);
        EXPECT_TRUE(stream.eos()) << body;
    }
}

TEST(Wire, PlayModes) {
    expectBody<gm::CSendCommand>([](auto& m) { m.command = L"/a"; }, "04 2F 00 61 00");
    expectBody<play::SPlayStatus>([](auto& m) { m.playId = 1, m.status = 2, m.time = 3; },
                                  "01   02   00 00 00 00 00 00 00 03");
    expectBody<play::turntable::SMainView>(
        [](auto& m) { m.freeDraw = 1, m.tableId = 2, m.openPlaces = 0x81; },
        "01   00 00 00 02   81");
    expectBody<play::raidboss::SRankView>(
        [](auto& m) {
            m.rank = 1, m.honour = 2, m.roles = {{3, 4, 5, L"A", {{9001, 6}}}};
        },
        "00 00 00 01   00 00 00 02   01   00 00 00 00 00 00 00 03   00 04   00 00 00 05   02 41 00 "
        "01 00 00 23 29 06");
    // The zeros between the kind and the name are fields that this test does not set. They keep
    // their places, since the bytes carry no names or numbers of fields.
    expectBody<play::explore::SExploreResult>(
        [](auto& m) { m.kind = 1, m.monsterName = L"A", m.monsterPicture = 2; },
        "00 00 00 01   00 00 00 00   00   00 00 00 00   00   00 00 00 00   02 41 00   00 00 00 02");
    expectBody<task::SSendActivities>(
        [](auto& m) {
            // Activities carry raw bytes with a length in front. The second has none, so its 08 is
            // followed by 00, and the last 08 is openId.
            m.activities = {{1, fromHex("01 00")}, {8, {}}}, m.openId = 8;
        },
        "02   01   02 01 00   08   00   08");
    expectBody<campwar::msg::SGetCampWarMainView>(
        [](auto& m) {
            m.joined = 1, m.fightState = -1, m.extra1 = 2, m.deathTime = 3, m.extra2 = 4;
            m.counter1 = 5, m.counter2 = 6, m.extra3 = 7, m.cheerCount = 8;
            m.buffValue = {9}, m.buffMax = {10}, m.ownRoles = {{11, L"A"}}, m.buffAvailable = {12};
            m.enemyRoles = {{13, L"B"}}, m.camp = 14, m.extra4 = {15}, m.extra5 = {{16, 17}};
        },
        "00 00 00 01   FF FF FF FF   00 00 00 02   00 00 00 00 00 00 00 03 "
        "00 00 00 00 00 00 00 04   00 00 00 05   00 00 00 06   00 00 00 07   00 00 00 08 "
        "01 00 00 00 09   01 00 00 00 0A   01 00 00 00 00 00 00 00 0B 02 41 00   01 00 00 00 0C "
        "01 00 00 00 00 00 00 00 0D 02 42 00   00 00 00 0E   01 00 00 00 0F "
        "01 00 00 00 10 00 00 00 11");
}

// Protocol::Create makes a message only while its type is registered. The fixture therefore
// registers the types before each test and takes them back afterwards.
class Registered : public testing::Test {
protected:
    Registered() { ProtocolDef::RegisterProtocols(); }
    ~Registered() override { ProtocolDef::UnregisterProtocols(); }

    // The caller owns the new message. The result is null for a type that is not registered.
    static std::unique_ptr<aio::Protocol> make(uint32_t type) {
        return std::unique_ptr<aio::Protocol>(aio::Protocol::Create(type));
    }
};

TEST_F(Registered, TheGameAndTheTestsKnowTheSameMessages) {
    std::set<uint32_t> types;
    for (const MessageKind& kind : messageKinds()) types.insert(kind.type);
    // A type is 0xC0000 plus the local id, so message 1 has the type 0xC0001. Trying every local
    // id finds differences in both directions: a registered message that the list lacks, and a
    // listed one that is not registered.
    for (uint32_t type = 0xC0000; type < 0xD0000; ++type)
        EXPECT_EQ(make(type) != nullptr, types.count(type) == 1)
            << "message " << (type & 0xFFFF) << ": its module needs a line in protocols/*Stubs.cpp "
            << "and one in tests/protocols/Filled.cpp";
}

TEST_F(Registered, EveryMessageArrivesWholeOrNotAtAll) {
    auto messages = filledMessages();
    // Without a lower bound, a list that became empty would let the loop pass without testing
    // anything.
    EXPECT_GE(messages.size(), 300u);
    for (const auto& message : messages) {
        SCOPED_TRACE(typeid(*message).name());
        const ZERU::Octets sent = bodyOf(*message);
        auto received = make(message->getType());
        ASSERT_TRUE(received && typeid(*received) == typeid(*message));
        // Tries every shorter beginning of the body, from no bytes up to all but the last. Each
        // must throw, so a message that ends early is not taken for a whole one.
        for (size_t size = 0; size < sent.size(); ++size) {
            Stream cut(ZERU::Octets(sent.begin(), size));
            ASSERT_THROW(received->unmarshal(cut), ZERU::Marshal::Exception) << size;
        }

        Stream body(sent);
        // The same object has been through all the failed attempts. A whole read must replace what
        // they left in it, since elements that were only appended would change the bytes compared
        // below.
        received->unmarshal(body);
        EXPECT_TRUE(body.eos());
        std::unique_ptr<aio::Protocol> copy(received->Clone());
        // The original is destroyed before the copy is read, so the copy must not depend on the
        // original's data.
        received.reset();
        EXPECT_EQ(copy->getType(), message->getType());
        EXPECT_EQ(toHex(bodyOf(*copy)), toHex(sent));
    }
}

// Servers rely on these bytes. `expected` has one checksum for each hundred of local ids, such as
// 13 for 1300 to 1399. The local id is the low 16 bits of a message's type. If you add a message,
// or change one on purpose, enter the new sum.
TEST_F(Registered, EveryMessageHasTheBytesThatItHadBefore) {
    std::map<uint32_t, uint32_t> sums;
    for (const auto& message : filledMessages()) {
        // Local id 1326 divided by 100 gives 13. All messages of that hundred go into one sum,
        // which starts at 0.
        uint32_t& sum = sums[(message->getType() & 0xFFFF) / 100];
        // Each step builds on the sum so far and wraps around at 32 bits. The order counts, so
        // moving messages of the same hundred within the lists changes the sum as well.
        for (const char digit : toHex(bodyOf(*message))) sum = (sum ^ uint8_t(digit)) * 16777619;
    }
    std::map<uint32_t, uint32_t> expected = {
        {0, 3387914991},  {9, 1360130073},  {10, 1103474802}, {11, 4073518676}, {12, 3399848246},
        {13, 3764954976}, {14, 3039576626}, {15, 436902880},  {16, 2505742852}, {17, 2481724845},
        {18, 640242301},  {19, 659172940},  {20, 3704330919}, {21, 3487784966}, {22, 1049121311},
        {41, 1987894491}, {42, 909606464},  {43, 1477608805}, {44, 1912341325}};
    // Both maps give 0 for a hundred that they do not have. Hundreds without messages therefore
    // agree, while the first message in a new hundred fails until its sum is entered.
    for (uint32_t hundred = 0; hundred <= 0xFFFF / 100; ++hundred)
        EXPECT_EQ(sums[hundred], expected[hundred])
            << "the messages " << hundred * 100 << " to " << hundred * 100 + 99
            << " have changed; if that was on purpose, enter {" << hundred << ", " << sums[hundred]
            << "}";
}

TEST_F(Registered, CanBeTakenBackAndMadeKnownAgain) {
    ProtocolDef::UnregisterProtocols();
    EXPECT_FALSE(make(SRoleList::TYPE));
    // The types are registered again before the test ends, so the fixture's destructor finds them
    // as its constructor left them.
    ProtocolDef::RegisterProtocols();
    EXPECT_TRUE(make(SRoleList::TYPE));
}

TEST_F(Registered, BodiesThatLieAreRefused) {
    // The first body has a huge number where the count of roles belongs, but only one role
    // follows. The last one gives its text three bytes, which cannot be whole characters of two
    // bytes each.
    struct {
        uint32_t type;
        const char* body;
    } cases[] = {
        {SRoleList::TYPE, "E0 FF FF FF FF   00 00 00 00 00 00 00 01   00   00 01   00"},
        {hero::SRemoveHero::TYPE, "DF FF FF FF   00 00 00 01"},
        {task::SRefreshActivities::TYPE, "01   E0 FF FF FF FF   01 02"},
        {SChangeName::TYPE, "01   03 41 00 42"},
    };
    for (const auto& lie : cases) {
        Stream body(fromHex(lie.body));
        // It must be the library's own exception. Running out of memory while making room for the
        // claimed elements would throw another type and fail here.
        EXPECT_THROW(make(lie.type)->unmarshal(body), ZERU::Marshal::Exception) << lie.body;
    }
}

}  // namespace
}  // namespace dravel::gsp
