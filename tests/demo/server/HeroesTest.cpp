// Tests the server's rules for heroes: refused requests, colours, stats, places in the troop, and
// random draws of new heroes.
#include "protocols/Heroes.h"

#include "demo/server/Stats.h"
#include "tests/demo/ServerTest.h"

namespace server {
namespace {

constexpr int Oddry = 9103;
constexpr int Kelda = 9104;
constexpr int Tamsel = 9106;  // the player's captain has this id too

class HeroesTest : public ServerTest {
protected:
    // Builds a Request from plain values, sends it and returns the server's code, which is 0 on
    // success. The values go to the fields in the order in which fields() passes them, so
    // ask<hero::CSwitchHero>(2, key) sets the first field to 2 and the second to key. There must
    // be as many values as fields, or the fold does not compile.
    template <class Request, class... Values> int ask(Values... values) {
        Request message;
        // The cast gives each value its field's own type and can narrow without a warning, so the
        // values must fit.
        auto assign = [&](auto&... fields) {
            ((fields = static_cast<std::decay_t<decltype(fields)>>(values)), ...);
        };
        message.fields(assign);
        return request(message);
    }
    // Turns the role into bytes, so that a test can compare all its marshalled fields at once.
    static ZERU::Octets bytesOf(const RoleDetail& role) {
        ZERU::Marshal::OctetsStream stream;
        stream.writeFields(role);
        return stream;
    }
};

TEST_F(HeroesTest, WhatIsRefusedChangesNothing) {
    Player& player = enter("veteran");
    const int captain = player.role.troops.front().heroKey;
    const int tamsel = giveHero(player, Tamsel).heroKey;
    const int oddry = giveHero(player, Oddry).heroKey;
    const int kelda = giveHero(player, Kelda).heroKey;
    const int fewSouls = giveItem(player, 6301, 39).itemKey;
    // Leaves exactly 5 gold, so that the paid cultivation and the paid draw below are refused for
    // lack of gold.
    take(player, Currency::Gold, player.role.yuanbao - 5);
    // The snapshot comes after the gifts and the payment, since it must hold only what the refused
    // requests could change.
    const ZERU::Octets before = bytesOf(player.role);
    using Keys = std::list<int32_t>;

    // The veteran's five heroes already fill the troop.
    EXPECT_EQ(ask<hero::CAddTroop>(oddry), 429);
    // This hero has the same id as the captain, who would go on serving in place 1.
    EXPECT_EQ(ask<hero::CSwitchHero>(2, tamsel), 733);
    // Places are counted from 1 and a troop has at most five.
    EXPECT_EQ(ask<hero::CSwitchHero>(6, oddry), refusal::Impossible);
    // A hero cannot be used up as its own copy, and in the next line a hero with another id is no
    // copy either.
    EXPECT_EQ(ask<hero::CUpgradeHero>(oddry, oddry), refusal::Impossible);
    EXPECT_EQ(ask<hero::CUpgradeHero>(oddry, kelda), refusal::Impossible);
    // Here the id matches, but the copy is the captain, who is serving.
    EXPECT_EQ(ask<hero::CUpgradeHero>(tamsel, captain), refusal::InUse);
    EXPECT_EQ(ask<hero::CPassHero>(oddry, 999), refusal::NotOwned);
    EXPECT_EQ(ask<hero::CRequestXiulian>(oddry, 1, 26), refusal::TooFew);
    EXPECT_EQ(ask<hero::CRequestXiulian>(oddry, 2, 1), refusal::NoGold);
    // 732 is the code for more cultivations than the hero may have. Adding this count to an
    // int32_t total above zero would overflow.
    EXPECT_EQ(ask<hero::CRequestXiulian>(oddry, 1, INT32_MAX), 732);
    EXPECT_EQ(ask<hero::CRequestXiulian>(oddry, 3, 1), refusal::Impossible);
    EXPECT_EQ(ask<hero::CRequestXiulian>(oddry, 2, 0), refusal::Impossible);
    // All requests for cultivation above were refused, so no result is waiting to be saved.
    EXPECT_EQ(request(hero::CSaveXiulian()), refusal::Impossible);
    // The first key could be consumed, so the refusal because of the captain must come before
    // anything is taken.
    EXPECT_EQ(ask<hero::CConsumeHero>(1, Keys{oddry, captain}), refusal::InUse);
    // Naming one stack twice must not count it twice.
    EXPECT_EQ(ask<hero::CConsumeHero>(0, Keys{fewSouls, fewSouls}), refusal::Impossible);
    EXPECT_EQ(ask<hero::CSummonHero>(fewSouls), refusal::TooFew);
    EXPECT_EQ(ask<hero::CSelectHero>(4), refusal::NoGold);
    EXPECT_EQ(ask<hero::CSelectHero>(0), refusal::Impossible);
    EXPECT_TRUE(bytesOf(player.role) == before);
}

TEST_F(HeroesTest, WhoLooksLikeAServingHeroHearsWhoServes) {
    Player& player = enter("veteran");
    constexpr int Sable = 9403;
    // Sable's id differs from Tamsel's, yet the code is the same 733 as for two heroes with one
    // id. The notice names the serving hero as its parameter.
    EXPECT_EQ(ask<hero::CSwitchHero>(1, giveHero(player, Sable).heroKey), 733);
    EXPECT_TRUE(received<msg::SSendMsgNotify>().at(0).parameters == encoded({L"Sefa"}));
}

TEST_F(HeroesTest, TheNearerAHerosCampTheFinerItsColour) {
    Player& player = enter("new");
    for (const auto& [id, color] : {std::pair(9101, 5),
                                    {9108, 4},
                                    {9201, 4},
                                    {9208, 4},
                                    {9308, 3},
                                    {9408, 3},
                                    {9508, 2},
                                    {9608, 1}})
        EXPECT_EQ(giveHero(player, id).baseColor, color) << id;
    // The second argument is the camp. For camp 0 the colour passed as the third argument comes
    // back unchanged.
    EXPECT_EQ(colorFor(player.role.camp, 0, 2), 2) << "that of no camp keeps its own";
}

TEST_F(HeroesTest, CultivationRaisesEachStatByItsOwnPoints) {
    Player& player = enter("new");
    // This is a copy. statsOf reads the hero that it is given, so the player's own hero stays as
    // it is.
    Hero hero = player.role.heroes.front();
    const Stats before = statsOf(player, hero);
    // The four numbers differ from each other, so two swapped stats would be noticed. The negative
    // one shows that points can also lower a stat.
    hero.xiulianArmy = 50;
    hero.xiulianAttack = 7;
    hero.xiulianDefend = -2;
    hero.xiulianWisdom = 4;
    const Stats after = statsOf(player, hero);
    EXPECT_EQ(after.army, before.army + 50);
    EXPECT_EQ(after.attack, before.attack + 7);
    EXPECT_EQ(after.defence, before.defence - 2);
    EXPECT_EQ(after.wisdom, before.wisdom + 4);
    EXPECT_EQ(after.speed, before.speed);
}

TEST_F(HeroesTest, CultivationsAddUpAndPassToAnotherHero) {
    Player& player = enter("veteran");
    const int oddry = giveHero(player, Oddry).heroKey, kelda = giveHero(player, Kelda).heroKey;
    // Looks the hero up by its key at each call and lists its number of cultivations, followed by
    // the points in the order of sum.
    const auto pointsOf = [&](int key) {
        const Hero& hero = ownHero(player, key);
        return std::vector<int>{hero.xiulianTimes, hero.xiulianArmy, hero.xiulianAttack,
                                hero.xiulianDefend, hero.xiulianWisdom};
    };
    std::vector<int> sum(5);
    for (const int times : {3, 4}) {
        EXPECT_EQ(ask<hero::CRequestXiulian>(oddry, 2, times), 0);
        // The reply holds only the change that this cultivation offers. The hero gets it with
        // CSaveXiulian, so the numbers are added up here and compared after the save. With 3 and
        // then 4 times, sum[0] becomes 3 and then 7.
        const auto change = received<hero::SReplyXiulianResult>().at(0);
        sum[0] += times;
        sum[1] += change.army;
        sum[2] += change.attack;
        sum[3] += change.defend;
        sum[4] += change.wisdom;
        EXPECT_EQ(request(hero::CSaveXiulian()), 0);
        EXPECT_EQ(pointsOf(oddry), sum);
    }
    // Passing moves everything, the number of times included: the giver falls to zero, and the
    // receiver, who had nothing, ends with the same sum.
    EXPECT_EQ(ask<hero::CPassHero>(oddry, kelda), 0);
    EXPECT_EQ(pointsOf(oddry), std::vector<int>(5));
    EXPECT_EQ(pointsOf(kelda), sum);

    // At level 30, a hero can be cultivated 29 * baseColor times. Two of these times are left.
    Hero& hero = ownHero(player, kelda);
    hero.xiulianTimes = static_cast<int16_t>(29 * hero.baseColor - 2);
    // For a baseColor of 4 the limit is 116 and the hero stands at 114. Three more would make 117
    // and are refused, while two reach the limit exactly.
    EXPECT_EQ(ask<hero::CRequestXiulian>(kelda, 2, 3), 732);
    EXPECT_EQ(ask<hero::CRequestXiulian>(kelda, 2, 2), 0);
}

TEST_F(HeroesTest, ACopyIsAStepOfEvolutionAndTheFifthEvolutionIsTheLast) {
    Player& player = enter("veteran");
    const int key = giveHero(player, Oddry).heroKey;
    const struct {
        // steps: copies for the next evolution; colors: how far the hero's colour has risen
        int evolution, steps, colors;
    } cases[] = {{0, 1, 0}, {1, 2, 1}, {2, 4, 1}, {3, 8, 1}, {4, 8, 2}};
    // The rows continue one hero's career, so their order matters. It takes 1 + 2 + 4 + 8 + 8 = 23
    // copies to reach the fifth evolution, and the colour rises from 4 to 5 and then to 6 on the
    // way.
    for (const auto& each : cases) {
        EXPECT_EQ(colorOf(ownHero(player, key)), 4 + each.colors) << each.evolution;
        const Stats before = statsOf(player, ownHero(player, key));
        Stats halfway = before;
        for (int step = 1; step <= each.steps; ++step) {
            const Hero& hero = ownHero(player, key);
            EXPECT_EQ(hero.evolution, each.evolution);
            EXPECT_EQ(hero.evoProgress, step - 1);
            // Overwritten at each step, so after the loop it holds the stats just before the last
            // copy.
            halfway = statsOf(player, hero);
            EXPECT_EQ(ask<hero::CUpgradeHero>(key, giveHero(player, Oddry).heroKey), 0);
        }
        // With a single copy there is no state between two evolutions to measure.
        if (each.steps == 1) continue;
        const Stats after = statsOf(player, ownHero(player, key));
        // All copies but the last bring about half of what the evolution gains in army, and the
        // last one brings the rest. The tolerance of one point per step leaves room for rounding.
        EXPECT_NEAR(halfway.army - before.army, (after.army - before.army) / 2, each.steps);
    }
    EXPECT_EQ(ask<hero::CUpgradeHero>(key, giveHero(player, Oddry).heroKey), 731);
}

TEST_F(HeroesTest, EachStatAddsToThePower) {
    const Stats plain{100, 100, 100, 100, 100};
    // Pointers to members let one loop raise each stat by itself, from 100 to 110, and compare the
    // score with that of the unchanged stats.
    for (double Stats::*const stat :
         {&Stats::army, &Stats::attack, &Stats::defence, &Stats::wisdom, &Stats::speed}) {
        Stats better = plain;
        better.*stat += 10;
        EXPECT_GT(better.score(), plain.score());
    }
}

TEST_F(HeroesTest, AnotherHeroTakesOverThePlaceWithItsEquipment) {
    Player& player = enter("veteran");
    const int oddry = giveHero(player, Oddry).heroKey;
    std::vector<Troop> expected(player.role.troops.begin(), player.role.troops.end());
    // Stops the test here, because the next line reads the fifth element.
    ASSERT_EQ(expected.size(), 5u);
    // Only the hero of the last place changes. The weapon belongs to the place, so the expected
    // weaponKey stays.
    expected[4].heroKey = static_cast<int16_t>(oddry);
    EXPECT_EQ(ask<hero::CSwitchHero>(5, oddry), 0);
    const std::vector<Troop> troop(player.role.troops.begin(), player.role.troops.end());
    for (size_t place = 0; place < 5; ++place) {
        EXPECT_EQ(troop[place].heroKey, expected[place].heroKey);
        EXPECT_EQ(troop[place].weaponKey, expected[place].weaponKey);
    }
}

TEST_F(HeroesTest, ACaptainAndItsMatesAreChosenWithTheirPlaces) {
    Player& player = enter("veteran");
    // Pairs each hero with its weapon, so a comparison shows both the order of the heroes and
    // whether the equipment moved with them.
    const auto troop = [&] {
        std::vector<std::pair<int, int>> places;  // the keys of each hero and its weapon
        for (const Troop& place : player.role.troops)
            places.emplace_back(place.heroKey, place.weaponKey);
        return places;
    };
    const auto former = troop();
    ASSERT_EQ(former.size(), 5u);
    using Places = std::vector<std::pair<int, int>>;

    // A hero who already serves moves to the front with its own weapon, and the others close up in
    // their old order.
    EXPECT_EQ(ask<hero::CAddCaptain>(former[2].first), 0);
    EXPECT_EQ(troop(), (Places{former[2], former[0], former[1], former[3], former[4]}));
    // The mark must move along with the place, or the former captain would keep it.
    EXPECT_EQ(player.role.troops.front().isCaptain, 1);
    EXPECT_EQ(player.role.troops.back().isCaptain, 0);

    using Keys = std::list<int32_t>;
    // The list replaces all mates in the given order. The captain stays, and whoever is not named
    // leaves the troop.
    EXPECT_EQ(ask<hero::CAddMember>(Keys{former[4].first, former[0].first}), 0);
    EXPECT_EQ(troop(), (Places{former[2], former[4], former[0]}));
    EXPECT_NE(ask<hero::CAddMember>(Keys{former[4].first, former[4].first}), 0);

    constexpr int Stranger = 9301;
    const int stranger = giveHero(player, Stranger).heroKey;
    // A hero from outside takes the captain's place together with its weapon, and the former
    // captain leaves the troop.
    EXPECT_EQ(ask<hero::CAddCaptain>(stranger), 0);
    EXPECT_EQ(troop(), (Places{{stranger, former[2].second}, former[4], former[0]}));
    // Four mates and the captain make a full troop of five. The former captain, former[2], is free
    // to be one of the mates now.
    EXPECT_EQ(ask<hero::CAddMember>(
                  Keys{former[0].first, former[1].first, former[2].first, former[3].first}),
              0);
    EXPECT_EQ(player.role.troops.size(), 5u);
    // Five mates would make six heroes with the captain.
    EXPECT_EQ(ask<hero::CAddMember>(Keys{former[0].first, former[1].first, former[2].first,
                                         former[3].first, former[4].first}),
              refusal::Impossible);
}

TEST_F(HeroesTest, AHeroServesOnceInATroop) {
    Player& player = enter("veteran");
    player.role.level = 100;  // allows several vice heroes
    const std::vector<Troop> troop(player.role.troops.begin(), player.role.troops.end());
    using Keys = std::list<int32_t>;
    const int first = troop[0].heroKey, second = troop[1].heroKey;
    const int vice = giveHero(player, 9301).heroKey;
    // Orders the same two heroes to the same places each time, so only the vice heroes decide
    // about the answer.
    const auto set = [&](const Keys& vices) {
        hero::CSetTroopList order;
        order.places = {1, 2};
        order.heroKeys = {first, second};
        order.viceKeys = vices;
        return request(order);
    };
    EXPECT_EQ(set({vice, second}), refusal::Impossible);
    EXPECT_EQ(set({vice, vice}), refusal::Impossible);
    // A single vice hero is allowed, as the next line shows, so here it is the serving hero that
    // is refused and not the number.
    EXPECT_EQ(set({second}), refusal::Impossible);
    EXPECT_EQ(set({vice}), 0);
    EXPECT_EQ(player.role.troops.front().viceHeroKeys, Keys{vice});
}

TEST_F(HeroesTest, AHeroGetsTheEquipmentOfTheChosenPlace) {
    Player& player = enter("veteran");
    const std::vector<Troop> former(player.role.troops.begin(), player.role.troops.end());
    hero::CSetTroopList order;
    // The numbers name former places, counted from 1, whose equipment each hero takes over. The
    // first hero gets that of former[2], the second that of former[0], and 0 leaves the third with
    // nothing.
    order.places = {3, 1, 0};
    order.heroKeys = {former[0].heroKey, former[1].heroKey, former[2].heroKey};
    request(order);
    const std::vector<Troop> troop(player.role.troops.begin(), player.role.troops.end());
    ASSERT_EQ(troop.size(), 3u);
    // The order of the heroes follows heroKeys and does not depend on the chosen places.
    for (size_t place = 0; place < 3; ++place)
        EXPECT_EQ(troop[place].heroKey, former[place].heroKey);
    EXPECT_EQ(troop[0].weaponKey, former[2].weaponKey);
    EXPECT_EQ(troop[1].weaponKey, former[0].weaponKey);
    EXPECT_EQ(troop[2].weaponKey, 0);
}

TEST_F(HeroesTest, ANewcomersFirstDrawCanJoinTheTroop) {
    Player& player = enter("newcomer");
    // ASSERT, because without a successful draw there is no reply for the next line to read.
    ASSERT_EQ(ask<hero::CSelectHero>(2), 0);
    EXPECT_EQ(ask<hero::CAddTroop>(received<hero::SSelectHero>().at(0).heroKey), 0);
    EXPECT_EQ(player.role.troops.size(), 2u);
}

TEST_F(HeroesTest, FiveCopperDrawsADayAreFree) {
    Player& player = enter("veteran");
    const int gold = player.role.yuanbao;
    // The code counts 1, 2, 3, 4, 5 and stays at 5 for the sixth draw. Only that one costs gold,
    // 10 in all. The six steps of an hour must not pass midnight, or the count would start again.
    for (int draw = 1; draw <= 6; ++draw) {
        ask<hero::CSelectHero>(3);
        EXPECT_EQ(received<hero::SSelectHero>().at(0).code, std::min(draw, 5));
        world.advanceTo(world.now() + World::Hour);
    }
    EXPECT_EQ(player.role.yuanbao, gold - 10);
    // On the next day the count is back at 1 and the gold does not change.
    world.advanceTo(world.now() + World::Day);
    ask<hero::CSelectHero>(3);
    EXPECT_EQ(received<hero::SSelectHero>().at(0).code, 1);
    EXPECT_EQ(player.role.yuanbao, gold - 10);
}

}  // namespace
}  // namespace server
