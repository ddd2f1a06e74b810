#pragma once

#include <vector>

#include "protocols/Handlers.h"

// Handlers for the server's messages about recruiting and cultivating heroes, and about the hero
// catalogue.
std::vector<dravel::gsp::MessageBinding> BindHeroMessages();
