#pragma once

#include "engine/core/EngineBase.h"

// The engine that draws the battle and makes its effects. When it has no renderer or no effect
// manager, the battle leaves out what these would draw.
Vendrake::EngineBase& GetBattleEngine();

// Replaces the game's engine, for example by one that records what is drawn. Null restores it.
void SetBattleEngine(Vendrake::EngineBase* engine);
