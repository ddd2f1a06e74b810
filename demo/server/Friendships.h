#pragma once

#include <cstdint>
#include <set>

#include "demo/server/Player.h"

namespace server {

// A player's friends and friendship points; kept in player.state<Friendships>(). Victories with a
// helper earn the points.
struct Friendships {
    std::set<int64_t> friends;  // role ids
    int points = 0;
};

inline bool areFriends(Player& player, int64_t roleId) {
    return player.state<Friendships>().friends.count(roleId) > 0;
}

}  // namespace server
