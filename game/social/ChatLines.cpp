#include "game/social/ChatLines.h"

#include <algorithm>

#include "game/home/shared/Texts.h"
#include "GUI/include/elements/RichEditbox.h"

namespace {

// Replaces control characters by blanks. With a line feed, a player could write a line that seems
// to come from somebody else.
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
