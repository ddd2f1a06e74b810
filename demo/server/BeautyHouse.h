#pragma once

namespace server {

class Player;

// Dresses every companion who has joined the role in her first costume, and opens the Lantern House
// on the player's screen.
void openHouseInCostume(Player& player);

}  // namespace server
