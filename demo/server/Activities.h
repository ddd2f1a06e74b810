#pragma once

#include "demo/server/Player.h"

namespace server {

// Marks the activities that have something to claim. Call this after a change that can make a
// reward available.
void refreshActivityNews(Player& player);

// Lets the client open the activities, at the page of the month card.
void showMonthCard(Player& player);

}  // namespace server
