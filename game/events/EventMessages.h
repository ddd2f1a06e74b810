#pragma once

#include <vector>

#include "protocols/Handlers.h"

// Handles messages about activities, timed tasks, achievements and shops. They open a dialog, or
// matter even while no dialog is open.
std::vector<dravel::gsp::MessageBinding> BindEventMessages();
