// The game's user interface, as PlayedGame tells of it.
#pragma once

#include "app/PlayedGame.h"

namespace app::windows {

std::vector<PlayedGame::Window> visible();
std::optional<std::string> property(const std::string& window, const std::string& name);
void scrollIntoView(const std::string& window);
std::string obstacle(const std::string& window);
// Scrolls the list at this point.
void turnWheel(float notches, float x, float y);

// Reports broken words, and texts that lack a value.
void reportFlawsOfTexts();
// Whether the last frame lacked a picture that was still on its way.
bool lackPictures();
void waitForPictures();

}  // namespace app::windows
