#pragma once

#include <string>

// The markup of rich edit boxes. What goes through here shows as it is, whatever markup it holds,
// such as the words of other players.

std::wstring EscapeMarkup(const std::wstring& text);
// A run of text. The colour is ARGB in hex digits, if any.
std::wstring RichText(const std::wstring& text, const std::wstring& colour = {},
                      const std::wstring& font = {});
