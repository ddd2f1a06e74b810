#pragma once

#include "game/shell/CSingleton.h"

namespace aio {
class Protocol;
}

// Holds a fight request back until the player has confirmed his formation. Before a battle of the
// campaign he also chooses a helper. Main thread only.
//
//     static stage::CFightStageBattle request;
//     request.battleId = id;
//     CBattlePrepare::NewInstance().setProtocol(request);
class CBattlePrepare : public CSingleton<CBattlePrepare> {
public:
    // Asks the server for the helpers before a battle of the campaign, and for the formation before
    // any other. The request is not copied: it must live until it is sent, so callers keep it in a
    // static variable.
    void setProtocol(const aio::Protocol& request);
    void setProtocol(const aio::Protocol&&) = delete;

    void sendSnd();  // sends the request with its present values; can be called again

private:
    static inline const aio::Protocol* proto = nullptr;
};
