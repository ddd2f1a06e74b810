#pragma once

#include <cstdint>

#include "protocols/Msg.h"

namespace GUI {
class RichEditbox;
}

struct ChatColours {
    uint32_t name;
    uint32_t text;
};

// "name:text" and a break, as plain text. It shows after the box's Refresh().
void AppendChatLine(GUI::RichEditbox* box, const dravel::gsp::msg::ChatMsg& line,
                    const ChatColours& colours);
