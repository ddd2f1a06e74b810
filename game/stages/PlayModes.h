// What the screens of the play modes do alike.
#pragma once

#include <cstdint>
#include <string>

namespace GUI {
class Image;
class ItemCell;
class Window;
}  // namespace GUI

constexpr int EmptyRankingMessage = 446;

void ShowRules(int message);     // in the notice dialog
void WatchRole(int64_t roleId);  // the server's answer opens the view of that player

// For a button that turns the page: the page's name stands below the button's picture.
std::wstring PageButtonText(int nameMessage);

void ShowPicture(GUI::Window* window, const GUI::Image* image);
void ShowFramedHead(GUI::ItemCell* cell, int headId, int color);
