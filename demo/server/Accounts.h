// Who lives in the world, and what each begins with.
//
// A new account has no role; the one that it creates is at level 1 and sees the guide. "veteran"
// has one for which every feature is open, with enough to try each; "captain" has three of that
// kind; "novice" has come as far at level 1, and can lose; "master" is a game master with 300
// heroes and 500 stacks of items, in the ninth chapter of the campaign. Whoever gives no
// account is a guest. Rivals are made up, of every camp and of many levels, so that no play mode
// lacks opponents, helpers or friends.
#pragma once

#include <string>
#include <vector>

#include "demo/server/Player.h"

namespace server {

constexpr const char* GuestAccount = "guest";

std::vector<Player*> rolesOf(World& world, const std::string& account);
// Null when the name is taken or none, or there is no such hero to begin with.
Player* createRole(World& world, const std::string& account, const std::wstring& name, int heroId);
void createRivals(World& world);

}  // namespace server
