#pragma once

#include <list>
#include <optional>

#include "game/role/battle/CActionManager.h"
#include "game/role/battle/CEffect.h"
#include "game/role/battle/CPictureAction.h"
#include "game/role/battle/CProgressBar.h"
#include "game/role/battle/CText.h"

namespace dravel::gsp::fight {
struct FighterInfo;
}

class CBattleField;

// One fighter: a card, or a boss in a large frame. It plays the actions that it is given, shows the
// hits that it takes, and falls. The field makes and owns it.
//
// Its id is what scripts call it, its position where it stands. They differ only for a reserve,
// which takes over the position of a fallen fighter.
class CBattler final : public CActionCallBack {
public:
    static constexpr SSize HeroSize{235, 235};    // of the place that it takes
    static constexpr SSize FigureSize{250, 235};  // of its picture
    static constexpr const wchar_t* BloodEffect = L"geffect/ui/diaoxue/diaoxue";

    // Below FallKnockedFlying it sinks away behind an effect: blood, fire, ice or thunder.
    enum FallKind : int {
        FallPlain = -1,
        FallKnockedFlying = 4,
        FallInHalves = 5,
        FallInQuarters = 6,
        FallStanding = 99  // only its bar goes
    };
    static std::vector<std::wstring> DeathEffects(int fallKind);

    // Where an effect lies that covers several fighters.
    enum AreaKind { AreaSingle, AreaFrontRow, AreaBackRow, AreaSide, AreaOwnRow, AreaColumn };

    struct KnockBack {
        SLocation attacker, target;  // their centres
    };

    CBattler(CBattleField& field, int id) : m_field(field), m_id(id), m_position(id) {}

    // Takes name and pictures from the tables. The opposing side is looked for among the battle's
    // figures first, unless it is made of heroes.
    void Init(const dravel::gsp::fight::FighterInfo& info, bool opponentsAreHeroes);
    void SetName(const std::wstring& name) { m_name.SetText(name); }
    const std::wstring& GetName() const { return m_name.GetText(); }
    void ResetName() { m_name.ResetText(); }
    void setBattleCount(int round) { m_round = round; }
    std::wstring getBattleCount() const;

    // --- Who it is
    CBattleField& GetField() const { return m_field; }
    int GetBattleID() const { return m_id == 0 ? -1 : m_id; }
    void SetBattleID(int id) { m_id = m_position = id; }
    int GetPosition() const { return m_position; }
    void SetPosition(int position) { m_position = position; }
    bool IsFriendSide() const;
    bool IsBoss() const { return m_isBoss; }
    bool IsDead() const { return m_isDead; }
    int GetStrength() const { return m_strength; }
    int GetHeroId() const { return m_heroId; }

    // --- Among the others
    int GetHorizonFightPos() const;  // its row, from the player's front row 1 to 4; -1 in reserve
    bool isHorizon1Alive() const;    // of its own side: the front row,
    bool isHorizon2Alive() const;    // the back row,
    bool isAllAlive() const;         // or anybody
    CBattler* GetTarget() const;     // who is as far into the other side's line; may be null
    int IsLight(const CBattler* other) const;  // 1 when its faction beats the other's, -1 beaten

    // --- Where it is
    void SetTargetLocation(const SLocation& location) { m_targetLocation = location; }
    SLocation GetLocation() const;  // of its top left, when at rest
    SLocation GetRelocationStart() const;
    SLocation GetCenter() const { return GetLocation() + GetSize().Half(); }
    SSize GetSize() const;
    Vendrake::FRECT GetRect() const;
    Vendrake::FRECT GetScaledRect() const;
    SLocation GetTrueLocation() const;  // where an action has taken it
    void SetTrueLocation(const SLocation& location);

    // --- Actions
    void PlayAction(enumActions kind, int now, int delay = 0, int beginDelay = 0);
    enumActions GetActionKind() const { return m_actionKind; }
    bool IsIdle() const { return !m_action; }
    void OnActionBegin(CPictureAction* action) override;
    void OnActionEnd(CPictureAction* action) override;
    void UseSkill(int skillId);  // on nobody

    // --- Set by a skill. A hit lands when the target's next action begins, and when that ends the
    // target falls, if it does.
    void SetHit(int value, bool falls, const CBattler& attacker);
    void SetIsTarget(bool isTarget) { m_isTarget = isTarget; }
    void SetAreaKind(AreaKind kind) { m_areaKind = kind; }
    void SetOnhitEffect(std::wstring name, int fallKind, bool isArea, bool flips);
    void SetOnSkillEffect(const std::wstring& flyEffect, int fallKind);
    void cleanHitEffect() { m_hitEffect.reset(); }
    void playHitFlyAction(const SLocation& attacker, const SLocation& target);
    KnockBack GetKnockBack() const { return m_knockBack; }
    void SetSingleTarget(const CBattler* target) { m_singleTargetId = target ? target->m_id : 0; }
    CBattler* GetSingleTarget() const;

    // --- Its fall, as the actions carry it out
    void Death();  // bar and badges go
    void setHeroNormalVisible(bool visible);
    void setHeroVisible(bool visible);
    void setPlayDeadEffect(bool play);
    void SetSplitOffset(float pixels) { m_splitOffset = pixels; }
    bool IsStamped() const { return m_isDead && m_stampFrames >= 0; }  // in place of its card
    SLocation GetStampLocation() const;

    void Tick(int now, int delta);
    void Draw();

private:
    void InitForHero(int colour, int pictureLink, bool isHero);
    void InitForBoss(int startingStrength);
    void InitBadges(int faction);
    void InitBar(int width);
    float StrengthRatio() const;

    void OnHit();
    void OnHitEnd();
    void PlaceSingleHitEffect();
    std::optional<SLocation> AreaLocation() const;
    void Fall(int stampDelay);

    void PlaceNumber();
    void PlaceBlood();
    void DrawCard();
    void DrawPieces(const CPicture& picture, int columns) const;
    void DrawBar();
    void DrawName() const;
    void DrawBadge() const;
    void DrawStamp();

    CBattleField& m_field;
    int m_id;
    int m_position;
    int m_heroId = 0;
    int m_faction = 0;  // 1 to 3, of a boss
    bool m_isBoss = false;
    bool m_isDead = false;
    int m_maxStrength = 0;
    int m_strength = 0;
    int m_round = 0;
    SLocation m_targetLocation;

    std::unique_ptr<CPictureAction> m_action;
    enumActions m_actionKind = eActionNone;
    int m_singleTargetId = 0;
    float m_splitOffset = 0;

    // The hit that it takes.
    bool m_isTarget = false;
    int m_hitValue = 0;
    bool m_hitFells = false;
    int m_attackerId = 0;
    int m_fallKind = FallPlain;
    AreaKind m_areaKind = AreaSingle;
    KnockBack m_knockBack;

    CPictureRef m_figure, m_frame, m_bossCover, m_stamp;
    CPictureRef m_badges[3];  // by IsLight, from -1
    int m_stampFrames = 0;    // since the stamp of the fallen came down; before, below 0
    CText m_name;
    CProgressBar m_bar;
    float m_barStep = 0;  // by which the lost strength drains from it in each frame, after a hit
    CNumberEffect m_number;
    CEffect m_blood;
    std::optional<CEffect> m_hitEffect;
    std::list<CEffect> m_deathEffects;
};
