#pragma once

#include <vector>

#include "protocols/Handlers.h"

class CMainRoleDataManager;

// Binds the messages by which the server keeps the role's data current, for as long as the result
// lives. A dialog may bind the same messages: its handlers run after the data has changed.
std::vector<dravel::gsp::MessageBinding> BindRoleMessages(CMainRoleDataManager& data);
