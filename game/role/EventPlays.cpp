/*
 * Looks up modes in the caller's list and requests new statuses for those that are due; the list
 * itself holds the record of what was asked.
 */
#include "game/role/EventPlays.h"

#include "game/role/CMainRoleDataManager.h"
#include "game/shell/CNetConnection.h"
#include "protocols/Play.h"

int StatusOfPlay(const std::vector<EventPlayInfo>& plays, int playId) {
    for (const EventPlayInfo& play : plays)
        if (play.playId == playId) return play.status;
    return -1;
}

void AskForDuePlays(std::vector<EventPlayInfo>& plays, int64_t serverTime) {
    const KNRP::CNetConnection* const connection = GetNetConnection();
    if (!connection || !connection->IsInWorld()) return;
    for (EventPlayInfo& play : plays) {
        if (play.status <= 0 || play.asked || play.time >= serverTime) continue;
        dravel::gsp::play::CPlayStatus request;
        request.playId = static_cast<int8_t>(play.playId);
        // Stores the result of sending, so a request that could not be sent is tried again on the
        // next call.
        play.asked = SendToServer(request);
    }
}
