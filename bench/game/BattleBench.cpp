// Measures battles of twelve fighters: their start, and frames in which one attack after another
// hits all six fighters of a side.
#include <benchmark/benchmark.h>

#include "bench/game/LongestFrame.h"
#include "config/item.h"
#include "engine/effects/EffectManager.h"
#include "game/role/battle/BattleEngine.h"
#include "game/role/battle/CBattleManager.h"
#include "game/shell/CGameApplication.h"
#include "platform/GlState.h"

namespace {

constexpr int GreatEmber = 5126;

CBattleManager::Script Storms() {
    CBattleManager::Script script;
    for (uint8_t position = 1; position <= Position::Last; ++position)
        script.fighters[position] = {position, 1'000'000, 0, 9101 + position % 6 * 100, 0x40};
    for (int turn = 0; turn < 60; ++turn) {
        const auto attacker = uint8_t(turn % 2 ? 1 : Position::Opposing);
        auto& attack = script.demos1.emplace_back();
        attack = {attacker, 0, GreatEmber, turn / 2 + 1, {}};
        for (int i = 0; i < 6; ++i)
            attack.targets.push_back(
                {uint8_t(Position::FirstOfSide(turn % 2 == 0) + i), -12345, 0});
    }
    return script;
}

// Runs the game's frames until the fighters have entered the battle and its files are loaded.
// Returns false if that takes more than MostFrames.
bool LetFightersEnter(Screens& game) {
    constexpr int MostFrames = 1000;
    const CBattleManager& battle = *CBattleManager::GetInstance();
    bool haveBegun = false;
    for (int frame = 0; frame < MostFrames; ++frame) {
        game.Frames();
        haveBegun |= battle.IsEntering();
        if (haveBegun && !battle.IsEntering() && !battle.IsLoading()) return true;
    }
    return false;
}

// Measures the battle's part of a frame, without the time to fill pixels.
void battleFrame(benchmark::State& state) {
    constexpr int FrameTime = 22;
    Screens game;
    game.Enter();
    CBattleManager& battle = *CBattleManager::GetInstance();
    int now = 0;
    for (auto _ : state) {
        if (GetGameApplication()->GetGameState() != CGameApplication::StateBattle) {
            state.PauseTiming();
            game.Receive(Storms());
            if (!LetFightersEnter(game)) {
                state.SkipWithError("no fighter enters");
                break;
            }
            now = battle.GetTime();
            state.ResumeTiming();
        }
        GetBattleEngine().GetEffectManager()->OnTick();
        battle.Run(now += FrameTime, FrameTime);
        battle.Draw(now);
        platform::gl::drawHeld();
        state.PauseTiming();
        glFinish();
        state.ResumeTiming();
    }
}
BENCHMARK(battleFrame)->Iterations(1000)->Unit(benchmark::kMillisecond);

// Returns a battle in which each of the twelve fighters uses its hero's own skill. The pictures of
// the player's heroes are shown before their skills.
CBattleManager::Script EverySkill() {
    CBattleManager::Script script = Storms();
    script.demos1.clear();
    for (const auto& [position, fighter] : script.fighters) {
        const auto& hero =
            dravel::gsp::item::GetcheroconfigTableInstance().getRecorder(fighter.heroId);
        const bool isPlayers = position < Position::Opposing;
        script.demos1.push_back({fighter.pos,
                                 isPlayers,
                                 int16_t(hero.bindskill),
                                 1,
                                 {{uint8_t(Position::FirstOfSide(!isPlayers)), -12345, 0}}});
    }
    return script;
}

// Measures the first frames of a battle, in which its fighters enter, and the longest of these
// frames.
void battleStart(benchmark::State& state) {
    constexpr int FramesToFirstAttack = 160;
    Screens game;
    game.Enter();
    double longest = 0;
    for (auto _ : state) {
        const double first = millisecondsOf([&] {
            dravel::gsp::callHandlers(EverySkill());
            game.Frames();
        });
        longest = std::max({longest, first, longestFrame(game, FramesToFirstAttack)});
    }
    state.counters["longest frame"] = longest;
}
BENCHMARK(battleStart)->Iterations(10)->Unit(benchmark::kMillisecond);

}  // namespace
