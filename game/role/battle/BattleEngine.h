#pragma once

#include "engine/core/EngineBase.h"

// What the battle draws with and takes its effects from. Parts of it that are null show nothing.
Vendrake::EngineBase& GetBattleEngine();

// Another one in place of the game's engine, such as one that records; null goes back.
void SetBattleEngine(Vendrake::EngineBase* engine);
