/*
 * Tests a series of fights in which each victory earns points and a choice of boost, and a defeat
 * blocks further fights until a revival. The fixture fights and picks boosts, and the tests read
 * the remaining messages of the same request afterwards. Days are passed by moving the world's
 * clock, which pays for the rank and renews the revivals.
 */
#include <gmock/gmock.h>

#include <algorithm>

#include "protocols/Fight.h"
#include "tests/demo/ServerTest.h"

namespace server {
namespace {

using namespace fight::msg;

class BloodBattleTest : public ServerTest {
protected:
    // Fights an opponent of this difficulty. Returns the sum of `maxArmy` over the player's
    // fighters.
    int fight(int difficulty) {
        CBeginBloodFight challenge;
        challenge.opponent = static_cast<uint8_t>(difficulty);
        request(challenge);
        int army = 0;
        const auto script = received<SSendBattleScript>().at(0);
        // Positions up to 6 belong to the player's side and higher ones to the enemy. No request
        // follows, so callers can still read the result and the offered boosts from the record.
        for (const auto& [key, fighter] : script.fighters)
            if (fighter.pos <= 6) army += fighter.maxArmy;
        return army;
    }
    fight::BloodBaseInfo boost(int kind) {
        CAddBloodEffect choice;
        choice.kind = static_cast<uint8_t>(kind);
        request(choice);
        return received<SEnterBloodFight>().at(0).info;
    }
};

TEST_F(BloodBattleTest, EachBoostStrengthensItsOwnStatByThePointsOfTheVictory) {
    enum { Army = 1, Attack };
    enter("veteran");
    // Measured before any boost, this is the baseline for both later fights.
    const int army = fight(2);
    const auto offer = received<SEnterBloodEffect>().at(0);
    EXPECT_EQ(offer.rewardStars, 6);
    EXPECT_EQ(offer.boosts.at(Army), 6);
    EXPECT_EQ(offer.boosts.at(Attack), 3);
    const auto attack = boost(Attack);
    // The offer is in percent: the 3 offered for attack becomes a bonus of 0.03.
    EXPECT_FLOAT_EQ(attack.attackBonus, 0.03F);
    EXPECT_EQ(attack.armyBonus, 0);

    // An equal sum also shows that the opponent's difficulty does not influence the player's own
    // army.
    EXPECT_EQ(fight(1), army) << "only the attack is stronger";
    EXPECT_FLOAT_EQ(boost(Army).armyBonus, 0.03F);
    // The product is rarely a whole number, so the sum may differ by up to 5.
    EXPECT_NEAR(fight(1), army * 1.03, 5);
}

TEST_F(BloodBattleTest, AVictoryPaysByItsStarsAndTheHarderTheOpponentTheMoreFight) {
    const Player& player = enter("veteran");
    int victories = 0;
    for (const int difficulty : {3, 2, 1}) {
        request(CEnterBloodBattle());
        const auto page = received<SEnterBloodFight>().at(0);
        EXPECT_EQ(page.info.counter1, victories) << "the best day";
        EXPECT_EQ(page.info.counter2, victories++) << "this day";
        // The increment comes after the comparison, so each pass expects the victories before it:
        // 0, 1, 2.
        EXPECT_EQ((std::set{page.opponent1, page.opponent2, page.opponent3, uint8_t{0}}).size(),
                  4u);
        // -1 means that the troop has not fallen.
        EXPECT_EQ(page.reviveCounter, -1);

        const int64_t silver = player.role.money;
        fight(difficulty);
        const auto script = received<SSendBattleScript>().at(0);
        const int enemies = std::count_if(script.fighters.begin(), script.fighters.end(),
                                          [](const auto& one) { return one.second.pos > 6; });
        // The hardest opponent brings six fighters, the easiest four.
        EXPECT_EQ(enemies, 3 + difficulty);
        const int points = received<SEnterBloodEffect>().at(0).rewardStars;
        EXPECT_GE(points, difficulty);
        EXPECT_EQ(script.result.reward, points);
        EXPECT_EQ(script.result.money, 200 * points);
        EXPECT_EQ(player.role.money, silver + 200 * points);
        boost(1);
    }
}

TEST_F(BloodBattleTest, AFallenTroopIsRevivedOnceForNothingAndFiveTimesForGold) {
    Player& player = enter("veteran");
    // Cuts the troops down to the first, so that every fight below against the hardest opponent is
    // lost.
    player.role.troops.resize(1);  // a single hero loses
    for (int day = 1; day <= 2; ++day) {
        int revivals = 0;
        // The first revival is free, and from 10 gold on the price doubles up to 160.
        for (const int price : {0, 10, 20, 40, 80, 160}) {
            fight(3);
            // After a defeat the counter tells how many revivals have been used, 0 to 5 here, and
            // a revival sets it back to -1.
            EXPECT_EQ(received<SEnterBloodFight>().at(0).reviveCounter, revivals++);
            CBeginBloodFight challenge;
            // While the troop is down, even the easiest opponent can't be challenged.
            challenge.opponent = 1;
            EXPECT_EQ(request(challenge), refusal::Impossible);
            const int gold = player.role.yuanbao;
            EXPECT_EQ(request(CReliveBloodFight()), 0);
            EXPECT_EQ(received<SEnterBloodFight>().at(0).reviveCounter, -1);
            EXPECT_EQ(player.role.yuanbao, gold - price);
        }
        fight(3);
        EXPECT_EQ(request(CReliveBloodFight()), refusal::NoMoreToday);
        // The day ends with a fallen troop. The second pass shows that a new day lets it fight
        // again and starts with a free revival.
        world.advanceTo(world.now() + World::Day);
    }
}

TEST_F(BloodBattleTest, PointsOpenAwardsAndEachDayOfVictoriesPaysForTheRank) {
    constexpr int Silk = 3208, Pouch = 3007;
    const Player& player = enter("veteran");
    for (int day = 1; day <= 10; ++day) {
        // One victory a day over this opponent brings 6 points, which makes the 60 expected after
        // ten days.
        fight(2);
        request(CGetBloodRankList());
        const auto roles = received<SSendBloodRankList>().at(0).roles;
        const auto own = std::find_if(roles.begin(), roles.end(), [&](const auto& role) {
            return role.roleId == player.role.roleId;
        });
        ASSERT_NE(own, roles.end());
        const int rank = static_cast<int>(own - roles.begin()) + 1;
        // The amounts below are checked only for ranks beyond the tenth. At rank 31, for example,
        // the silver is 1000 * (51 - 31) = 20000.
        ASSERT_GT(rank, 10);
        // The pay arrives when the day turns, so both balances are copied just before.
        const auto before = std::pair(player.role.yuanbao, player.role.money);
        world.advanceTo(world.now() + World::Day);
        EXPECT_EQ(player.role.yuanbao, before.first + 60);
        EXPECT_EQ(player.role.money, before.second + 1000 * (51 - rank));
    }
    const int gold = player.role.yuanbao;
    world.advanceTo(world.now() + World::Day);
    EXPECT_EQ(player.role.yuanbao, gold) << "no victory on this day";

    request(CEnterBloodAward());
    auto awards = received<SEnterBloodAward>().at(0);
    EXPECT_EQ(awards.points, 60);
    EXPECT_THAT(awards.fixedAwards, testing::ElementsAre(1, 2, 3, 4));
    // Maps an award to how often the points allow it. One claim hands out all of them at once: the
    // 12 of award 1 arrive together, and its entry disappears.
    EXPECT_EQ(awards.repeatableAwards, (std::map<uint8_t, int32_t>{{1, 12}, {2, 7}, {3, 1}}));

    const auto expectOnce = [&](bool isRepeatable, int id, int item, int count) {
        CGetBloodAward claim;
        claim.repeatable = isRepeatable;
        claim.awardId = static_cast<uint8_t>(id);
        const int before = countItems(player, item);
        EXPECT_EQ(request(claim), 0);
        EXPECT_EQ(countItems(player, item), before + count);
        EXPECT_EQ(received<item::SShowAddItem>().at(0).items.at(0).itemNum, count);
        // Taken before the second claim, whose messages replace those of the first. The checks
        // after each call rely on this list.
        awards = received<SEnterBloodAward>().at(0);
        EXPECT_EQ(request(claim), refusal::Impossible);
        EXPECT_EQ(countItems(player, item), before + count);
    };
    expectOnce(false, 1, Silk, 1);
    EXPECT_THAT(awards.fixedAwards, testing::ElementsAre(2, 3, 4));
    expectOnce(true, 1, Pouch, 12);
    EXPECT_EQ(awards.repeatableAwards, (std::map<uint8_t, int32_t>{{2, 7}, {3, 1}}));
    EXPECT_EQ(awards.points, 60) << "awards do not spend them";
    CGetBloodAward tooDear;
    // Award 5 is not among the open ones, 1 to 4, so its claim must be refused.
    tooDear.awardId = 5;
    EXPECT_EQ(request(tooDear), refusal::Impossible);
}

TEST_F(BloodBattleTest, TheRankingBeginsWithTheMostVictoriesAndThenTheHighestLevel) {
    enter("veteran");
    request(CGetBloodRankList());
    const auto ranking = received<SSendBloodRankList>().at(0);
    std::vector<std::pair<int, int>> rows;
    for (const auto& role : ranking.roles) rows.emplace_back(role.value, role.level);
    EXPECT_GT(rows.size(), 30u);
    // Pairs compare by value first and by level on a tie. Ascending order from the back means
    // descending order from the front, and equal rows may follow each other.
    EXPECT_TRUE(std::is_sorted(rows.rbegin(), rows.rend()));
}

}  // namespace
}  // namespace server
