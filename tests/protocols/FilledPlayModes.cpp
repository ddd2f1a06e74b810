/*
 * Appends the messages of the play modes to the list that messageKinds() builds. WireTest.cpp
 * compares that list with the registered types, so a module left out of both lists makes a test
 * fail there.
 */
#include "protocols/CampWar.h"
#include "protocols/Chips.h"
#include "protocols/Explore.h"
#include "protocols/Fight.h"
#include "protocols/Form.h"
#include "protocols/Helper.h"
#include "protocols/Play.h"
#include "protocols/RaidBoss.h"
#include "protocols/Task.h"
#include "protocols/Turntable.h"
#include "tests/protocols/MessageKinds.h"

namespace dravel::gsp {

void addPlayModes(Kinds& kinds) {
    addAll(kinds, fight::msg::Messages{}, task::Messages{}, play::Messages{},
           play::turntable::Messages{}, play::raidboss::Messages{}, play::explore::Messages{},
           gm::Messages{}, helper::msg::Messages{}, form::msg::Messages{}, chips::msg::Messages{},
           campwar::msg::Messages{});
}

}  // namespace dravel::gsp
