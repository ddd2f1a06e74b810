#pragma once

namespace server {

class Player;

// Opens the Lantern House on the player's screen, with every companion who has joined the role in
// her first costume.
void openHouseInCostume(Player& player);

}  // namespace server
