// Fights the battles of all play modes:
//
//     Battle battle{sideOf(player), npcWaves(record.battleID, level, 3, 4), BattleType::Campaign};
//     Outcome outcome = runBattle(battle, player.world.dice);
//     if (outcome.won) outcome.script.result.money = record.moneyreward;
//     player.send(outcome.script);
//
// In each round every fighter who still stands strikes once, the fastest first. Reserves step in at
// the end of a round. The player loses a battle that is undecided after its last round.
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
    int grade = 0;  // number of evolutions
    Stats stats;
    std::vector<Skill> skills;  // the fighter's own skill comes first
    int armyLeft = 0;           // what is left of its army when the battle begins; 0: all of it
    // The id of a record in the table cpiclink, whose picture replaces the fighter's own; 0: none.
    // Has no effect on a fighter that is drawn as a boss.
    int picture = 0;
};

constexpr int SlotCount = 6;  // 1 to 3 are the front row

struct Side {
    std::map<int, Fighter> slots;
    std::vector<Fighter> reserves;

    // Puts the fighter into this slot, or else into the first free one, or else into the reserve.
    void add(Fighter fighter, int slot = 0);
    // Raises a stat of all fighters, reserves too. A share of 0.1 adds 10 per cent; a negative
    // share lowers the stat.
    void strengthen(double Stats::*stat, double share);
};

// The slots in which a player has placed the heroes; kept in player.state<Formation>().
struct Formation {
    std::map<int32_t, int32_t> slots;  // from slot to hero key
};

// Returns the hero keys by slot, for heroes of the troop only. A hero without a slot gets the first
// free one, if there is any.
std::map<int32_t, int32_t> formationOf(Player& player);
Fighter fighterOf(Player& player, const Troop& place);
// Returns the troop in its formation. The fighters of a rival of a low level are weaker than those
// that fighterOf() and captainOf() return.
Side sideOf(Player& player);
Fighter captainOf(Player& player);  // the troop's captain, or else its first hero

// Creates a battle NPC, a fighter of the computer. A higher level makes it stronger. A boss gets a
// far larger army, and a stronger attack.
Fighter npcFighter(int npcId, int level);
// Returns one to three waves with up to `size` battle NPCs of the leader's kind in each. The leader
// is in the last wave.
std::vector<Side> npcWaves(int leaderId, int level, int waves, int size);

using fight::BattleType;

struct Battle {
    Side own;
    std::vector<Side> waves;  // one to three, which fight one after another
    uint8_t kind = BattleType::Plain;
    int number = 0;  // of the battle in its stage; the opening tip shows it with `name`; 0: no tip
    std::wstring name = {};
    int skipSeconds = 0;  // until the battle can be skipped; 255: only in a replay
    int maxRounds = 30;
};

struct Outcome {
    bool won = false;
    int stars = 0;  // 3 if nobody of the own side has fallen, 2 if one has, else 1; 0: a defeat
    int rounds = 0;
    int64_t damage = 0;  // to the enemies
    // Its result contains the stars and the number of rounds, negative after a defeat. The caller
    // adds the rewards.
    fight::msg::SSendBattleScript script;
};

// Refuses a battle in which a side has nobody on the field.
Outcome runBattle(const Battle& battle, Dice& dice);

}  // namespace server
