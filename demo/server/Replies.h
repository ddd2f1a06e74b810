// What the server answers.
#pragma once

#include <string>

#include "demo/server/Roles.h"
#include "net/ServerSession.h"

// An account that has logged in.
struct Player {
    authc::ServerSession& session;
    Roles& roles;
    std::string account;
    Role* role = nullptr;  // that is in the world

    void send(const aio::Protocol& message) { session.send(message); }
};

void reply(Player& player, const aio::Protocol& request);
