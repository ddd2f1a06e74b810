// Letters to a player, who need not be online. Rivals read none.
#pragma once

#include "demo/server/Player.h"
#include "demo/server/Refusal.h"
#include "protocols/Msg.h"

namespace server {

constexpr size_t LongestPlayerText = 266;  // characters of a letter or a line of chat

// The record of the message contains "title@text". Returns false when the box is full.
bool sendMail(Player& to, int message, Parameters parameters = {},
              int8_t action = msg::MailActions::None, int64_t senderId = 0);

}  // namespace server
