// What the social screens need while none of them is open.
#pragma once

#include <vector>

#include "protocols/Handlers.h"

// The messages that fill their lists or open one of them.
std::vector<dravel::gsp::MessageBinding> BindSocialMessages();

// Leaves nothing of a role's chat, friends, mail and notices for the next one.
void ForgetSocialLists();

// The keyboard's return key; true when a screen has taken it.
bool OfferReturnKey();
