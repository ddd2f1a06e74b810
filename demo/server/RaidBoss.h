#pragma once

namespace server {

class Player;

// Marks the raid boss when a new one waits. Rules that take stamina call it.
void refreshRaidBossNews(Player& player);

}  // namespace server
