// Letters to a player, who need not be online. Rivals read none.
#pragma once

#include "demo/server/Player.h"
#include "demo/server/Refusal.h"
#include "protocols/Msg.h"

namespace server {

constexpr size_t LongestPlayerText = 266;  // of a letter, as of a line of chat

// The message is written "title@text". A full box takes no more: false.
bool sendMail(Player& to, int message, Parameters parameters = {},
              int8_t action = msg::MailActions::None, int64_t senderId = 0);

}  // namespace server
