#pragma once

#include <vector>

#include "protocols/Handlers.h"

class CMainRoleDataManager;

// Binds the messages by which the server keeps the role's data current, for as long as the result
// lives. When a handler fires an event for the last time, the data has changed. A dialog may bind
// the same message, for example to open itself: its handler runs after the data has changed.
std::vector<dravel::gsp::MessageBinding> BindRoleMessages(CMainRoleDataManager& data);
