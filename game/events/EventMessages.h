#pragma once

#include <vector>

#include "protocols/Handlers.h"

// Handles the messages about activities, rewards and shops that need no open dialog or open one.
std::vector<dravel::gsp::MessageBinding> BindEventMessages();
