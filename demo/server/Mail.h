// Sends letters to players, whether they are online or not. Rivals, whom the server plays, get
// none.
#pragma once

#include "demo/server/Player.h"
#include "demo/server/Refusal.h"
#include "protocols/Msg.h"

namespace server {

constexpr size_t LongestPlayerText = 266;  // characters of a letter or a line of chat

// The text of `message` in the message table has the form "title@text". Returns false when the box
// is full.
bool sendMail(Player& to, int message, Parameters parameters = {},
              int8_t action = msg::MailActions::None, int64_t senderId = 0);

}  // namespace server
