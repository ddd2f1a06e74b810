// The preparation of a battle: the formation, and in the campaign the choice of a helper.
#pragma once

#include "demo/server/Fight.h"

namespace server {

// The player's troop, with the chosen helper if the player has put it into a slot.
Side sideWithHelper(Player& player);
// A mercenary for Side::reserves, other than the one who is offered as a helper.
Fighter reserveOf(const Player& player);
// Rewards the player for a victory with a helper. Returns the friendship points to show: 0 without
// a helper, or if the helper was a mercenary.
int rewardHelp(Player& player);

}  // namespace server
