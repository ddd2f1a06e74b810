#pragma once

#include <memory>

#include "game/shell/IGame.h"

// The role, the battle and the screens, tied together for the shell.
std::unique_ptr<IGame> MakeGame();
