/*
 * Checks the roles that the server prepares for the demo's accounts. One test walks through the
 * players in the world and resolves the keys of their troops to heroes and equipment; the other
 * enters as each account and reads the role from the recorded reply.
 */
#include "config/attr.h"
#include "tests/demo/ServerTest.h"

namespace server {
namespace {

using AccountsTest = ServerTest;

TEST_F(AccountsTest, EachPreparedRoleAndRivalHasAFullTroopWithItsEquipment) {
    // Called for its effect: asking for an account's roles brings its prepared players into the
    // world.
    for (const char* account : {"veteran", "captain", "novice", "master"}) rolesOf(world, account);
    for (Player& player : world.players()) {
        const RoleDetail& role = player.role;
        std::set<int> heroes;
        std::set<int> things;
        for (const Troop& place : role.troops) {
            heroes.insert(findHero(player, place.heroKey)->heroId);
            for (const int key : {place.weaponKey, place.armourKey, place.horseKey}) {
                const Item* const thing = findItem(player, item::BagTypes::Equipment, key);
                EXPECT_TRUE(thing) << role.roleId;
                things.insert(key);
            }
            EXPECT_GT(place.battleValue, 0) << role.roleId;
        }
        const size_t places = attr::GetclevelconfigTableInstance().getRecorder(role.level).canzhan;
        // Sets drop repeats, so a hero or thing used twice makes them too small. Three places need
        // 3 heroes and 9 things.
        EXPECT_EQ(heroes.size(), places) << role.roleId;
        EXPECT_EQ(things.size(), 3 * places) << role.roleId;
    }
}

TEST_F(AccountsTest, AVeteranHasSomethingToSpendAndOnlyTheMasterIsAGameMaster) {
    for (const char* account : {"veteran", "captain", "master"}) {
        // enter() keeps older messages, so at(0) would otherwise return the previous account's
        // role.
        messages.clear();
        enter(account);
        const RoleDetail role = received<SEnterWorld>().at(0).role;
        for (const int64_t balance : {role.money, int64_t{role.yuanbao}, int64_t{role.soul},
                                      int64_t{role.tili}, int64_t{role.huoli}})
            EXPECT_GT(balance, 0) << account;
        EXPECT_EQ(role.shieldState == ShieldStates::GameMaster, account == std::string("master"));
    }
}

}  // namespace
}  // namespace server
