#pragma once

namespace server {

class Player;

// Dresses every companion who has joined the role in her first costume, and lets the client open
// the Lantern House.
void openHouseInCostume(Player& player);

}  // namespace server
