// What the company that a hero keeps, and the skills that it never has to use, add to its stats.
#pragma once

#include "demo/server/Stats.h"

namespace server {

// In percent, from the bonds that are met and from the passive skills.
Stats bonusOf(Player& player, const Hero& hero, const Troop& place);

}  // namespace server
