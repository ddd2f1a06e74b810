// How the manager takes up a script: its fighters, its attacks, and all files that they will need.
#include "game/role/battle/CBattleManager.h"
#include "game/role/battle/CBattler.h"
#include "game/shell/CGameApplication.h"
#include "game/shell/CSoundManager.h"

namespace {

constexpr int NeverSkipped = 255;
constexpr int OpponentsAreHeroes = 1;  // a bit of the battle's kind
constexpr int KindWithoutFactions = 2;
constexpr int OpensWithPicture = 1;

}  // namespace

// One may still be on its way when the player logs out.
void CBattleManager::OnScript(const Script& script) {
    if (GetGameApplication()->GetGameState() != CGameApplication::GS_LOGIN) Play(script, false);
}

void CBattleManager::Replay() {
    if (m_hasScript) Play(m_script, true);
}

void CBattleManager::Play(const Script& script, bool isReplay) {
    m_eventScript.Bingo();
    if (m_isRefused && m_isRefused()) return;
    EndBattle();
    m_script = script;
    m_hasScript = true;
    m_skipCountdown = script.skipSeconds == NeverSkipped ? -1 : script.skipSeconds * 1000;
    if (isReplay) m_skipCountdown = 0;
    m_doFactionsCount = script.battleKind != KindWithoutFactions;

    AddFighters();
    QueueDemos();
    Preload();
    BeginBattle();
    GetGameApplication()->SetGameState(CGameApplication::GS_BATTLE);
}

void CBattleManager::AddFighters() {
    for (const auto& [key, fighter] : m_script.fighters) {
        if (fighter.pos == 0) continue;
        CBattler* const battler = AddBattler(fighter.pos);
        if (Position::IsOnField(fighter.pos)) AddStageBattler(battler);
        battler->Init(fighter, m_script.battleKind & OpponentsAreHeroes);
    }
    RefreshBattleLocation();
}

// Only an attack of the first wave can open with its hero's picture.
void CBattleManager::QueueDemos() {
    size_t wave = 0;
    for (const auto* records : {&m_script.demos1, &m_script.demos2, &m_script.demos3}) {
        for (const auto& record : *records) {
            SDemo& demo = m_waves[wave].emplace_back();
            demo.skillId = record.skillId;
            demo.attacker = record.attacker;
            demo.round = record.round;
            demo.withCG = wave == 0 && record.flag == OpensWithPicture;
            for (const auto& target : record.targets)
                demo.targets.push_back({target.pos, target.value, target.flag});
        }
        ++wave;
    }
}

// So that no frame of the battle waits for a file.
void CBattleManager::Preload() {
    const auto hold = [this](const std::wstring& name) {
        m_preloaded.try_emplace(name, name).first->second.Hold();
    };
    hold(CBattler::BloodEffect);
    for (int digit = 0; digit <= 9; ++digit) hold(CNumberEffect::DigitEffect(digit));

    CSoundManager* const sounds = CSoundManager::GetInstance();
    for (const auto& wave : m_waves) {
        for (const SDemo& demo : wave) {
            const CBattler* const attacker = GetBattler(demo.attacker);
            if (!attacker) continue;
            const SSkillFiles files =
                GetSkillFiles(demo.skillId, demo.withCG, attacker->GetHeroId());
            for (const std::wstring& effect : files.effects) hold(effect);
            if (sounds && !files.sound.empty()) sounds->PreloadEffect(files.sound);
        }
    }
}
