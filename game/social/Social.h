// These functions connect the screens for friends, mail and chat with the game.
#pragma once

#include <vector>

#include "protocols/Handlers.h"

// Binds the messages that these screens need even while they are closed, such as new mail.
std::vector<dravel::gsp::MessageBinding> BindSocialMessages();

// Clears the lists of chat, friends, invitations, mail and notices.
void ForgetSocialLists();

// Offers the keyboard's return key to these screens; true when one takes it.
bool OfferReturnKey();
