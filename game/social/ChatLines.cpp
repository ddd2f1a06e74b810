#include "game/social/ChatLines.h"

#include <algorithm>

#include "game/home/shared/Texts.h"
#include "GUI/include/elements/RichEditbox.h"

namespace {

// A line feed would let a player write a line under another's name.
std::wstring inOneLine(std::wstring text) {
    const auto isControl = [](wchar_t letter) { return letter < L' '; };
    std::replace_if(text.begin(), text.end(), isControl, L' ');
    return text;
}

}  // namespace

void AppendChatLine(GUI::RichEditbox* box, const dravel::gsp::msg::ChatMsg& line,
                    const ChatColours& colours) {
    // Dark letters would run into their border.
    const auto append = [box](const std::wstring& text, uint32_t colour) {
        box->AppendText(inOneLine(text), GUI::ColourRect(colour), colour == TextWhite);
    };
    append(line.name, colours.name);
    append(L":", TextWhite);
    append(line.text, colours.text);
    box->AppendBreak();
}
