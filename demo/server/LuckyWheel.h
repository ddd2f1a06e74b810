#pragma once

namespace server {

class Player;

void markFreeDraws(Player& player);
// Offers the wheels with a free draw that the role's VIP level has opened since the last call. The
// game then shows the best of them.
void offerNewWheels(Player& player);

}  // namespace server
