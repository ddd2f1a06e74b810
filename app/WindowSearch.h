// Finds what a play script means among the visible windows, and words what is there instead.
#pragma once

#include <string>
#include <vector>

#include "app/PlayedGame.h"

namespace app {

using Windows = std::vector<PlayedGame::Window>;

// Whole, with * for anything. Line breaks and runs of blanks count as one blank.
bool matches(const std::string& pattern, const std::string& text);

Windows named(const Windows& windows, const std::string& name);
Windows showing(const Windows& windows, const std::string& text);
Windows floatingTips(const Windows& windows);
// The windows of that name in whose row one shows the text. A row reaches as far up the tree as it
// holds no other of that name, and never out of a scrolled list.
Windows namedInRow(const Windows& windows, const std::string& name, const std::string& text);

// For a failure: "login, news", and "\"Gold\", \"20\"".
std::string listDialogs(const Windows& windows);
std::string listTexts(const Windows& windows);

}  // namespace app
