#pragma once

#include <vector>

#include "protocols/Handlers.h"

// Plays an effect when an item has been enhanced, recast or trained, even if the dialog has been
// closed.
std::vector<dravel::gsp::MessageBinding> BindEquipmentMessages();
