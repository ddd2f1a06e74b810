#include "demo/server/Bonds.h"

#include <gmock/gmock.h>

#include "tests/demo/ServerTest.h"

namespace server {
namespace {

using BondsTest = ServerTest;

TEST_F(BondsTest, TheFurtherAHerosCampTheFewerOfItsBondsCount) {
    Player& player = enter("new");
    const struct {
        int camp;
        std::vector<double> percents;  // army, attack, defence and wisdom
    } cases[] = {{1, {22, 28, 12, 10}},
                 {2, {22, 10, 12, 10}},
                 {3, {10, 10, 12, 10}},
                 {5, {10, 10, 0, 10}},
                 {6, {10, 10, 0, 0}}};
    for (const auto& [camp, percents] : cases) {
        const auto give = [&player, ofCamp = 100 * camp](int id) {
            return giveItem(player, id + ofCamp).itemKey;
        };
        const int neighbour = camp % 2 ? 9108 : 8908;
        const Hero hero = *findHero(player, give(9008));
        Troop place;
        for (const int comrade : {9001, 9002, 9003, neighbour})
            place.viceHeroKeys.push_back(give(comrade));
        place.weaponKey = static_cast<int16_t>(give(4007));
        place.horseKey = static_cast<int16_t>(give(4009));
        place.skillKeys = {give(5022)};
        const Stats bonus = bonusOf(player, hero, place);
        EXPECT_EQ((std::vector{bonus.army, bonus.attack, bonus.defence, bonus.wisdom}), percents)
            << camp;
    }
}

}  // namespace
}  // namespace server
