/*
 * Passes one `known` flag to setStubs() for the hero, fight and stage lists, so they change
 * together.
 */
#include "protocols/Fight.h"
#include "protocols/Heroes.h"
#include "protocols/Stage.h"
#include "protocols/Stubs.h"

using namespace dravel::gsp;

void ProtocolDef::setBattleMessages(bool known) {
    setStubs(hero::Messages{}, known);
    setStubs(fight::msg::Messages{}, known);
    setStubs(stage::Messages{}, known);
}
