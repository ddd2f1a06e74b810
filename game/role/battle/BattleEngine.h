#pragma once

#include "engine/core/EngineBase.h"

// The engine that draws the battle and makes its effects. When it has no renderer or no effect
// manager, the battle leaves out what these would draw.
Vendrake::EngineBase& GetBattleEngine();

// Makes GetBattleEngine() return this engine, for example one that records what is drawn. With
// null, it returns the game's engine again.
void SetBattleEngine(Vendrake::EngineBase* engine);
