#pragma once

#include <initializer_list>
#include <memory>
#include <variant>
#include <vector>

#include "game/role/battle/CPictureManager.h"

class CBattler;
class CEffect;

// Each side has a front row and a back row of three. The player's stands in the lower half.
//
//     10 11 12
//      7  8  9
//      1  2  3
//      4  5  6
namespace Position {
constexpr int PerRow = 3;
constexpr int Opposing = 7;  // the first of that side
constexpr int Last = 12;     // those above wait in reserve
// clang-format off
constexpr bool IsOnField(int position) { return position >= 1 && position <= Last; }
constexpr int FirstOfSide(bool isPlayers) { return isPlayers ? 1 : Opposing; }
// clang-format on
}  // namespace Position

// The ground of a battle and who is there: what fighters and skills know of each other, and the
// order in which they are drawn. CBattleManager says what happens on it.
class CBattleField {
public:
    // What is registered is drawn later in the frame, above all who stand still.
    enum Layer { ActingLayer, EffectLayer, LayerCount };

    CBattleField();
    ~CBattleField();

    // --- All fighters, also those in reserve and those who have been replaced; by id
    CBattler* AddBattler(int id);        // the one there is, or a new one
    CBattler* GetBattler(int id) const;  // null when there is none
    void RemoveBattler(int id);
    void RemoveAllBattler();
    void RemoveDeadBattlers();

    // --- Those who stand on the field
    void AddStageBattler(CBattler* battler);
    void RemoveStageBattler(int id);
    void ReplaceStageBattler(CBattler* newcomer, CBattler* old);  // it takes over the position
    CBattler* GetStageBattler(int id) const;  // or else the reserve who stands there; may be null
    const std::vector<CBattler*>& GetStageBattlers() const { return m_stage; }
    std::vector<CBattler*> GetSide(bool isPlayers) const;  // by position
    bool IsAnyAlive(std::initializer_list<int> positions) const;
    bool AreAllIdle() const;
    void TickBattlers(int now, int delta);

    // --- Places
    static SLocation GetBattleLocation(int position);  // its middle
    static SLocation BossLocation();
    static SSize GetBattlerSize(const CBattler* battler);
    // The column that it strikes: 1 to 3 of the player's side, 4 to 6 of the other, -1 for none.
    int GetVerticalFightPos(const CBattler* attacker) const;
    void RefreshBattleLocation();
    void BeginRelocation();
    void RelocationTick(int now, int delta);
    bool IsRelocating() const { return m_relocationLeft > 0; }

    // --- What is going on
    int GetTime() const { return m_now; }  // of this frame
    bool IsEntering() const { return m_isEntering; }
    bool IsCGPauseActive() const { return m_isCGPauseActive; }  // until that attack has ended
    bool DoFactionsCount() const { return m_doFactionsCount; }
    void SetShaking(bool shaking) { m_isShaking = shaking; }

    // --- Drawing. Items of another layer are not kept.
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
    std::vector<CBattler*> m_stage;  // as they were added
    int m_relocationLeft = 0;        // milliseconds
    CPictureRef m_background;
    bool m_isShaking = false;
    int m_shakenFrames = 0;
    std::vector<CRenderItem> m_layers[LayerCount];
};
