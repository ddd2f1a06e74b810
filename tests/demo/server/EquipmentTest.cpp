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
    const auto stock = [&] {
        return std::tuple(player.role.money, player.role.bags[1].items.size(),
                          player.role.bags[2].items.size(), player.role.bags[3].items.size());
    };
    const auto before = stock();

    item::CSellItem sale;
    sale.bag = item::BagTypes::Equipment;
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
    for (const int second : {book, spare, player.role.troops.front().skillKeys.front(), 9999}) {
        training.materialKeys = {spare, second};
        EXPECT_NE(request(training), 0) << second;
    }

    item::CUseItem use;
    use.bag = item::BagTypes::Items;
    use.itemKey = giveItem(player, 3402).itemKey;
    use.itemNum = 1;
    EXPECT_EQ(request(use), refusal::Impossible);
    EXPECT_EQ(stock(), before);
}

TEST_F(EquipmentTest, WhoTakesWhatAnotherWearsSwapsWithHim) {
    Player& player = enter("veteran");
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
    take(player, Currency::Silver, player.role.money - 300);
    item::CRefineEquip enhancing;
    enhancing.itemKey = giveItem(player, 4001).itemKey;
    enhancing.oneClick = 1;
    EXPECT_EQ(request(enhancing), 0);
    EXPECT_EQ(received<item::SRefreshRefineEquip>().at(0).result, 1);
    EXPECT_EQ(equipDataOf(ownItem(player, item::BagTypes::Equipment, enhancing.itemKey)).level, 3);
    EXPECT_EQ(player.role.money, 300 - 57 - 152);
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
