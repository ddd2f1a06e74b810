#pragma once

#include <vector>

#include "protocols/Handlers.h"

class CMainRoleDataManager;

// Lets the server's messages keep the role's data current, for as long as the bindings live. Each
// changes the data first and then fires its event. A dialog that needs a message itself, to show
// what is no data or to open, binds it too: it is told after the data has changed.
std::vector<dravel::gsp::MessageBinding> BindRoleMessages(CMainRoleDataManager& data);
