// Reads and scrolls the game's windows.
#pragma once

#include "app/PlayedGame.h"

namespace app::windows {

std::vector<PlayedGame::Window> visible();
std::optional<std::string> property(const std::string& window, const std::string& name);
void scrollIntoView(const std::string& window);
std::string obstacle(const std::string& window);
// Scrolls the list at this point, upwards if `notches` is above 0.
void turnWheel(float notches, float x, float y);

// Reports visible texts that still show a placeholder such as "$parameter1$", and words that
// a line break divides in a read-only rich edit box.
void reportFlawsOfTexts();
// Whether the last frame lacked a picture that was still loading.
bool lackPictures();
void waitForPictures();

}  // namespace app::windows
