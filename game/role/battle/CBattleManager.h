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

// Plays back the battles that the server computes and sends as scripts: the fighters enter, and up
// to three waves of attacks follow one another. The manager receives the scripts itself and puts
// the game into StateBattle. In that state it gets the touches and, while IsShown(), is drawn in
// place of the windows.
//
// Made at start-up; main thread only.
class CBattleManager : public CSingleton<CBattleManager>, public CBattleField {
public:
    using Script = dravel::gsp::fight::msg::SSendBattleScript;
    using BattleResult = dravel::gsp::fight::BattleResult;

    CBattleManager();

    // --- For the screens
    // Called when a script arrives. If it returns true, as in the camp war, no battle is shown.
    std::function<bool()> m_isRefused;
    // Fired when a battle is shown or its script was refused: the dialogs that prepared it can
    // close.
    CBroadcastEvent m_eventScript;
    // Fired when a battle was played to its end or skipped, and the game is back in StateWorld: the
    // dialog of victory or defeat can open. Not fired after a battle with a raid boss, which has a
    // screen of its own.
    CBroadcastEvent m_eventResult;

    // The result that came with the last script that was played. It stays after the battle.
    const BattleResult& GetResult() const { return m_script.result; }
    // After this call, the dialog about the player who helped in the battle does not open.
    void UseHelperUp() { m_script.result.helperValue = 0; }
    bool IsWon() const { return GetResult().outcome >= 1; }
    int GetBattleKind() const { return m_script.battleKind; }

    void Replay();       // plays the last battle again; it can be skipped at once
    void EndBattle();    // removes the fighters, attacks and ground; the game's state stays
    void OnBattleEnd();  // calls EndBattle(), then leads back to the screens of the world

    // --- For the application
    void Run(int now, int delta);
    void Draw(int now);
    // False while the picture of the ground is being loaded. Meanwhile the windows are drawn.
    bool IsShown() const { return m_isShown; }
    bool IsLoading() const;  // whether any file of the battle is still to be loaded
    // Handles a finger that comes down: on the skip button, if that is visible and enabled, it
    // skips the battle; otherwise it shows or hides that button.
    void Touch(int x, int y);
    void OnContextRestored() { m_areNamesLost = true; }

    void setBattleCount(int round);
    const std::wstring& getBattleCount() const { return m_roundText.GetText(); }
    void ResetName() { m_roundText.ResetText(); }
    void ResetBattlerName();  // makes all texts of the battle anew when their textures are lost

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

    // An attack. Without an attacker it is a replacement: for each target, the reserve whose id is
    // `value` takes the place of the fighter GetStageBattler(pos).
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
    std::list<SSkillFiles> m_files;          // still to be loaded
    std::map<std::wstring, CEffect> m_held;  // effects by name, which keep their files loaded
    bool m_isShown = false;

    State m_state = State::Ending;
    int m_timer = 0;             // time left in this state; all times are milliseconds
    int m_skipCountdown = -1;    // time until the battle can be skipped; -1: not counting
    int m_replaceDelay = 0;      // time until the first reserves of a side step in
    bool m_hasReplaced[2] = {};  // whether a first replacement has begun; 0: opponents, 1: player
    bool m_isTipPending = false;
    bool m_areNamesLost = false;
    int m_round = 1;
    CTextNum m_roundText;
    CButton m_skipButton;
};
