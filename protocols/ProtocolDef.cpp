/*
 * Passes one flag to all four group functions, so registering and removing cover the same groups.
 */
#include "protocols/ProtocolDef.h"

void ProtocolDef::setAll(bool known) {
    setRoleMessages(known);
    setBattleMessages(known);
    setSocialMessages(known);
    setEventMessages(known);
}
