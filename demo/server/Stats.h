// The battle stats of heroes, computed from the tables.
#pragma once

#include "demo/server/Player.h"

namespace server {

struct Stats {
    double army = 0;
    double attack = 0;
    double defence = 0;
    double wisdom = 0;
    double speed = 0;

    int score() const;
    void add(const Stats& other, double times = 1);
};

int levelOf(const Player& player, const Hero& hero);  // including its extra levels
int colorOf(const Hero& hero);                        // rises with evolution
// How many steps the hero's next evolution takes in all. Each step uses up a copy of the hero.
int evolutionSteps(const Hero& hero);
Stats statsOf(const Player& player, const Hero& hero);
// The stats of the place's hero, with equipment, vice heroes, bonds and passive skills.
Stats statsOf(Player& player, const Troop& place);
int powerOf(const Player& player);  // the sum of the troop's battle values

}  // namespace server
