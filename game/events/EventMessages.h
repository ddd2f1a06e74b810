#pragma once

#include <vector>

#include "protocols/Handlers.h"

// Handles the messages about activities, rewards and shops that open a dialog, or that matter even
// while no dialog is open.
std::vector<dravel::gsp::MessageBinding> BindEventMessages();
