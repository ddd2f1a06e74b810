// What comes before a battle: the formation, and in the campaign the choice of a helper.
#pragma once

#include "demo/server/Fight.h"

namespace server {

// The troop, and the helper if the last formation has given it a slot.
Side sideWithHelper(Player& player);
Fighter reserveOf(const Player& player);  // a hired sword, and not the one on offer
// After a victory. Answers the friendship points, or 0 when no other player is to be thanked.
int rewardHelp(Player& player);

}  // namespace server
