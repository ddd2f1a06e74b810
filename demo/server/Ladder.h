#pragma once

namespace server {

class Player;

int ladderRankOf(Player& player);

}  // namespace server
