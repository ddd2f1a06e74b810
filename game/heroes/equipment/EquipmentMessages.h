#pragma once

#include <vector>

#include "protocols/Handlers.h"

// The effects that tell of an enhancing, a recast or a training, whether its dialog is open or not.
std::vector<dravel::gsp::MessageBinding> BindEquipmentMessages();
