#include "game/role/CItem.h"

#include "tests/game/role/RoleData.h"

using namespace dravel::gsp;
using testing::ElementsAre;

namespace {

using Items = RoleData;

template <class List> std::vector<int> KeysOf(const List& items) {
    std::vector<int> keys;
    for (const auto& item : items) keys.push_back(item->m_nKey);
    return keys;
}

TEST_F(Items, BelongToBagsByTheirIds) {
    const struct {
        int id, bag;
    } cases[] = {{3000, BagTypes::Items},
                 {4150, BagTypes::Equipment},
                 {4151, BagTypes::Fragments},
                 {4168, BagTypes::Fragments},
                 {4169, BagTypes::Equipment},
                 {4751, BagTypes::Equipment},
                 {5186, BagTypes::Fragments},
                 {5187, BagTypes::Skills},
                 {5051, BagTypes::Skills},
                 {5756, BagTypes::Fragments},
                 {5757, BagTypes::Skills},
                 {6999, BagTypes::Souls},
                 {7000, BagTypes::Common},
                 {7050, BagTypes::Fragments},
                 {7051, BagTypes::Common},
                 {9101, -1},
                 {151, -1},
                 {-4151, -1}};
    for (const auto& c : cases)
        EXPECT_EQ(CMainRoleDataManager::GetBagTypeByID(c.id), c.bag) << c.id;
}

TEST_F(Items, ShowAllThatTheirTableSays) {
    Table("item.citemattr", Record("id='3001' name='Bun' describe='Still warm.' drop='The bakery' "
                                   "camp='7' color='3' icon='12' sort='4' use='1'") +
                                Record("id='3002' use='2'"));
    Put(BagTypes::Items, 3001, 5, 6);
    Put(BagTypes::Items, 3002, 7);
    CMainRoleDataManager& data = Enter();
    const CItem& bun = *data.GetItemByKey(BagTypes::Items, 5);
    EXPECT_EQ(bun.m_strName, L"Bun");
    EXPECT_EQ(bun.m_strDescribe, L"Still warm.");
    EXPECT_EQ(bun.m_strDrop, L"The bakery");
    EXPECT_THAT((std::vector<int>{bun.m_nID, bun.m_nBag, bun.m_nNum, bun.m_nCamp, bun.m_nColor,
                                  bun.m_nIcon, bun.m_nSort, bun.m_bCanUse}),
                ElementsAre(3001, BagTypes::Items, 6, 7, 3, 12, 4, 1));
    EXPECT_FALSE(data.GetItemByKey(BagTypes::Items, 7)->m_bCanUse);

    CItem shown;
    shown.InitBaseInfo(3001);
    EXPECT_EQ(shown.m_strName, L"Bun");
    EXPECT_THAT((std::vector<int>{shown.m_nID, shown.m_nKey, shown.m_nBag, shown.m_nNum}),
                ElementsAre(3001, -1, -1, 0));
}

TEST_F(Items, SomeSkillsArePassive) {
    std::vector<int> passive;
    for (int id = 5400; id < 8200; ++id) {
        CSkillItem skill;
        skill.m_nID = id;
        if (skill.isPassive()) passive.push_back(id);
    }
    ASSERT_EQ(passive.size(), 4u + 8 + 101);
    EXPECT_THAT((std::vector<int>{passive[0], passive[3], passive[4], passive[11], passive[12]}),
                ElementsAre(5417, 5420, 5509, 5516, 8000));
}

TEST_F(Items, EquipmentGrowsWithLevelAndRefining) {
    const std::string stats =
        " position='2' army='100' armygrow='10' armyremakegrow='3' atta='50' attagrow='2' "
        "attaremakegrow='1.5' speed='5' speedgrow='0.5' speedremakegrow='1'";
    Table("item.cequipconfig", Record("id='4101'" + stats) + Record("id='4301'" + stats));
    Table("item.citemattr", Record("id='4101' name='Mail' camp='1' color='1'") +
                                Record("id='4301' name='Mail' camp='3' color='1'"));
    Put(BagTypes::Equipment, 4101, 1, 1, Packed(item::EquipItemData{25, 2, 0}));
    Put(BagTypes::Equipment, 4101, 2, 1, Packed(item::EquipItemData{25, 9, 0}));
    Put(BagTypes::Equipment, 4301, 3, 1, Packed(item::EquipItemData{25, 2, 0}));
    CMainRoleDataManager& data = Enter();

    const auto& mail = static_cast<const CEquipItem&>(*data.GetItemByKey(BagTypes::Equipment, 1));
    EXPECT_EQ(mail.m_stats.army, 100 + 24 * 10 + 2 * 3 * 2);
    EXPECT_EQ(mail.m_stats.attack, 50 + 24 * 2 + 2 * 3);
    EXPECT_EQ(mail.m_stats.speed, 5 + 12 + 2);
    EXPECT_EQ(mail.m_nextLevel.army, mail.m_stats.army + 10);
    EXPECT_EQ(mail.m_nextLevel.speed, 20) << "half a point is rounded up";
    EXPECT_EQ(mail.m_nextRefine.army, mail.m_stats.army + 6);
    EXPECT_EQ(mail.m_nScore, 791) << "of 791.6";
    EXPECT_EQ(mail.m_strName, L"Mail+2");
    EXPECT_EQ(mail.m_nColor, 5);
    EXPECT_EQ(data.GetItemByKey(BagTypes::Equipment, 2)->m_nColor, 6);

    const struct {
        int8_t refine;
        const wchar_t* name;
        int color;
    } looks[] = {{0, L"Mail", 4}, {1, L"Mail+1", 5}, {8, L"Mail+8", 5}, {9, L"Mail+9", 6}};
    for (const auto& [refine, name, color] : looks) {
        data.AddItems(BagTypes::Equipment,
                      {{4101, 4, 1, Packed(item::EquipItemData{25, refine, 0})}});
        const CItem& look = *data.GetItemByKey(BagTypes::Equipment, 4);
        EXPECT_EQ(look.m_strName, name);
        EXPECT_EQ(look.m_nColor, color) << int{refine};
    }
    data.RemoveItem(BagTypes::Equipment, 4);

    const auto& foreign =
        static_cast<const CEquipItem&>(*data.GetItemByKey(BagTypes::Equipment, 3));
    EXPECT_EQ(foreign.m_stats.army, 257) << "352 at 73 percent";
    EXPECT_EQ(foreign.m_nColor, 4);
    EXPECT_THAT(KeysOf(data.GetEquipItemsByPos(2)), ElementsAre(2, 1, 3));
    EXPECT_TRUE(data.GetEquipItemsByPos(1).empty());
}

TEST_F(Items, SkillsGrowWithLevelAndRefining) {
    Table("item.cskillconfig",
          Record("id='5101' skillstrength='100' skillstrengthgrow='2.5' jingattr1='61' "
                 "jingnum1='0.02' jingnum2='0.53' jingnum3='0.29' aimTypes='8' attrup='22'"));
    Table("item.citemattr", Record("id='5101' camp='3'"));
    Put(BagTypes::Skills, 5101, 1, 1, Packed(item::SkillItemData{3, 4, 0}));
    const auto& skill = static_cast<const CSkillItem&>(*Enter().GetItemByKey(BagTypes::Skills, 1));
    EXPECT_EQ(skill.m_nScore, 73);
    EXPECT_EQ(skill.m_nStrength, 78) << "107.5 at 73 percent";
    EXPECT_EQ(skill.m_nNextStrength, 80);
    EXPECT_EQ(skill.m_nJingValue[0], 45);
    EXPECT_THAT(skill.m_nJingPercent, ElementsAre(4, 106, 58))
        << "the fourth grade begins the second step";
    CSkillItem shown;  // belongs to nobody, so it has the first level
    shown.InitBaseInfo(5101);
    EXPECT_EQ(shown.m_nStrength, 75) << "102.5 at 73 percent";
    StatPercents effect;
    skill.getPassiveSkillEffect(effect);
    EXPECT_EQ(effect.attack, 77) << "106 at 73 percent: the growth counts whole";
    EXPECT_EQ(effect.army, 0);
}

TEST_F(Items, WithDataThatEndsEarlyKeepTheRest) {
    Table("item.cskillconfig", Record("id='5101' skillstrength='100' skillstrengthgrow='10'"));
    Put(BagTypes::Skills, 5101, 1, 1, Packed(item::SkillItemData{3, 4, 5}));
    CMainRoleDataManager& data = Enter();
    ZERU::Octets level = Packed(item::SkillItemData{7, 0, 0});
    level.resize(1);
    data.AddItems(BagTypes::Skills, {{5101, 1, 1, level}});
    ASSERT_EQ(data.GetItemsByBag(BagTypes::Skills).size(), 1U) << "the key is known";
    const auto& skill = static_cast<const CSkillItem&>(*data.GetItemByKey(BagTypes::Skills, 1));
    EXPECT_EQ(skill.m_nLevel, 7);
    EXPECT_EQ(skill.m_nRefine, 4);
    EXPECT_EQ(skill.m_nStrength, 170);
}

TEST_F(Items, PacksSayWhatIsInThem) {
    Table("item.citemattr", Record("id='3801' type='2' itemicons='3007-2,-1-4,4001-1'") +
                                Record("id='3001' type='1' itemicons='3007-2'"));
    Enter();
    const auto contents = CItem::GetPackContents(3801);
    ASSERT_EQ(contents.size(), 2U);
    EXPECT_EQ(contents[0].itemId, 3007);
    EXPECT_EQ(contents[0].num, 2);
    EXPECT_EQ(contents[1].itemId, 4001);
    EXPECT_TRUE(CItem::GetPackContents(3001).empty());
}

TEST_F(Items, SoulsAndFragmentsNeedCompany) {
    Table("item.citemattr",
          Record("id='6101' par1='9101' par2='50' par3='40' par4='30' par5='20' par6='10'") +
              Record("id='6301' par2='50' par3='40' par4='30'") + Record("id='4151' camp='1'") +
              Record("id='4651' camp='6'"));
    Table("chips.cchips",
          Record("id='4151' itemSn='4101' num1='4' num2='3' num3='2' num4='1' num5='7'") +
              Record("id='4651' itemSn='4601' num1='4' num4='3'"));
    Put(BagTypes::Souls, 6101, 1);
    Put(BagTypes::Souls, 6301, 2);
    Put(BagTypes::Fragments, 4151, 1, 3);
    Put(BagTypes::Fragments, 4651, 2, 2);
    CMainRoleDataManager& data = Enter();
    const auto& own = static_cast<const CSoulItem&>(*data.GetItemByKey(BagTypes::Souls, 1));
    EXPECT_EQ(own.m_nHeroID, 9101);
    EXPECT_EQ(own.m_nNeedNum, 50);
    EXPECT_EQ(static_cast<const CSoulItem&>(*data.GetItemByKey(BagTypes::Souls, 2)).m_nNeedNum, 30);

    std::vector<int> souls, fragments;
    for (int color = 0; color <= 6; ++color) {
        souls.push_back(data.getSoulNeedNumWithColor(6101, color));
        fragments.push_back(data.getSuiPianNeedNumWithColor(4151, color));
    }
    EXPECT_THAT(souls, ElementsAre(0, 10, 20, 30, 50, 0, 0));
    EXPECT_THAT(fragments, ElementsAre(0, 1, 2, 3, 4, 7, 0));

    EXPECT_FALSE(data.onShowSuiPianFree()) << "3 of 4, 2 of 3";
    data.GetItemByKey(BagTypes::Fragments, 2)->m_nNum = 3;
    EXPECT_TRUE(data.onShowSuiPianFree());
    auto& single = static_cast<CChipsItem&>(*data.GetItemByKey(BagTypes::Fragments, 2));
    single.m_nNum = single.m_nNeedNum = 1;
    EXPECT_TRUE(data.onShowSuiPianFree()) << "1 of 1";
    single.m_nNeedNum = 0;
    EXPECT_FALSE(data.onShowSuiPianFree()) << "nothing is made of it";
    CItem& purple = *data.GetItemByKey(BagTypes::Fragments, 1);
    purple.m_nNum = 4;
    EXPECT_TRUE(data.onShowSuiPianFree()) << "4 of 4";
    purple.m_nColor = 5;
    EXPECT_FALSE(data.onShowSuiPianFree()) << "no mark for the best fragments";
}

TEST_F(Items, LieInTheirOrder) {
    std::string items, skills;
    const auto add = [&](int id, const std::string& values) {
        items += Record("id='" + std::to_string(id) + "' camp='7' " + values);
    };
    add(3001, "sort='2'");
    add(3002, "sort='1'");
    add(3003, "sort='2'");
    add(5101, "color='2'");
    add(5102, "color='3'");
    Table("item.citemattr", items);
    Table("item.cskillconfig", Record("id='5101'") + Record("id='5102'"));
    for (int i = 0; i < 3; ++i) Put(BagTypes::Items, int16_t(3001 + i), i + 1);
    Put(BagTypes::Skills, 5101, 1, 1, Packed(item::SkillItemData{1, 0, 0}));
    Put(BagTypes::Skills, 5102, 2, 1, Packed(item::SkillItemData{1, 0, 0}));
    Put(BagTypes::Skills, 5101, 3, 1, Packed(item::SkillItemData{2, 0, 0}));
    Put(BagTypes::Skills, 5101, 4, 1, Packed(item::SkillItemData{1, 0, 0}));
    CMainRoleDataManager& data = Enter();
    EXPECT_THAT(KeysOf(data.GetItemsByBag(BagTypes::Items)), ElementsAre(2, 1, 3));
    EXPECT_THAT(KeysOf(data.GetItemsByBag(BagTypes::Skills)), ElementsAre(2, 3, 1, 4));
    const ItemColumn& column = *data.getItemColumn(BagTypes::Skills);
    EXPECT_THAT(KeysOf(column.GetItemsSortByColor(true)), ElementsAre(2, 3, 1, 4));
    EXPECT_THAT(KeysOf(column.GetItemsSortByColor(false)), ElementsAre(4, 1, 3, 2));
}

TEST_F(Items, AreCounted) {
    Table("item.cherolinkconfig", Record("id='1' heroid='9101' linkid='9403'"));
    Put(BagTypes::Items, 3001, 1, 5);
    Put(BagTypes::Items, 3001, 2, 0);
    Put(BagTypes::Equipment, 4101, 3, 1, Packed(item::EquipItemData{1, 2, 0}));
    Put(BagTypes::Equipment, 4101, 4, 1, Packed(item::EquipItemData{1, 0, 0}));
    Hero hero;
    hero.heroKey = 1;
    hero.heroId = 9403;
    role.heroes = {hero};
    Troop troop;
    troop.heroKey = 1;
    troop.armourKey = 3;
    role.troops = {troop};
    CMainRoleDataManager& data = Enter();
    EXPECT_EQ(data.GetItemNumByBaseID(BagTypes::Items, 3001), 6) << "an empty stack is one";
    EXPECT_EQ(data.GetItemNumByBaseID(BagTypes::Common, 3001), 0);
    EXPECT_EQ(data.GetItemNumByBaseIDs({3001, 4101, 9101, 17}), 6 + 2 + 1);
    EXPECT_EQ(data.GetItemNumByBaseIDs({9403}), 1);
    for (const int bag : {-1, BagTypes::Fragments + 1}) EXPECT_FALSE(data.getItemColumn(bag));
    const ItemColumn& equipment = *data.getItemColumn(BagTypes::Equipment);
    EXPECT_EQ(equipment.GetItemNumByBaseID(4101, 2), 1);
    EXPECT_EQ(equipment.GetItemNumByBaseIDWithoutEquiped(4101, 2), 0) << "it is worn";
    EXPECT_EQ(equipment.GetItemNumByBaseIDWithoutEquiped(4101), 1);
}

TEST_F(Items, OffersComeFromTheirTables) {
    Table("item.citemattr", Record("id='3001' name='Stew' camp='7' color='3'"));
    Table("item.cshopconfig", Record("id='2' itemid='3001' shoptype='1' num='40000' price='9' "
                                     "rewardcolor='3'") +
                                  Record("id='1' itemid='3001' shoptype='2' num='1'"));
    Table("game.cvipstore",
          Record("id='7' item='3001' num='5' price='30' vip='4' type='2' itemcolor='6'"));
    CMainRoleDataManager& data = Enter();
    const auto offers = data.GetShopItemColumn().GetItems(1);
    ASSERT_THAT(KeysOf(offers), ElementsAre(2));
    EXPECT_EQ(offers[0]->m_strName, L"Stew");
    EXPECT_EQ(offers[0]->m_nNum, 40000);
    EXPECT_EQ(offers[0]->m_nPrice, 9);
    EXPECT_EQ(offers[0]->m_nRewardColor, 3);

    VipShopItemColumn& vip = data.GetVipShopItemColumn();
    vip.RefreshBuyNum({{7, 3}, {8, 1}});
    const CVipShopItem& offer = *vip.GetItemByKey(7);
    EXPECT_THAT((std::vector<int>{offer.m_nNum, offer.m_nBoughtNum, offer.m_nStoreNum,
                                  offer.m_nPrice, offer.m_nVip, offer.m_nType, offer.m_nItemColor}),
                ElementsAre(1, 3, 5, 30, 4, 2, 6));
}

}  // namespace
