#pragma once

namespace server {

class Player;

int bestBloodBattleOf(Player& player);  // the most battles that it has won in one day

}  // namespace server
