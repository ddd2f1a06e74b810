#pragma once

#include <string>
#include <vector>

// Returns a text from the table of messages, with its parameters, for a floating tip. Parameters
// may be names and words of other players, so any markup in them is shown as text.
std::wstring GetTipText(int message, const std::vector<std::wstring>& parameters);
