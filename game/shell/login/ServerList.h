#pragma once

#include <string>
#include <vector>

#include "game/shell/CNetConnection.h"

// A game server that the player can choose.
struct ServerUnit {
    std::wstring name;
    std::string host;
    std::string secondHost;  // another address of the same server; may be empty
    int port = 0;            // the first port
    int portCount = 0;       // how many ports follow one another from there; 0 counts as 1

    KNRP::CNetConnection::Server AtFirstPort() const { return {name, host, std::to_string(port)}; }
};

// The servers of the game's list, the newest first; none when it cannot be read.
std::vector<ServerUnit> ReadServerList();

// Returns null when no server has that name.
const ServerUnit* GetServerUnitByName(const std::vector<ServerUnit>& servers,
                                      const std::wstring& name);
