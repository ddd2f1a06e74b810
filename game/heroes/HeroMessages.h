#pragma once

#include <vector>

#include "protocols/Handlers.h"

// Handles the messages about heroes that need no open dialog, such as draws, summons and the
// catalogue.
std::vector<dravel::gsp::MessageBinding> BindHeroMessages();
