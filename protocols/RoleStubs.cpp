/*
 * Registers or removes four message lists, each through setStubs.
 */
#include "protocols/Attr.h"
#include "protocols/Exchange.h"
#include "protocols/Item.h"
#include "protocols/Role.h"
#include "protocols/Stubs.h"

using namespace dravel::gsp;

void ProtocolDef::setRoleMessages(bool known) {
    // This list sits directly in dravel::gsp, not in a module's namespace.
    setStubs(dravel::gsp::Messages{}, known);
    setStubs(attr::Messages{}, known);
    setStubs(item::Messages{}, known);
    setStubs(exchange::Messages{}, known);
}
