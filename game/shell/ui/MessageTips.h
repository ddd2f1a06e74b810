#pragma once

#include <string>
#include <vector>

// A text of the table of messages, filled in for a floating tip. Its parameters may be the words of
// other players: they show as they are, whatever markup they hold.
std::wstring GetTipText(int message, const std::vector<std::wstring>& parameters);
