// How the manager starts a script: it makes the fighters, queues the attacks and loads the files
// that they need.
#include "game/role/battle/CBattleManager.h"

#include <algorithm>

#include "game/role/battle/CBattler.h"
#include "game/shell/CGameApplication.h"
#include "game/shell/CSoundManager.h"

using namespace dravel::gsp;

namespace {

constexpr int NeverSkipped = 255;
constexpr int OpponentsAreHeroes = 1;  // a bit of the battle's kind

}  // namespace

// On the login screens, a script is ignored.
void CBattleManager::OnScript(const Script& script) {
    if (GetGameApplication()->GetGameState() != CGameApplication::StateLogin) Play(script, false);
}

void CBattleManager::Replay() {
    if (m_hasScript) Play(m_script, true);
}

void CBattleManager::Play(const Script& script, bool isReplay) {
    if (!isReplay && m_isRefused && m_isRefused()) return m_eventScript.Bingo();
    EndBattle();
    m_script = script;
    m_hasScript = true;
    m_skipCountdown = script.skipSeconds == NeverSkipped ? -1 : script.skipSeconds * 1000;
    if (isReplay) m_skipCountdown = 0;
    m_doFactionsCount = script.battleKind != fight::BattleType::Campaign;

    BeginBattle();
    AddFighters();
    QueueDemos();
    ListFiles();
    GetGameApplication()->SetGameState(CGameApplication::StateBattle);
    ShowWhenReady();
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
            demo.withCG = wave == 0 && record.flag == fight::BattleDemo::OpensWithPicture;
            for (const auto& target : record.targets)
                demo.targets.push_back({target.pos, target.value, target.flag});
        }
        ++wave;
    }
}

// Lists the files that all attacks share, then those of each attack in turn.
void CBattleManager::ListFiles() {
    SSkillFiles& ofEachHit = m_files.emplace_back();
    ofEachHit.effects.emplace_back(CBattler::BloodEffect);
    for (int digit = 0; digit <= 9; ++digit)
        ofEachHit.effects.push_back(CNumberEffect::DigitEffect(digit));
    for (const auto& wave : m_waves)
        for (const SDemo& demo : wave)
            if (const CBattler* const attacker = GetBattler(demo.attacker))
                m_files.push_back(GetSkillFiles(demo.skillId, demo.withCG, attacker->GetHeroId()));
}

// Loads the files of one more skill in each frame, after the fighters' pictures, so that no attack
// has to wait for a file.
void CBattleManager::HoldNextFiles() {
    if (m_files.empty() || CPictureManager::GetPictureManagerPtr()->IsLoading()) return;
    for (bool isAnyNew = false; !isAnyNew && !m_files.empty(); m_files.pop_front()) {
        for (const std::wstring& name : m_files.front().effects) {
            const auto [effect, isNew] = m_held.try_emplace(name);
            if (!isNew) continue;
            isAnyNew = true;
            effect->second.Load(name, true);
            effect->second.Hold();
        }
        CSoundManager* const sounds = CSoundManager::GetInstance();
        const std::string& sound = m_files.front().sound;
        if (sounds && !sound.empty()) sounds->PreloadEffect(sound);
    }
}

bool CBattleManager::IsLoading() const {
    return !m_files.empty() || CPictureManager::GetPictureManagerPtr()->IsLoading() ||
           std::any_of(m_held.begin(), m_held.end(),
                       [](const auto& effect) { return effect.second.IsLoading(); });
}
