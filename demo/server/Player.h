#pragma once

#include <string>

#include "demo/server/States.h"
#include "protocols/RoleRecords.h"

namespace server {

using namespace dravel::gsp;

class Client;
class World;

// A role, whether somebody plays it now or not. It stays where it is for as long as the world
// lives.
class Player : public States {
public:
    // What it begins with; see Accounts.h.
    enum Kind { Newcomer, Veteran, Master, Rival };

    Player(World& home, std::string owner, Kind start)
        : world(home), account(std::move(owner)), kind(start) {}
    Player(const Player&) = delete;
    Player& operator=(const Player&) = delete;

    bool isOnline() const { return client_ != nullptr; }
    void send(const aio::Protocol& message) const;  // is lost while it is not online

    World& world;
    const std::string account;  // a rival has none
    const Kind kind;
    uint32_t lastRequest = 0;  // that was answered, by its type
    RoleDetail role;           // changed through Goods.h, which tells the client

private:
    friend class Client;

    Client* client_ = nullptr;
};

}  // namespace server
