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
// The id of a fighter is the position that it has at the beginning. Only a reserve changes its
// position: it takes over that of a fallen fighter.
class CBattler final : public CActionCallBack {
public:
    static constexpr SSize HeroSize{235, 235};    // of its place on the field
    static constexpr SSize FigureSize{250, 235};  // of its picture
    static constexpr const wchar_t* BloodEffect = L"geffect/ui/diaoxue/diaoxue";

    // How the fighter falls. With 0 to 3 an effect is drawn over its card: blood, fire, ice or
    // thunder.
    enum FallKind : int {
        FallPlain = -1,
        FallKnockedFlying = 4,
        FallInHalves = 5,
        FallInQuarters = 6,
        FallStanding = 99  // the card stays, without its bar and badges
    };
    static std::vector<std::wstring> DeathEffects(int fallKind);

    // The area that the effect of a hit covers.
    enum AreaKind { AreaSingle, AreaFrontRow, AreaBackRow, AreaSide, AreaOwnRow, AreaColumn };

    struct KnockBack {
        SLocation attacker, target;  // their centres
    };

    CBattler(CBattleField& field, int id) : m_field(field), m_id(id), m_position(id) {}

    // Takes the name and the pictures from the tables. If `info.heroId` is the id of a hero and
    // also of a battle figure, the battle figure counts; at the positions 1 to 6, or with
    // `opponentsAreHeroes`, the hero does.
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

    // --- Its row, its side and its opponents
    // The row: the player has 1 (front) and 2, the opponents have 3 (front) and 4; -1 in reserve.
    int GetHorizonFightPos() const;
    bool isHorizon1Alive() const;  // whether anybody in its side's front row is alive
    bool isHorizon2Alive() const;  // whether anybody in its side's back row is alive
    bool isAllAlive() const;       // whether anybody in either row is alive
    CBattler* GetTarget() const;   // the opponent with the same index in GetSide(); may be null
    // To be called for a fighter with a faction. Returns 1 when its faction beats the other's, -1
    // when the other's beats it, and otherwise 0.
    int IsLight(const CBattler* other) const;

    // --- Where it is
    void SetTargetLocation(const SLocation& location) { m_targetLocation = location; }
    SLocation GetLocation() const;  // the top left corner of its place
    SLocation GetRelocationStart() const;
    SLocation GetCenter() const { return GetLocation() + GetSize().Half(); }
    SSize GetSize() const;
    Vendrake::FRECT GetRect() const;
    Vendrake::FRECT GetScaledRect() const;
    SLocation GetTrueLocation() const;  // where its picture is now, as an action has moved it
    void SetTrueLocation(const SLocation& location);

    // --- Actions
    void PlayAction(enumActions kind, int now, int delay = 0, int beginDelay = 0);
    enumActions GetActionKind() const { return m_actionKind; }
    bool IsIdle() const { return !m_action; }
    void OnActionBegin(CPictureAction* action) override;
    void OnActionEnd(CPictureAction* action) override;
    void UseSkill(int skillId);  // plays only the skill's sound and the fighter's motion

    // --- Set by a skill. A hit takes effect when the target's next action begins. With `falls`,
    // the target falls when that action ends.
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

    // --- The fall. The setters are called by actions.
    void Death();  // removes the bar and the badges
    void setHeroNormalVisible(bool visible);
    void setHeroVisible(bool visible);
    void setPlayDeadEffect(bool play);
    void SetSplitOffset(float pixels) { m_splitOffset = pixels; }
    // Whether the stamp that marks a fallen fighter has replaced the card.
    bool IsStamped() const { return m_isDead && m_stampFrames >= 0; }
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
    int m_faction = 0;  // 1 to 3 for a boss that has one; otherwise 0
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

    // The hit that the fighter takes.
    bool m_isTarget = false;
    int m_hitValue = 0;
    bool m_hitFells = false;
    int m_attackerId = 0;
    int m_fallKind = FallPlain;
    AreaKind m_areaKind = AreaSingle;
    KnockBack m_knockBack;

    CPictureRef m_figure, m_frame, m_bossCover, m_stamp;
    CPictureRef m_badges[3];  // for the results -1, 0 and 1 of IsLight()
    // Frames since the stamp that marks a fallen fighter appeared, counted until it stops
    // trembling. Below 0: minus the frames until it appears.
    int m_stampFrames = 0;
    CText m_name;
    CProgressBar m_bar;
    float m_barStep = 0;  // what a hit takes from m_bar.middleFill in each frame
    CNumberEffect m_number;
    CEffect m_blood;
    std::optional<CEffect> m_hitEffect;
    std::list<CEffect> m_deathEffects;
};
