#pragma once

#include <cstdint>
#include <set>

namespace server {

// A player's friends, and the points that their help has brought: player.state<Friendships>().
struct Friendships {
    std::set<int64_t> friends;  // role ids
    int points = 0;
};

}  // namespace server
