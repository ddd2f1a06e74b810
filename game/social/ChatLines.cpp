#include "game/social/ChatLines.h"

#include <algorithm>

#include "game/home/shared/Texts.h"
#include "GUI/include/elements/RichEditbox.h"

namespace {

// A line feed would let a player write a line under another's name.
std::wstring InOneLine(std::wstring text) {
    const auto isControl = [](wchar_t letter) { return letter < L' '; };
    std::replace_if(text.begin(), text.end(), isControl, L' ');
    return text;
}

}  // namespace

void AppendChatLine(GUI::RichEditbox* box, const dravel::gsp::msg::ChatMsg& line,
                    const ChatColours& colours) {
    AppendRun(box, InOneLine(line.name), colours.name);
    AppendRun(box, ":");
    AppendRun(box, InOneLine(line.text), colours.text);
    box->AppendBreak();
}
