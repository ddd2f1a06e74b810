#pragma once

#include "demo/server/Player.h"

namespace server {

// Marks the activities that have something to claim. Rules that bring one nearer call it.
void refreshActivityNews(Player& player);

// Opens the activities at the month card.
void showMonthCard(Player& player);

}  // namespace server
