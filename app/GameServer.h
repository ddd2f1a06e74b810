// The demo's game server, as the program beside it needs it.
#pragma once

#include <string>

namespace app {

// Keeps the server running, which may serve other programs too: it ends with its last client, and
// this is one.
class GameServer {
public:
    // Throws std::runtime_error when it cannot be started.
    explicit GameServer(const std::string& program);
    ~GameServer();
    GameServer(const GameServer&) = delete;
    GameServer& operator=(const GameServer&) = delete;

private:
    int connection_ = -1;
};

}  // namespace app
