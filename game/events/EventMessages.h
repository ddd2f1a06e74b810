#pragma once

#include <vector>

#include "protocols/Handlers.h"

// The messages of activities, rewards and shops that need no open dialog, or open theirs.
std::vector<dravel::gsp::MessageBinding> BindEventMessages();
