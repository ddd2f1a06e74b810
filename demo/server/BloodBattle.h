#pragma once

namespace server {

class Player;

int bestBloodBattleOf(Player& player);  // the most victories in one day

}  // namespace server
