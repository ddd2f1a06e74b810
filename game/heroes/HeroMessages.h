#pragma once

#include <vector>

#include "protocols/Handlers.h"

// What the server says of heroes that needs no open dialog: draws, summons and the catalogue.
std::vector<dravel::gsp::MessageBinding> BindHeroMessages();
