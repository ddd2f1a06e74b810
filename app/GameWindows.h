// Reads and scrolls the game's windows for PlayedGame.
#pragma once

#include "app/PlayedGame.h"

namespace app::windows {

std::vector<PlayedGame::Window> visible();
std::optional<std::string> property(const std::string& window, const std::string& name);
void scrollIntoView(const std::string& window);
std::string obstacle(const std::string& window);
// Scrolls the list at this point.
void turnWheel(float notches, float x, float y);

// Reports words that wrap in the middle, and texts that lack a value.
void reportFlawsOfTexts();
// Whether the last frame lacked a picture that was still loading.
bool lackPictures();
void waitForPictures();

}  // namespace app::windows
