#pragma once

namespace server {

class Player;

void markFreeDraws(Player& player);
// Leads to the best wheel that the role's VIP level has opened since the last offer, if any.
void offerNewWheels(Player& player);

}  // namespace server
