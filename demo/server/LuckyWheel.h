#pragma once

namespace server {

class Player;

// Leads to the best wheel that the role's VIP level has opened since it had the former one, if any.
void offerNewWheels(Player& player, int formerVipLevel);

}  // namespace server
