/*
 * Gives the battle the engine set by SetBattleEngine(), or else the game's own, which is looked up
 * once.
 */
#include "game/role/battle/BattleEngine.h"

#include "engine/IEngine.h"

namespace {

Vendrake::EngineBase* other = nullptr;

}  // namespace

Vendrake::EngineBase& GetBattleEngine() {
    static auto& game = dynamic_cast<Vendrake::EngineBase&>(*Vendrake::GetEngine());
    return other ? *other : game;
}

void SetBattleEngine(Vendrake::EngineBase* engine) {
    other = engine;
}
