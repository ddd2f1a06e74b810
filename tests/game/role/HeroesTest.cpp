#include "game/role/CHero.h"

#include "tests/game/role/RoleData.h"

using namespace dravel::gsp;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class Heroes : public RoleData {
protected:
    static Hero MakeHero(int16_t key, int16_t id, int color = 4) {
        Hero hero;
        hero.heroKey = key;
        hero.heroId = id;
        hero.baseColor = color;
        hero.skillTips = Packed(item::SkillItemData{1, 0, 0});
        return hero;
    }
    static std::string Strings(const std::string& field, const std::vector<std::string>& texts) {
        std::string children;
        for (const std::string& text : texts) children += "<string>" + text + "</string>";
        return "<" + field + ">" + children + "</" + field + ">";
    }
    static std::vector<int> Indexes(const std::list<CHeroRelation>& relations) {
        std::vector<int> indexes;
        for (const CHeroRelation& relation : relations) indexes.push_back(relation.index);
        return indexes;
    }
    static std::vector<int> Keys(const std::vector<CHero*>& heroes) {
        std::vector<int> keys;
        for (const CHero* hero : heroes) keys.push_back(hero->m_nKey);
        return keys;
    }
};

const std::string Brannoc =
    "id='9101' dravel='1' color='5' army='1000' armygrow='50' evoarmygrow='301' speed='20' "
    "evospeedgrow='3.5' icon='12' pic='34' ";

TEST_F(Heroes, GrowWithLevelAndEvolution) {
    Table("item.cheroconfig", Record(Brannoc));
    CHero& hero = (role.heroes = {MakeHero(1, 9101)}, *Enter().GetHeroColumn().GetHeroByKey(1));
    const struct {
        int8_t evolution, progress;
        int army, speed, color;
    } cases[] = {{0, 1, 1450, 20, 4},  // progress adds nothing while `evolution` is 0
                 {1, 0, 1751, 24, 5},  // a speed of 23.5, rounded
                 {1, 1, 1751 + 150, 26, 5}, {1, 2, 1751 + 301, 28, 5}, {2, 3, 2052 + 3 * 50, 27, 5},
                 {3, 0, 2353, 31, 5},       {4, 8, 2654 + 301, 38, 6}};
    for (const auto& c : cases) {
        Hero record = MakeHero(1, 9101);
        record.evolution = c.evolution;
        record.evoProgress = c.progress;
        record.xiulianAttack = 7;
        hero.Update(record);
        EXPECT_EQ(hero.getArmy(), c.army) << int{c.evolution} << " " << int{c.progress};
        EXPECT_EQ(hero.getSpeed(), c.speed) << int{c.evolution} << " " << int{c.progress};
        EXPECT_EQ(hero.getAttack(), 7);
        EXPECT_EQ(hero.m_nColor, c.color);
    }
    EXPECT_EQ(hero.m_nIcon, 12);
}

TEST_F(Heroes, ShowAllThatServerAndTablesSay) {
    Table("item.cheroconfig",
          Record("id='9301' dravel='3' color='2' icon='12' speed='20' evospeedgrow='4' "
                 "name='Ada' describe='She knits.' bindskill='5401' atta='100' "
                 "evoattagrow='10' denf='200' evodenfgrow='20' wise='300' evowisegrow='30' "
                 "attagrow='1' denfgrow='2' wisegrow='3'"));
    Table("item.citemattr", Record("id='5401' name='Purl'"));
    role.level = 11;
    role.camp = 3;
    Hero record;
    record.heroKey = 7;
    record.heroId = 9301;
    record.extExp = 99;
    record.baseColor = 5;
    record.evolution = 1;
    record.evoProgress = 2;
    record.xiulianTimes = 21;
    record.xiulianArmy = 22;
    record.xiulianAttack = 23;
    record.xiulianDefend = 24;
    record.xiulianWisdom = 25;
    record.skillTips = Packed(item::SkillItemData{6, 0, 0});
    role.heroes = {record};
    const CHero& hero = *Enter().GetHeroColumn().GetHeroByKey(7);
    EXPECT_EQ(hero.m_strName, L"Ada");
    EXPECT_EQ(hero.m_strDescribe, L"She knits.");
    EXPECT_THAT((std::vector<int>{hero.m_nID, hero.m_nColor, hero.getBaseColor(), hero.m_nIcon,
                                  hero.getCamp(), hero.m_nEvolution, hero.m_nEvoProgress,
                                  hero.m_nExtExp, hero.m_nXiulianTimes, hero.m_nSpeed}),
                ElementsAre(9301, 6, 5, 12, 3, 1, 2, 99, 21, 24));
    EXPECT_TRUE(hero.m_bHighBase);
    // 10 levels above the first, one evolution, and the progress of a second one
    EXPECT_EQ(hero.getAttack(), 100 + 10 * 1 + 10 + 10 + 23);
    EXPECT_EQ(hero.getDefend(), 200 + 10 * 2 + 20 + 20 + 24);
    EXPECT_EQ(hero.getWisdom(), 300 + 10 * 3 + 30 + 30 + 25);
    EXPECT_EQ(hero.m_nBaseScore, int(22 + 2.4 * 23 + 3 * 24 + 1.5 * 25 + 10 * 24));
    const CSkillItem& skill = *hero.GetBindSkill();
    EXPECT_EQ(skill.m_strName, L"Purl");
    EXPECT_THAT((std::vector<int>{skill.m_nID, skill.m_nKey, skill.m_nLevel, skill.m_bHeroBound}),
                ElementsAre(5401, 7, 6, 1));
}

TEST_F(Heroes, KeepTheirRecordsWhenTheTablesLieInFiles) {
    cacheDirectory = Native();
    Table("item.cheroconfig",
          Record("id='9101' dravel='1' army='10'") + Record("id='9102' dravel='1' army='20'"));
    role.heroes = {MakeHero(1, 9101), MakeHero(2, 9102)};
    const CHeroColumn& heroes = Enter().GetHeroColumn();
    EXPECT_EQ(heroes.GetHeroByKey(1)->getArmy(), 10);
    EXPECT_EQ(heroes.GetHeroByKey(2)->getArmy(), 20);
}

TEST_F(Heroes, OfOtherCampsAreWeaker) {
    Table("item.cheroconfig", Record(Brannoc));
    role.camp = 3;
    role.level = 9;
    role.heroes = {MakeHero(1, 9101, 7)};
    CMainRoleDataManager& data = Enter();
    EXPECT_EQ(data.GetHeroColumn().GetHeroByKey(1)->getArmy(), 910) << "1400 at 65 percent";
    CHero unknown;
    unknown.Init(9101);
    unknown.Init(9909);
    EXPECT_EQ(unknown.getArmy(), -1);
}

TEST_F(Heroes, HaveLevelsBeyondTheRole) {
    Table("item.cheroconfig", Record(Brannoc));
    role.heroes = {MakeHero(1, 9101)};
    CHero& hero = *Enter().GetHeroColumn().GetHeroByKey(1);
    hero.m_nXiulianTimes = 5;
    hero.m_nExtExp = 350;  // experience; the extra levels need 100, 200, 300 and so on
    EXPECT_EQ(hero.getLevel(), 12);
    EXPECT_EQ(hero.getExtNeedLevelUp(), 250);
    EXPECT_FLOAT_EQ(hero.getExtPro(), 50.0F / 300);
    EXPECT_EQ(hero.canXiulianTimes(), 11 * 4 - 5);
    hero.m_nExtExp = 300;  // exactly two levels
    EXPECT_EQ(hero.getExtLevel(), 2);
    EXPECT_EQ(hero.getExtNeedLevelUp(), 300);
    hero.m_nExtExp = 1000000;  // more than all levels of the table take together
    EXPECT_EQ(hero.getExtLevel(), 40);
    EXPECT_EQ(hero.getExtNeedLevelUp(), 0);
    EXPECT_EQ(hero.getExtPro(), 0);

    CHero shown;
    shown.Init(9101);
    EXPECT_EQ(shown.getLevel(), 1);
    EXPECT_EQ(shown.canXiulianTimes(), 0);
    EXPECT_EQ(shown.m_nColor, 5);
}

TEST_F(Heroes, HaveFewerBondsInOtherCamps) {
    Table("item.cheroconfig",
          Record(Brannoc, Strings("qiyuanattr", {"12@1@0", "12@1@0", "12@1@0", "12@1@0@0", "12@1@0",
                                                 "12@1@0", "12@1"}) +
                              Strings("qiyuan", {"a", "b", "c", "d", "e", "f"})));
    role.heroes = {MakeHero(1, 9101, 1), MakeHero(2, 9101, 3), MakeHero(3, 9101, 5),
                   MakeHero(4, 9101, 2), MakeHero(5, 9101, 4)};
    CMainRoleDataManager& data = Enter();
    const auto bonds = [&](int key) {
        return Indexes(data.GetHeroColumn().GetHeroByKey(key)->getRelations());
    };
    EXPECT_THAT(bonds(1), ElementsAre(0, 1, 2, 3, 4, 5)) << "the last is no bond";
    data.GetRoleDetail().camp = 2;
    EXPECT_THAT(bonds(1), ElementsAre(3, 4));
    EXPECT_THAT(bonds(2), ElementsAre(2, 3, 4, 5));
    EXPECT_THAT(bonds(3), ElementsAre(0, 1, 2, 3, 4, 5));
    EXPECT_THAT(bonds(4), ElementsAre(3, 4, 5));
    EXPECT_THAT(bonds(5), ElementsAre(1, 2, 3, 4, 5));
    EXPECT_THAT(data.GetHeroColumn().GetHeroByKey(1)->getRelationsDesc(), ElementsAre(L"d", L"e"));
}

TEST_F(Heroes, AreStrongerInTheLineUp) {
    Table("item.cheroconfig",
          Record("id='9101' dravel='1' army='1000' atta='100' bindskill='5401'",
                 Strings("qiyuanattr", {"12@10@9202@4101", "22@10@9301", "32@10@0", "12@5@5102"})) +
              Record("id='9102' dravel='1' army='9' atta='10'"));
    Table("item.cherolinkconfig", Record("id='1' heroid='9102' linkid='9202'"));
    Table("item.cequipconfig", Record("id='4101' army='100' speed='3'"));
    Table("item.cskillconfig", Record("id='5102' aimTypes='8' attrup='12' skillstrength='20'") +
                                   Record("id='5401' aimTypes='8' attrup='22' skillstrength='50'"));
    Put(BagTypes::Equipment, 4101, 8, 1, Packed(item::EquipItemData{1, 0, 0}));
    Put(BagTypes::Skills, 5102, 9, 1, Packed(item::SkillItemData{1, 0, 0}));
    role.level = 1;
    role.heroes = {MakeHero(1, 9101), MakeHero(2, 9102)};
    Troop troop;
    troop.heroKey = 1;
    troop.horseKey = 8;
    troop.skillKeys = {9};
    troop.viceHeroKeys = {2};
    role.troops = {troop};
    CMainRoleDataManager& data = Enter();
    EXPECT_EQ(data.GetSkillByWhichHero(9), 1);

    BattleStats stats;
    std::list<CHeroRelation> relations;
    ASSERT_TRUE(data.GetHeroInfoInTroop(1, -1, stats, relations));
    EXPECT_THAT(Indexes(relations), ElementsAre(0, 2, 3)) << "nobody is like 9301";
    EXPECT_EQ(stats.army, (1000 + 100 + 9 / 5) * 135 / 100);
    EXPECT_EQ(stats.attack, (100 + 10 / 5) * 150 / 100);
    EXPECT_EQ(stats.speed, 3);

    ASSERT_TRUE(data.GetHeroInfoInTroop(1, -1, stats, relations));
    EXPECT_EQ(stats.army, 1101 * 150 / 100) << "bonds that were there count, too";
    EXPECT_FALSE(data.GetHeroInfoInTroop(2, -1, stats, relations)) << "a vice hero has no place";
}

TEST_F(Heroes, StandInOrder) {
    Table("item.cheroconfig",
          Record("id='9101' dravel='1' army='10'") + Record("id='9102' dravel='1' army='11'"));
    role.heroes = {MakeHero(1, 9101, 3), MakeHero(2, 9102, 3), MakeHero(3, 9101, 5),
                   MakeHero(4, 9101, 3)};
    CHeroColumn& column = Enter().GetHeroColumn();
    EXPECT_THAT(Keys(column.GetHeroes()), ElementsAre(3, 2, 1, 4));
    EXPECT_THAT(Keys(column.GetHeroesSortByColor(false)), ElementsAre(4, 2, 1, 3));
    EXPECT_EQ(column.GetHeroNumByBaseIDs({9101, 9102}), 4);
    for (const int key : {1, 2, 4}) column.GetHeroByKey(key)->m_nEvolution = key == 4 ? 2 : 1;
    EXPECT_EQ(column.GetHeroNumByBaseIDs({9101, 9102}, 1), 2);
    EXPECT_EQ(column.GetHeroNumByBaseIDs({9101}, 2), 1);
}

TEST_F(Heroes, HaveTheirPlacesInTheLineUp) {
    for (int16_t key = 21; key <= 23; ++key) {
        Put(BagTypes::Equipment, int16_t(4080 + key), key, 1, Packed(item::EquipItemData{1, 0, 0}));
        Put(BagTypes::Skills, int16_t(5080 + key), key, 1, Packed(item::SkillItemData{1, 0, 0}));
    }
    role.heroes = {MakeHero(6, 9101)};
    CMainRoleDataManager& data = Enter();
    const auto troop = [](int16_t hero, bool captain, std::list<int32_t> vices) {
        Troop troop;
        troop.heroKey = hero;
        troop.isCaptain = captain;
        troop.viceHeroKeys = std::move(vices);
        troop.battleValue = 100 * hero;
        return troop;
    };
    data.RefreshTroops({troop(1, false, {4}), troop(2, true, {5, 6}), troop(3, true, {})});
    std::vector<int> order;
    for (int pos = -1; pos < 4; ++pos) order.push_back(data.GetHeroKeyInTroopListByPos(pos));
    EXPECT_THAT(order, ElementsAre(0, 3, 2, 1, 0)) << "captains come first, the last one foremost";
    EXPECT_EQ(data.GetHeroPosInTroopList(2), 1);
    EXPECT_EQ(data.GetHeroPosInTroopList(5), -1);
    EXPECT_EQ(data.GetViceHeroKeyByPos(1, 1), 6);
    EXPECT_EQ(data.GetViceHeroKeyByPos(1, 2), -1);
    EXPECT_EQ(data.GetViceHeroPosByKey(6), 2);
    EXPECT_EQ(data.getHeroBattleNum(3), 300);
    EXPECT_EQ(data.getHeroBattleNum(9), 0);
    EXPECT_EQ(data.getAllBattleNum(), 600);
    EXPECT_EQ(data.GetViceHeroByPos(1, 1)->m_nKey, 6);
    EXPECT_FALSE(data.GetViceHeroByPos(1, 0)) << "the role lacks it";

    Troop& last = data.GetRoleDetail().troops.back();
    last.weaponKey = 21;
    last.armourKey = 22;
    last.horseKey = 23;
    last.skillKeys = {22, 23};
    std::vector<int> worn, wearers, skills, owners;
    for (int slot = 0; slot <= 4; ++slot) {
        const CEquipItem* const item = data.GetTroopEquipByPos(2, slot);
        worn.push_back(item ? item->m_nKey : 0);
    }
    for (int key = 21; key <= 24; ++key) {
        wearers.push_back(data.GetEquipByWhichHero(key));
        skills.push_back(data.GetSkillPosInTroopList(key));
        owners.push_back(data.GetSkillByWhichHero(key));
    }
    EXPECT_THAT(worn, ElementsAre(0, 21, 22, 23, 0));
    EXPECT_THAT(wearers, ElementsAre(1, 1, 1, 0));
    EXPECT_THAT(skills, ElementsAre(-1, 0, 1, -1));
    EXPECT_THAT(owners, ElementsAre(0, 1, 1, 0));
}

TEST_F(Heroes, HaveStarsByColourAndCamp) {
    const CMainRoleDataManager& data = Enter();
    const struct {
        int camp, color, base, stars;
    } cases[] = {{1, 4, 3, 3}, {2, 4, 3, 1}, {2, 4, 4, 2}, {2, 4, 0, 2}, {1, 5, 4, 3},
                 {2, 5, 4, 2}, {2, 5, 5, 3}, {1, 3, 2, 0}, {1, 6, 5, 0}};
    for (const auto& [camp, color, base, stars] : cases) {
        CHero hero;
        hero.m_nCamp = camp;
        hero.m_nColor = color;
        hero.m_nBaseColor = base;
        EXPECT_EQ(data.GetHeroStarNum(&hero), stars) << camp << " " << color << " " << base;
    }
}

}  // namespace
