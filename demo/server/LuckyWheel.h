#pragma once

namespace server {

class Player;

void markFreeDraws(Player& player);
// Offers the wheels that the role's VIP level has opened since the last offer. The game then shows
// the best of them.
void offerNewWheels(Player& player);

}  // namespace server
