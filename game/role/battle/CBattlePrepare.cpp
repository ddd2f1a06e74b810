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

// The game still waits for the reply that led here. From now on it waits for the battle instead.
void CBattlePrepare::sendSnd() {
    if (proto && SendToServer(*proto))
        GetGameApplication()->GoOnWaiting(static_cast<int16_t>(fight::msg::SSendBattleScript::TYPE),
                                          5);
}
