#pragma once

#include <functional>
#include <string>

#include "demo/server/Player.h"

namespace dravel::gsp {
struct CCreateRole;
struct CEnterWorld;
}  // namespace dravel::gsp

namespace server {

// A logged-in account, independent of how its messages are transported. It chooses or creates a
// role and enters the world with it. The role stays online until this client leaves, enters with
// another role or is destroyed, or until another client enters with the same role; that also ends
// this client's connection.
class Client {
public:
    using Send = std::function<void(const aio::Protocol&)>;

    Client(
        World& world, std::string account, Send send, std::function<void()> disconnect = [] {});
    ~Client() { leave(); }
    Client(const Client&) = delete;
    Client& operator=(const Client&) = delete;

    void receive(const aio::Protocol& request);
    void send(const aio::Protocol& message) const { send_(message); }
    void leave();                               // leaves the world, so that the role is offline
    Player* player() const { return player_; }  // null outside the world

private:
    void answer(const aio::Protocol& request);
    void sendRoles() const;
    void create(const CCreateRole& request) const;
    void enter(const CEnterWorld& request);

    World& world_;
    const std::string account_;
    const Send send_;
    const std::function<void()> disconnect_;
    Player* player_ = nullptr;
};

// Sends the whole role to its client, and then runs Rules::entered, which sends more.
void sendRole(Player& player);

}  // namespace server
