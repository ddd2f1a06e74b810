#pragma once

#include <memory>

#include "game/shell/IGame.h"

// Makes the game that the shell runs: the role, the battle and the screens.
std::unique_ptr<IGame> MakeGame();
