#pragma once

#include <functional>
#include <string>

#include "demo/server/Player.h"

namespace dravel::gsp {
struct CCreateRole;
struct CEnterWorld;
}  // namespace dravel::gsp

namespace server {

// An account that has logged in, by whatever way its messages travel. It chooses or creates a role
// and enters the world with it. The role stays online until this is destroyed, or until another
// client enters with the same role, which ends this one's connection.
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
    void leave();                               // the world; its role is offline then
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

// Tells its client all about the role, which then enters the world anew.
void sendRole(Player& player);

}  // namespace server
