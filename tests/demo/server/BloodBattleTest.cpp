#include <algorithm>

#include "protocols/Fight.h"
#include "tests/demo/ServerTest.h"

namespace server {
namespace {

using namespace fight::msg;

class BloodBattleTest : public ServerTest {
protected:
    // Fights, and returns the army with which the player's side began.
    int fight(int difficulty) {
        CBeginBloodFight challenge;
        challenge.opponent = static_cast<uint8_t>(difficulty);
        request(challenge);
        int army = 0;
        const auto script = received<SSendBattleScript>().at(0);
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
    const int army = fight(2);
    const auto offer = received<SEnterBloodEffect>().at(0);
    EXPECT_EQ(offer.rewardStars, 6);
    EXPECT_EQ(offer.boosts.at(Army), 6);
    EXPECT_EQ(offer.boosts.at(Attack), 3);
    const auto attack = boost(Attack);
    EXPECT_FLOAT_EQ(attack.attackBonus, 0.03F);
    EXPECT_EQ(attack.armyBonus, 0);

    EXPECT_EQ(fight(1), army) << "only the attack is stronger";
    EXPECT_FLOAT_EQ(boost(Army).armyBonus, 0.03F);
    EXPECT_NEAR(fight(1), army * 1.03, 5);
}

TEST_F(BloodBattleTest, TheRankingBeginsWithTheMostVictoriesAndThenTheHighestLevel) {
    enter("veteran");
    request(CGetBloodRankList());
    std::vector<std::pair<int, int>> rows;
    for (const auto& role : received<SSendBloodRankList>().at(0).roles)
        rows.emplace_back(role.value, role.level);
    EXPECT_GT(rows.size(), 30u);
    EXPECT_TRUE(std::is_sorted(rows.rbegin(), rows.rend()));
}

}  // namespace
}  // namespace server
