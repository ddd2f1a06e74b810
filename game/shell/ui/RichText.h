#pragma once

#include <string>
#include <vector>

#include "GUI/include/String.h"

namespace GUI {
class Window;
}

// What goes through here shows as it is, whatever markup it holds, such as the names and words of
// other players.

// All that the window shows. Does nothing where a layout lacks it.
void SetPlainText(GUI::Window* window, const GUI::String& text);

// Into a text that any window shows, with tags such as "[colour='FFFF0000']" around it.
std::wstring EscapeTags(const std::wstring& text);
std::vector<std::wstring> EscapeTags(std::vector<std::wstring> texts);

// Into the markup of rich edit boxes.
std::wstring EscapeMarkup(const std::wstring& text);
// A run of text. The colour is ARGB in hex digits, if any.
std::wstring RichText(const std::wstring& text, const std::wstring& colour = {},
                      const std::wstring& font = {});
