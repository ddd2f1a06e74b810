#pragma once

namespace server {

class Player;

// Tells the client whether a boss waits, so that it can show a mark. Rules that take stamina call
// this.
void sendRaidBossStatus(Player& player);

}  // namespace server
