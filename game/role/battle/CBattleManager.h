#pragma once

#include <functional>
#include <list>
#include <map>

#include "game/role/battle/CBattleField.h"
#include "game/role/battle/CButton.h"
#include "game/role/battle/CEffect.h"
#include "game/role/battle/CSkill.h"
#include "game/role/battle/CText.h"
#include "game/shell/CBroadcastEvent.h"
#include "game/shell/CSingleton.h"
#include "protocols/Fight.h"
#include "protocols/Handlers.h"

// Plays back the battles that the server computes: the fighters enter, up to three waves of attacks
// follow one another, and then it is time for the result. It hears of scripts by itself and puts
// the game into StateBattle, in which it is run, drawn and touched in place of the windows.
//
// It knows no screen; they hear of it by its events. Made at start-up; main thread only.
class CBattleManager : public CSingleton<CBattleManager>, public CBattleField {
public:
    using Script = dravel::gsp::fight::msg::SSendBattleScript;
    using BattleResult = dravel::gsp::fight::BattleResult;

    CBattleManager();

    // --- For the screens
    // Asked when a script has come; true drops it, as in the camp war.
    std::function<bool()> m_isRefused;
    CBroadcastEvent m_eventScript;  // it has, and formation and choice of a helper are over
    // It has been played or skipped, and the game is in the world again: time for the dialog of
    // victory or defeat. Not after a raid boss, which asks for its own screen.
    CBroadcastEvent m_eventResult;

    // What the last script that was played has told; it outlasts its battle.
    const BattleResult& GetResult() const { return m_script.result; }
    void UseHelperUp() { m_script.result.helperValue = 0; }  // nobody is to ask who has helped
    bool IsWon() const { return GetResult().outcome >= 1; }
    int GetBattleKind() const { return m_script.battleKind; }

    void Replay();       // from the start; it can be skipped at once
    void EndBattle();    // lets go of fighters and pictures, and leaves the game's state as it is
    void OnBattleEnd();  // that, and back to the world and on to the result

    // --- For the application
    void Run(int now, int delta);
    void Draw(int now);
    // False while the ground is still being loaded: until then the windows stay.
    bool IsShown() const { return m_isShown; }
    bool IsLoading() const;  // any file that the battle will need
    // A finger comes down: it shows the skip button, hides it, or skips with it.
    void Touch(int x, int y);
    void OnContextRestored() { m_areNamesLost = true; }

    void setBattleCount(int round);
    const std::wstring& getBattleCount() const { return m_roundText.GetText(); }
    void ResetName() { m_roundText.ResetText(); }
    void ResetBattlerName();  // all texts of the battle

private:
    enum class State {
        Begun,
        BeforeEntry,
        Entry,
        AfterEntry,
        Wave,
        CGPause,
        AfterWave,
        Regroup,
        Ending
    };
    enum class ReplaceStep { FadingOut, Waiting, Arriving };

    // An attack; without an attacker, reserves step in: each target's value for its position.
    struct SDemo {
        int skillId = 0;
        int attacker = 0;
        int round = 0;
        bool withCG = false;
        std::vector<STargetDemo> targets;
        bool started = false;
        std::unique_ptr<CSkill> skill;
        ReplaceStep replaceStep = ReplaceStep::FadingOut;
    };
    static constexpr size_t WaveCount = 3;

    void OnScript(const Script& script);
    void Play(const Script& script, bool isReplay);
    void AddFighters();
    void QueueDemos();
    void ListFiles();
    void HoldNextFiles();
    void BeginBattle();
    void ShowWhenReady();

    void Enter(State state, int timer = 0);
    bool CountDown(int delta);
    void RunEntry(int delta);
    void RunWave(int delta);
    void RunAfterWave(int delta);
    void ShowOpeningTip();
    void NextRound();

    bool TickDemo(SDemo& demo, int delta);  // true when it is over
    bool StartAttack(SDemo& demo);          // false when its attacker is not on the field
    bool TickReplaceDemo(SDemo& demo);      // true when it is over
    void WaitForFirstReserves(const SDemo& demo);
    void BringInReserves(const SDemo& demo);

    CSkill* CurrentSkill() const;
    void DrawRound() const;

    dravel::gsp::MessageBinding m_scripts;
    Script m_script;
    bool m_hasScript = false;
    std::list<SDemo> m_waves[WaveCount];
    size_t m_wave = 0;
    std::list<SSkillFiles> m_files;          // that the battle will need, as it goes on
    std::map<std::wstring, CEffect> m_held;  // effects whose files are there, or on their way
    bool m_isShown = false;

    State m_state = State::Ending;
    int m_timer = 0;             // of the state; all times are milliseconds
    int m_skipCountdown = -1;    // -1: not counting
    int m_replaceDelay = 0;      // before the first reserves of a side step in
    bool m_hasReplaced[2] = {};  // the opposing side, the player's
    bool m_isTipPending = false;
    bool m_areNamesLost = false;
    int m_round = 1;
    CTextNum m_roundText;
    CButton m_skipButton;
};
