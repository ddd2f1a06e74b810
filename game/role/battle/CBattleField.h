#pragma once

#include <initializer_list>
#include <memory>
#include <variant>
#include <vector>

#include "game/role/battle/CPictureManager.h"

class CBattler;
class CEffect;

// Each side has a front row and a back row of three. The player's side is the lower half.
//
//     10 11 12
//      7  8  9
//      1  2  3
//      4  5  6
namespace Position {
constexpr int PerRow = 3;
constexpr int Opposing = 7;  // the first position of the opposing side
constexpr int Last = 12;     // fighters with higher positions wait in reserve
// clang-format off
constexpr bool IsOnField(int position) { return position >= 1 && position <= Last; }
constexpr int FirstOfSide(bool isPlayers) { return isPlayers ? 1 : Opposing; }
// clang-format on
}  // namespace Position

// The ground of a battle and its fighters. The class draws them in the right order, and finds a
// fighter by its id or position. Its subclass CBattleManager plays the battle.
class CBattleField {
public:
    // The layers of RegistRenderItem(). They are drawn after the fighters who stand still, and so
    // above them.
    enum Layer { ActingLayer, EffectLayer, LayerCount };

    CBattleField();
    ~CBattleField();

    // --- All fighters, also those in reserve and those who have been replaced; by id
    CBattler* AddBattler(int id);        // the one with this id, or a new one
    CBattler* GetBattler(int id) const;  // null when there is none
    void RemoveBattler(int id);
    void RemoveAllBattler();
    void RemoveDeadBattlers();

    // --- The fighters on the field
    void AddStageBattler(CBattler* battler);
    void RemoveStageBattler(int id);
    // The newcomer takes over the position of `old`.
    void ReplaceStageBattler(CBattler* newcomer, CBattler* old);
    // Finds a fighter by id, or else by position. Null when there is none.
    CBattler* GetStageBattler(int id) const;
    const std::vector<CBattler*>& GetStageBattlers() const { return m_stage; }
    std::vector<CBattler*> GetSide(bool isPlayers) const;  // ordered by position
    bool IsAnyAlive(std::initializer_list<int> positions) const;
    bool AreAllIdle() const;
    void TickBattlers(int now, int delta);

    // --- Places of fighters
    static SLocation GetBattleLocation(int position);  // the middle of this position
    static SLocation BossLocation();
    static SSize GetBattlerSize(const CBattler* battler);
    // Returns the column that the attacker strikes: 1 to 3 on the player's side, 4 to 6 on the
    // other, -1 for none.
    int GetVerticalFightPos(const CBattler* attacker) const;
    void RefreshBattleLocation();
    void BeginRelocation();
    void RelocationTick(int now, int delta);

    // --- What is going on
    int GetTime() const { return m_now; }  // the time of this frame, in milliseconds
    bool IsEntering() const { return m_isEntering; }
    // Whether an attack that opened with its hero's picture is still under way.
    bool IsCGPauseActive() const { return m_isCGPauseActive; }
    bool DoFactionsCount() const { return m_doFactionsCount; }
    void SetShaking(bool shaking) { m_isShaking = shaking; }

    // --- Drawing. Items for an unknown layer are ignored.
    void RegistRenderItem(int layer, CEffect* effect);
    void RegistRenderItem(int layer, CBattler* battler);

protected:
    void LoadBackground(int camp);
    void FreeBackground() { m_background = {}; }
    bool IsGroundLoading() const { return m_background.IsLoading(); }
    void EnterBattle();
    void ResetNames();

    void DrawBackground(const SLocation& offset = {}) const;
    void DrawShakeBackground();
    void DrawBattlers();
    void DrawRenders();
    void ClearRenders();

    int m_now = 0;
    bool m_isEntering = false;
    bool m_isCGPauseActive = false;
    bool m_doFactionsCount = true;

private:
    using CRenderItem = std::variant<CEffect*, CBattler*>;

    CBattler* StandingAt(int position) const;
    static void Place(CBattler& battler);

    std::vector<std::unique_ptr<CBattler>> m_battlers;
    // The fighters on the field, in the order in which they were added. A reserve takes the entry
    // of the fighter that it replaces.
    std::vector<CBattler*> m_stage;
    int m_relocationLeft = 0;  // milliseconds
    CPictureRef m_background;
    bool m_isShaking = false;
    int m_shakenFrames = 0;
    std::vector<CRenderItem> m_layers[LayerCount];
};
