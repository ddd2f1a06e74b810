/*
 * Checks the requests that sell, swap, enhance, recast and train the equipment and books of a
 * player. A test usually enters as a player, gives it the items it needs, and names them by their
 * keys in the requests. It then compares the reply with the player's bags, silver and troop. Where
 * a certain level is needed, the test writes it straight into the item's tips, which hold the
 * level, the refinement and the experience towards the next refinement.
 */
#include "protocols/Heroes.h"
#include "tests/demo/ServerTest.h"

namespace server {
namespace {

using EquipmentTest = ServerTest;

TEST_F(EquipmentTest, ARefusalTakesNothing) {
    Player& player = enter("veteran");
    const int worn = player.role.troops.front().weaponKey;
    const int sword = giveItem(player, 4001).itemKey;
    const int book = giveItem(player, 5121).itemKey;
    const int spare = giveItem(player, 5122).itemKey;
    // Reads the live player at each call: the silver and the number of entries in three bags. The
    // bags are compared by size, so the same size does not prove the same content.
    const auto stock = [&] {
        return std::tuple(player.role.money, player.role.bags[1].items.size(),
                          player.role.bags[2].items.size(), player.role.bags[3].items.size());
    };
    const auto before = stock();

    item::CSellItem sale;
    sale.bag = item::BagTypes::Equipment;
    // The first piece could be sold, the second is worn. The sale is refused as a whole, so the
    // check of all pieces has to come before the first one is taken.
    sale.items = {{sword, 1}, {worn, 1}};
    EXPECT_EQ(request(sale), refusal::InUse);

    item::CRenewEquip recast;
    recast.itemKey = sword;
    for (const int material : {sword, worn}) {
        recast.materialKey = material;
        EXPECT_EQ(request(recast), refusal::Impossible);
    }

    item::CLevelUpSkillItem training;
    training.itemKey = book;
    // The spare book is a valid material and stands first, so it would be lost if materials were
    // taken while they are still being checked. The second is in turn the trained book itself, the
    // spare again, a book in use, and a key that does not exist.
    for (const int second : {book, spare, player.role.troops.front().skillKeys.front(), 9999}) {
        training.materialKeys = {spare, second};
        EXPECT_NE(request(training), 0) << second;
    }

    training.itemKey = 9999;
    training.materialKeys = {spare};
    EXPECT_EQ(request(training), refusal::NotOwned);

    hero::CSwitchSkill third;
    third.place = 1;
    third.slot = 3;
    // Puts the book straight into the troop, without a request, so that the hero has a further
    // book before the third slot is asked for.
    player.role.troops.front().skillKeys.push_back(book);
    third.itemKey = spare;
    EXPECT_EQ(request(third), refusal::Impossible) << "a hero carries two books";

    item::CUseItem use;
    use.bag = item::BagTypes::Items;
    use.itemKey = giveItem(player, 3402).itemKey;
    use.itemNum = 1;
    EXPECT_EQ(request(use), refusal::Impossible);
    EXPECT_EQ(stock(), before);
}

TEST_F(EquipmentTest, WhoTakesWhatAnotherWearsSwapsWithHim) {
    Player& player = enter("veteran");
    // References into the troop, which show what the requests change. The state before the swap
    // therefore has to be copied.
    Troop& first = player.role.troops.front();
    Troop& last = player.role.troops.back();
    const Troop firstBefore = first, lastBefore = last;
    hero::CSwitchEquip piece;
    piece.place = 1;
    piece.itemKey = last.horseKey;
    EXPECT_EQ(request(piece), 0);
    EXPECT_EQ(first.horseKey, lastBefore.horseKey);
    EXPECT_EQ(last.horseKey, firstBefore.horseKey);
    EXPECT_EQ(first.weaponKey, firstBefore.weaponKey);
    hero::CSwitchSkill book;
    book.place = book.slot = 1;
    book.itemKey = last.skillKeys.front();
    EXPECT_EQ(request(book), 0);
    EXPECT_EQ(first.skillKeys, lastBefore.skillKeys);
    EXPECT_EQ(last.skillKeys, firstBefore.skillKeys);
}

TEST_F(EquipmentTest, OneClickStopsWhereTheSilverEnds) {
    Player& player = enter("veteran");
    // Leaves exactly 300 silver. The steps to levels 2 and 3 cost 57 and 152, which leaves 91, too
    // little for another step.
    take(player, Currency::Silver, player.role.money - 300);
    item::CRefineEquip enhancing;
    enhancing.itemKey = giveItem(player, 4001).itemKey;
    enhancing.oneClick = 1;
    EXPECT_EQ(request(enhancing), 0);
    EXPECT_EQ(received<item::SRefreshRefineEquip>().at(0).result, 1);
    EXPECT_EQ(equipDataOf(ownItem(player, item::BagTypes::Equipment, enhancing.itemKey)).level, 3);
    EXPECT_EQ(player.role.money, 300 - 57 - 152);
}

TEST_F(EquipmentTest, LuckDoesNotRaiseAPieceAboveThePlayersLevel) {
    Player& player = enter("veteran");
    item::CRefineEquip enhancing;
    enhancing.itemKey = giveItem(player, 4001).itemKey;
    std::set<int> gains;
    // A step gains one level, or two with luck. Many tries are needed to see both, and each starts
    // again at level 28, so the highest level reached is 30. At 30 the request is refused.
    for (int tries = 0; tries < 200; ++tries) {
        Item& sword = ownItem(player, item::BagTypes::Equipment, enhancing.itemKey);
        sword.tips = tipsOf(item::EquipItemData{28, 0, 0});
        ASSERT_EQ(request(enhancing), 0);
        const int gain = received<item::SRefreshRefineEquip>().at(0).result;
        EXPECT_EQ(equipDataOf(sword).level, 28 + gain);
        gains.insert(gain);
    }
    EXPECT_EQ(gains, (std::set{1, 2}));
    ownItem(player, item::BagTypes::Equipment, enhancing.itemKey).tips =
        tipsOf(item::EquipItemData{30, 0, 0});
    EXPECT_EQ(request(enhancing), refusal::LevelTooLow);
}

TEST_F(EquipmentTest, OneClickIsForCaptainsOfLevel14) {
    Player& player = enter("veteran");
    item::CRefineEquip enhancing;
    enhancing.itemKey = giveItem(player, 4001).itemKey;
    // One click is refused at level 13 and granted at 14, while a single step works at 13 too. The
    // first case is written out as a tuple because the type of the list is deduced from it.
    for (const auto& [level, oneClick, message] :
         {std::tuple(13, 0, 0), {13, 1, int{refusal::LevelTooLow}}, {14, 1, 0}}) {
        player.role.level = static_cast<int16_t>(level);
        enhancing.oneClick = static_cast<int8_t>(oneClick);
        EXPECT_EQ(request(enhancing), message) << level;
    }
}

TEST_F(EquipmentTest, ASoldPieceBringsBackHalfOfItsEnhancing) {
    Player& player = enter("veteran");
    // A piece of level 3 has cost 57 + 152 = 209 silver to enhance. Half of that, rounded down, is
    // 104, so it sells for 475 + 104 = 579.
    for (const auto& [level, price] : {std::pair(1, 475), {3, 475 + (57 + 152) / 2}}) {
        const int key = giveItem(player, 4001).itemKey;
        ownItem(player, item::BagTypes::Equipment, key).tips =
            tipsOf(item::EquipItemData{static_cast<int16_t>(level), 0, 0});
        const int64_t silver = player.role.money;
        item::CSellItem sale;
        sale.bag = item::BagTypes::Equipment;
        sale.items = {{key, 1}};
        EXPECT_EQ(request(sale), 0);
        EXPECT_EQ(received<item::SRefreshMoney>().at(0).money, silver + price);
        EXPECT_FALSE(findItem(player, item::BagTypes::Equipment, key));
    }
}

TEST_F(EquipmentTest, ABookIsWorthAllThatItHasLearnt) {
    // A new book already has half of the experience that leads to its second level.
    constexpr int Book = 5121;
    Player& player = enter("veteran");
    const int need = skillExperienceFor(player.role.camp, Book, 1);
    // Trains one book with another, checks that the material is gone, and returns the state of the
    // trained book as text.
    const auto train = [&](int key, int material) {
        item::CLevelUpSkillItem training;
        training.itemKey = key;
        training.materialKeys = {material};
        EXPECT_EQ(request(training), 0);
        EXPECT_FALSE(findItem(player, item::BagTypes::Skills, material));
        EXPECT_EQ(received<item::SRefreshItem>().at(0).item.itemKey, key);
        return textOf(skillDataOf(received<item::SRefreshItem>().at(0).item.tips));
    };
    const int first = giveItem(player, Book).itemKey, second = giveItem(player, Book).itemKey;
    // If the second level took 100 points, a new book would hold 50. Two new books make 100, which
    // is level 2 with nothing left over. That book is then worth its full 100, so the next one
    // gets 50 + 100 = 150 and keeps 50 at level 2.
    EXPECT_EQ(train(first, giveItem(player, Book).itemKey), "2 0 0");
    EXPECT_EQ(train(second, first), "2 0 " + std::to_string(need / 2));
}

TEST_F(EquipmentTest, RecastingCollectsExperienceUpToTheTenthLevel) {
    Player& player = enter("veteran");
    item::CRenewEquipByXuanTie recast;
    recast.itemKey = giveItem(player, 4001).itemKey;
    int sum = 0;
    for (int times = 0; times < 3; ++times) {
        EXPECT_EQ(request(recast), 0);
        sum += received<item::SRefreshRenewEquip>().at(0).critical ? 40 : 20;
        // The first level takes 10 points of experience, the second 28 and the third 52.
        const int refine = sum < 38 ? 1 : sum < 90 ? 2 : 3;
        // The experience used up by the levels reached: 10, then 10 + 28 = 38, then 38 + 52 = 90.
        // Three plain recasts bring 60 points, which is the second level with 60 - 38 = 22 left.
        const int spent = refine == 1 ? 10 : refine == 2 ? 38 : 90;
        const auto reached = equipDataOf(received<item::SRefreshItem>().at(0).item);
        EXPECT_EQ(std::pair(int{reached.refine}, int{reached.third}),
                  std::pair(refine, sum - spent));
    }

    Item& sword = ownItem(player, item::BagTypes::Equipment, recast.itemKey);
    // At the ninth level, with 300 of the 320 points of experience that the tenth takes.
    sword.tips = tipsOf(item::EquipItemData{1, 9, 300});
    // Even without luck the recast adds 20 points, and 300 + 20 is just enough for the tenth
    // level. After that there is nothing more to reach.
    EXPECT_EQ(request(recast), 0);
    EXPECT_EQ(equipDataOf(sword).refine, 10);
    EXPECT_EQ(request(recast), refusal::Impossible);
}

TEST_F(EquipmentTest, EachRecastTakesAnIron) {
    Player& player = enter("veteran");
    const int irons = countItems(player, KnownItems::RecastIron);
    item::CRenewEquipByXuanTie recast;
    recast.itemKey = giveItem(player, 4001).itemKey;
    for (int times = 1; times <= 2; ++times) {
        EXPECT_EQ(request(recast), 0);
        EXPECT_EQ(countItems(player, KnownItems::RecastIron), irons - times);
    }
}

}  // namespace
}  // namespace server
