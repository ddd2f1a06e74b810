// Tests how a player gets and loses currencies, items and heroes, and what the client is told about
// it.
#include <gmock/gmock.h>

#include "config/attr.h"
#include "protocols/Heroes.h"
#include "protocols/Play.h"
#include "tests/demo/ServerTest.h"

namespace server {
namespace {

using item::BagTypes;
using GoodsTest = ServerTest;

constexpr int Stew = 3001;  // a stack holds up to 999

// Writes all marshalled fields of the role into one byte string. Two roles with equal bytes agree
// in each of those fields, so one comparison covers the whole role.
ZERU::Octets bytesOf(const RoleDetail& role) {
    ZERU::Marshal::OctetsStream stream;
    stream.writeFields(role);
    return stream;
}

// Each row holds an attempt and the refusal code that it must throw as a Refusal. The attempts
// share one player, which works because a refusal leaves nothing behind for the next row.
TEST_F(GoodsTest, WhatIsRefusedSaysWhyAndChangesNothing) {
    Player& player = enter("veteran");
    const Troop& captain = player.role.troops.front();
    const int spare = player.role.heroes.back().heroKey;
    const struct {
        int message;
        std::function<void()> attempt;
    } cases[] = {
        {refusal::NoGold, [&] { take(player, Currency::Gold, player.role.yuanbao + 1); }},
        {refusal::NoSouls, [&] { take(player, Currency::Souls, player.role.soul + 1); }},
        {refusal::Impossible, [&] { take(player, Currency::Silver, -1); }},
        {refusal::Impossible, [&] { giveItem(player, 3999); }},
        {refusal::TooFew, [&] { takeItems(player, Stew, countItems(player, Stew) + 1); }},
        {refusal::NotOwned, [&] { takeItem(player, BagTypes::Items, captain.weaponKey); }},
        {refusal::InUse, [&] { takeItem(player, BagTypes::Equipment, captain.weaponKey); }},
        {refusal::InUse,
         [&] {
             // The spare hero comes first on purpose. If takeHeroes removed heroes while still
             // checking the list, the spare one would be gone before the captain is refused, and
             // the byte comparison below would notice.
             takeHeroes(player, {spare, captain.heroKey});
         }},
        {refusal::Impossible,
         [&] {
             // Each key passes when looked at alone, so only a check for duplicates can refuse
             // this list.
             takeHeroes(player, {spare, spare});
         }},
        {refusal::LevelTooLow, [&] { requireLevel(player, player.role.level + 1); }},
    };
    const ZERU::Octets before = bytesOf(player.role);
    // Entering has already sent messages. Without this line the check for silence at the end would
    // fail because of them.
    messages.clear();
    for (const auto& each : cases)
        EXPECT_THAT(each.attempt,
                    testing::Throws<Refusal>(testing::Field(&Refusal::message, each.message)))
            << &each - cases;
    // On failure the message above gives the row's index in cases, computed as a pointer
    // difference. These last two checks cover all rows together.
    EXPECT_TRUE(bytesOf(player.role) == before);
    EXPECT_TRUE(messages.empty());
}

TEST_F(GoodsTest, TheGameHearsEachNewBalance) {
    Player& player = enter("veteran");
    // Takes 4 and then gives 3, so two different balances must be announced. Silver, for example,
    // goes from 2500000 to 2499996 and then to 2499999. The texts of all five message types are
    // joined, so a balance announced by a wrong type as well shows up as an extra element.
    const auto heardAfter = [&](Currency currency) {
        messages.clear();
        take(player, currency, 4);
        give(player, currency, 3);
        std::vector<std::string> numbers;
        for (const auto& texts :
             {told<item::SRefreshMoney>(), told<attr::SRefreshYuanBao>(),
              told<attr::SRefreshTili>(), told<attr::SRefreshHuoli>(), told<attr::SRefreshSoul>()})
            numbers.insert(numbers.end(), texts.begin(), texts.end());
        return numbers;
    };
    EXPECT_THAT(heardAfter(Currency::Silver), testing::ElementsAre("1 2499996", "1 2499999"));
    EXPECT_THAT(heardAfter(Currency::Gold), testing::ElementsAre("19996", "19999"));
    EXPECT_THAT(heardAfter(Currency::Stamina), testing::ElementsAre("86", "89"));
    EXPECT_THAT(heardAfter(Currency::Vigour), testing::ElementsAre("19", "22"));
    EXPECT_THAT(heardAfter(Currency::Souls), testing::ElementsAre("4996", "4999"));
}

TEST_F(GoodsTest, TheGameCanAskForTheContentsOfABag) {
    Player& player = enter("veteran");
    item::CGetBagInfo question;
    for (const int bag : {BagTypes::Items, BagTypes::Souls}) {
        question.bag = static_cast<int8_t>(bag);
        request(question);
        // The expected answer is built from the player's own bag and compared as text, so exactly
        // one answer with the same contents must come.
        item::SGetBagInfo contents;
        contents.bag = question.bag;
        contents.content = player.role.bags[bag];
        EXPECT_EQ(told<item::SGetBagInfo>(), std::vector{textOf(contents)});
    }
}

TEST_F(GoodsTest, StacksFillAndEmptyOneAfterAnother) {
    Player& player = enter("new");
    const int first = giveItem(player, Stew, 990).itemKey;
    // Nine of the 20 fill the first stack from 990 to 999, and the other 11 start a second one,
    // whose key is returned.
    const int second = giveItem(player, Stew, 20).itemKey;
    EXPECT_EQ(received<item::SModItemNum>().back().itemNum, 999);
    EXPECT_EQ(received<item::SAddItem>().back().items.at(0).itemNum, 11);

    // The first stack gives its 999 and disappears, and the second gives 1 and keeps 10.
    takeItems(player, Stew, 1000);
    EXPECT_THAT(received<item::SRemoveItem>().at(0).itemKeys, testing::ElementsAre(first));
    EXPECT_EQ(received<item::SModItemNum>().back().itemKey, second);
    EXPECT_EQ(countItems(player, Stew), 10);
}

TEST_F(GoodsTest, RewardsBecomeContentsVariantsAndHeroes) {
    Player& player = enter("new");
    giveItem(player, 3801);
    const Gains gains = openPacks(player, player.role.bags[BagTypes::Items].items.at(0).itemKey, 2);
    EXPECT_EQ(gains.size(), 3u);
    // These numbers are totals and not gains, so they depend on what the "new" role starts with
    // too.
    EXPECT_EQ(countItems(player, 3801), 0);
    EXPECT_EQ(countItems(player, 3007), 4);
    EXPECT_EQ(player.role.bags[BagTypes::Equipment].items.size(), 2u);

    // The item that giveItem returns can have another id than the one asked for: 3921 becomes 4251
    // here and lands in the bag of fragments.
    EXPECT_EQ(giveItem(player, 3921, 1, 2).itemId, 4251) << "a fragment of the friend's camp";
    EXPECT_EQ(received<item::SAddItem>().back().bag, BagTypes::Fragments);
    // An id in the range of heroes creates a hero, and the returned itemKey is then the hero's
    // key.
    const int key = giveItem(player, 9601).itemKey;
    EXPECT_EQ(received<hero::SRefreshHero>().at(0).hero.heroKey, key);
    const int power = player.role.troops.front().battleValue;
    // The field is changed directly, so the troop's stored battleValue is out of date until
    // refreshHero computes it again and sends it.
    ++player.role.heroes.front().evolution;
    refreshHero(player, player.role.heroes.front());
    EXPECT_GT(received<hero::SRefreshTroops>().at(0).troops.front().battleValue, power);
}

TEST_F(GoodsTest, WhoOwnsTooMuchGetsNoMoreAndCanStillEnter) {
    enter("master");
    gm::CSendCommand command;
    command.command = L"//item 9101 500";
    item::CBuyItem purchase;
    purchase.offerId = purchase.count = 1;
    hero::CSelectHero draw;
    draw.kind = 1;
    // The answers are ignored, because a command may already be refused while the limit is
    // reached. Only the state after the fifth one counts.
    for (int i = 0; i < 5; ++i) request(command);
    for (const auto* each : std::initializer_list<const aio::Protocol*>{&command, &purchase, &draw})
        EXPECT_EQ(request(*each), refusal::NoRoom) << each->getType();
    // The second entry has no expectation of its own. It fails the test if the overfull role can
    // no longer be entered.
    enter("master");
}

TEST_F(GoodsTest, WhatCannotBeUsedYetIsKept) {
    Player& player = enter("new");
    constexpr int NobodyToVisit = 629;
    // The first element fixes the type as a pair of ints, which the braced elements after it need.
    for (const auto& [id, message] : {std::pair(3101, int{refusal::LevelTooLow}),
                                      {3102, refusal::LevelTooLow},
                                      {3003, refusal::Impossible},
                                      {3263, NobodyToVisit}}) {
        item::CUseItem use;
        use.bag = BagTypes::Items;
        use.itemKey = giveItem(player, id).itemKey;
        use.itemNum = 1;
        EXPECT_EQ(request(use), message) << id;
        // The refused use must not consume the one item that was just given.
        EXPECT_EQ(countItems(player, id), 1);
    }
}

TEST_F(GoodsTest, ExperienceBringsLevelsUpToTheLast) {
    Player& player = enter("new");
    const int power = player.role.troops.front().battleValue;
    const auto& levels = attr::GetclevelconfigTableInstance();
    // This pays for levels 1 and 2 with 7 points to spare, so level 3 begins with an experience of
    // 7.
    giveExperience(player, levels.getRecorder(1).levelexp + levels.getRecorder(2).levelexp + 7);
    EXPECT_EQ(received<attr::SRefreshLevel>().back().level, 3);
    EXPECT_EQ(received<attr::SRefreshRoleExp>().back().exp, 7);
    EXPECT_GT(received<hero::SRefreshTroops>().back().troops.front().battleValue, power);
    // The amount does not fit into 32 bits, hence the int64_t. The level must stop at 100 all the
    // same.
    giveExperience(player, int64_t{1} << 40);
    EXPECT_EQ(player.role.level, 100);
}

}  // namespace
}  // namespace server
