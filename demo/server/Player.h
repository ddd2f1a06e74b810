#pragma once

#include <string>

#include "demo/server/States.h"
#include "protocols/RoleRecords.h"

namespace server {

using namespace dravel::gsp;

class Client;
class World;

// A role, online or not. Its address stays the same for as long as the world exists.
class Player : public States {
public:
    // The kind decides with which heroes, items and progress the role starts. A rival is played by
    // the server.
    enum Kind { Newcomer, Veteran, Master, Rival };

    Player(World& home, std::string owner, Kind start)
        : world(home), account(std::move(owner)), kind(start) {}
    Player(const Player&) = delete;
    Player& operator=(const Player&) = delete;

    bool isOnline() const { return client_ != nullptr; }
    void send(const aio::Protocol& message) const;  // dropped while the role is offline

    World& world;
    const std::string account;  // empty for a rival
    const Kind kind;
    // The type of the last request that one of the Rules answered without refusing it.
    uint32_t lastRequest = 0;
    RoleDetail role;  // money and goods are changed through Goods.h, which tells the client

private:
    friend class Client;

    Client* client_ = nullptr;
};

}  // namespace server
