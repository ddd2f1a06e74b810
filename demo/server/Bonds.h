// The bonuses that a hero gets from its bonds with other heroes and with things, and from its
// passive skills.
#pragma once

#include "demo/server/Stats.h"

namespace server {

// The bonus to each stat in per cent, from the bonds that are met and from the passive skills.
Stats bonusOf(Player& player, const Hero& hero, const Troop& place);

}  // namespace server
