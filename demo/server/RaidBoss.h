#pragma once

namespace server {

class Player;

// Tells the client whether a boss waits, so that it can show a mark. Call this after taking
// stamina, which can bring the next boss.
void sendRaidBossStatus(Player& player);

}  // namespace server
