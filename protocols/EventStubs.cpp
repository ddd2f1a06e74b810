/*
 * Passes one `known` flag to setStubs() for each list of event messages, so they change together.
 * A new list needs its own call here.
 */
#include "protocols/CampWar.h"
#include "protocols/Explore.h"
#include "protocols/RaidBoss.h"
#include "protocols/Stubs.h"
#include "protocols/Task.h"
#include "protocols/Turntable.h"

using namespace dravel::gsp;

void ProtocolDef::setEventMessages(bool known) {
    setStubs(task::Messages{}, known);
    setStubs(play::turntable::Messages{}, known);
    setStubs(play::raidboss::Messages{}, known);
    setStubs(play::explore::Messages{}, known);
    setStubs(campwar::msg::Messages{}, known);
}
