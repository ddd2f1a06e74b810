// Letters to a player, who need not be online. Rivals read none.
#pragma once

#include "demo/server/Player.h"
#include "demo/server/Refusal.h"

namespace server {

constexpr size_t LongestPlayerText = 266;  // of a letter, as of a line of chat

enum class MailAction : int8_t { None, Reply, ToLadder };

// The message is written "title@text". A full box takes no more: false.
bool sendMail(Player& to, int message, Parameters parameters = {},
              MailAction action = MailAction::None, int64_t senderId = 0);

}  // namespace server
