// The parts of the social screens that are needed while none of them is open.
#pragma once

#include <vector>

#include "protocols/Handlers.h"

// Handles the messages that fill the lists of these screens or open one of them.
std::vector<dravel::gsp::MessageBinding> BindSocialMessages();

// Clears a role's chat, friends, mail and notices before another role enters.
void ForgetSocialLists();

// Offers the keyboard's return key to these screens; true when one has used it.
bool OfferReturnKey();
