#pragma once

#include <vector>

#include "protocols/Handlers.h"

// Handlers that play an effect when the player has enhanced or recast equipment, or trained a
// skill.
std::vector<dravel::gsp::MessageBinding> BindEquipmentMessages();
