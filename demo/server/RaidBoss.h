#pragma once

namespace server {

class Player;

// Tells whether a boss waits, which the client marks. Rules that take stamina call it.
void sendRaidBossStatus(Player& player);

}  // namespace server
