#pragma once

#include <cstdint>

namespace server {

class Player;

// Tells the checklist of a request that was carried out: it may be one of the day's goals.
void countForChecklist(Player& player, uint32_t requestType);

}  // namespace server
