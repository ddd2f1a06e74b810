/*
 * Registers or removes seven message lists, passing the same flag to setStubs for each.
 */
#include "protocols/Chips.h"
#include "protocols/Form.h"
#include "protocols/Friends.h"
#include "protocols/Helper.h"
#include "protocols/Msg.h"
#include "protocols/Play.h"
#include "protocols/Stubs.h"

using namespace dravel::gsp;

void ProtocolDef::setSocialMessages(bool known) {
    setStubs(msg::Messages{}, known);
    setStubs(friends::Messages{}, known);
    setStubs(play::Messages{}, known);
    // This list comes from Play.h too, so it has no include of its own.
    setStubs(gm::Messages{}, known);
    // A different list from msg::Messages above.
    setStubs(helper::msg::Messages{}, known);
    setStubs(form::msg::Messages{}, known);
    setStubs(chips::msg::Messages{}, known);
}
