#pragma once

#include <cstdint>

namespace server {

// The player whose invite code a role has entered; kept in player.state<Invitation>(). The settings
// page shows this player's id.
struct Invitation {
    int64_t inviterId = 0;  // 0 for nobody
};

}  // namespace server
