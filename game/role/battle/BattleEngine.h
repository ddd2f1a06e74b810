#pragma once

#include "engine/core/EngineBase.h"

// The engine that draws the battle and makes its effects. When one of its managers is null, what
// that would draw is left out.
Vendrake::EngineBase& GetBattleEngine();

// Replaces the game's engine, for example by one that records what is drawn. Null restores it.
void SetBattleEngine(Vendrake::EngineBase* engine);
