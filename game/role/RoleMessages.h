#pragma once

#include <vector>

#include "protocols/Handlers.h"

class CMainRoleDataManager;

// Binds the messages by which the server keeps the role's data current, for as long as the result
// lives. A handler may fire the same event several times; by the last time, it has changed all
// data. A dialog may bind the same message, for example to open itself: its handler runs after the
// data has changed.
std::vector<dravel::gsp::MessageBinding> BindRoleMessages(CMainRoleDataManager& data);
