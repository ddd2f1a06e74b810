// Finds the windows that a play script means, and lists windows for the text of a failure.
#pragma once

#include <string>
#include <vector>

#include "app/PlayedGame.h"

namespace app {

using Windows = std::vector<PlayedGame::Window>;

// Whether the pattern fits the whole text. * stands for anything; line breaks and runs of blanks
// count as one blank.
bool matches(const std::string& pattern, const std::string& text);

Windows named(const Windows& windows, const std::string& name);
Windows showing(const Windows& windows, const std::string& text);
Windows floatingTips(const Windows& windows);
// The windows of that name whose row shows the text. The row of a window is its highest ancestor
// that contains no other window of that name. It never reaches beyond a scrolled list.
Windows namedInRow(const Windows& windows, const std::string& name, const std::string& text);

// For the text of a failure. listDialogs() returns names, such as: login, news. listTexts() returns
// quoted texts, such as: "Gold", "20".
std::string listDialogs(const Windows& windows);
std::string listTexts(const Windows& windows);

}  // namespace app
