#pragma once

#include <vector>

#include "protocols/Handlers.h"

class CMainRoleDataManager;

// Binds messages with which the server updates the role's data, for as long as the result lives. A
// dialog may bind the same messages: its handlers run after the data has changed.
std::vector<dravel::gsp::MessageBinding> BindRoleMessages(CMainRoleDataManager& data);
