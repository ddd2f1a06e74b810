#pragma once

#include <functional>
#include <string>

#include "demo/server/Player.h"

namespace dravel::gsp {
struct CCreateRole;
struct CEnterWorld;
}  // namespace dravel::gsp

namespace server {

// The server's side of a connection to a logged-in account. receive() handles the client's
// requests, and `send` transports the messages to the client. The client enters the world with one
// of the account's roles. When another client enters with the same role, this one leaves the world
// and is disconnected.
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
