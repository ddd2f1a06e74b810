// The accounts of the world, and what each role begins with.
//
// A new account has no role; the role that it creates starts at level 1 and sees the guide.
// "veteran" has a role with every feature open and enough goods to try each; "captain" has three
// such roles. "novice" has a role that is as far in the campaign as these, but has level 1 and so
// can lose. "master" is a game master with 300 heroes and 500 stacks of items, in the ninth chapter
// of the campaign. All guests share the account "guest". The server itself plays rivals of all
// camps and many levels, as opponents, helpers and friends.
#pragma once

#include <string>
#include <vector>

#include "demo/server/Player.h"

namespace server {

constexpr const char* GuestAccount = "guest";

std::vector<Player*> rolesOf(World& world, const std::string& account);
// Null when the name is empty or taken, or when the hero does not exist.
Player* createRole(World& world, const std::string& account, const std::wstring& name, int heroId);
void createRivals(World& world);

}  // namespace server
