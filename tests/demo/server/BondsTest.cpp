/*
 * Checks what the bonds of a hero add to its four stats, given its comrades, weapon, mount and
 * book. A helper hands these to the player and puts them in a troop of its own, which goes
 * straight to `bonusOf`. The player keeps everything from earlier calls, so the tests also show
 * that only what stands in that troop counts.
 */
#include "demo/server/Bonds.h"

#include <gmock/gmock.h>

#include "tests/demo/ServerTest.h"

namespace server {
namespace {

class BondsTest : public ServerTest {
protected:
    using Percents = std::vector<double>;  // army, attack, defence and wisdom

    // Gives the player these comrades and items. Returns how much the bonds of `hero` add when it
    // has them. An id of 0 stands for no item.
    static Percents bonusWith(Player& player, const Hero& hero, const std::vector<int>& comrades,
                              int weapon, int mount, int book) {
        // The troop refers to heroes and items by the keys they get when given, not by their ids.
        // It stays local and is not added to the player's troops.
        Troop place;
        for (const int id : comrades) place.viceHeroKeys.push_back(giveHero(player, id).heroKey);
        if (weapon) place.weaponKey = static_cast<int16_t>(giveItem(player, weapon).itemKey);
        if (mount) place.horseKey = static_cast<int16_t>(giveItem(player, mount).itemKey);
        if (book) place.skillKeys = {giveItem(player, book).itemKey};
        const Stats bonus = bonusOf(player, hero, place);
        return {bonus.army, bonus.attack, bonus.defence, bonus.wisdom};
    }
};

TEST_F(BondsTest, EachBondRaisesItsOwnStat) {
    Player& player = enter("new");
    // A copy, because the calls below give the player more heroes and a reference into the list
    // might not survive that.
    const Hero tamsel = player.role.heroes.front();
    const auto percents = [&](const std::vector<int>& comrades, int weapon, int mount, int book) {
        return bonusWith(player, tamsel, comrades, weapon, mount, book);
    };
    EXPECT_EQ(percents({}, 0, 0, 0), (Percents{0, 0, 0, 0}));
    EXPECT_EQ(percents({9107}, 0, 0, 0), (Percents{0, 0, 0, 0})) << "it takes 9101 too";
    EXPECT_EQ(percents({9107, 9101}, 0, 0, 0), (Percents{0, 18, 0, 0}));
    EXPECT_EQ(percents({9108, 9206}, 0, 0, 0), (Percents{12, 0, 12, 0}));
    // The three items together raise three stats by 10 each, without any comrade.
    EXPECT_EQ(percents({}, 4107, 4109, 5126), (Percents{10, 10, 0, 10}));
}

TEST_F(BondsTest, TheFurtherAHerosCampTheFewerOfItsBondsCount) {
    Player& player = enter("new");
    // Read down the columns: attack drops to 10 at camp 2, army to 10 at camp 3, defence to 0 at
    // camp 5 and wisdom to 0 at camp 6.
    const struct {
        int camp;
        Percents percents;
    } cases[] = {{1, {22, 28, 12, 10}},
                 {2, {22, 10, 12, 10}},
                 {3, {10, 10, 12, 10}},
                 {5, {10, 10, 0, 10}},
                 {6, {10, 10, 0, 0}}};
    for (const auto& [camp, percents] : cases) {
        const int own = 100 * camp;
        // Camps are paired as 1 and 2, 3 and 4, 5 and 6. Camp 1 gives 100 + 9108 = 9208, a hero of
        // camp 2, and camp 2 gives 200 + 8908 = 9108, one of camp 1.
        const int neighbour = own + (camp % 2 ? 9108 : 8908);
        const Hero hero = giveHero(player, own + 9008);
        EXPECT_EQ(bonusWith(player, hero, {own + 9001, own + 9002, own + 9003, neighbour},
                            own + 4007, own + 4009, own + 5022),
                  percents)
            << camp;
    }
}

}  // namespace
}  // namespace server
