// The preparation of a battle: the formation, and in the campaign the choice of a helper.
#pragma once

#include "demo/server/Fight.h"

namespace server {

// The troop, and the helper if the last formation has given it a slot.
Side sideWithHelper(Player& player);
// A hired sword, which is a fighter of the computer, but not the one that is offered as a helper.
Fighter reserveOf(const Player& player);
// Rewards the player for a victory with a helper. Returns the friendship points to show; 0 without
// a helper, or when it was a hired sword.
int rewardHelp(Player& player);

}  // namespace server
