#include "game/role/battle/CBattlePrepare.h"

#include <typeinfo>

#include "game/shell/CGameApplication.h"
#include "game/shell/CNetConnection.h"
#include "protocols/Fight.h"
#include "protocols/Form.h"
#include "protocols/Helper.h"
#include "protocols/Stage.h"

using namespace dravel::gsp;

void CBattlePrepare::setProtocol(const aio::Protocol& request) {
    proto = &request;
    if (typeid(request) == typeid(stage::CFightStageBattle))
        SendAndWait<helper::msg::SHelpers>(helper::msg::CHelpers());
    else
        SendToServer(form::msg::CGetForm());
}

// Called while the server's answer to the new formation is handled. The wait for that answer ends
// after the handler, so a wait for the battle replaces it here.
void CBattlePrepare::sendSnd() {
    if (proto && SendToServer(*proto))
        GetGameApplication()->GoOnWaiting(static_cast<int16_t>(fight::msg::SSendBattleScript::TYPE),
                                          5);
}
