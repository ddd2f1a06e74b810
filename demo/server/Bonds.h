// The bonuses that a hero gets from its bonds with other heroes and with items, and from its
// passive skills.
#pragma once

#include "demo/server/Stats.h"

namespace server {

// Returns the bonuses to each stat in per cent, from the hero's bonds and passive skills. `place`
// is the hero's place in the troop.
Stats bonusOf(Player& player, const Hero& hero, const Troop& place);

}  // namespace server
