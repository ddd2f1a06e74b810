#pragma once

#include <string>
#include <vector>

#include "GUI/include/String.h"

namespace GUI {
class Window;
}

// With these functions, markup in a text appears as ordinary characters. Use them for names and
// words of other players.

// Sets the whole text of a window. Does nothing when the window is null.
void SetPlainText(GUI::Window* window, const GUI::String& text);

// Escapes a part of a window's text. Other parts may have tags, such as "[colour='FFFF0000']".
std::wstring EscapeTags(const std::wstring& text);
std::vector<std::wstring> EscapeTags(std::vector<std::wstring> texts);

// Escapes a text that is put into the markup of a rich edit box.
std::wstring EscapeMarkup(const std::wstring& text);
// Returns the markup for a run of text. The colour is ARGB in hexadecimal digits; without one, the
// text is white. Without a font, it has the font of the box.
std::wstring RichText(const std::wstring& text, const std::wstring& colour = {},
                      const std::wstring& font = {});
