/*
 * Plays a battle as a chain of states that Run() advances once per frame. After the entry, the
 * attacks and replacements of a wave are taken one by one from the front of its list; the state
 * switches to CGPause and back when an attack opens with a picture. An empty list leads through
 * AfterWave and Regroup to the next wave, or through Ending to OnBattleEnd(). Draw() shows the
 * same state without advancing it, and a touch on the skip button goes straight to OnBattleEnd().
 */
#include "game/role/battle/CBattleManager.h"

#include <algorithm>

#include "game/role/battle/BattleParameters.h"
#include "game/role/battle/CBattler.h"
#include "game/shell/CGameApplication.h"
#include "game/shell/CNetConnection.h"
#include "game/shell/CSoundManager.h"
#include "game/shell/ui/CGameUImanager.h"
#include "game/shell/ui/CTexiaoDlg.h"
#include "game/shell/ui/MessageTips.h"
#include "GUI/include/System.h"
#include "GUI/include/Window.h"
#include "protocols/RaidBoss.h"

using namespace dravel::gsp;

namespace {

constexpr int BeforeEntryTime = 500;
constexpr int AfterEntryTime = 800;
constexpr int CGPauseTime = 1500;
constexpr int AfterWaveTime = 800;
constexpr int RegroupTime = 1000;
constexpr int EndingTime = 1500;  // after the last attack

constexpr int MostRounds = 30;
constexpr int OpeningMessage = 253;
constexpr int ReserveDelayParameter = 10213;

void RestoreSheet() {
    if (const CGameUImanager* ui = CGameUImanager::GetInstance())
        GUI::System::getSingleton().setGUISheet(ui->GetRootWindow());
}

void PlayMusic(EBackGroundMusic track) {
    if (CSoundManager* sounds = CSoundManager::GetInstance()) sounds->PlayBGMusic(track);
}

// The effect's dialog covers the whole screen at once, because the page bar lies where "Skip" was,
// and the player may tap a second time.
void ReturnToRaidBoss() {
    if (CGameUImanager::GetInstance())
        if (CTexiaoDlg* dialog = CTexiaoDlg::GetSingletonDialogAndShowIt()) {
            GUI::Window* const screen = dialog->GetWindow();
            screen->setSize({{1, 0}, {1, 0}});
            screen->EndCreateEffect();
            screen->setAlpha(1);  // the opening effect began with 0
            dialog->PlayTexiaoEffect(L"geffect/skill/zhanmochuxian/shandian3");
        }
    // Sent even if there is no dialog to cover the change of screens.
    SendToServer(play::raidboss::CMainView());
}

}  // namespace

CBattleManager::CBattleManager()
    : m_scripts(onMessage<Script>([this](const Script& script) { OnScript(script); })) {
    setBattleCount(1);
}

void CBattleManager::setBattleCount(int round) {
    m_round = round;
    m_roundText.SetText(L"回合:" + std::to_wstring(round) + L"/" + std::to_wstring(MostRounds));
}

// --- Beginning and end

void CBattleManager::BeginBattle() {
    RestoreSheet();
    LoadBackground(countryInd);
    m_skipButton.Init();
    m_skipButton.SetEnable(false);
    m_skipButton.SetPosition((GetScreenWidth() - 160) / 2, GetScreenHeight() - 70);
    // One flag for each side, so that the first replacement of every battle waits again.
    m_hasReplaced[0] = m_hasReplaced[1] = false;
    m_replaceDelay = 0;
    m_isTipPending = true;
    m_isShown = false;
    m_wave = 0;
    Enter(State::Begun);
}

void CBattleManager::EndBattle() {
    // The attacks go first, because their skills were given pointers to the fighters that are
    // removed next. m_script is kept for GetResult() and GetBattleKind().
    for (auto& wave : m_waves) wave.clear();
    RemoveAllBattler();
    m_files.clear();
    m_held.clear();
    FreeBackground();
    m_isCGPauseActive = false;
    setBattleCount(1);
    if (CGameUImanager* ui = CGameUImanager::GetInstance()) ui->EndBattleTip();
}

// The screen that led to the battle stays visible while the picture of the ground is being loaded.
void CBattleManager::ShowWhenReady() {
    // Run() asks in each frame; m_isShown makes the rest happen once per battle.
    if (m_isShown || IsGroundLoading()) return;
    m_isShown = true;
    // The keyboard would cover the battle.
    if (auto* ui = CGameUImanager::GetInstance()) ui->DetachIME();
    m_eventScript.Bingo();
}

void CBattleManager::OnBattleEnd() {
    // The event comes last, so that its listeners find the fighters gone and the game back in the
    // world. GetBattleKind() still works here because EndBattle() leaves the script alone.
    EndBattle();
    GetGameApplication()->SetGameState(CGameApplication::StateWorld);
    RestoreSheet();
    PlayMusic(MusicWorld);
    if (GetBattleKind() == fight::BattleType::RaidBoss)
        ReturnToRaidBoss();
    else
        m_eventResult.Bingo();
}

void CBattleManager::Touch(int x, int y) {
    if (!m_isShown) return;
    // While the button is visible but not yet enabled, a touch on it merely hides it.
    const bool isOffered = m_skipButton.IsVisible() && m_skipButton.IsEnabled();
    if (!isOffered || !m_skipButton.Contains(x, y))
        return m_skipButton.SetVisible(!m_skipButton.IsVisible());
    m_skipButton.Push();
    OnBattleEnd();
}

// --- The course of a battle

void CBattleManager::Enter(State state, int timer) {
    m_state = state;
    m_timer = timer;
    // Derived from the state here, so m_state should not be set anywhere else.
    m_isEntering = state == State::Entry;
}

// Returns whether the state's time is over.
bool CBattleManager::CountDown(int delta) {
    // A state entered without a time is over at its first countdown.
    m_timer = std::max(m_timer - delta, 0);
    return m_timer == 0;
}

void CBattleManager::Run(int now, int delta) {
    // Set before anything else, since motions that begin in this frame take it as their starting
    // time.
    m_now = now;
    ShowWhenReady();
    HoldNextFiles();
    if (m_skipCountdown >= 0) {
        // Ends at -1, which means that the time is over. With 10 milliseconds left and a delta of
        // 33, the button is enabled in this same frame.
        m_skipCountdown = std::max(m_skipCountdown - delta, -1);
        m_skipButton.SetEnable(m_skipCountdown == -1);
    }
    // May fall below 0; TickReplaceDemo() only asks whether it is above 0.
    if (m_replaceDelay > 0) m_replaceDelay -= delta;

    switch (m_state) {
        case State::Begun:
            return Enter(State::BeforeEntry, BeforeEntryTime);
        case State::BeforeEntry:
            // The countdown stands first so that it also runs while pictures are being loaded. The
            // wait thus lasts for the longer of the two, not for their sum.
            if (!CountDown(delta) || CPictureManager::GetPictureManagerPtr()->IsLoading()) return;
            EnterBattle();
            return Enter(State::Entry);
        case State::Entry:
            return RunEntry(delta);
        case State::AfterEntry:
            if (CountDown(delta) && !IsLoading()) Enter(State::Wave);
            return;
        case State::Wave:
            return RunWave(delta);
        case State::CGPause:
            TickBattlers(now, delta);
            // The attack has not started yet, but its skill already exists and plays the picture.
            if (CSkill* skill = CurrentSkill()) skill->Tick(now, delta);
            if (CountDown(delta)) Enter(State::Wave);
            return;
        case State::AfterWave:
            return RunAfterWave(delta);
        case State::Regroup:
            // The fighters are not ticked in this state; the cards slide for the first 200 of its
            // 1000 milliseconds and then rest.
            RelocationTick(now, delta);
            if (CountDown(delta)) Enter(State::Wave);
            return;
        case State::Ending:
            // Returns at once, because OnBattleEnd() destroys the fighters that would be ticked
            // below.
            if (m_timer == 0) return OnBattleEnd();
            TickBattlers(now, delta);
            CountDown(delta);
            return;
    }
}

void CBattleManager::RunEntry(int delta) {
    TickBattlers(m_now, delta);
    PlayMusic(MusicBattle);
    // The flag is cleared as it is read, so the tip appears in the first frame of the entry and
    // not again.
    if (std::exchange(m_isTipPending, false)) ShowOpeningTip();
    if (AreAllIdle()) Enter(State::AfterEntry, AfterEntryTime);
}

void CBattleManager::ShowOpeningTip() {
    CGameUImanager* const ui = CGameUImanager::GetInstance();
    if (!ui || m_script.battleNo <= 0) return;
    ui->AddBattleTip(
        GetTipText(OpeningMessage, {m_script.battleName, std::to_wstring(m_script.battleNo)}));
}

// The battle ends when the next wave is empty, even if a later one has attacks.
void CBattleManager::RunWave(int delta) {
    std::list<SDemo>& demos = m_waves[m_wave];
    // At most one entry is handled per frame; the next one begins in the following frame. An
    // attack whose attacker is not on the field is dropped here without being played.
    if (!demos.empty() && TickDemo(demos.front(), delta)) demos.pop_front();
    TickBattlers(m_now, delta);
    // This return also protects the change to CGPause that StartAttack() may just have made: its
    // entry is still in the list.
    if (!demos.empty()) return;
    if (m_wave + 1 < WaveCount && !m_waves[m_wave + 1].empty())
        Enter(State::AfterWave, AfterWaveTime);
    else
        Enter(State::Ending, EndingTime);
}

void CBattleManager::RunAfterWave(int delta) {
    if (m_timer == 0) return NextRound();
    TickBattlers(m_now, delta);
    CountDown(delta);
}

void CBattleManager::NextRound() {
    ++m_wave;
    // The dead go before the relocation, so that places are computed for the survivors alone. The
    // list of the finished wave is empty by now, so none of its skills refers to a removed
    // fighter.
    RemoveDeadBattlers();
    BeginRelocation();
    Enter(State::Regroup, RegroupTime);
}

// --- One attack or replacement

bool CBattleManager::TickDemo(SDemo& demo, int delta) {
    if (demo.attacker == 0) return TickReplaceDemo(demo);
    if (!demo.started) return !StartAttack(demo);
    demo.skill->Tick(m_now, delta);
    if (!demo.skill->IsFinished()) return false;
    // Set when the picture was shown, and kept through the whole attack until here.
    m_isCGPauseActive = false;
    return true;
}

// Called twice for an attack that opens with its hero's picture: first it shows the picture, then
// it starts the attack.
bool CBattleManager::StartAttack(SDemo& demo) {
    setBattleCount(demo.round);
    CBattler* const attacker = GetStageBattler(demo.attacker);
    if (!attacker) return false;
    attacker->setBattleCount(demo.round);
    // On the second call this replaces the skill that showed the picture with a fresh one, loaded
    // with withCG already false.
    demo.skill = LoadSkill(demo.skillId, attacker, demo.withCG, attacker->GetHeroId());
    demo.skill->SetTargets(demo.targets);
    // Clearing the flag is what makes the next call take the other branch. `started` stays false
    // until then, so TickDemo() calls this method again after the pause.
    if (std::exchange(demo.withCG, false)) {
        m_isCGPauseActive = true;
        demo.skill->PlayCGEffect();
        Enter(State::CGPause, CGPauseTime);
    } else {
        demo.skill->Use(attacker);
        demo.started = true;
    }
    return true;
}

// Spread over several frames: the old fighters fade out, the delay passes, the reserves arrive.
// Each step waits for every fighter on the field to be idle, or for the delay, and returns false
// until the last motion is over.
bool CBattleManager::TickReplaceDemo(SDemo& demo) {
    if (!std::exchange(demo.started, true)) {
        for (const STargetDemo& target : demo.targets)
            if (CBattler* old = GetStageBattler(target.pos)) old->PlayAction(eActionFadeOut, m_now);
        // The fading is first checked in the next frame, after the fighters have been ticked.
        return false;
    }
    switch (demo.replaceStep) {
        case ReplaceStep::FadingOut:
            if (!AreAllIdle()) return false;
            // Must run while the old fighters are still on the field, as it finds their sides
            // through them.
            WaitForFirstReserves(demo);
            demo.replaceStep = ReplaceStep::Waiting;
            return false;
        case ReplaceStep::Waiting:
            if (m_replaceDelay > 0) return false;
            BringInReserves(demo);
            demo.replaceStep = ReplaceStep::Arriving;
            return false;
        case ReplaceStep::Arriving:
            break;
    }
    return AreAllIdle();
}

void CBattleManager::WaitForFirstReserves(const SDemo& demo) {
    for (const STargetDemo& target : demo.targets) {
        const CBattler* const old = GetStageBattler(target.pos);
        // The side serves as the index: false is 0, true is 1. Later replacements of the same side
        // find the flag set and start no new delay. Both sides share one delay.
        if (old && !std::exchange(m_hasReplaced[old->IsFriendSide()], true))
            m_replaceDelay = IntValue(ReserveDelayParameter).value;
    }
}

void CBattleManager::BringInReserves(const SDemo& demo) {
    constexpr float OutOfSight = -500;
    for (const STargetDemo& target : demo.targets) {
        if (target.value == fight::TargetDemo::NobodyStepsIn) return;
        CBattler* const old = GetStageBattler(target.pos);
        CBattler* const newcomer = GetBattler(target.value);
        // Leaves out reserves who are unknown or already on the field. The comparison is needed
        // because GetStageBattler() also searches by position and may return somebody else for
        // this number.
        if (!old || !newcomer || GetStageBattler(target.value) == newcomer) continue;
        ReplaceStageBattler(newcomer, old);
        // Has to follow ReplaceStageBattler(), which assigns the place. The column is kept and
        // only the height changes, so the newcomer starts straight above its place.
        newcomer->SetTrueLocation({newcomer->GetLocation().x, OutOfSight});
        newcomer->PlayAction(eActionArrive, m_now);
    }
}

// --- Drawing

// Null while no attack is played.
CSkill* CBattleManager::CurrentSkill() const {
    const std::list<SDemo>& demos = m_waves[m_wave];
    // In CGPause the attack counts as played although it has not started. A replacement has no
    // skill, so the result is null for it as well.
    if (demos.empty() || (!demos.front().started && m_state != State::CGPause)) return nullptr;
    return demos.front().skill.get();
}

void CBattleManager::Draw(int) {
    if (std::exchange(m_areNamesLost, false)) ResetBattlerName();
    // Comes before the fighters and the skill are drawn, since both may register items for this
    // frame.
    ClearRenders();
    if (m_state == State::Entry)
        DrawShakeBackground();
    else
        DrawBackground();
    // Before the entry the fighters have not yet been moved to their starting places.
    if (m_state != State::Begun && m_state != State::BeforeEntry) DrawBattlers();
    if (CSkill* skill = CurrentSkill()) skill->Draw();
    DrawRound();
    // After the skill, so that what it registers is still drawn in this frame. The layers cover
    // the round text, and the skip button lies above everything.
    DrawRenders();
    m_skipButton.Draw();
}

void CBattleManager::DrawRound() const {
    // Two digits make the text wider, so it starts 20 further to the left. Rounds beyond 30 are
    // not shown.
    if (m_round >= 0 && m_round <= MostRounds) m_roundText.Render(m_round < 10 ? 510 : 490, -5);
}

void CBattleManager::ResetBattlerName() {
    CText::ReleaseAll();
    ResetNames();
    ResetName();
}
