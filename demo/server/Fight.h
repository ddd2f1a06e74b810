// The one way in which the server fights, for every play mode:
//
//     Battle battle{sideOf(player), npcWaves(record.battleID, level, 3, 4), BattleType::Campaign};
//     Outcome outcome = runBattle(battle, player.world.dice);
//     if (outcome.won) outcome.script.result.money = record.moneyreward;
//     player.send(outcome.script);
//
// In each round everybody strikes once, the fastest first. Reserves step in at a round's end. Who
// has not won after the last round has lost.
#pragma once

#include <map>
#include <vector>

#include "demo/server/Dice.h"
#include "demo/server/Stats.h"
#include "protocols/Fight.h"

namespace server {

struct Skill {
    int id = 0;
    int level = 1;
};

struct Fighter {
    int id = 0;  // of a hero or a battle NPC
    int color = 1;
    int grade = 0;  // evolutions
    Stats stats;
    std::vector<Skill> skills;  // its own first
    int armyLeft = 0;           // of one who comes wounded; 0: all
    int picture = 0;            // a record of cpiclink, in place of its own
};

constexpr int SlotCount = 6;  // 1 to 3 are the front row

struct Side {
    std::map<int, Fighter> slots;
    std::vector<Fighter> reserves;

    // Into that slot, or else the first free one, or else the reserve.
    void add(Fighter fighter, int slot = 0);
    void strengthen(double Stats::*stat, double share);  // everybody, the reserves too
};

// Where a player has placed the heroes: player.state<Formation>().
struct Formation {
    std::map<int32_t, int32_t> slots;  // to hero key
};

// Slots to hero keys for just the heroes of the troop; who has no place takes the first free one.
std::map<int32_t, int32_t> formationOf(Player& player);
Fighter fighterOf(Player& player, const Troop& place);
Side sideOf(Player& player);        // a rival's too; add() brings a helper
Fighter captainOf(Player& player);  // whom it lends as a helper

// Somewhat weaker than an equipped hero of that level; a boss is far stronger.
Fighter npcFighter(int npcId, int level);
// One to three waves of so many figures of the leader's kind. The leader comes with the last.
std::vector<Side> npcWaves(int leaderId, int level, int waves, int size);

using fight::BattleType;

struct Battle {
    Side own;
    std::vector<Side> waves;  // one to three; a later one fills the places that the first had
    uint8_t kind = BattleType::Plain;
    int number = 0;  // with the name, for the opening tip; 0: none
    std::wstring name = {};
    int skipSeconds = 0;  // 255: never
    int maxRounds = 30;
};

struct Outcome {
    bool won = false;
    int stars = 0;  // 3 without a loss, 2 with one, else 1; 0 for a defeat
    int rounds = 0;
    int64_t damage = 0;  // to the enemies
    // Its result has the rounds, below 0 for a defeat, and the stars; the rewards are the caller's.
    fight::msg::SSendBattleScript script;
};

// Refuses a battle in which a side has nobody on the field.
Outcome runBattle(const Battle& battle, Dice& dice);

}  // namespace server
