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

// Appends "name:text" and a line break, as plain text. To show the line, call the box's Refresh().
void AppendChatLine(GUI::RichEditbox* box, const dravel::gsp::msg::ChatMsg& line,
                    const ChatColours& colours);
