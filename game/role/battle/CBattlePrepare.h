#pragma once

#include "game/shell/CSingleton.h"

namespace aio {
class Protocol;
}

// Holds a fight request back until the player has chosen a helper and confirmed the formation.
// Main thread only.
//
//     static stage::CFightStageBattle request;
//     request.battleId = id;
//     CBattlePrepare::NewInstance().setProtocol(request);
class CBattlePrepare : public CSingleton<CBattlePrepare> {
public:
    // Asks for the helpers before a battle of the campaign, for the formation before any other. The
    // request is not copied: it must live until it is sent, so callers keep theirs in a static.
    void setProtocol(const aio::Protocol& request);
    void setProtocol(const aio::Protocol&&) = delete;

    void sendSnd();  // the kept request as it is now, if there is one; it stays kept

private:
    static inline const aio::Protocol* proto = nullptr;
};
